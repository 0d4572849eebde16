import { HomeActions } from '#/actions';
import { AGREE } from '#/domain/applications';
import { EventCode, type Member, type Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { toast_info } from '#/feedback/toast';
import { closeFrom, isClass, judgeInClassRoom, popToTop, type RouteName } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import { changeCourse, removeCourse } from '../course/currentCourse';
import { offerLostText } from '../open';
import { closeWithDialog, type EventBody, eventFlow, isCurrentCourse, isMe, isOwnCourse, isSameId } from './events';
import {
  updateCourse,
  updateCourseCounts,
  updateCourseLists,
  updateGroupMembers,
  updateGroupResources,
  updateTaskNotices,
  updateTodos,
} from './refetch';

const memberOf = (user_id: string | undefined) =>
  readState(({ home }) => home.courseMembers).find((member) => isSameId(member.user_id, user_id));
const changeMember = (member: Member, change: Partial<Member>) =>
  dispatch(HomeActions.setGroupMembers({ id: member.user_id, method: 'put', data: { ...member, ...change } }));

function dropMember({ group, content }: EventBody) {
  if (group?.id) updateCourse(group.id);
  const member = isCurrentCourse(group?.id) && memberOf(content?.id);
  if (member) dispatch(HomeActions.setGroupMembers({ id: member.user_id, method: 'delete' }));
}

/** Closes all screens of the current course and its dialog, and tells the user why. */
export function exitCourse(reason: string) {
  const written = session.webview?.written;
  dispatch(HomeActions.hideAlertDialog());
  toast_info(reason);
  popToTop();
  if (written?.trim()) offerLostText(reason, written);
}

/** Somebody doesn't belong to a course any more. If that is the user, `reason` says why the course closes. */
const memberGone = (reason: string, keepsCurrentCourse: boolean) => (event: EventBody) => {
  const { group, content } = event;
  if (!isMe(content)) return dropMember(event);
  const wasOpen = isCurrentCourse(group?.id);
  updateCourseCounts();
  if (!wasOpen || !keepsCurrentCourse) removeCourse(group?.id);
  if (wasOpen) exitCourse(reason);
};
/** There are two events for the removal of a member; after one of them, the current course stays in the lists. */
export const memberRemoved = (keepsCurrentCourse: boolean) => (event: EventBody) => {
  if (!isMe(event.operator)) memberGone('您已被移出当前课程', keepsCurrentCourse)(event);
};

function roleChanged({ group, content }: EventBody) {
  const role = content?.new_role;
  // An unknown role must not give any rights.
  if (!role || !getMemberRole(role) || !group?.id) return;
  updateCourse(group.id);
  if (isMe(content)) ownRoleChanged(group.id, role);
  const member = isCurrentCourse(group.id) && memberOf(content.id);
  if (!member) return;
  changeMember(member, { role });
  // Only the server knows the class of a new student.
  if (role === STUDENT) updateGroupMembers(group.id);
  updateGroupResources(group.id);
}
/** Screens that students may not use. Those for editing texts are left out, so that no unsaved text gets lost. */
const FOR_STAFF: RouteName[] = [
  'courseMemberAdd',
  'courseClassOpen',
  'courseGroupAdd',
  'courseResourceMove',
  'courseResourceStudy',
  'courseCommonTaskSetting',
  'courseQuesTaskSetting',
  'courseQuesTaskMoreSetting',
  'courseMoocCommonTaskSetting',
  'courseMoocQuesTaskSetting',
  'courseTaskArchive',
  'courseMoocTaskArchive',
  'courseTeacherAppraise',
  'courseEvaluationBuild',
  'courseIdea',
  'courseTeachSign',
  'courseReflect',
];

/** Students and staff see different lists of courses, tasks and classes. */
function ownRoleChanged(group_id: string, role: Role) {
  const before = readState(({ home }) => home.course.role);
  changeCourse(group_id, (course) => ({ ...course, role }));
  updateCourseLists();
  const wasOpen = isCurrentCourse(group_id);
  if (wasOpen) {
    updateGroupResources(group_id);
    updateTaskNotices(group_id);
  }
  const hasChangedSides = wasOpen && (before === STUDENT) !== (role === STUDENT);
  const isForbidden = (screen: { name: string; params?: object }) => {
    // Students and staff have different screens for a class.
    if (hasChangedSides && isClass(screen)) return true;
    // The screen may have been opened from a message, without the course.
    const { item } = (screen.params ?? {}) as { item?: { group_id?: string } };
    const isOfCourse = wasOpen || item?.group_id === group_id;
    return role === STUDENT && isOfCourse && FOR_STAFF.includes(screen.name as RouteName);
  };
  if (closeWithDialog(() => closeFrom(isForbidden)) || hasChangedSides)
    toast_info(`您的身份已变更为${getMemberRole(role)}`);
}

/** Events of course members. */
export const memberEvents = () =>
  eventFlow({
    [EventCode.memberJoined]: ({ operator, group }) => {
      // On another device, or because a teacher has accepted them.
      if (isMe(operator)) updateCourseCounts();
      // A colleague may have accepted the application, which is then no longer a to-do.
      if (readState(({ message }) => message.msgCountInfo.todo_msg_count)) updateTodos();
      if (!group?.id || !isOwnCourse({ group }) || !isCurrentCourse(group.id)) return;
      updateGroupMembers(group.id);
      updateCourse(group.id);
    },
    // The user's own application.
    [EventCode.applicationAnswered]: ({ content }) => {
      if (!judgeInClassRoom() && content?.verify === AGREE) updateCourseCounts();
    },
    // The user may have left on another device.
    [EventCode.memberLeft]: memberGone('您已退出当前课程', false),
    [EventCode.memberRemoved]: memberRemoved(false),
    [EventCode.roleChanged]: roleChanged,
    [EventCode.memberMuted]: ({ operator, group, content }) => {
      const member = !isMe(operator) && isCurrentCourse(group?.id) && memberOf(content?.id);
      if (member && content?.ban) changeMember(member, { ban: content.ban });
    },
  });
