import { useEffect, useState } from 'react';
import { StatusBar } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { AppColumn, LayerHost } from '#/components';
import { hideSplash } from '#/platform/app';
import { interceptBack } from '#/platform/leaving';
import { installScriptLoader } from '#/platform/scriptLoader';
import { disableFontScaling } from '#/platform/textSizes';
import { goBack } from '#/session/navigation';
import { openSession } from '#/session/session';
import { AppActionsModal } from './AppActionsModal';
import { AppPrivacyContainer } from './AppPrivacyContainer';
import { FirstScreenReady } from './firstScreen';
import { AppNavigator } from './navigation/AppNavigator';
import { getStore, runFirstFlows, runLaterFlows, stopFlows } from './store';

if (!__DEV__) {
  const silent = () => undefined;
  console.log = silent;
  console.info = silent;
  console.debug = silent;
}
installScriptLoader();
disableFontScaling();
interceptBack(goBack);

/** The later flows start after this time at the latest: the first screen may have to wait for the server. */
const MAX_DELAY_MS = 1000;

/**
 * Starts in an effect after that of the first screen, which has begun to read the storage by then: both run in
 * parallel.
 */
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
 * Mounted once the user has agreed to the privacy policy: no flow has anything to do before. What the first screen
 * doesn't need starts after it.
 */
function OpenedApp() {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), MAX_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <>
      <FirstScreenReady value={setReady}>
        <AppNavigator />
      </FirstScreenReady>
      <Flows all={isReady} />
      <AppActionsModal isReady={isReady} />
    </>
  );
}

/** The whole app: the store, the privacy gate, the screens, and the dialogs and toasts above them. */
export default function App() {
  const [store] = useState(() => {
    const opened = getStore();
    openSession(opened);
    return opened;
  });
  useEffect(hideSplash, []);
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <StatusBar barStyle="dark-content" />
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
