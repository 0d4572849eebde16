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
import { useTokenRenewal } from './useTokenRenewal';
import { type PageState, WebFrame, type WebFrameHandle } from './WebFrame';

/**
 * The URL of a page. Some of the school's pages expect the user's tokens in it: then this is a function that gets them,
 * but is called again without tokens if the URL isn't the school's. It returns undefined if the URL could not be
 * loaded.
 */
type PageAddress = string | ((tokens: Partial<PageTokens>) => string | undefined | Promise<string | undefined>);

export type CommonWebViewRef = Pick<WebFrameHandle, 'postMessage' | 'reload'>;

export type CommonWebViewProps = {
  address: PageAddress;
  /** Gives the page the user's tokens, `inAddress` by its URL alone. Only the school's pages ever get them. */
  withTokens?: boolean | 'inAddress';
  /** The button on a page that can't be loaded: to leave the screen, or else to reload. */
  canBack?: boolean;
  /** handlers for the page's calls, besides those that every page has */
  handlers?: PageHandlers;
  onNavigationStateChange?: (state: PageState) => void;
  /** The page reports when it is ready. Until then a loading view covers it, up to a time limit. */
  isSlow?: boolean;
  /** shown above the loading view, for screens without a header of their own */
  head?: ReactNode;
  /** runs in the page before the page's own scripts */
  extraJavaScript?: string;
  /** For sending messages to the page, and for reloading it. */
  ref?: Ref<CommonWebViewRef>;
};

const storedTokens = async (): Promise<PageTokens> => ({
  refresh_token: (await storage.get('refresh_token')) ?? '',
  access_token: (await storage.get('access_token')) ?? '',
  access_group_token: session.access_group_token ?? '',
});
const tokensScript = (tokens: PageTokens) => tokenScript(tokens, schoolOrigins(), localPage());

async function resolvePage(address: PageAddress, withTokens: CommonWebViewProps['withTokens']) {
  const tokens = await storedTokens();
  const resolveAddress = async (passedTokens: Partial<PageTokens>) =>
    (typeof address === 'string' ? address : await address(passedTokens)) ?? '';
  const signedAddress = withTokens && (await resolveAddress(tokens));
  // What the address depends on is loaded from the school, which may have refreshed the tokens.
  if (signedAddress && (await storedTokens()).access_token !== tokens.access_token)
    return resolvePage(address, withTokens);
  return {
    address: signedAddress && isSchoolAddress(signedAddress) ? signedAddress : await resolveAddress({}),
    tokens,
  };
}

/** A slow page shows after this time even if it never reports that it is ready. */
const READY_TIMEOUT_MS = 6000;

type PageFailedProps = { buttonText: string; onPress: () => void; onShow: () => void };
function PageFailed({ buttonText, onPress, onShow }: PageFailedProps) {
  useEffect(onShow, [onShow]);
  return <FailedView title={`无法载入当前页面，请${buttonText}重试`} buttonText={buttonText} onRetry={onPress} />;
}

/** A web page that can call the app and, if it belongs to the school, use the user's tokens. */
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
  const isInAddress = withTokens === 'inAddress';
  const navigation = useNavigation();
  const frame = useRef<WebFrameHandle>(null);
  const [page, setPage] = useState<Awaited<ReturnType<typeof resolvePage>>>();

  const findCurrentPage = useEffectEvent(() => resolvePage(address, withTokens));
  const fixedAddress = typeof address === 'string' ? address : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a function gives is asked for once, and to reload
  useEffect(() => {
    let isCurrent = true;
    void findCurrentPage().then((resolved) => isCurrent && setPage(resolved));
    return () => {
      isCurrent = false;
    };
  }, [fixedAddress, withTokens]);

  const [isBusy, setBusy] = useState(isSlow);
  const runLater = useTimeout();
  const showPage = useLatestCallback(() => setBusy(false));
  useEffect(() => runLater(showPage, READY_TIMEOUT_MS), [runLater, showPage]);

  const reload = async () => {
    const resolved = await resolvePage(address, withTokens);
    setPage(resolved);
    // A changed URL, such as one with newer tokens, loads by itself.
    if (resolved.address === page?.address) frame.current?.reload();
  };
  // Passes refreshed tokens to the page, which would go on with expired ones.
  const passTokens = useLatestCallback(async () => {
    // A new URL loads the page anew, so it has to wait until the page's tokens are refused.
    if (isInAddress) return;
    const tokens = await storedTokens();
    // The user has signed out in another window.
    if (!tokens.access_token) return;
    setPage((current) => current && { ...current, tokens });
    if (withTokens) frame.current?.run(tokensScript(tokens));
  });
  useEffect(() => onTokensRefreshed(passTokens), [passTokens]);
  const renew = useTokenRenewal(page?.tokens.access_token ?? '', isInAddress ? reload : passTokens);

  const close = () => {
    if (navigation.canGoBack()) navigation.goBack();
  };
  useImperativeHandle(ref, () => ({
    reload: () => void reload(),
    postMessage: (text) => frame.current?.postMessage(text),
  }));

  const onMessage = (text: string) => {
    const isShowing = navigation.isFocused();
    const allHandlers = {
      ...handlers,
      ...baseMessageHandles({ hasTokens: Boolean(withTokens), isShowing, close, renew, ready: showPage }),
    };
    void webViewOnMessage(text, allHandlers, (answer) => frame.current?.postMessage(answer));
  };
  const onNavigationStateChange = (state: PageState) => {
    // The school's pages redirect to their own sign-in when the session has expired.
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
  const errorAction = canBack
    ? { buttonText: '退出', onPress: close }
    : { buttonText: '刷新', onPress: () => void reload() };
  return (
    <WebFrame
      ref={frame}
      address={page.address}
      before={`${withTokens === true ? tokensScript(page.tokens) : ''}\n${extraJavaScript}`.trim()}
      after={webViewBridgeScript}
      onMessage={onMessage}
      onNavigationStateChange={onNavigationStateChange}
      loading={loading}
      isBusy={isBusy}
      error={<PageFailed {...errorAction} onShow={showPage} />}
    />
  );
}
