import { HomeActions } from '#/actions';
import { EventCode, type Member, type Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { toast_info } from '#/feedback/toast';
import { closeFrom, isClass, judgeInClassRoom, popToTop, type RouteName } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { changeCourse, dropCourse } from '../course/openedCourse';
import { type EventBody, eventFlow, isMe, isMine, isOpen, isSameId, takeAway } from './events';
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
  const member = isOpen(group?.id) && memberOf(content?.id);
  if (member) dispatch(HomeActions.setGroupMembers({ id: member.user_id, method: 'delete' }));
}

/** Takes the user out of the open course, together with what it has just asked them. */
export function showOut(reason: string) {
  dispatch(HomeActions.hideAlertDialog());
  toast_info(reason);
  popToTop();
}

/** Somebody was removed from a course. Two events tell it; one of them leaves the lists of an open course alone. */
export const memberRemoved = (keepsOpenCourse: boolean) => (event: EventBody) => {
  const { operator, group, content } = event;
  if (isMe(operator)) return;
  if (!isMe(content)) return dropMember(event);
  const wasOpen = isOpen(group?.id);
  updateCourseCounts();
  if (!wasOpen || !keepsOpenCourse) dropCourse(group?.id);
  if (wasOpen) showOut('您已被移出当前课程');
};

function roleChanged({ group, content }: EventBody) {
  const role = content?.new_role;
  // A role that nobody knows must not give any rights.
  if (!role || !getMemberRole(role) || !group?.id) return;
  updateCourse(group.id);
  if (isMe(content)) ownRoleChanged(group.id, role);
  const member = isOpen(group.id) && memberOf(content.id);
  if (!member) return;
  changeMember(member, { role });
  // Only the school knows the class of a new student.
  if (role === STUDENT) updateGroupMembers(group.id);
  updateGroupResources(group.id);
}
/** What only staff do in a course. Where they write texts is left out: nobody loses their words with a right. */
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
];

/** Students and staff see other courses, tasks and classes. */
function ownRoleChanged(group_id: string, role: Role) {
  const before = readState(({ home }) => home.course.role);
  changeCourse(group_id, (course) => ({ ...course, role }));
  updateCourseLists();
  const wasOpen = isOpen(group_id);
  if (wasOpen) {
    updateGroupResources(group_id);
    updateTaskNotices(group_id);
  }
  const isOther = wasOpen && (before === STUDENT) !== (role === STUDENT);
  const isLost = (screen: { name: string; params?: object }) => {
    // The screen of a class is that of the role in which it was entered.
    if (isOther && isClass(screen)) return true;
    // A message may have led there, without the course.
    const { item } = (screen.params ?? {}) as { item?: { group_id?: string } };
    const isThere = wasOpen || item?.group_id === group_id;
    return role === STUDENT && isThere && FOR_STAFF.includes(screen.name as RouteName);
  };
  if (takeAway(() => closeFrom(isLost)) || isOther) toast_info(`您的身份已变更为${getMemberRole(role)}`);
}

/** Members come, go and change. */
export const memberEvents = () =>
  eventFlow({
    [EventCode.memberJoined]: ({ group }) => {
      // Somebody else who teaches may have let them in, and nothing is left to do.
      if (readState(({ message }) => message.msgCountInfo.todo_msg_count)) updateTodos();
      if (!group?.id || !isMine({ group }) || !isOpen(group.id)) return;
      updateGroupMembers(group.id);
      updateCourse(group.id);
    },
    // The user may come into a course.
    [EventCode.applicationAnswered]: ({ content }) => {
      if (!judgeInClassRoom() && content?.verify === 1) updateCourseCounts();
    },
    [EventCode.memberLeft]: dropMember,
    [EventCode.memberRemoved]: memberRemoved(false),
    [EventCode.roleChanged]: roleChanged,
    [EventCode.memberMuted]: ({ operator, group, content }) => {
      const member = !isMe(operator) && isOpen(group?.id) && memberOf(content?.id);
      if (member && content?.ban) changeMember(member, { ban: content.ban });
    },
  });
