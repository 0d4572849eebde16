import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { WebView } from 'react-native-webview';
import { colors } from '#/assets/theme';
import { isWebAddress, quoted } from '#/domain/address';
import { toOpenLink } from '#/flows/open';
import { isSchoolPage } from '#/net/prefix';
import { isLocalPage, localPage } from '#/platform/localPage';
import { EmptyView } from '../lists/EmptyView';
import { LoadingView } from '../lists/LoadingView';

/** Where a page stands. */
export type PageState = { url: string; title: string; canGoBack: boolean };

export type WebFrameHandle = {
  /** Sends a message into the page. */
  postMessage(text: string): void;
  /** Runs a script in the page that is showing, where the app can. */
  run(script: string): void;
  reload(): void;
  /** To the page before, if there is one. */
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
  /** stands in place of a page that is on its way */
  loading?: ReactNode;
  /** The page is there, but not ready to be seen. */
  isBusy?: boolean;
  /** stands in place of a page that can't be loaded */
  error?: ReactNode;
  ref?: Ref<WebFrameHandle>;
};

const DOOR = '/orvia-door';
/**
 * Android runs `before` beside the page's first scripts, not ahead of them. So the way to a page leads through an empty
 * one on the same origin, where it has time: what it puts into the storage is there when the page looks for it.
 */
const throughDoor = (address: string, before: string) => ({
  baseUrl: address.replace(/^(https?:\/\/[^/?#]+).*/is, `$1${DOOR}`),
  html: `<script>${before}</script><script>location.replace(${quoted(address)})</script>`,
});

function sourceOf({ address, before }: WebFrameProps) {
  if (Platform.OS === 'android' && before && isWebAddress(address)) return throughDoor(address, before);
  return { uri: address, method: 'GET', headers: { 'Cache-Control': 'no-cache' } };
}

const isPage = (address: string) => isWebAddress(address) || isLocalPage(address);

/** Inside the frame only pages open; what else a page links to is for the system, as far as that may have it. */
function mayLoad({ url }: { url: string }) {
  if (isPage(url) || /^(about|blob|data):/i.test(url)) return true;
  void toOpenLink(url);
  return false;
}

/** Android would hand whatever a page opens in a new window to the system unseen; iPhones open it here. */
const onOpenWindow =
  Platform.OS === 'android'
    ? ({ nativeEvent }: { nativeEvent: { targetUrl: string } }) => void toOpenLink(nativeEvent.targetUrl)
    : undefined;

function Frame(props: WebFrameProps) {
  const { address, before, after, onMessage, onNavigationStateChange, isBusy, loading = <LoadingView />, ref } = props;
  const view = useRef<WebView>(null);
  // A source that changes would load the page again.
  const [source] = useState(() => sourceOf(props));
  const [isThere, setThere] = useState(false);
  useImperativeHandle(ref, () => ({
    postMessage: (text) => view.current?.postMessage(text),
    run: (script) => view.current?.injectJavaScript(`${script}; true;`),
    reload: () => {
      setThere(false);
      view.current?.reload();
    },
    goBack: () => view.current?.goBack(),
  }));
  const isLocal = isLocalPage(address);
  const isOfSchool = isSchoolPage(address);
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
          if (!state.url.endsWith(DOOR)) onNavigationStateChange?.(state);
        }}
        onLoadEnd={({ nativeEvent }) => setThere(!nativeEvent.url.endsWith(DOOR))}
        originWhitelist={['*']}
        onShouldStartLoadWithRequest={mayLoad}
        onOpenWindow={onOpenWindow}
        cacheEnabled={false}
        sharedCookiesEnabled
        geolocationEnabled={isOfSchool}
        forceDarkOn={false}
        bounces={false}
        showsVerticalScrollIndicator={false}
        mediaPlaybackRequiresUserAction={false}
        allowsInlineMediaPlayback
        allowsFullscreenVideo
        mixedContentMode="always"
        mediaCapturePermissionGrantType={isOfSchool ? 'grantIfSameHostElsePrompt' : 'prompt'}
        allowFileAccess={isLocal}
        allowUniversalAccessFromFileURLs={isLocal}
        allowingReadAccessToURL={isLocal ? localPage().replace(/[^/]*$/, '') : undefined}
        renderError={() => error}
      />
      {(!isThere || isBusy) && <View style={styles.over}>{loading}</View>}
    </View>
  );
}

/** A web page inside the app. */
export const WebFrame = (props: WebFrameProps) => <Frame key={props.address} {...props} />;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  over: { ...StyleSheet.absoluteFill, backgroundColor: colors.WHITE },
});
