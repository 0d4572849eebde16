/*
 * Shows the address from the route in a web frame under a title bar, with an error view whose
 * button leads back. No handlers are passed to the frame.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { FailedView, Header, PageContainer, WebFrame, type WebFrameHandle } from '#/components';
import { pop } from '#/session/navigation';
import type { Routes } from '#/session/routes';

/** An ordinary web page, such as the user agreement: it can't call the app, and knows no user. */
export default function CommonWebViewScreen({ route }: NativeStackScreenProps<Routes, 'commonWeb'>) {
  const { title, url } = route.params;
  const frame = useRef<WebFrameHandle>(null);
  // Follows the page's own history and decides what the error button does: after a link inside the
  // page has failed it returns to the previous page, and with no history it closes the screen.
  const [canGoBack, setCanGoBack] = useState(false);
  return (
    <PageContainer>
      <Header title={title} />
      <WebFrame
        ref={frame}
        address={url}
        onNavigationStateChange={(page) => setCanGoBack(page.canGoBack)}
        error={
          <FailedView
            title="无法载入当前页面，请返回重试"
            buttonText="返回上一页面"
            style={styles.error}
            onRetry={() => (canGoBack ? frame.current?.goBack() : pop())}
          />
        }
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  error: { backgroundColor: colors.BG },
});
