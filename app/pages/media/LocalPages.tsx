/*
 * Shows pages that come with the app in a web view, found by the `path` in the route. Both screens
 * share `LocalPage`, which adds the tokens and the handlers for calls from the page; they differ
 * in whether the app draws the title bar.
 */
import { useRoute } from '@react-navigation/native';
import { type ComponentProps, useRef } from 'react';
import { CommonWebView, Header, IconButton, PageContainer } from '#/components';
import { localPageHandlers } from '#/flows/pageCalls';
import { localPage } from '#/platform/localPage';

type Place = { path: string; item?: { name: string } };
/**
 * The cast is not checked at run time: whoever opens these routes has to give a `path`.
 */
const usePlace = () => useRoute().params as Place;

const LocalPage = ({ path, ref }: Pick<Place, 'path'> & Pick<ComponentProps<typeof CommonWebView>, 'ref'>) => (
  <CommonWebView ref={ref} address={localPage(path)} withTokens handlers={localPageHandlers} />
);

/** A note of a course or sub-group. */
export function CourseNoteWebviewPage() {
  const { item, path } = usePlace();
  // Lets the refresh button reload the web view; before that view exists, a press does nothing.
  const page = useRef<{ reload(): void; postMessage(text: string): void }>(null);
  return (
    <PageContainer>
      <Header title={item?.name}>
        <IconButton icon="refresh" label="刷新" onPress={() => page.current?.reload()} />
      </Header>
      <LocalPage ref={page} path={path} />
    </PageContainer>
  );
}

/** A page with a title bar of its own. */
export function LocalWebviewPage() {
  const { path } = usePlace();
  return (
    <PageContainer>
      <LocalPage path={path} />
    </PageContainer>
  );
}
