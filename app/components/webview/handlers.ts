import { toast_cancel } from '#/feedback/toast';
import { endSession } from '#/net/request';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';
import type { PageHandlers } from './messages';

type Texts = { [name in string]?: string };
type Viewer = 'video' | 'audio' | 'img' | 'officeWeb';

/** Opens a file that a page names; `download` 2 lets the user save it. */
const show = (viewer: Viewer, file: Texts) =>
  push(viewer, { item: { ...file, download: 2 }, title: file.name, fromBridge: true });

type Link = { url: string; title: string; needAuth?: boolean; hideNav?: boolean; isLocal?: boolean };

/** What every page can ask for. Screens add their own, but can't replace these. */
export const baseMessageHandles = (page: { hasTokens: boolean; close: () => void }): PageHandlers => ({
  onVideoClick: ({ id, videoId, fileName }: Texts) =>
    show('video', { name: fileName, video_id: videoId, quote_id: id }),
  onShowAudio: ({ id, fileName }: Texts) => show('audio', { name: fileName, quote_id: id }),
  onShowImage: ({ url, name }: Texts) => show('img', { name, url }),
  onShowOffice: ({ quote_id, name }: Texts) => show('officeWeb', { name, quote_id }),
  // A page that has no tokens can't get them through another one.
  onOpenWebview: ({ url, title, needAuth, hideNav, isLocal }: Link) =>
    push('openWebview', {
      title,
      hideNav,
      source_url: isLocal ? localPage(url) : url,
      needAuth: needAuth && page.hasTokens,
      fromBridge: true,
    }),
  onOpenRobot: ({ question, ask_meta }: Texts) => push('aiGuidaWeb', { title: '智能引导助手', question, ask_meta }),
  onTokenInvalid: endSession,
  onGoBack: page.close,
  onLoaded: toast_cancel,
});
