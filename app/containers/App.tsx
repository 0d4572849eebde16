import { useEffect, useState } from 'react';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { AppColumn, LayerHost } from '#/components';
import { hideSplash } from '#/platform/app';
import { listenForBack } from '#/platform/leaving';
import { keepTextSizes } from '#/platform/textSizes';
import { loadWholeScripts } from '#/platform/wholeScripts';
import { goBack } from '#/session/navigation';
import { openSession } from '#/session/session';
import { AppActionsModal } from './AppActionsModal';
import { AppPrivacyContainer } from './AppPrivacyContainer';
import { AppNavigator } from './navigation/AppNavigator';
import { FirstScreenStands } from './start';
import { getStore, runFirstFlows, runLaterFlows, stopFlows } from './store';

if (!__DEV__) {
  const silent = () => undefined;
  console.log = silent;
  console.info = silent;
  console.debug = silent;
}
loadWholeScripts();
keepTextSizes();
listenForBack(goBack);

/** At the latest: the first screen may have to wait for the school. */
const LATEST = 1000;

/** They start once the first screen has begun to look up what the device keeps: both go on at the same time. */
function Flows({ all }: { all: boolean }) {
  useEffect(() => {
    runFirstFlows();
    return stopFlows;
  }, []);
  useEffect(() => {
    if (all) runLaterFlows();
  }, [all]);
  return null;
}

/**
 * What the user has to agree to first. Until then no flow has anything to do, and the question shows sooner. What the first
 * screen can do without comes once that one stands.
 */
function OpenedApp() {
  const [stands, setStands] = useState(false);
  useEffect(() => {
    const latest = setTimeout(() => setStands(true), LATEST);
    return () => clearTimeout(latest);
  }, []);
  return (
    <>
      <FirstScreenStands value={setStands}>
        <AppNavigator />
      </FirstScreenStands>
      <Flows all={stands} />
      <AppActionsModal draws={stands} />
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
