import { useEffect, useState } from 'react';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { AppColumn, LayerHost } from '#/components';
import { hideSplash } from '#/platform/app';
import { ignoreStrayClicks } from '#/platform/doubleClick';
import { listenForBack } from '#/platform/leaving';
import { keepTextSizes } from '#/platform/textSizes';
import { loadWholeScripts } from '#/platform/wholeScripts';
import { goBack } from '#/session/navigation';
import { openSession } from '#/session/session';
import { AppActionsModal } from './AppActionsModal';
import { AppPrivacyContainer } from './AppPrivacyContainer';
import { AppNavigator } from './navigation/AppNavigator';
import { getStore, runFlows, stopFlows } from './store';

if (!__DEV__) {
  const silent = () => undefined;
  console.log = silent;
  console.info = silent;
  console.debug = silent;
}
loadWholeScripts();
keepTextSizes();
ignoreStrayClicks();
listenForBack(goBack);

/** They start once the first screen has begun to look up what the device keeps: both go on at the same time. */
function Flows() {
  useEffect(() => {
    runFlows();
    return stopFlows;
  }, []);
  return null;
}

/** What the user has to agree to first. Until then no flow has anything to do, and the question shows sooner. */
function OpenedApp() {
  return (
    <>
      <AppNavigator />
      <Flows />
      <AppActionsModal />
    </>
  );
}

/** The whole app: the store, the privacy gate, the screens, and above them whatever speaks to the user. */
export default function App() {
  const [store] = useState(() => {
    const opened = getStore();
    openSession(opened);
    return opened;
  });
  useEffect(hideSplash, []);
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <Provider store={store}>
        <AppColumn>
          <LayerHost>
            <AppPrivacyContainer>
              <OpenedApp />
            </AppPrivacyContainer>
          </LayerHost>
        </AppColumn>
      </Provider>
    </SafeAreaProvider>
  );
}
