/*
 * Shows an address or an HTML text in an iframe and gives pages of the app's own origin the
 * message bridge of a native web view. The mount effect puts start and onload on the frame and
 * then loads it; the page's first line calls start, which installs the bridge and runs the
 * injected scripts. State moves from loading to shown or failed and decides what covers the frame.
 * A new address mounts a new Frame through its key.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { isWebAddress } from '#/domain/address';
import { EmptyView } from './EmptyView';
import { LoadingView } from './LoadingView';
import type { WebFrameProps } from './WebFrame';

/** The window of a page on the app's own origin. Pages of other origins are closed to the app, and the app to them. */
type Page = Window &
  typeof globalThis & {
    ReactNativeWebView?: { postMessage(text: string): void };
    navigation?: EventTarget & { canGoBack: boolean; back(): void };
  };
/** The first line of each page calls `start`, before the page's own scripts run. */
type FrameElement = HTMLIFrameElement & { orvia?: { start(page: Page): void } };

/**
 * Put before HTML given as text. The catch keeps the page running where frameElement or its start
 * cannot be reached.
 */
const FIRST_LINE = '<script>try{frameElement.orvia.start(window)}catch(e){}</script>';

/** A frame tells nobody that its page couldn't be loaded, so the address is asked once more. */
const answers = (address: string) =>
  fetch(address, { method: 'HEAD', mode: 'no-cors' }).then(
    () => true,
    () => false,
  );

function Frame(props: WebFrameProps) {
  const { address, html, showLoading = true, error = <EmptyView title="无法载入当前页面" />, ref } = props;
  // With neither HTML nor a web address the state begins as failed and load does nothing.
  const isPage = Boolean(html) || isWebAddress(address);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>(isPage ? 'loading' : 'failed');
  const frame = useRef<FrameElement>(null);
  // contentDocument is null for a page of another origin, so undefined here means the page is
  // closed to the app.
  const ownPage = () => (frame.current?.contentDocument ? (frame.current.contentWindow as Page) : undefined);

  const hear = useEffectEvent((text: string) => props.onMessage?.(text));
  const report = useEffectEvent(({ location, document, navigation }: Page) =>
    props.onNavigationStateChange?.({
      url: location.href,
      title: document.title,
      canGoBack: navigation?.canGoBack ?? false,
    }),
  );
  const start = useEffectEvent((page: Page) => {
    const { before, after } = props;
    page.ReactNativeWebView = { postMessage: (text) => hear(String(text)) };
    page.addEventListener('DOMContentLoaded', () => {
      if (after) page.eval(after);
      setState('shown');
      report(page);
    });
    page.navigation?.addEventListener('currententrychange', () => report(page));
    // Runs at once, while the page is still at its first line; the after script waits for
    // DOMContentLoaded, when the document has been parsed.
    if (before) page.eval(before);
  });

  const load = () => {
    if (!frame.current || !isPage) return;
    if (html) frame.current.srcdoc = FIRST_LINE + html;
    else frame.current.src = address;
  };
  const loadFirst = useEffectEvent(load);
  // A reachable own page counts as shown. For others the no-cors request decides: it fails on a
  // network error, but a 404 still counts as an answer.
  const settle = useEffectEvent(async () => setState(ownPage() || (await answers(address)) ? 'shown' : 'failed'));
  useEffect(() => {
    if (!frame.current) return;
    // Both handlers must be in place before loading starts, or the page's first line would find no
    // start to call.
    frame.current.orvia = { start: (page) => start(page) };
    frame.current.onload = () => void settle();
    loadFirst();
  }, []);

  const loadAgain = () => {
    setState('loading');
    load();
  };
  useImperativeHandle(ref, () => ({
    postMessage: (text) => {
      const page = ownPage();
      // Built with the page's own MessageEvent constructor, so the event belongs to that window;
      // without an own page nothing is sent.
      page?.dispatchEvent(new page.MessageEvent('message', { data: text }));
    },
    reload: () => (ownPage() ? ownPage()?.location.reload() : loadAgain()),
    goBack: () => {
      const { navigation } = ownPage() ?? {};
      // Where the Navigation API can be reached but has no earlier entry, nothing happens; where
      // it cannot, the given address is loaded again.
      if (navigation?.canGoBack) navigation.back();
      else if (!navigation) loadAgain();
    },
  }));

  return (
    <View style={styles.fill}>
      <iframe
        ref={frame}
        title="网页"
        allow="camera; microphone; geolocation; fullscreen; autoplay; clipboard-write"
        style={{ flex: 1, width: '100%', border: 0 }}
      />
      {state === 'loading' && showLoading && <LoadingView style={styles.over} />}
      {state === 'failed' && <View style={styles.over}>{error}</View>}
    </View>
  );
}

/** A web page inside the app. */
export const WebFrame = (props: WebFrameProps) => <Frame key={props.address} {...props} />;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  over: { ...StyleSheet.absoluteFill, backgroundColor: colors.WHITE },
});
