import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { isWebAddress } from '#/domain/address';
import { isSchoolPage } from '#/net/prefix';
import { isReachable } from '#/platform/network';
import { EmptyView } from '../lists/EmptyView';
import { LoadingView } from '../lists/LoadingView';
import type { WebFrameProps } from './WebFrame';

/** The window of a page on the app's own origin. Pages of other origins are closed to the app, and the app to them. */
type Page = Window &
  typeof globalThis & {
    ReactNativeWebView?: { postMessage(text: string): void };
    navigation?: EventTarget & { canGoBack: boolean };
  };
/** The first line of each page calls `start`, before the page's own scripts run. */
type FrameElement = HTMLIFrameElement & { orvia?: { start(page: Page): void } };

/** What a page may do. Without leave to navigate the whole window it can't put itself, or a false sign-in, in the app's place. */
const SANDBOX = [
  'allow-same-origin',
  'allow-scripts',
  'allow-forms',
  'allow-modals',
  'allow-downloads',
  'allow-popups',
  'allow-popups-to-escape-sandbox',
].join(' ');

/** Chrome shows no PDF inside a sandbox. */
const isPdf = (address: string) => /^[^?#]*\.pdf(?:[?#]|$)/i.test(address);

const COMMON_RIGHTS = 'fullscreen; autoplay; clipboard-write';
/** What the user has allowed the app goes to no other site's page. */
const rightsOf = (address: string) =>
  isSchoolPage(address) ? `camera; microphone; geolocation; ${COMMON_RIGHTS}` : COMMON_RIGHTS;

const isOwn = (address: string) => new URL(address, location.href).origin === location.origin;
const ATTEMPTS = 3;

/** A page that hasn't come by then is asked for once more, to see whether it can be had; and at last it is given up. */
const LOOK = 3000;
const PATIENCE = 30_000;

function Frame(props: WebFrameProps) {
  const { address, isBusy, loading = <LoadingView />, error = <EmptyView title="无法载入当前页面" />, ref } = props;
  const atFirst = isWebAddress(address) ? 'loading' : 'failed';
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>(atFirst);
  const [attempt, setAttempt] = useState(1);
  const frame = useRef<FrameElement>(null);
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
    if (before) page.eval(before);
  });
  // The same address again would load nothing if it has a #.
  const startAgain = () => {
    setState(atFirst);
    setAttempt(attempt + 1);
  };
  // A frame tells nobody that its page couldn't be loaded, so the address is asked once more. If it answers now, a page of
  // the app's own origin was lost on its way, unless it has led on to another site.
  const settle = useEffectEvent(async () => {
    if (ownPage()) return setState('shown');
    if (!(await isReachable(address))) return setState('failed');
    if (state === 'loading' && isOwn(address) && attempt < ATTEMPTS) startAgain();
    else setState('shown');
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has a frame of its own
  useEffect(() => {
    if (!frame.current || !isWebAddress(address)) return;
    frame.current.orvia = { start: (page) => start(page) };
    frame.current.onload = () => void settle();
    frame.current.src = address;
  }, [address, attempt]);

  // Only Chromium says that a frame has failed, and no browser that its page never comes.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has its own time
  useEffect(() => {
    if (state !== 'loading') return;
    const giveUp = () => setState((now) => (now === 'loading' ? 'failed' : now));
    const look = setTimeout(async () => {
      if (!(await isReachable(address))) giveUp();
      // What stands there is the browser's own page, about a line that was cut.
      else if (isOwn(address) && !ownPage() && attempt < ATTEMPTS) startAgain();
    }, LOOK);
    const end = setTimeout(giveUp, PATIENCE);
    return () => {
      clearTimeout(look);
      clearTimeout(end);
    };
  }, [state, address, attempt]);

  useImperativeHandle(ref, () => ({
    postMessage: (text) => {
      const page = ownPage();
      page?.dispatchEvent(new page.MessageEvent('message', { data: text }));
    },
    run: (script) => ownPage()?.eval(script),
    reload: () => {
      const page = ownPage();
      if (!page) return startAgain();
      setState('loading');
      page.location.reload();
    },
    // The frame's history is the app's own: going back in it could leave the screen.
    goBack: startAgain,
  }));

  return (
    <View style={styles.fill}>
      <iframe
        key={attempt}
        ref={frame}
        title="网页"
        sandbox={isPdf(address) ? undefined : SANDBOX}
        allow={rightsOf(address)}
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
