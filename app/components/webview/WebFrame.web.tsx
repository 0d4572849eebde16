import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { isWebAddress } from '#/domain/address';
import { isPdfAddress } from '#/domain/files';
import { isSchoolPage } from '#/net/prefix';
import { isReachable } from '#/platform/network';
import { shouldHandleTap } from '../basics/doubleTap';
import { recordActivity } from '../basics/PageContainer';
import { EmptyView } from '../lists/EmptyView';
import { LoadingView } from '../lists/LoadingView';
import type { WebFrameProps } from './WebFrame';

/** The window of a page on the app's own origin. The app has no access to pages of other origins. */
type Page = Window &
  typeof globalThis & {
    ReactNativeWebView?: { postMessage(text: string): void };
    navigation?: EventTarget & { canGoBack: boolean };
  };
/** The first script of each page calls `start`, before the page's other scripts run. */
type FrameElement = HTMLIFrameElement & { orvia?: { start(page: Page): void } };

/**
 * The page's permissions. Navigating the whole window isn't one: the page could replace the app with a fake sign-in.
 */
const SANDBOX = [
  'allow-same-origin',
  'allow-scripts',
  'allow-forms',
  'allow-modals',
  'allow-downloads',
  'allow-popups',
  'allow-popups-to-escape-sandbox',
].join(' ');

const COMMON_PERMISSIONS = 'fullscreen; autoplay; clipboard-write';
/** Only the school's pages get the permissions that the user has granted the app. */
const permissionsOf = (address: string) =>
  isSchoolPage(address) ? `camera; microphone; geolocation; ${COMMON_PERMISSIONS}` : COMMON_PERMISSIONS;

/** Chrome shows no PDF inside a sandbox: a link to one opens a window of its own. */
const openPdfsOutside = (page: Page) =>
  page.addEventListener('click', ({ target }) => {
    const link = (target as Element).closest<HTMLAnchorElement>('a[href]');
    if (link && isPdfAddress(link.href)) link.target = '_blank';
  });

/** Events inside the frame don't reach the screen around it, which records when the user was last active. */
const observeActivity = (page: Page) => {
  for (const event of ['pointerdown', 'keydown', 'input', 'wheel']) page.addEventListener(event, recordActivity, true);
};

const isSameOrigin = (address: string) => new URL(address, location.href).origin === location.origin;
const MAX_ATTEMPTS = 3;

/**
 * If a page hasn't loaded after the first time, the app checks whether it is reachable; after the second it gives up.
 */
const REACHABLE_CHECK_MS = 3000;
const LOAD_TIMEOUT_MS = 30_000;

function Frame(props: WebFrameProps) {
  const { address, isBusy, loading = <LoadingView />, error = <EmptyView title="无法载入当前页面" />, ref } = props;
  const initialState = isWebAddress(address) ? 'loading' : 'failed';
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>(initialState);
  const [attempt, setAttempt] = useState(1);
  const frame = useRef<FrameElement>(null);
  const accessiblePage = () => (frame.current?.contentDocument ? (frame.current.contentWindow as Page) : undefined);

  const onPageMessage = useEffectEvent((text: string) => props.onMessage?.(text));
  const reportState = useEffectEvent(({ location, document, navigation }: Page) =>
    props.onNavigationStateChange?.({
      url: location.href,
      title: document.title,
      canGoBack: navigation?.canGoBack ?? false,
    }),
  );
  /** The second tap of a double tap may hit what the first one has opened or closed, on either side of the frame. */
  const ignoreDoubleTaps = (page: Page) =>
    page.addEventListener(
      'click',
      (event) => {
        const { left = 0, top = 0 } = frame.current?.getBoundingClientRect() ?? {};
        const nativeEvent = {
          timeStamp: page.performance.timeOrigin - performance.timeOrigin + event.timeStamp,
          pageX: left + event.clientX,
          pageY: top + event.clientY,
          detail: event.detail,
          pointerType: 'frame',
        };
        // Taps inside the page may follow each other quickly: a label clicks its field at once.
        if (shouldHandleTap({ nativeEvent }, true)) return;
        event.preventDefault();
        event.stopImmediatePropagation();
      },
      true,
    );
  const start = useEffectEvent((page: Page) => {
    const { before, after } = props;
    page.ReactNativeWebView = { postMessage: (text) => onPageMessage(String(text)) };
    ignoreDoubleTaps(page);
    openPdfsOutside(page);
    observeActivity(page);
    page.addEventListener('DOMContentLoaded', () => {
      if (after) page.eval(after);
      setState('shown');
      reportState(page);
    });
    page.navigation?.addEventListener('currententrychange', () => reportState(page));
    if (before) page.eval(before);
  });
  // Mounts a new frame: setting the same URL again loads nothing if it has a hash.
  const reload = () => {
    setState(initialState);
    setAttempt(attempt + 1);
  };
  // Frames don't report that a page couldn't be loaded, so the app sends a request to its URL. If that succeeds, a page
  // of the app's own origin failed by chance and is loaded again, unless it has redirected to another site.
  const onFrameLoad = useEffectEvent(async () => {
    if (accessiblePage()) return setState('shown');
    if (!(await isReachable(address))) return setState('failed');
    if (state === 'loading' && isSameOrigin(address) && attempt < MAX_ATTEMPTS) reload();
    else setState('shown');
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has a frame of its own
  useEffect(() => {
    if (!frame.current || !isWebAddress(address)) return;
    frame.current.orvia = { start: (page) => start(page) };
    frame.current.onload = () => void onFrameLoad();
    frame.current.src = address;
  }, [address, attempt]);

  // Only Chromium says that a frame has failed, and no browser that its page never comes.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has its own time
  useEffect(() => {
    if (state !== 'loading') return;
    const giveUp = () => setState((now) => (now === 'loading' ? 'failed' : now));
    const reachableCheck = setTimeout(async () => {
      if (!(await isReachable(address))) giveUp();
      // The frame shows the browser's own error page.
      else if (isSameOrigin(address) && !accessiblePage() && attempt < MAX_ATTEMPTS) reload();
    }, REACHABLE_CHECK_MS);
    const timeout = setTimeout(giveUp, LOAD_TIMEOUT_MS);
    return () => {
      clearTimeout(reachableCheck);
      clearTimeout(timeout);
    };
  }, [state, address, attempt]);

  useImperativeHandle(ref, () => ({
    postMessage: (text) => {
      const page = accessiblePage();
      page?.dispatchEvent(new page.MessageEvent('message', { data: text }));
    },
    run: (script) => accessiblePage()?.eval(script),
    reload: () => {
      const page = accessiblePage();
      if (!page) return reload();
      setState('loading');
      page.location.reload();
    },
    // The frame shares the app's history: going back in it could leave the screen.
    goBack: reload,
  }));

  return (
    <View style={styles.fill}>
      <iframe
        key={attempt}
        ref={frame}
        title="网页"
        sandbox={SANDBOX}
        allow={permissionsOf(address)}
        style={{ flex: 1, width: '100%', border: 0 }}
      />
      {(state === 'loading' || isBusy) && <View style={styles.over}>{loading}</View>}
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
