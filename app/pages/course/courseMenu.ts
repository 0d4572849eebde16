/*
 * Decides what a user can do with a course in a list: open it, delete or leave it, or drop it from
 * the collected ones. `enterCourse` lets a course through only after the check for private ones.
 * Quitting passes a check and a confirmation before a request is dispatched.
 */
import { HomeActions } from '#/actions';
import { leaveProblem, mayDelete } from '#/domain/courseList';
import { PRIVATE } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { ensure } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_fail, withSpinner } from '#/feedback/toast';
import { setCourseCollect } from '#/parts/course/setCourseCollect';
import { showCourse } from '#/parts/course/showCourse';
import { schoolNow } from '#/platform/clock';

const NOT_PUBLIC = '该课程未公开，无法访问';
/** Private courses can't be opened from any list. */
export const isPrivate = ({ public_type }: Course) => public_type === PRIVATE;
export const checkPublic = (course: Course) => ensure(!isPrivate(course), NOT_PUBLIC);

export function enterCourse(course: Course) {
  if (checkPublic(course)) showCourse(course);
}

/** After a confirmation, deletes the course, or leaves it if the user may not delete it. */
function quitCourse(course: Course) {
  // A reason against leaving ends the matter with a toast, before any question is asked.
  const reason = leaveProblem(course, schoolNow());
  if (reason) return toast_fail(reason);
  const { id: group_id, name } = course;
  // Fixed before the question, so that the request matches the text that the user confirmed.
  const deletes = mayDelete(course);
  const leave = () => {
    // `judgeGroupIsEnd` is asked only after the confirmation and only for leaving; if it returns
    // true, no request is sent.
    if (deletes) dispatchWithSpinner(HomeActions.deleteGroup({ group_id }));
    else if (!judgeGroupIsEnd(course)) dispatchWithSpinner(HomeActions.quitGroup({ group_id }));
  };
  const question = deletes ? `删除课程后不可恢复，确定要删除课程《${name}》吗？` : `是否退出课程《${name}》`;
  confirmRemoval('提示', question, leave, '确认');
}

type CollectedMenu = { open: () => void; onRemoved: () => void; reason?: string };
/** Lets users remove a collected course that they can't open, for a `reason`, or that has become their own. */
export function showCollectedMenu(course: Course, { open, onRemoved, reason = '' }: CollectedMenu) {
  // `onRemoved` waits for the server's acceptance, so after a failure the caller still has the
  // course.
  const removeCollected = async () => {
    const answer = await setCourseCollect(course.site_id ?? '', false);
    if (answer?.success) onRemoved();
  };
  const items = [
    { text: '查看课程', when: !isPrivate(course), run: open },
    { text: '取消收藏', run: () => void withSpinner(removeCollected) },
  ];
  // For a private course `NOT_PUBLIC` takes precedence over the caller's `reason`.
  showMenu(items, isPrivate(course) ? NOT_PUBLIC : reason);
}

export const showCourseMenu = (course: Course) =>
  showMenu([
    { text: '查看课程', run: () => enterCourse(course) },
    { text: mayDelete(course) ? '删除课程' : '退出课程', isDestructive: true, run: () => quitCourse(course) },
  ]);
