import { useNavigation } from '@react-navigation/native';
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import type { PageTokens } from '#/domain/webPages';
import { toast_done } from '#/feedback/toast';
import { isSchoolAddress, schoolOrigins } from '#/net/prefix';
import { endSession } from '#/net/request';
import { localPage } from '#/platform/localPage';
import { storage } from '#/platform/storage';
import { onTokensRenewed } from '#/session/renewal';
import { session } from '#/session/session';
import { FailedView } from '../lists/FailedView';
import { LoadingView } from '../lists/LoadingView';
import { webViewBridgeScript } from './bridge';
import { baseMessageHandles } from './handlers';
import { type PageHandlers, webViewOnMessage } from './messages';
import { tokenScript } from './tokens';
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
  const tokens = withTokens ? await keptTokens() : undefined;
  const addressWith = async (given: Partial<PageTokens>) =>
    (typeof address === 'string' ? address : await address(given)) ?? '';
  const signed = tokens && (await addressWith(tokens));
  return {
    address: signed && isSchoolAddress(signed) ? signed : await addressWith({}),
    tokens: tokens ? handOver(tokens) : '',
  };
}

type PageFailedProps = { way: string; onPress: () => void };
function PageFailed({ way, onPress }: PageFailedProps) {
  // The page can't say any more that it has loaded.
  useEffect(toast_done, []);
  return <FailedView title={`无法载入当前页面，请${way}重试`} way={way} onRetry={onPress} />;
}

/** One of the platform's web pages, which can sign in as the user and call the app. */
export function CommonWebView(props: CommonWebViewProps) {
  const { address, withTokens = false, canBack = true, handlers, extraJavaScript = '', ref } = props;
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

  // The page would go on with tokens that have ended.
  useEffect(() => {
    if (!withTokens) return;
    return onTokensRenewed(async () => {
      const tokens = handOver(await keptTokens());
      setPage((open) => open && { ...open, tokens });
      frame.current?.run(tokens);
    });
  }, [withTokens]);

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
    const known = { ...handlers, ...baseMessageHandles({ hasTokens: withTokens, isShowing, close }) };
    void webViewOnMessage(text, known, (answer) => frame.current?.postMessage(answer));
  };
  const onNavigationStateChange = (state: PageState) => {
    // The platform shows its own sign-in when it no longer knows the user.
    if (state.url.includes('/auth/signin')) endSession();
    props.onNavigationStateChange?.(state);
  };

  if (!page) return <LoadingView />;
  return (
    <WebFrame
      ref={frame}
      address={page.address}
      before={`${page.tokens}\n${extraJavaScript}`.trim()}
      after={webViewBridgeScript}
      onMessage={onMessage}
      onNavigationStateChange={onNavigationStateChange}
      showLoading={false}
      error={
        canBack ? <PageFailed way="退出" onPress={close} /> : <PageFailed way="刷新" onPress={() => void reload()} />
      }
    />
  );
}
