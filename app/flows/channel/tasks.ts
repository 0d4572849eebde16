import { HomeActions } from '#/actions';
import { INSIDE, isStudentActivity, playingCourseware } from '#/domain/classroom';
import { EventCode } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { TaskType } from '#/domain/tasks';
import { toast_info } from '#/feedback/toast';
import { closeFrom, isInClass, isShowing } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import { refreshPage } from '#/session/webPage';
import { isSyncedSelector } from '#/state/selectors';
import { offerLostText } from '../open';
import { closeWithDialog, type EventBody, eventFlow, isCurrentCourse, isOwnCourse, isSameId } from './events';
import { updateGroupResources, updateTaskMessages, updateTaskNotices } from './refetch';

const currentNode = () => readState(({ home }) => home.courseCurrentNode);

/** The live class, if it is one of this course. */
function classOf({ group }: EventBody) {
  const open = readState(({ home }) => home.liveClass);
  return isSameId(open.group_id, group?.id) ? open : undefined;
}

/** Students who don't follow the teacher's screen need the class reloaded to see its new tasks. */
function refetchClass(event: EventBody) {
  const open = classOf(event);
  if (!event.group?.id || !open || readState(isSyncedSelector) || !isShowing('courseStudentClass')) return;
  const { id: group_id } = event.group;
  if (isStudentActivity(playingCourseware(open)))
    dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: INSIDE, needJoin: false }));
  // `getOpenCourse` would replace the video that the student is watching.
  else dispatch(HomeActions.returnToClass({ group_id }));
}
/** Whether the user sees this task in the live class. */
function isPlayed(event: EventBody) {
  const played = readState(({ im }) => im.playCourseware);
  const isOpen = isInClass() && classOf(event) !== undefined;
  return isOpen && isStudentActivity(played) && isSameId(played.node_id, event.content?.node_id);
}
/** Whether the page of this task is open, in the live class or by itself. */
const isOpen = (event: EventBody) =>
  isPlayed(event) || (isCurrentCourse(event.group?.id) && isSameId(currentNode().id, event.content?.node_id));

function refreshCourse({ group }: EventBody) {
  if (!group?.id || !isCurrentCourse(group.id)) return;
  updateGroupResources(group.id);
  updateTaskNotices(group.id);
}
function taskChanged(event: EventBody) {
  if (isOpen(event)) refreshPage();
  refreshCourse(event);
}

/** Teachers stay on the page of a revoked task; for students it closes, or their class shows that it is gone. */
function closeRevoked(event: EventBody) {
  if (!isOpen(event) || !session.webview) return;
  const { role } = readState(({ home }) => home.course);
  if (judgeRoleHasCourseOperationWeight(role)) return refreshPage();
  const { written } = session.webview;
  toast_info('任务已被撤销');
  const isRevoked = ({ params = {} }: { params?: { item?: { id?: string }; isCourse?: boolean } }) =>
    params.isCourse === true && isSameId(params.item?.id, event.content?.node_id);
  const hasClosed = closeWithDialog(() => closeFrom(isRevoked));
  if ((hasClosed || isPlayed(event)) && written?.trim()) offerLostText('任务已被撤销', written);
}

/**
 * Events of tasks and resources. Messages are reloaded even if `isOwnCourse` is false: it may be so only because the
 * lists of courses are not loaded yet.
 */
export const taskEvents = () =>
  eventFlow({
    [EventCode.taskPublished]: (event) => {
      updateTaskMessages();
      if (!isOwnCourse(event)) return;
      if ((event.content?.task_type ?? 0) > TaskType.watching) refetchClass(event);
      taskChanged(event);
    },
    [EventCode.taskRevoked]: (event) => {
      updateTaskMessages();
      if (!isOwnCourse(event)) return;
      closeRevoked(event);
      refreshCourse(event);
    },
    [EventCode.taskChanged]: (event) => {
      updateTaskMessages();
      if (!isOwnCourse(event)) return;
      refetchClass(event);
      taskChanged(event);
    },
    // The student whose answers they are has the task to do again.
    [EventCode.answersReturned]: (event) => {
      updateTaskMessages();
      if (isOwnCourse(event)) taskChanged(event);
    },
    [EventCode.visibilityChanged]: ({ group }) => {
      if (group?.id && isCurrentCourse(group.id)) updateGroupResources(group.id);
    },
    [EventCode.publicationCancelled]: (event) => {
      updateTaskMessages();
      if (!isOwnCourse(event)) return;
      refetchClass(event);
      refreshCourse(event);
    },
    [EventCode.questionSetChanged]: ({ content }) => {
      const { paper_id } = currentNode();
      const { resource_id } = readState(({ im }) => im.playCourseware);
      for (const shown of [paper_id, resource_id]) if (isSameId(shown, content?.paper_id)) refreshPage();
    },
  });
