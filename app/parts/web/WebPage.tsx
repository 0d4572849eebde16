import { useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  CommonWebView,
  type CommonWebViewProps,
  type CommonWebViewRef,
  Header,
  IconButton,
  PageContainer,
  useLatestCallback,
} from '#/components';
import { type FileItem, saveFile } from '#/flows/download';
import { canTurn, lockPortrait, turnScreen } from '#/platform/screen';
import { FileHeader } from '../media/FileHeader';
import { useOpenPage } from './useOpenPage';
import { WritingPlace } from './WritingPlace';

/** What differs between the screens that show a web page. */
export type WebPageProps = Pick<
  CommonWebViewProps,
  'address' | 'withTokens' | 'canBack' | 'isSlow' | 'handlers' | 'extraJavaScript'
> & {
  /** heads the screen; a page without it has a bar of its own */
  title?: string;
  /** what the user may save, if anything */
  file?: FileItem;
  /** it reads better on its side */
  turns?: boolean;
  /** it hears what happens in the course meanwhile */
  isTold?: boolean;
  /** Stands below the page; `url` is where the user has gone in it. */
  footer?: (url: string) => ReactNode;
  /** reports that the user has come; what it gives reports that they have left */
  visit?: () => () => void;
};

function useTurning(turns: boolean) {
  useEffect(() => (turns ? lockPortrait : undefined), [turns]);
}

function useVisit(visit: WebPageProps['visit']) {
  const begin = useLatestCallback(() => visit?.());
  useEffect(() => begin(), [begin]);
}

/** The frame of every screen that shows a web page. */
export function WebPage(props: WebPageProps) {
  const { title, file, turns = false, isTold = false, footer, visit, ...page } = props;
  const view = useRef<CommonWebViewRef>(null);
  const [url, setUrl] = useState('');
  const params = useRoute().params as { title?: string } | undefined;
  const mayTurn = turns && canTurn;
  useOpenPage(view, isTold);
  useTurning(mayTurn);
  useVisit(visit);
  return (
    <PageContainer>
      {title !== undefined && (
        <FileHeader title={title} onSave={file && (() => saveFile(file))} onRefresh={() => view.current?.reload()}>
          {mayTurn && <IconButton icon="changeWindow" label="旋转屏幕" onPress={() => void turnScreen()} />}
        </FileHeader>
      )}
      <WritingPlace>
        <CommonWebView
          ref={view}
          {...page}
          head={title === undefined && <Header title={params?.title} />}
          onNavigationStateChange={(state) => setUrl(state.url)}
        />
      </WritingPlace>
      {footer?.(url)}
    </PageContainer>
  );
}
