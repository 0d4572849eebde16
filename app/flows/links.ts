import { toast_info } from '#/feedback/toast';
import { push } from '#/session/navigation';

/** What stands behind the mark in a path, up to each next slash. */
const segmentsAfter = (mark: string, path: string) => path.slice(path.indexOf(mark) + mark.length).split('/');

/** Opens the document or folder that a share link names. */
export const toShowSharedResource = (path: string) =>
  push('shareDocumentFolder', { node_id: segmentsAfter('mynote/sharing/', path).at(-1) });

/** Opens the resource of a course that a link names. */
export function toShowCourseResource(path: string) {
  const segments = segmentsAfter('/mycourse/', path);
  push('courseFolder', { group_id: segments[0], node_id: segments.at(-1) });
}

/**
 * Follows a link that led from one of the platform's web pages into the app.
 * The `web_path` in its query says what the user was looking at there.
 */
export function dealScheme(query: string) {
  const field = query.split('&').find((part) => part.includes('web_path'));
  const path = field?.split('=')[1] ?? '';
  if (path.includes('/questionbank/')) toast_info('移动端暂未开放题库功能，请去web端查看。');
  else if (path.includes('mynote/sharing')) toShowSharedResource(path);
  else if (path.includes('/resource/') && path.includes('/mycourse/')) toShowCourseResource(path);
}
