import { useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  CommonWebView,
  type CommonWebViewProps,
  type CommonWebViewRef,
  confirmDiscard,
  Header,
  IconButton,
  PageContainer,
  useLatestCallback,
} from '#/components';
import { type FileItem, saveFile } from '#/flows/download';
import { canRotate, lockPortrait, rotateScreen } from '#/platform/screen';
import { FileHeader } from '../media/FileHeader';
import { UnsavedWarning, useIsUploading } from './UnsavedWarning';
import { useMessageTarget } from './useMessageTarget';

/** What differs between the screens that show a web page. */
export type WebPageProps = Pick<
  CommonWebViewProps,
  'address' | 'withTokens' | 'canBack' | 'isSlow' | 'handlers' | 'extraJavaScript'
> & {
  /** title of the screen's header; left out for pages that have their own */
  title?: string;
  /** the file that the user can save, if any */
  file?: FileItem;
  /** the header has a button to reload the page */
  canReload?: boolean;
  /** the user can rotate the page to landscape */
  canRotate?: boolean;
  /** the page gets messages about the course */
  receivesMessages?: boolean;
  /** Shown below the page; `url` is the page's current URL. */
  footer?: (url: string) => ReactNode;
  /** called when the page opens; returns a function to call when it closes */
  visit?: () => () => void;
};

function useRestorePortrait(isActive: boolean) {
  useEffect(() => (isActive ? lockPortrait : undefined), [isActive]);
}

function useVisit(visit: WebPageProps['visit']) {
  const startVisit = useLatestCallback(() => visit?.());
  useEffect(() => startVisit(), [startVisit]);
}

/** The screen for all web pages. */
export function WebPage(props: WebPageProps) {
  const {
    title,
    file,
    canReload,
    canRotate: mayRotate = false,
    receivesMessages = false,
    footer,
    visit,
    ...page
  } = props;
  const view = useRef<CommonWebViewRef>(null);
  const [url, setUrl] = useState('');
  const params = useRoute().params as { title?: string } | undefined;
  const showsRotate = mayRotate && canRotate;
  const targetHandlers = useMessageTarget(view, receivesMessages);
  const isUploading = useIsUploading();
  const reload = () => view.current?.reload();
  useEffect(() => {
    if (!isUploading) return;
    const tell = (state: boolean) =>
      view.current?.postMessage(JSON.stringify({ handlerName: 'onUploading', data: { isUploading: state } }));
    tell(true);
    return () => tell(false);
  }, [isUploading]);
  useRestorePortrait(showsRotate);
  useVisit(visit);
  return (
    <PageContainer>
      {title !== undefined && (
        <FileHeader
          title={title}
          onSave={file && (() => saveFile(file))}
          onRefresh={canReload ? () => (isUploading ? confirmDiscard(reload) : reload()) : undefined}
        >
          {showsRotate && <IconButton icon="changeWindow" label="旋转屏幕" onPress={() => void rotateScreen()} />}
        </FileHeader>
      )}
      <UnsavedWarning>
        <CommonWebView
          ref={view}
          {...page}
          handlers={{ ...page.handlers, ...targetHandlers }}
          head={title === undefined && <Header title={params?.title} />}
          onNavigationStateChange={(state) => setUrl(state.url)}
        />
      </UnsavedWarning>
      {footer?.(url)}
    </PageContainer>
  );
}
