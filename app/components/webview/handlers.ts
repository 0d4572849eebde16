import { hasPreview } from '#/domain/files';
import { tellNoViewer } from '#/feedback/resources';
import { localPage } from '#/platform/localPage';
import { getRouter, push } from '#/session/navigation';
import type { Opened } from '#/session/routes';
import type { PageHandlers } from './messages';

type Sent = { [name in string]?: unknown };

/** Pages may send anything, and a screen that gets a record for its title would fail. */
const text = (sent: unknown) => (sent == null || typeof sent === 'object' ? undefined : String(sent));

/** Opens a file that a page names. */
const show = (viewer: 'video' | 'audio' | 'img' | 'officeWeb', name: unknown, file: Sent) =>
  push(viewer, {
    item: {
      name: text(name),
      quote_id: text(file.quote_id),
      video_id: text(file.video_id),
      url: text(file.url),
      download: 2,
    },
    title: text(name),
    fromBridge: true,
  });

const opening = (hasTokens: boolean): PageHandlers => ({
  onVideoClick: ({ id, videoId, fileName }: Sent) => show('video', fileName, { video_id: videoId, quote_id: id }),
  onShowAudio: ({ id, fileName }: Sent) => show('audio', fileName, { quote_id: id }),
  onShowImage: ({ url, name }: Sent) => show('img', name, { url }),
  onShowOffice({ quote_id, name }: Sent) {
    if (hasPreview(text(name) ?? '')) show('officeWeb', name, { quote_id });
    else tellNoViewer();
  },
  onOpenWebview({ url, title, needAuth, hideNav, isLocal }: Sent) {
    const address = text(url) ?? '';
    // In the app's own page a page may choose the route, but nothing else.
    if (isLocal && !address.startsWith('#')) return;
    push('openWebview', {
      title: text(title),
      hideNav: Boolean(hideNav),
      source_url: isLocal ? localPage(address) : address,
      // A page that has no tokens can't get them through another one.
      needAuth: Boolean(needAuth) && hasTokens,
      fromBridge: true,
    });
  },
  onOpenRobot({ question, ask_meta }: Sent) {
    // A reminder or link may have led to the page past its course.
    const { course } = (getRouter().params ?? {}) as Pick<Opened, 'course'>;
    push('aiGuidaWeb', { title: '智能引导助手', question: text(question), ask_meta, course });
  },
});

type Page = { hasTokens: boolean; isShowing: boolean; close: () => void; renew: () => unknown; ready: () => void };

/** What every page can ask for. Screens add their own, but can't replace these. */
export const baseMessageHandles = ({ hasTokens, isShowing, close, renew, ready }: Page): PageHandlers => ({
  // A second tap may come when another screen covers the page already.
  ...(isShowing && { ...opening(hasTokens), onGoBack: close }),
  onTokenInvalid: renew,
  onLoaded: ready,
});
