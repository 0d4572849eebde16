import { MOOC } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { isVisitor } from '#/domain/roles';
import { course_card_point, course_code_point, course_manager_item_point } from '#/domain/trackingPoints';
import { withSpinner } from '#/feedback/toast';
import { queryCourse } from '#/flows/course/queryCourse';
import { HomeApi } from '#/net/api';
import { getFriendlyMsg } from '#/net/errors';
import { inBackground } from '#/net/request';
import { isExplicitRefusal } from '#/net/response';
import { currentScreen, push } from '#/session/navigation';
import { Entry } from './home/useAsCurrentCourse';

/** The route parameters of every screen of a course. */
export const courseParams = (item: Course) => ({
  item,
  title: item.name,
  point: course_card_point(item.id, item.name ?? ''),
});

export const courseHomeRoute = ({ course_property }: Course) =>
  course_property === MOOC ? 'courseMoocDetail' : 'courseDetail';

/** Opens a course as one of its members. */
export const showCourse = (item: Course) => push(courseHomeRoute(item), courseParams(item));

/** Opens a course as a visitor. */
export const openAsVisitor = (item: Course) => push('courseVisitDetail', courseParams(item));

/**
 * Opens a course as a member, or else as a visitor. Lists may be outdated, so the user's role is checked first. With
 * `onClosed`, a course that refuses visitors doesn't open, and `onClosed` gets the reason.
 */
export async function visitCourse(item: Course, onClosed?: (reason: string) => void) {
  if (!isVisitor(item.role)) return showCourse(item);
  const screen = currentScreen();
  if (await enterOwnCourse(item.id)) return;
  const entry = { group_id: item.site_id ?? '', role_type: Entry.visitor };
  const answer = onClosed && (await withSpinner(() => inBackground(() => HomeApi.queryGroupAccessAuth(entry))));
  if (!screen.isOnTop()) return;
  if (onClosed && isExplicitRefusal(answer)) onClosed(getFriendlyMsg(answer.code, answer.message));
  else openAsVisitor(item);
}

/** Opens a course by its id, only if the user is a member, and returns whether that is so. */
export async function enterOwnCourse(group_id: string) {
  const screen = currentScreen();
  const answer = await withSpinner(() => queryCourse({ group_id }));
  if (!answer?.success || isVisitor(answer.data.role)) return false;
  if (screen.isOnTop()) showCourse(answer.data);
  return true;
}

export const showAnnouncements = (group_id: string) =>
  push('courseNotice', { title: '课程公告列表', point: course_manager_item_point(group_id, '课程公告') });

/** Scans the QR code of a course, or of anything else. */
export const openScanner = () => push('scan', { title: '扫一扫', point: course_code_point() });
