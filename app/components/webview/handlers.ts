import { Platform } from 'react-native';
import { hasPreview, isPdfAddress } from '#/domain/files';
import { YES } from '#/domain/yesNo';
import { toastNoViewer } from '#/feedback/resources';
import { toOpenLink } from '#/flows/open';
import { localPage } from '#/platform/localPage';
import { getRouter, push } from '#/session/navigation';
import type { Opened } from '#/session/routes';
import type { PageHandlers } from './messages';

type PageData = { [name in string]?: unknown };

/** Pages may send anything, and a screen would crash with an object as its title. */
const asText = (sent: unknown) => (sent == null || typeof sent === 'object' ? undefined : String(sent));

/** Opens a file that a page names. */
const openFile = (viewer: 'video' | 'audio' | 'img' | 'officeWeb', name: unknown, file: PageData) =>
  push(viewer, {
    item: {
      name: asText(name),
      quote_id: asText(file.quote_id),
      video_id: asText(file.video_id),
      url: asText(file.url),
      download: YES,
    },
    title: asText(name),
    fromBridge: true,
  });

const openHandlers = (hasTokens: boolean): PageHandlers => ({
  onVideoClick: ({ id, videoId, fileName }: PageData) =>
    openFile('video', fileName, { video_id: videoId, quote_id: id }),
  onShowAudio: ({ id, fileName }: PageData) => openFile('audio', fileName, { quote_id: id }),
  onShowImage: ({ url, name }: PageData) => openFile('img', name, { url }),
  onShowOffice({ quote_id, name }: PageData) {
    if (hasPreview(asText(name) ?? '')) openFile('officeWeb', name, { quote_id });
    else toastNoViewer();
  },
  onOpenWebview({ url, title, needAuth, hideNav, isLocal }: PageData) {
    const address = asText(url) ?? '';
    // With `isLocal`, a page may only choose a route of the app's own page.
    if (isLocal && !address.startsWith('#')) return;
    // Android's web view shows no PDF, nor does Chrome inside a sandbox, which all pages in the app have.
    if (Platform.OS !== 'ios' && isPdfAddress(address)) return void toOpenLink(address);
    push('openWebview', {
      title: asText(title),
      hideNav: Boolean(hideNav),
      source_url: isLocal ? localPage(address) : address,
      // A page that has no tokens can't get them through another one.
      needAuth: Boolean(needAuth) && hasTokens,
      fromBridge: true,
    });
  },
  onOpenRobot({ question, ask_meta }: PageData) {
    // If the page was opened from a reminder or link, its course isn't open, and the route has it instead.
    const { course } = (getRouter().params ?? {}) as Pick<Opened, 'course'>;
    push('aiGuidaWeb', { title: '智能引导助手', question: asText(question), ask_meta, course });
  },
});

type Page = { hasTokens: boolean; isShowing: boolean; close: () => void; renew: () => unknown; ready: () => void };

/** The handlers that every page has. Screens add their own, but can't override these. */
export const baseMessageHandles = ({ hasTokens, isShowing, close, renew, ready }: Page): PageHandlers => ({
  // Another screen may cover the page already when a second tap arrives.
  ...(isShowing && { ...openHandlers(hasTokens), onGoBack: close }),
  onTokenInvalid: renew,
  onLoaded: ready,
});
