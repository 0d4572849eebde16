import { HomeActions, ImActions } from '#/actions';
import { playingCourseware } from '#/domain/classroom';
import { isPutAway, isStopped, running, secondsLeft } from '#/domain/classroomRush';
import { isEmpty } from '#/domain/json';
import { latestFirst } from '#/domain/order';
import { EventCode, type EventContent, type RushAnswer, type RushTaskActivity } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { quietly } from '#/net/request';
import { ask, put, select } from '#/session/session';
import { goOn, hasGoneOn, isNews } from '../course/goOn';

type Rush = RushAnswer | RushTaskActivity;
/** A rush, and the events by which those who were there have heard of it. */
type Begun = { rush: Rush; start?: string; left?: number; begun: number; stopped: number; content: EventContent };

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

type InClass = { group_id: string; course_id: string };

/** No answer tells whom the teacher has picked, but whoever was picked before something else began is done. */
async function forgetPicked(place: InClass, rushes: { course_id?: string; created_at?: string }[]) {
  const { pickPerson, randomNumScoreContent } = select(({ im }) => im);
  if (isEmpty(pickPerson) && isEmpty(randomNumScoreContent)) return;
  const checkIns = await quietly(() => HomeApi.registerSigning(place));
  const begun = [...rushes, ...(checkIns?.success ? checkIns.data : [])];
  const starts = begun.filter(({ course_id }) => course_id === place.course_id).map(({ created_at }) => created_at);
  if (starts.some(isNews)) goOn();
}

const played = () => playingCourseware(select(({ home }) => home.liveClass))?.node_id;

/**
 * Students hear of a rush only while they look at the class. Who comes late, or back from elsewhere, is told now what they
 * have missed, by the same events.
 */
export async function findRush(place: InClass, seen = played()): Promise<Answer> {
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
  if (heard() !== before) return findRush(place, seen);

  const answer = running(answers.data, course_id);
  const task = running(tasks.data, course_id);
  const { rushContent, rushTaskContent } = select(({ im }) => im);
  const { rush_id: shown } = rushContent;
  const { rush_activity_id: shownTask } = rushTaskContent;
  const hasEnded = shown && shown !== answer?.id;
  const hasTaskEnded = shownTask && shownTask !== task?.id;
  // The results of one that was stopped stay until its teacher puts it away, or the class goes on.
  if (hasEnded || hasTaskEnded) await quietly(() => ask(HomeActions.returnToClass({ group_id })));
  const stays = (id: string, rushes: Rush[]) =>
    played() === seen && rushes.some((rush) => rush.id === id && !isPutAway(rush));
  if (hasEnded) tell(stays(shown, answers.data) ? EventCode.rushStopped : EventCode.rushClosed);
  if (hasTaskEnded) tell(stays(shownTask, tasks.data) ? EventCode.rushTaskStopped : EventCode.rushTaskClosed);
  const rushes = [...answers.data.map(forAnswer), ...tasks.data.map(forTasks)]
    .filter(({ rush }) => (rush.course_id ?? course_id) === course_id)
    .sort(latestFirst('start'));
  const [last] = rushes;
  // The results of the last one are there for whoever has loaded the app anew, too.
  const isOver = last && isStopped(last.rush) && !hasGoneOn(last.start);
  const latest = isOver
    ? last
    : rushes.find(({ rush, left }) => (rush === answer || rush === task) && left !== undefined);
  if (latest) tell(latest.begun, latest.content);
  if (isOver) tell(last.stopped);
  const begunTasks = tasks.data.map(({ course_id, start_time }) => ({ course_id, created_at: start_time }));
  void forgetPicked(place, [...answers.data, ...begunTasks]);

  const { rush_id } = select(({ im }) => im.rushContent);
  if (!rush_id) return answers;
  const takers = await quietly(() => HomeApi.getRushEvaluationList({ ...place, rush_theme_id: rush_id }));
  if (takers?.success) tell(EventCode.rushTaken, { rush_answers: takers.data });
  return takers;
}
