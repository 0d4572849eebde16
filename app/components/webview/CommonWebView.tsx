import { useNavigation } from '@react-navigation/native';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { schoolOrigins } from '#/net/prefix';
import { endSession } from '#/net/request';
import { localPage } from '#/platform/localPage';
import { storage } from '#/platform/storage';
import { session } from '#/session/session';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { MainTitle } from '../basics/Text';
import { webViewBridgeScript } from './bridge';
import { baseMessageHandles } from './handlers';
import { type PageHandlers, webViewOnMessage } from './messages';
import { tokenScript } from './tokens';
import { type PageState, WebFrame, type WebFrameHandle } from './WebFrame';

type CommonWebViewProps = {
  address: string;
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
  ref?: Ref<WebFrameHandle>;
};

async function pageTokens() {
  const access_token = (await storage.get('access_token')) ?? '';
  const refresh_token = (await storage.get('refresh_token')) ?? '';
  const tokens = { refresh_token, access_token, access_group_token: session.access_group_token ?? '' };
  return tokenScript(tokens, schoolOrigins(), localPage());
}

/** One of the platform's web pages, which can sign in as the user and call the app. */
export function CommonWebView(props: CommonWebViewProps) {
  const { address, withTokens = false, canBack = true, handlers, extraJavaScript = '', ref } = props;
  const navigation = useNavigation();
  const frame = useRef<WebFrameHandle>(null);
  const [tokens, setTokens] = useState(withTokens ? undefined : '');
  useEffect(() => {
    if (withTokens) void pageTokens().then(setTokens);
  }, [withTokens]);

  const reload = async () => {
    // The sign-in may have been renewed since the page was opened.
    if (withTokens) setTokens(await pageTokens());
    frame.current?.reload();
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

  if (tokens === undefined) return null;
  const way = canBack ? '退出' : '刷新';
  return (
    <WebFrame
      ref={frame}
      address={address}
      before={`${tokens}\n${extraJavaScript}`.trim()}
      after={webViewBridgeScript}
      onMessage={onMessage}
      onNavigationStateChange={onNavigationStateChange}
      showLoading={false}
      error={
        <View style={styles.error}>
          <MainTitle title={`无法载入当前页面，请${way}重试`} />
          <Button
            text={way}
            type={BUTTON_TYPE.WARNING}
            style={styles.button}
            onPress={() => (canBack ? close() : void reload())}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  error: { ...baseStyles.column_hc_vc, flex: 1, gap: 12 },
  button: { width: 120 },
});
