/*
 * Runs two kinds of contest in a live class: a rush, where students grab one of a number of
 * places, and a rush task, where they pick among themes. Teachers open, stop and close them, and
 * each such step sends an event to the course. Both kinds live in the school's `rushes` and
 * `rushTasks`, and `status` there decides whether places can still be taken. Takers are kept as
 * author ids in order of arrival, and are joined with their names and stars when they are listed.
 */
import { randomUUID } from 'node:crypto';
import { personIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Rush, RushTask } from '../records/classroom';
import { instant } from '../records/tasks';
import { refuse } from '../refusal';
import { needMember, needReader, needTeacher } from '../rights';
import type { School } from '../school';
import { type Call, type Caller, on, service } from '../service';
import { anyText, list, number, oneOf, optional, record, text } from '../shapes';
import { inClass, runningClass, taughtClass } from './classroom';
import { starOf } from './ratings';

const RUNNING = 1;
/** The teacher has closed it. */
const CLOSED = 2;
/** Nobody can take part any more, but the teacher still has to rate the takers. */
const STOPPED = 3;
/**
 * An activity that cannot be found gets the same answer as one that has ended.
 */
const refuseOver = () => refuse(50055, 'activity is over');
/** 0 places are no limit. */
const isFull = (takers: unknown[], places: number) => places > 0 && takers.length >= places;

const rushOf = ({ rushes }: School, { rush_id }: { rush_id: string }) =>
  rushes.find(({ id }) => id === rush_id) ?? refuseOver();
const taskOf = ({ rushTasks }: School, { rush_activity_id }: { rush_activity_id: string }) =>
  rushTasks.find(({ id }) => id === rush_activity_id) ?? refuseOver();
/** A theme, and the task to which it belongs. */
function themeOf({ rushTasks }: School, rush_theme_id: string) {
  // Themes have no index of their own, so the tasks are searched in turn. The task comes back as
  // well, because status, limits and course are kept there and not on the theme.
  for (const task of rushTasks) {
    const theme = task.themes.find((known) => known.rush_theme_id === rush_theme_id);
    if (theme) return { task, theme };
  }
  return undefined;
}

/** Stops or closes an activity, and sends the event. A closed one stays closed. */
function end(call: Caller, rush: Rush | RushTask, msgCode: number, status = STOPPED) {
  // The right is checked against the course of the stored activity, not the one in the request.
  // Stopping after closing leaves the status at 2, yet the event goes out again.
  needTeacher(call, rush.group_id);
  if (rush.status !== CLOSED) rush.status = status;
  sendEvent(call, rush.group_id, msgCode, { course_id: rush.course_id });
}

/** A student who got a place in a rush. */
function takerOf(school: School, { id, group_id }: Rush, user_id: string) {
  const person = personIn(school, group_id, user_id);
  // `star` stays undefined until the taker is rated.
  return { ...person, username: person.nickname, rush_id: id, star: starOf(school, id, user_id) };
}
function takersOf(call: Caller, rush_theme_id: string) {
  const { school } = call;
  // One id serves for both kinds: it is tried as a rush first and then as a theme. Any member of
  // the course may see who took a rush, but the takers of a theme are for its teachers.
  const rush = school.rushes.find(({ id }) => id === rush_theme_id);
  if (rush) {
    needMember(call, rush.group_id);
    return rush.takers.map((user_id) => takerOf(school, rush, user_id));
  }
  const { task, theme } = themeOf(school, rush_theme_id) ?? refuseOver();
  needTeacher(call, task.group_id);
  return theme.rushed_user_ids.map((user_id) => {
    const { nickname: username, ...person } = personIn(school, task.group_id, user_id);
    const score = starOf(school, rush_theme_id, user_id);
    // An unrated taker shows a score of 0, so `is_evaluate` is what tells it from a real rating.
    return { ...person, username, rush_theme_id, is_evaluate: score !== undefined, score: score ?? 0 };
  });
}

function takePlace(call: Caller, rush: Rush) {
  const { school, me } = call;
  // `takers` is the rush's own array, so the push below changes the stored rush.
  const { id: rush_id, group_id, course_id, takers } = rush;
  if (rush.status !== RUNNING) refuseOver();
  // Browsers retry a request whose connection broke, so a second one for the same place succeeds, too.
  if (!takers.includes(me.authorId)) {
    // Tested only for newcomers. With `count` 2 and places held by A and B, a repeat from A
    // succeeds while C gets 50056.
    if (isFull(takers, rush.count)) refuse(50056, 'too many');
    takers.push(me.authorId);
    // Sent after the push, so that the list includes the new taker; a repeated request sends
    // nothing.
    sendEvent(call, group_id, EVENT.rushTaken, {
      course_id,
      rush_answers: takers.map((id) => takerOf(school, rush, id)),
    });
  }
  return { rush_id, user_id: me.authorId };
}
function takeTheme({ school, me }: Caller, rush_theme_id: string) {
  const { task, theme } = themeOf(school, rush_theme_id) ?? refuseOver();
  // The themes of this task that the student already holds, used both to spot a repeat and to
  // count against the personal limit.
  const own = task.themes.filter(({ rushed_user_ids }) => rushed_user_ids.includes(me.authorId));
  if (task.status !== RUNNING) refuseOver();
  // Has to come before the two limits, or a retry for a theme already held would be refused as too
  // many. With `user_theme_number` 1, asking again for the held theme succeeds and asking for
  // another gives 3003304.
  if (own.includes(theme)) return { rush_theme_id, user_id: me.authorId };
  if (isFull(own, task.user_theme_number)) refuse(3003304, 'too many themes');
  if (isFull(theme.rushed_user_ids, task.theme_selected_number)) refuse(50056, 'too many');
  theme.rushed_user_ids.push(me.authorId);
  return { rush_theme_id, user_id: me.authorId };
}

const ofCourse = { group_id: text };
const ofRush = { ...ofCourse, rush_id: text };
const ofTask = { ...ofCourse, rush_activity_id: text };
type OfCourse = { group_id: string };
/**
 * Builds the list handler for either kind. It filters by course alone, so stopped and closed
 * activities are listed too, with their `status`.
 */
const openedIn =
  <Kind extends OfCourse>(all: (school: School) => Kind[]) =>
  (call: Call<OfCourse>) => {
    needMember(call, call.fields.group_id);
    return all(call.school).filter(({ group_id }) => group_id === call.fields.group_id);
  };

/** Students of a live class rush for answers and tasks. */
export const rushService = service(paths.baseApi_inner, 'ov', {
  'POST course/openRushAnswer': on(
    { ...inClass, count: number, duration: number, theme_content: optional(anyText) },
    (call) => {
      const { school, fields } = call;
      taughtClass(call, fields);
      // The record keeps its key as `id`, while events and later requests call it `rush_id`.
      const rush = { ...fields, id: randomUUID(), created_at: instant(), status: RUNNING, takers: [] };
      school.rushes.push(rush);
      sendEvent(call, fields.group_id, EVENT.rushBegun, { ...fields, rush_id: rush.id });
      return rush;
    },
  ),
  'POST course/stopRushAnswer': on(ofRush, (call) => end(call, rushOf(call.school, call.fields), EVENT.rushStopped)),
  'POST course/closeRushAnswer': on(ofRush, (call) =>
    end(call, rushOf(call.school, call.fields), EVENT.rushClosed, CLOSED),
  ),
  'GET course/rush_answer/normal/opened/list': on(
    ofCourse,
    openedIn(({ rushes }) => rushes),
  ),

  'POST course/openRushThemeActivity': on(
    {
      ...inClass,
      activity_time: number,
      theme_selected_number: number,
      user_theme_number: number,
      themes: list(record),
    },
    (call) => {
      const { school, fields } = call;
      taughtClass(call, fields);
      // The themes are split off because the event carries only the settings; clients get the
      // themes from the task itself.
      const { themes, ...settings } = fields;
      // A theme without a readable `sequence` refuses the request while the task is still being
      // built, so nothing has been stored or announced by then. Missing content becomes an empty
      // text.
      const task: RushTask = {
        ...settings,
        id: randomUUID(),
        start_time: instant(),
        status: RUNNING,
        themes: themes.map(({ sequence, theme_content }) => ({
          rush_theme_id: randomUUID(),
          sequence: text.read(sequence, false) ?? refuse(400, 'missing or wrong: sequence'),
          theme_content: anyText.read(theme_content, false) ?? '',
          rushed_user_ids: [],
        })),
      };
      school.rushTasks.push(task);
      sendEvent(call, fields.group_id, EVENT.rushTaskBegun, { ...settings, rush_activity_id: task.id });
      return { rush_theme_activity: task };
    },
  ),
  'POST course/stopRushThemeActivity': on(ofTask, (call) =>
    end(call, taskOf(call.school, call.fields), EVENT.rushTaskStopped),
  ),
  'POST course/closeRushThemeActivity': on(ofTask, (call) =>
    end(call, taskOf(call.school, call.fields), EVENT.rushTaskClosed, CLOSED),
  ),
  'POST course/rush_answer/theme/restart': on({ ...inClass, rush_activity_id: text }, (call) => {
    const { group_id, course_id, rush_activity_id } = call.fields;
    taughtClass(call, call.fields);
    // Called only for its refusal when the task is unknown.
    taskOf(call.school, call.fields);
    sendEvent(call, group_id, EVENT.rushTaskRestarted, { course_id, rush_activity_id });
  }),
  'GET course/rush_answer/theme/opened/list': on(
    ofCourse,
    openedIn(({ rushTasks }) => rushTasks),
  ),
  'GET course/rush_answer/themes': on({ rush_activity_id: text }, (call) => {
    // Each row is the task's settings merged with one theme. The task's `id` is left out, and rows
    // are told apart by `rush_theme_id`.
    const { id: _, themes, ...task } = taskOf(call.school, call.fields);
    needReader(call, task.group_id);
    return { themes: themes.map((theme) => ({ ...task, ...theme })) };
  }),

  /** Takers of a rush, by its own id, or of a theme. */
  'GET course/rush_answer/theme/evaluation': on({ ...inClass, rush_theme_id: text }, (call) =>
    takersOf(call, call.fields.rush_theme_id),
  ),
  'POST course/studentRushAnswer': on({ ...inClass, rush_id: text, rush_type: oneOf(1, 2) }, (call) => {
    const { school, fields } = call;
    // The course must have a running class, and a rush must have been opened in that very class:
    // one left over from an earlier class counts as over. For `rush_type` 2 the field `rush_id`
    // holds the id of a theme.
    const { id } = runningClass(school, fields);
    needMember(call, fields.group_id);
    if (fields.rush_type === 2) return takeTheme(call, fields.rush_id);
    const rush = rushOf(school, fields);
    return rush.course_id === id ? takePlace(call, rush) : refuseOver();
  }),
  'POST course/rush_answer/cancel': on({ rush_theme_id: text }, ({ school, me, fields }) => {
    const { task, theme } = themeOf(school, fields.rush_theme_id) ?? refuseOver();
    // A place can be given back only while the task runs. Cancelling without holding one changes
    // nothing and still succeeds.
    if (task.status !== RUNNING) refuseOver();
    theme.rushed_user_ids = theme.rushed_user_ids.filter((id) => id !== me.authorId);
  }),
});
