import { AuthActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { dispatch } from '#/session/session';
import { changeCourse } from '../course/openedCourse';
import { eventFlow, isMe, isOpen } from './events';
import { memberRemoved, showOut } from './members';
import { updateCourseCounts, updateCourseMessages, updatePersonalMessages, updateTodos } from './refetch';

/** What concerns the user's place in courses and at the school. */
export const messageEvents = () =>
  eventFlow({
    [EventCode.courseDeleted]: ({ operator, group }) => {
      updateCourseCounts();
      if (isOpen(group?.id)) showOut(`课程《${group?.name ?? ''}》已被${operator?.nickname ?? ''}删除`);
    },
    [EventCode.removedFromCourse]: memberRemoved(true),
    [EventCode.invitation]: updateTodos,
    [EventCode.application]: updateTodos,
    [EventCode.applicationAnswered]: updatePersonalMessages,
    [EventCode.schoolAnswered]: () => {
      // Somebody whom a school lets in has a place there from now on.
      dispatch(AuthActions.getUserInfo());
      updatePersonalMessages();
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
      if (!isMe(operator)) updateCourseMessages();
    },
  });
