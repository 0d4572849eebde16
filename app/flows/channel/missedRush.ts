import { ImActions } from '#/actions';
import { isPutAway, isStopped, secondsLeft } from '#/domain/classroomRush';
import { latestFirst } from '#/domain/order';
import { EventCode, type EventContent, type RushAnswer, type RushTaskActivity } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { dispatch, readState } from '#/session/session';

/** A rush, and the events by which those who were there have heard of it. */
type Begun = {
  rush: RushAnswer | RushTaskActivity;
  start?: string;
  left?: number;
  begun: number;
  stopped: number;
  content: EventContent;
};

function forAnswer(rush: RushAnswer): Begun {
  const { id: rush_id, created_at: start, duration, count, theme_content } = rush;
  const left = secondsLeft(duration, start);
  const content = { rush_id, duration: left, count, theme_content };
  return { rush, start, left, begun: EventCode.rushBegun, stopped: EventCode.rushStopped, content };
}
function forTasks(rush: RushTaskActivity): Begun {
  const { id: rush_activity_id, start_time: start, activity_time, theme_selected_number, user_theme_number } = rush;
  const left = secondsLeft(activity_time, start);
  const content = { rush_activity_id, activity_time: left, theme_selected_number, user_theme_number };
  return { rush, start, left, begun: EventCode.rushTaskBegun, stopped: EventCode.rushTaskStopped, content };
}

/**
 * Students hear of a rush only while they look at the class. Who comes late, or back from elsewhere, is told now how the
 * latest one stands, by the same events.
 */
export async function syncRush(place: { group_id: string; course_id: string }): Promise<Answer> {
  const { group_id, course_id } = place;
  const tell = (msgCode: number, content: EventContent = {}) =>
    dispatch(
      ImActions.textMessageReceive({
        msgCode,
        msgBody: { group: { id: group_id }, content: { course_id, ...content } },
      }),
    );
  const heard = () => readState(({ im }) => im.latestRush);
  const before = heard();
  const [answers, tasks] = await inBackground(() =>
    Promise.all([HomeApi.getRushNormalHistory({ group_id }), HomeApi.getRushThemeHistory({ group_id })]),
  );
  if (!answers?.success) return answers;
  if (!tasks?.success) return tasks;
  // What was told meanwhile is newer.
  if (heard() !== before) return syncRush(place);

  const [last] = [...answers.data.map(forAnswer), ...tasks.data.map(forTasks)]
    .filter(({ rush }) => (rush.course_id ?? course_id) === course_id)
    .sort(latestFirst('start'));
  if (!last || isPutAway(last.rush)) {
    tell(EventCode.rushClosed);
    tell(EventCode.rushTaskClosed);
    return answers;
  }
  tell(last.begun, last.content);
  if (isStopped(last.rush) || last.left === undefined) tell(last.stopped);

  const { rush_id } = readState(({ im }) => im.rushContent);
  if (!rush_id) return answers;
  const takers = await inBackground(() => HomeApi.getRushEvaluationList({ ...place, rush_theme_id: rush_id }));
  if (takers?.success) tell(EventCode.rushTaken, { rush_answers: takers.data });
  return takers;
}
