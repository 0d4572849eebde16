import { HomeActions } from '#/actions';
import { mayDelete, reasonToStay } from '#/domain/courseList';
import { PRIVATE } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { ensure } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { carryOut, toast_fail } from '#/feedback/toast';
import { showCourse } from '#/parts/course/showCourse';

/** Private courses open from no list. */
export const checkPublic = ({ public_type }: Course) => ensure(public_type !== PRIVATE, '该课程未公开，无法访问');

export function enterCourse(course: Course) {
  if (checkPublic(course)) showCourse(course);
}

/** Deletes the course, or leaves one that somebody else has opened, once the user is sure. */
function quitCourse(course: Course) {
  const reason = reasonToStay(course);
  if (reason) return toast_fail(reason);
  const { id: group_id, name } = course;
  const deletes = mayDelete(course);
  const leave = () => {
    if (deletes) carryOut(HomeActions.deleteGroup({ group_id }));
    else if (!judgeGroupIsEnd(course)) carryOut(HomeActions.quitGroup({ group_id }));
  };
  const question = deletes ? `删除课程后不可恢复，确定要删除课程《${name}》吗？` : `是否退出课程《${name}》`;
  confirmRemoval('提示', question, leave, '确认');
}

export const showCourseMenu = (course: Course) =>
  showMenu([
    { text: '查看课程', run: () => enterCourse(course) },
    { text: mayDelete(course) ? '删除课程' : '退出课程', destroys: true, run: () => quitCourse(course) },
  ]);
