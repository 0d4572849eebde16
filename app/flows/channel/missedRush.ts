import { ImActions } from '#/actions';
import { secondsLeft, unfinished } from '#/domain/classroomRush';
import { latestFirst } from '#/domain/order';
import { EventCode, type EventContent, type RushAnswer, type RushTaskActivity } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { quietly } from '#/net/request';
import { put, select } from '#/session/session';

/** A rush, and the event by which those who were there have heard of it. */
type Begun = { id: string; start?: string; left?: number; msgCode: number; content: EventContent };

function forAnswer({ id, created_at: start, duration, count, theme_content }: RushAnswer): Begun {
  const left = secondsLeft(duration, start);
  return {
    id,
    start,
    left,
    msgCode: EventCode.rushBegun,
    content: { rush_id: id, duration: left, count, theme_content },
  };
}
function forTasks(task: RushTaskActivity): Begun {
  const { id, start_time: start, activity_time, theme_selected_number, user_theme_number } = task;
  const left = secondsLeft(activity_time, start);
  return {
    id,
    start,
    left,
    msgCode: EventCode.rushTaskBegun,
    content: { rush_activity_id: id, activity_time: left, theme_selected_number, user_theme_number },
  };
}

/**
 * Students hear of a rush only while they look at the class. Who comes late, or back from elsewhere, is told now what they
 * have missed, by the same events.
 */
export async function findRush(place: { group_id: string; course_id: string }): Promise<Answer> {
  const { group_id, course_id } = place;
  const tell = (msgCode: number, content: EventContent = {}) =>
    put(
      ImActions.textMessageReceive({
        msgCode,
        msgBody: { group: { id: group_id }, content: { course_id, ...content } },
      }),
    );
  const heard = () => select(({ im }) => im.latestRush);
  const before = heard();
  const [answers, tasks] = await quietly(() =>
    Promise.all([HomeApi.getRushNormalHistory({ group_id }), HomeApi.getRushThemeHistory({ group_id })]),
  );
  if (!answers?.success) return answers;
  if (!tasks?.success) return tasks;
  // What was told meanwhile is newer.
  if (heard() !== before) return findRush(place);

  const answer = unfinished(answers.data, course_id);
  const task = unfinished(tasks.data, course_id);
  const { rushContent, rushTaskContent } = select(({ im }) => im);
  const { rush_id: shown } = rushContent;
  const { rush_activity_id: shownTask } = rushTaskContent;
  // The results of one that was stopped stay, until the teacher closes it.
  if (shown && shown !== answer?.id)
    tell(answers.data.some(({ id }) => id === shown) ? EventCode.rushStopped : EventCode.rushClosed);
  if (shownTask && shownTask !== task?.id)
    tell(tasks.data.some(({ id }) => id === shownTask) ? EventCode.rushTaskStopped : EventCode.rushTaskClosed);
  const [latest] = [answer ? forAnswer(answer) : [], task ? forTasks(task) : []]
    .flat()
    .filter(({ left }) => left !== undefined)
    .sort(latestFirst('start'));
  // No answer tells of picks, but whoever begins a rush has put the last one away.
  if (latest && latest.id !== heard()) tell(EventCode.pickClosed);
  if (latest) tell(latest.msgCode, latest.content);

  const { rush_id } = select(({ im }) => im.rushContent);
  if (!rush_id) return answers;
  const takers = await quietly(() => HomeApi.getRushEvaluationList({ ...place, rush_theme_id: rush_id }));
  if (takers?.success) tell(EventCode.rushTaken, { rush_answers: takers.data });
  return takers;
}
