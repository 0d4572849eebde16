import { ImActions } from '#/actions';
import { isClosed, isStopped, secondsLeft } from '#/domain/classroomRush';
import { latestFirst } from '#/domain/order';
import { EventCode, type EventContent, type RushAnswer, type RushTaskActivity } from '#/domain/records';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';

/** A rush, and the events that announce it to the students in class. */
type RushEvents = {
  rush: RushAnswer | RushTaskActivity;
  start?: string;
  remaining?: number;
  beginCode: number;
  stopCode: number;
  content: EventContent;
};

function eventsOfAnswerRush(rush: RushAnswer): RushEvents {
  const { id: rush_id, created_at: start, duration, count, theme_content } = rush;
  const remaining = secondsLeft(duration, start);
  const content = { rush_id, duration: remaining, count, theme_content };
  return { rush, start, remaining, beginCode: EventCode.rushBegun, stopCode: EventCode.rushStopped, content };
}
function eventsOfTaskRush(rush: RushTaskActivity): RushEvents {
  const { id: rush_activity_id, start_time: start, activity_time, theme_selected_number, user_theme_number } = rush;
  const remaining = secondsLeft(activity_time, start);
  const content = { rush_activity_id, activity_time: remaining, theme_selected_number, user_theme_number };
  return { rush, start, remaining, beginCode: EventCode.rushTaskBegun, stopCode: EventCode.rushTaskStopped, content };
}

/**
 * Students only receive events of a rush while they are on the screen of the class. For those who come late or return
 * to it, this loads the latest rush, and dispatches its events.
 */
export async function syncRush(place: { group_id: string; course_id: string }): Promise<ApiResponse> {
  const { group_id, course_id } = place;
  const dispatchEvent = (msgCode: number, content: EventContent = {}) =>
    dispatch(
      ImActions.textMessageReceive({
        msgCode,
        msgBody: { group: { id: group_id }, content: { course_id, ...content } },
      }),
    );
  const latestRush = () => readState(({ im }) => im.latestRush);
  const before = latestRush();
  const [answers, tasks] = await Promise.all([
    HomeApi.getRushNormalHistory({ group_id }),
    HomeApi.getRushThemeHistory({ group_id }),
  ]);
  if (!answers?.success) return answers;
  if (!tasks?.success) return tasks;
  // An event has announced another rush meanwhile, so the answers may be stale.
  if (latestRush() !== before) return syncRush(place);

  const [last] = [...answers.data.map(eventsOfAnswerRush), ...tasks.data.map(eventsOfTaskRush)]
    .filter(({ rush }) => (rush.course_id ?? course_id) === course_id)
    .sort(latestFirst('start'));
  if (!last || isClosed(last.rush)) {
    dispatchEvent(EventCode.rushClosed);
    dispatchEvent(EventCode.rushTaskClosed);
    return answers;
  }
  dispatchEvent(last.beginCode, last.content);
  if (isStopped(last.rush) || last.remaining === undefined) dispatchEvent(last.stopCode);

  const { rush_id } = readState(({ im }) => im.rushContent);
  if (!rush_id) return answers;
  const takers = await HomeApi.getRushEvaluationList({ ...place, rush_theme_id: rush_id });
  if (takers?.success) dispatchEvent(EventCode.rushTaken, { rush_answers: takers.data });
  return takers;
}
