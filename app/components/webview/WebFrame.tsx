import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { colors } from '#/assets/theme';
import { isWebAddress, toScriptLiteral } from '#/domain/address';
import { isPdfAddress } from '#/domain/files';
import { toOpenLink } from '#/flows/open';
import { isSchoolPage } from '#/net/prefix';
import { isLocalPage, localPage } from '#/platform/localPage';
import { EmptyView } from '../lists/EmptyView';
import { LoadingView } from '../lists/LoadingView';

/** The current state of a page. */
export type PageState = { url: string; title: string; canGoBack: boolean };

export type WebFrameHandle = {
  /** Sends a message into the page. */
  postMessage(text: string): void;
  /** Runs a script in the current page, if the app has access to it. */
  run(script: string): void;
  reload(): void;
  /** Goes to the previous page, if there is one. */
  goBack(): void;
};

export type WebFrameProps = {
  address: string;
  /** runs in each page before the page's own scripts */
  before?: string;
  /** runs in each page once it is there */
  after?: string;
  onMessage?: (text: string) => void;
  onNavigationStateChange?: (state: PageState) => void;
  /** shown while a page loads */
  loading?: ReactNode;
  /** The page has loaded, but isn't ready to be shown. */
  isBusy?: boolean;
  /** shown if a page can't be loaded */
  error?: ReactNode;
  ref?: Ref<WebFrameHandle>;
};

const ENTRY_PATH = '/orvia-door';
/**
 * Android doesn't run `before` ahead of the page's own scripts. So an empty page of the same origin loads first, where
 * the script has time to fill the storage before the actual page reads it.
 */
const entryPage = (address: string, before: string) => ({
  baseUrl: address.replace(/^(https?:\/\/[^/?#]+).*/is, `$1${ENTRY_PATH}`),
  html: `<script>${before}</script><script>location.replace(${toScriptLiteral(address)})</script>`,
});

function sourceOf({ address, before }: WebFrameProps) {
  if (Platform.OS === 'android' && before && isWebAddress(address)) return entryPage(address, before);
  return { uri: address, method: 'GET', headers: { 'Cache-Control': 'no-cache' } };
}

const isPage = (address: string) => isWebAddress(address) || isLocalPage(address);

/** Only web pages open inside the frame. Other links go to the system, if `toOpenLink` allows them. */
function shouldStartLoad({ url, navigationType }: { url: string; navigationType?: string }) {
  // Only iPhones tell of a click. They would show a PDF in place of the page; Android downloads it.
  const replacesPage = navigationType === 'click' && isPdfAddress(url);
  if (!replacesPage && (isPage(url) || /^(about|blob|data):/i.test(url))) return true;
  void toOpenLink(url);
  return false;
}

/** Android would open new windows outside the app without a check; iPhones open them in this frame. */
const onOpenWindow =
  Platform.OS === 'android'
    ? ({ nativeEvent }: { nativeEvent: { targetUrl: string } }) => void toOpenLink(nativeEvent.targetUrl)
    : undefined;

function Frame({ onProcessGone, ...props }: WebFrameProps & { onProcessGone: () => void }) {
  const { address, before, after, onMessage, onNavigationStateChange, isBusy, loading = <LoadingView />, ref } = props;
  const view = useRef<WebView>(null);
  // A changed source would reload the page.
  const [source] = useState(() => sourceOf(props));
  const [hasLoaded, setLoaded] = useState(false);
  useImperativeHandle(ref, () => ({
    postMessage: (text) => view.current?.postMessage(text),
    run: (script) => view.current?.injectJavaScript(`${script}; true;`),
    reload: () => {
      setLoaded(false);
      view.current?.reload();
    },
    goBack: () => view.current?.goBack(),
  }));
  const isLocal = isLocalPage(address);
  const isSchool = isSchoolPage(address);
  const error = <View style={styles.over}>{props.error ?? <EmptyView title="无法载入当前页面" />}</View>;
  if (!isPage(address)) return error;
  return (
    <View style={styles.fill}>
      <WebView
        ref={view}
        source={source}
        injectedJavaScriptBeforeContentLoaded={before}
        injectedJavaScript={after}
        onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data))}
        onNavigationStateChange={(state) => {
          if (!state.url.endsWith(ENTRY_PATH)) onNavigationStateChange?.(state);
        }}
        onRenderProcessGone={onProcessGone}
        onContentProcessDidTerminate={onProcessGone}
        onLoadEnd={({ nativeEvent }) => setLoaded(!nativeEvent.url.endsWith(ENTRY_PATH))}
        originWhitelist={['*']}
        onShouldStartLoadWithRequest={shouldStartLoad}
        onOpenWindow={onOpenWindow}
        downloadingMessage="下载中..."
        cacheEnabled={false}
        sharedCookiesEnabled
        geolocationEnabled={isSchool}
        forceDarkOn={false}
        bounces={false}
        showsVerticalScrollIndicator={false}
        mediaPlaybackRequiresUserAction={false}
        allowsInlineMediaPlayback
        allowsFullscreenVideo
        mixedContentMode="always"
        mediaCapturePermissionGrantType={isSchool ? 'grantIfSameHostElsePrompt' : 'prompt'}
        allowFileAccess={isLocal}
        allowUniversalAccessFromFileURLs={isLocal}
        allowingReadAccessToURL={isLocal ? localPage().replace(/[^/]*$/, '') : undefined}
        renderError={() => error}
      />
      {(!hasLoaded || isBusy) && <View style={styles.over}>{loading}</View>}
    </View>
  );
}

/** A web page inside the app. */
export function WebFrame(props: WebFrameProps) {
  // When the system ends the process of a page, its view stays blank for good and has to be replaced.
  const [attempt, setAttempt] = useState(1);
  return <Frame key={`${attempt} ${props.address}`} {...props} onProcessGone={() => setAttempt(attempt + 1)} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  over: { ...StyleSheet.absoluteFill, backgroundColor: colors.WHITE },
});
