import { useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { CustomPressable } from '#/components/CustomPressable';
import { Header } from '#/components/Header';
import { LoadingView } from '#/components/LoadingView';
import { PageContainer } from '#/components/PageContainer';
import { CommonWebView } from '#/components/webview/CommonWebView';
import type { Routes } from '#/session/routes';

/** A page that another page asked the app to open. */
export default function OpenNewWebviewPage() {
  const { title, source_url, needAuth, hideNav } = useRoute().params as Routes['openWebview'];
  const page = useRef<{ reload(): void; postMessage(text: string): void }>(null);
  return (
    <PageContainer>
      {!hideNav && (
        <Header title={title}>
          <CustomPressable hitSlop={sizes.PressableSlop} onPress={() => page.current?.reload()} aria-label="刷新">
            <AppIcon.refresh size={sizes.BigIcon} color={colors.NavTitle} />
          </CustomPressable>
        </Header>
      )}
      <LoadingView showLoading={!source_url}>
        <CommonWebView ref={page} address={source_url} withTokens={needAuth} />
      </LoadingView>
    </PageContainer>
  );
}
