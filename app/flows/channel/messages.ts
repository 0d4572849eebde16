/*
 * Reacts to events about the user's courses, schools and messages and about course settings: state
 * changes at once, and what only the server knows is requested again.
 */
import { AuthActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { dispatch } from '#/session/session';
import { changeCourse } from '../course/currentCourse';
import { eventFlow, isCurrentCourse, isMe } from './events';
import { exitCourse, memberRemoved } from './members';
import { updateCourseCounts, updateCourseMessages, updatePersonalMessages, updateTodos } from './refetch';

/** Events about the user's membership in courses and schools. */
export const messageEvents = () =>
  eventFlow({
    [EventCode.courseDeleted]: ({ operator, group }) => {
      updateCourseCounts();
      // An event without a group id never matches the current course, so it closes nothing.
      if (isCurrentCourse(group?.id)) exitCourse(`课程《${group?.name ?? ''}》已被${operator?.nickname ?? ''}删除`);
    },
    [EventCode.removedFromCourse]: memberRemoved(true),
    [EventCode.invitation]: updateTodos,
    [EventCode.application]: updateTodos,
    [EventCode.applicationAnswered]: updatePersonalMessages,
    [EventCode.schoolAnswered]: () => {
      // After an accepted application, the user's record contains the new school.
      dispatch(AuthActions.getUserInfo());
      updatePersonalMessages();
    },
  });

/** The settings of a course. */
export const settingEvents = () =>
  eventFlow({
    [EventCode.courseTimesChanged]: ({ group, content }) => {
      const { start_time, end_time } = content ?? {};
      // A missing or empty time keeps the old value, as spreading it adds nothing: with start ''
      // and end '2027-01-31', only the end changes.
      changeCourse(group?.id, (course) => ({
        ...course,
        ...(start_time && { start_time }),
        ...(end_time && { end_time }),
      }));
    },
    [EventCode.announcement]: ({ operator }) => {
      // The user's own announcements cause no reload.
      if (!isMe(operator)) updateCourseMessages();
    },
  });
