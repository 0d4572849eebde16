import { useNavigation } from '@react-navigation/native';
import { type ReactNode, type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import type { PageTokens } from '#/domain/webPages';
import { isSchoolAddress, schoolOrigins } from '#/net/prefix';
import { endSession } from '#/net/request';
import { localPage } from '#/platform/localPage';
import { storage } from '#/platform/storage';
import { session } from '#/session/session';
import { onTokensRefreshed } from '#/session/tokenRefresh';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { useTimeout } from '../hooks/useTimeout';
import { FailedView } from '../lists/FailedView';
import { LoadingView } from '../lists/LoadingView';
import { webViewBridgeScript } from './bridge';
import { baseMessageHandles } from './handlers';
import { type PageHandlers, webViewOnMessage } from './messages';
import { tokenScript } from './tokens';
import { useRenewal } from './useRenewal';
import { type PageState, WebFrame, type WebFrameHandle } from './WebFrame';

/**
 * Where a page is. Some of the school's pages look for the user's tokens in their address: a function is given them, but
 * none for an address of another site. It gives nothing when the address could not be found out.
 */
type PageAddress = string | ((tokens: Partial<PageTokens>) => string | undefined | Promise<string | undefined>);

export type CommonWebViewRef = Pick<WebFrameHandle, 'postMessage' | 'reload'>;

export type CommonWebViewProps = {
  address: PageAddress;
  /** Whether the page may act for the user. Pages of other sites never may. */
  withTokens?: boolean;
  /** What a page that can't be loaded offers: to leave the screen, or to load again. */
  canBack?: boolean;
  /** what the page can ask for besides the things that every page can */
  handlers?: PageHandlers;
  onNavigationStateChange?: (state: PageState) => void;
  /** The page says itself when it can be seen. Until then it is covered, if it doesn't take too long to say so. */
  isSlow?: boolean;
  /** stands above the page until it can be seen, where nothing else does */
  head?: ReactNode;
  /** runs in the page before the page's own scripts */
  extraJavaScript?: string;
  /** `session.webview` takes this handle while others may speak to the page. */
  ref?: Ref<CommonWebViewRef>;
};

const keptTokens = async (): Promise<PageTokens> => ({
  refresh_token: (await storage.get('refresh_token')) ?? '',
  access_token: (await storage.get('access_token')) ?? '',
  access_group_token: session.access_group_token ?? '',
});
const handOver = (tokens: PageTokens) => tokenScript(tokens, schoolOrigins(), localPage());

async function findPage(address: PageAddress, withTokens: boolean) {
  const tokens = await keptTokens();
  const addressWith = async (given: Partial<PageTokens>) =>
    (typeof address === 'string' ? address : await address(given)) ?? '';
  const signed = withTokens && (await addressWith(tokens));
  return { address: signed && isSchoolAddress(signed) ? signed : await addressWith({}), tokens };
}

/** A page that never says that it can be seen, shows after this. */
const PATIENCE = 6000;

type PageFailedProps = { way: string; onPress: () => void; onShow: () => void };
function PageFailed({ way, onPress, onShow }: PageFailedProps) {
  useEffect(onShow, [onShow]);
  return <FailedView title={`无法载入当前页面，请${way}重试`} way={way} onRetry={onPress} />;
}

/** One of the platform's web pages, which can sign in as the user and call the app. */
export function CommonWebView(props: CommonWebViewProps) {
  const {
    address,
    withTokens = false,
    canBack = true,
    isSlow = false,
    head,
    handlers,
    extraJavaScript = '',
    ref,
  } = props;
  const navigation = useNavigation();
  const frame = useRef<WebFrameHandle>(null);
  const [page, setPage] = useState<Awaited<ReturnType<typeof findPage>>>();

  const find = useEffectEvent(() => findPage(address, withTokens));
  const fixedAddress = typeof address === 'string' ? address : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a function gives is asked for once, and to reload
  useEffect(() => {
    let isWanted = true;
    void find().then((found) => isWanted && setPage(found));
    return () => {
      isWanted = false;
    };
  }, [fixedAddress, withTokens]);

  const [isBusy, setBusy] = useState(isSlow);
  const later = useTimeout();
  const ready = useLatestCallback(() => setBusy(false));
  useEffect(() => later(ready, PATIENCE), [later, ready]);

  // The page would go on with tokens that have ended.
  const hand = useLatestCallback(async () => {
    const tokens = await keptTokens();
    // The user has signed out in another window.
    if (!tokens.access_token) return;
    setPage((open) => open && { ...open, tokens });
    if (withTokens) frame.current?.run(handOver(tokens));
  });
  useEffect(() => onTokensRefreshed(hand), [hand]);
  const renew = useRenewal(page?.tokens.access_token ?? '', hand);

  const reload = async () => {
    const found = await findPage(address, withTokens);
    setPage(found);
    // Another address, such as one with newer tokens, is loaded by itself.
    if (found.address === page?.address) frame.current?.reload();
  };
  const close = () => {
    if (navigation.canGoBack()) navigation.goBack();
  };
  useImperativeHandle(ref, () => ({
    reload: () => void reload(),
    postMessage: (text) => frame.current?.postMessage(text),
  }));

  const onMessage = (text: string) => {
    const isShowing = navigation.isFocused();
    const known = { ...handlers, ...baseMessageHandles({ hasTokens: withTokens, isShowing, close, renew, ready }) };
    void webViewOnMessage(text, known, (answer) => frame.current?.postMessage(answer));
  };
  const onNavigationStateChange = (state: PageState) => {
    // The platform shows its own sign-in when it no longer knows the user.
    if (state.url.includes('/auth/signin')) endSession();
    props.onNavigationStateChange?.(state);
  };

  const loading = (
    <>
      {head}
      <LoadingView text="页面加载中..." />
    </>
  );
  if (!page) return loading;
  const wayOut = canBack ? { way: '退出', onPress: close } : { way: '刷新', onPress: () => void reload() };
  return (
    <WebFrame
      ref={frame}
      address={page.address}
      before={`${withTokens ? handOver(page.tokens) : ''}\n${extraJavaScript}`.trim()}
      after={webViewBridgeScript}
      onMessage={onMessage}
      onNavigationStateChange={onNavigationStateChange}
      loading={loading}
      isBusy={isBusy}
      error={<PageFailed {...wayOut} onShow={ready} />}
    />
  );
}
