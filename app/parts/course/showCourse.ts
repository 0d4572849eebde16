import { MOOC } from '#/domain/courses';
import { course_card_point, course_code_point, course_manager_item_point } from '#/domain/points';
import type { Course } from '#/domain/records';
import { isVisitor } from '#/domain/roles';
import { withSpinner } from '#/feedback/toast';
import { queryCourse } from '#/flows/courseCalls';
import { isClearlyRefused } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { getFriendlyMsg } from '#/net/errors';
import { inBackground } from '#/net/request';
import { currentScreen, push } from '#/session/navigation';
import { Entry } from './home/useOpenCourse';

/** What every screen of a course is given. */
export const courseParams = (item: Course) => ({
  item,
  title: item.name,
  point: course_card_point(item.id, item.name ?? ''),
});

export const homeOf = ({ course_property }: Course) => (course_property === MOOC ? 'courseMoocDetail' : 'courseDetail');

/** Opens a course to which the user belongs. */
export const showCourse = (item: Course) => push(homeOf(item), courseParams(item));

/** Opens a course to which the user does not belong. */
export const lookAround = (item: Course) => push('courseVisitDetail', courseParams(item));

/**
 * Opens a course from wherever: its own people get in as what they are, everybody else looks around. A list may be older
 * than the user's place in the course. With `onClosed`, it is told why the school lets no visitor in, and nothing opens.
 */
export async function visitCourse(item: Course, onClosed?: (reason: string) => void) {
  if (!isVisitor(item.role)) return showCourse(item);
  const screen = currentScreen();
  if (await enterOwnCourse(item.id)) return;
  const entry = { group_id: item.site_id ?? '', role_type: Entry.visitor };
  const answer = onClosed && (await withSpinner(() => inBackground(() => HomeApi.queryGroupAccessAuth(entry))));
  if (!screen.isOnTop()) return;
  if (onClosed && isClearlyRefused(answer)) onClosed(getFriendlyMsg(answer.code, answer.message));
  else lookAround(item);
}

/** The same for a course of which only the id is known, and only for its own people. Gives whether the user is one. */
export async function enterOwnCourse(group_id: string) {
  const screen = currentScreen();
  const answer = await withSpinner(() => queryCourse({ group_id }));
  if (!answer?.success || isVisitor(answer.data.role)) return false;
  if (screen.isOnTop()) showCourse(answer.data);
  return true;
}

export const showAnnouncements = (group_id: string) =>
  push('courseNotice', { title: '课程公告列表', point: course_manager_item_point(group_id, '课程公告') });

/** Reads the code of a course, or of anything else. */
export const openScanner = () => push('scan', { title: '扫一扫', point: course_code_point() });
