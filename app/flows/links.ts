import { roleToSorter, VISITOR } from '#/domain/roles';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import { goToGroupFileDesc } from './openResource';

/** What stands behind the mark in a path, up to each next slash. */
const segmentsAfter = (mark: string, path: string) => path.slice(path.indexOf(mark) + mark.length).split('/');

/** Opens the document or folder that a share link names. */
export const toShowSharedResource = (path: string) =>
  push('shareDocumentFolder', { node_id: segmentsAfter('mynote/sharing/', path).at(-1) ?? '' });

/** Opens the resource of a course that a link names, if the user may see it. */
export async function toShowCourseResource(path: string) {
  const segments = segmentsAfter('/mycourse/', path);
  const [group_id = ''] = segments;
  const node_id = segments.at(-1) ?? '';
  const access = await HomeApi.getResourceByQrcode({ group_id, node_id });
  if (!access?.success) return;
  const { is_can_access, is_in_group, roles } = access.data;
  if (!is_can_access) return toast_info('没有权限访问此资源');
  const node = await HomeApi.classResourceInfo({ node_id, is_scan_resource: true });
  if (!node?.success) return;
  // Somebody with several roles sees it in the highest.
  const [role] = (roles ?? []).filter(Boolean).sort((a, b) => roleToSorter(a) - roleToSorter(b));
  goToGroupFileDesc(node.data, (is_in_group && role) || VISITOR);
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
  else if (path.includes('/resource/') && path.includes('/mycourse/')) void toShowCourseResource(path);
}
