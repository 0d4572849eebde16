import { AuthActions, HomeActions, MessageActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { put } from '#/session/session';
import { changeCourse } from '../course/openedCourse';
import { eventFlow, isMe, isOpen } from './events';
import { memberRemoved, showOut } from './members';

/** The user's lists show unread messages only where they were asked to. */
const UNREAD = { msg_status: 0 };
const readTodos = () => put(MessageActions.getMsgTodoNotices(UNREAD));
const readVerdicts = () => put(MessageActions.getMsgPersonalNotices(UNREAD));

/** What concerns the user's place in courses and at the school. */
export const messageEvents = () =>
  eventFlow({
    [EventCode.courseDeleted]: ({ operator, group }) => {
      put(HomeActions.getTeamCountNum());
      if (isOpen(group?.id)) showOut(`课程《${group?.name ?? ''}》已被${operator?.nickname ?? ''}删除`);
    },
    [EventCode.removedFromCourse]: memberRemoved(true),
    [EventCode.invitation]: readTodos,
    [EventCode.application]: readTodos,
    [EventCode.applicationAnswered]: readVerdicts,
    [EventCode.schoolAnswered]: () => {
      // Somebody whom a school lets in has a place there from now on.
      put(AuthActions.getUserInfo());
      readVerdicts();
    },
  });

/** The settings of a course. */
export const settingEvents = () =>
  eventFlow({
    [EventCode.courseTimesChanged]: ({ group, content }) => {
      const { start_time, end_time } = content ?? {};
      changeCourse(group?.id, (course) => ({
        ...course,
        ...(start_time && { start_time }),
        ...(end_time && { end_time }),
      }));
    },
    [EventCode.announcement]: ({ operator }) => {
      if (!isMe(operator)) put(MessageActions.getMsgCourseNotices(UNREAD));
    },
  });
