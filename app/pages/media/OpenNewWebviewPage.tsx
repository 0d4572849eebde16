/*
 * Shows the address from the route's parameters in a web view, under an optional header whose
 * refresh button reloads the page through a ref.
 */
import { useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { CommonWebView, Header, IconButton, LoadingView, PageContainer } from '#/components';
import { localPageHandlers } from '#/flows/pageCalls';
import { isLocalPage } from '#/platform/localPage';
import type { Routes } from '#/session/routes';

/** A page that another page asked the app to open. */
export default function OpenNewWebviewPage() {
  const { title, source_url, needAuth, hideNav } = useRoute().params as Routes['openWebview'];
  const page = useRef<{ reload(): void; postMessage(text: string): void }>(null);
  // Handlers go along only if the opener asked for tokens and the address counts as a local page;
  // if either condition fails, the page gets none.
  const handlers = needAuth && isLocalPage(source_url) ? localPageHandlers : undefined;
  return (
    <PageContainer>
      {!hideNav && (
        <Header title={title}>
          <IconButton icon="refresh" label="刷新" onPress={() => page.current?.reload()} />
        </Header>
      )}
      <LoadingView showLoading={!source_url}>
        <CommonWebView ref={page} address={source_url} withTokens={needAuth} handlers={handlers} />
      </LoadingView>
    </PageContainer>
  );
}
