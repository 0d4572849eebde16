import { HomeActions } from '#/actions';
import { isWork, playingCourseware } from '#/domain/classroom';
import { EventCode, type EventContent } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { TaskType } from '#/domain/tasks';
import { toast_info } from '#/feedback/toast';
import { closeFrom, isShowing } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import { refreshPage } from '#/session/webPage';
import { isSyncedSelector } from '#/state/selectors';
import { type EventBody, eventFlow, isMine, isOpen, isSameId, takeAway } from './events';
import { updateGroupResources, updateTaskMessages, updateTaskNotices } from './refetch';

const currentNode = () => readState(({ home }) => home.courseCurrentNode);

/** The live class, if it is one of this course. */
function classOf({ group }: EventBody) {
  const open = readState(({ home }) => home.liveClass);
  return isSameId(open.group_id, group?.id) ? open : undefined;
}

/** Students who don't follow the teacher's screen learn by a new look at the class what there is to do. */
function lookAtClass(event: EventBody) {
  const open = classOf(event);
  if (!event.group?.id || !open || readState(isSyncedSelector) || !isShowing('courseStudentClass')) return;
  const { id: group_id } = event.group;
  if (isWork(playingCourseware(open)))
    dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 1, needJoin: false }));
  // To enter anew would take the film from them that they watch.
  else dispatch(HomeActions.returnToClass({ group_id }));
}
/** Work that the class plays loads its tasks itself. */
function refreshPlayed(event: EventBody) {
  const played = readState(({ im }) => im.playCourseware);
  if (classOf(event) && isWork(played) && isSameId(played.node_id, event.content?.node_id)) refreshPage();
}
const isOnScreen = (content?: EventContent) => isSameId(currentNode().id, content?.node_id);

function refreshCourse({ group }: EventBody) {
  if (!group?.id || !isOpen(group.id)) return;
  updateGroupResources(group.id);
  updateTaskNotices(group.id);
}
function taskChanged(event: EventBody) {
  refreshPlayed(event);
  if (isOpen(event.group?.id) && isOnScreen(event.content)) refreshPage();
  refreshCourse(event);
}

/** Who sets tasks stays on the page of a revoked one; for students there is nothing left to do there. */
function leaveRevoked({ group, content }: EventBody) {
  if (!isOpen(group?.id) || !isOnScreen(content) || !session.webview) return;
  const { role } = readState(({ home }) => home.course);
  if (judgeRoleHasCourseOperationWeight(role)) return refreshPage();
  toast_info('任务已被撤销');
  const isRevoked = ({ params = {} }: { params?: { item?: { id?: string }; isCourse?: boolean } }) =>
    params.isCourse === true && isSameId(params.item?.id, content?.node_id);
  takeAway(() => closeFrom(isRevoked));
}

/** Tasks and resources of a course. The school tells only members of them: messages follow before the app has their lists. */
export const taskEvents = () =>
  eventFlow({
    [EventCode.taskPublished]: (event) => {
      updateTaskMessages();
      if (!isMine(event)) return;
      if ((event.content?.task_type ?? 0) > TaskType.watching) lookAtClass(event);
      taskChanged(event);
    },
    [EventCode.taskRevoked]: (event) => {
      updateTaskMessages();
      if (!isMine(event)) return;
      refreshPlayed(event);
      leaveRevoked(event);
      refreshCourse(event);
    },
    [EventCode.taskChanged]: (event) => {
      updateTaskMessages();
      if (!isMine(event)) return;
      lookAtClass(event);
      taskChanged(event);
    },
    // The student whose answers they are has the task to do again.
    [EventCode.answersReturned]: (event) => {
      updateTaskMessages();
      if (isMine(event)) taskChanged(event);
    },
    [EventCode.visibilityChanged]: ({ group }) => {
      if (group?.id && isOpen(group.id)) updateGroupResources(group.id);
    },
    [EventCode.publicationCancelled]: (event) => {
      updateTaskMessages();
      if (!isMine(event)) return;
      lookAtClass(event);
      refreshCourse(event);
    },
    [EventCode.questionSetChanged]: ({ content }) => {
      const { paper_id } = currentNode();
      const { resource_id } = readState(({ im }) => im.playCourseware);
      for (const shown of [paper_id, resource_id]) if (isSameId(shown, content?.paper_id)) refreshPage();
    },
  });
