import { AuthActions } from '#/actions';
import { MOOC } from '#/domain/courses';
import { isExpiredFor, isTrashed } from '#/domain/documents';
import type { DocumentNode } from '#/domain/records';
import { roleToSorter, VISITOR } from '#/domain/roles';
import { readScanned } from '#/domain/scanned';
import { toastForbidden, toastOnlyOnWeb } from '#/feedback/resources';
import { toast_info, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { schoolNow } from '#/platform/clock';
import { dispatchAsync, readState } from '#/session/session';
import { queryResourceAnywayInfo } from '../files';
import { openShared } from '../openDocument';
import { checkOpenable, goToGroupFileDesc } from '../openResource';

/** The path segments of an address after `mark`. */
const segmentsAfter = (mark: string, link: string) =>
  link
    .slice(link.indexOf(mark) + mark.length)
    .replace(/[?#].*/s, '')
    .split('/')
    .filter(Boolean);

/** A link may open the app before the user's record was loaded. */
async function userId() {
  const { id } = readState(({ auth }) => auth.user);
  if (id) return id;
  const answer = await dispatchAsync(AuthActions.getUserInfo());
  return answer?.success ? answer.data.id : undefined;
}

/** Why a shared document can't be opened any more, or undefined if it can. */
function whyNotShared(shared: DocumentNode, user_id: string) {
  if (isTrashed(shared)) return '资源已删除，无法进行预览';
  if (shared.is_shared === false) return '分享已失效，无法进行预览';
  return isExpiredFor(user_id, shared, schoolNow()) ? '分享已过期，无法进行预览' : undefined;
}

/** Returns false if the user has left the screen that opened the link. */
type IsWanted = () => boolean;
const always: IsWanted = () => true;

/** Opens the document or folder of a share link, if it is still shared. */
export async function toShowSharedResource(link: string, isWanted = always) {
  const user_id = await userId();
  if (!user_id) return;
  const answer = await queryResourceAnywayInfo(segmentsAfter('mynote/sharing', link).at(-1) ?? '', user_id);
  if (!answer?.success || !isWanted()) return;
  const shared = answer.data;
  const reason = whyNotShared(shared, user_id);
  if (reason) return toast_info(reason);
  await openShared(shared);
}

/** Opens the course resource of a link, if the user may see it. */
export async function toShowCourseResource(link: string, isWanted = always) {
  const segments = segmentsAfter('/mycourse', link);
  const [group_id = ''] = segments;
  const node_id = segments.at(-1) ?? '';
  const access = await HomeApi.getResourceByQrcode({ group_id, node_id });
  if (!access?.success) return;
  const { is_can_access, is_in_group, roles } = access.data;
  if (!is_can_access) return toastForbidden();
  const node = await HomeApi.classResourceInfo({ node_id, is_scan_resource: true });
  if (!node?.success) return;
  const found = await HomeApi.queryGroup({ group_id });
  if (!found?.success || !isWanted()) return;
  const { data: course } = found;
  // With several roles, the highest one counts.
  const [highest] = (roles ?? []).filter(Boolean).sort((a, b) => roleToSorter(a) - roleToSorter(b));
  const role = (is_in_group && highest) || VISITOR;
  if (!(await checkOpenable(node.data, role, course, isWanted))) return;
  const item = { ...node.data, paper_id: node.data.quote_id };
  goToGroupFileDesc(item, role, { course, isMooc: course.course_property === MOOC });
}

/** Opens a scanned document or resource. Returns what was scanned, so that the screen can handle other codes itself. */
export async function openScanned(text: string, isWanted = always) {
  const scanned = readScanned(text);
  if (scanned.kind === 'questionBank') toastOnlyOnWeb('题库');
  if (scanned.kind === 'sharedDocument') await withSpinner(() => toShowSharedResource(text, isWanted));
  if (scanned.kind === 'courseResource') await withSpinner(() => toShowCourseResource(text, isWanted));
  return scanned;
}
