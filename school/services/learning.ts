/*
 * Keeps two kinds of study records in the school's state and works out marks and statistics from
 * them. Reports of study append one record a minute to school.studied, while media reports keep
 * one running entry per person and media in school.watched. No totals of study time are stored:
 * durations are found by counting minute records when somebody asks. Watching far enough also
 * finishes a task, and finished tasks flow into the marks together with check-ins and study time.
 */
import { classOf } from '../course';
import { paths } from '../prefixes';
import type { StudiedMinute } from '../records/learning';
import { refuse } from '../refusal';
import { needMember, needNonStudent, needTeacher, ROLE, roleIn, studentsOf } from '../rights';
import type { School } from '../school';
import { on, service } from '../service';
import { number, oneOf, optional, text } from '../shapes';
import { liveTree } from '../trees';
import { checkInsOf, countFor } from './attendance';
import { memberFor } from './members';
import { peopleFor } from './subgroups';
import { doneBy, finishTask, tasksIn } from './tasks';

/**
 * Each field named in wanted has to match exactly, and fields left out do not restrict anything.
 * One record stands for one minute, so callers use the length of the result as a duration.
 */
const minutesOf = (school: School, wanted: Partial<StudiedMinute>) =>
  school.studied.filter((minute) =>
    Object.entries(wanted).every(([name, value]) => minute[name as keyof StudiedMinute] === value),
  );

/**
 * These names equal those in StudiedMinute, because the handlers spread the fields straight into
 * minutesOf.
 */
const ofResource = { group_id: text, resource_id: text };
const ofMedia = {
  media_id: text,
  group_id: text,
  media_type: oneOf(1, 2),
  duration: number,
  played: number,
  watched_duration: number,
  video_id: optional(text),
};
/**
 * The part of a medium's duration that counts as the whole: with a duration of 200, 180 is enough.
 */
const WATCHED = 0.9;
const VIDEO = 1;
/** Learning for longer brings no more marks. */
const FULL_MINUTES = 100;

/** Reports of what people are studying. */
export const learningService = service(paths.baseApi_inner, 'ov', {
  // Sent once a minute while a resource is open.
  'POST learnLength/learnRecord': on(
    { user_id: text, clientType: oneOf(2), roleType: number, group_id: text, resourceId: text },
    (call) => {
      const { school, me, fields } = call;
      // resourceId and roleType take the names that the stored record uses, so that minutesOf can
      // find them later.
      const { user_id, group_id, resourceId: resource_id, roleType: role } = fields;
      if (user_id !== me.authorId) refuse(50044, 'not yourself');
      roleIn(call, group_id);
      // Nothing merges repeated reports: two calls within the same minute count as two minutes.
      school.studied.push({ user_id, group_id, resource_id, role, at: new Date().toISOString() });
    },
  ),
  'GET vod/duration/:media_id': on({ media_id: text }, ({ school, me, fields }) =>
    school.watched.find(({ user_id, media_id }) => user_id === me.authorId && media_id === fields.media_id),
  ),
  'POST vod/duration/:media_id': on(ofMedia, ({ school, me, fields }) => {
    const { media_id, media_type, duration, played, watched_duration, video_id } = fields;
    // Refuses both mismatches: a video without video_id, and other media that bring one.
    if ((media_type === VIDEO) !== Boolean(video_id)) refuse(400, 'video_id belongs to videos');
    const mine = school.watched.find((kept) => kept.user_id === me.authorId && kept.media_id === media_id);
    // watched_duration in a report is an increment, while duration and played replace the old
    // values. With 40 stored, a report of 15 makes 55.
    if (mine) Object.assign(mine, { duration, played, watched_duration: mine.watched_duration + watched_duration });
    else school.watched.push({ user_id: me.authorId, media_id, duration, played, watched_duration });
  }),
  // 0 finished, 2 no such task, 3 not watched to the end yet
  'POST vod/checkTaskStatus': on({ group_id: text, task_id: text, assign_id: text, media_id: text }, (call) => {
    const { school, me, fields } = call;
    const task = school.tasks.find(({ id, group_id }) => id === fields.task_id && group_id === fields.group_id);
    // assign_id has to repeat the id of the task; a different one is answered like an unknown
    // task.
    if (!task || task.id !== fields.assign_id) return { status: 2 };
    const mine = school.watched.find((kept) => kept.user_id === me.authorId && kept.media_id === fields.media_id);
    // Without a stored entry this is undefined, which counts as not watched.
    const isWatched = mine && mine.watched_duration >= mine.duration * WATCHED;
    // Has to come before doneBy, which then judges the state after finishing. A task that was
    // already done answers 0 even if this medium was not watched far enough.
    if (isWatched) finishTask(call, task);
    return { status: doneBy(school, task, me.authorId) ? 0 : 3 };
  }),
  'GET grade/student/tip': on({ group_id: text, user_id: text }, (call) => {
    const { group_id, user_id } = call.fields;
    // needMember hands back the caller's role, so one call checks the membership and tells
    // students apart. They see only their own marks; other roles may ask about anybody.
    if (needMember(call, group_id) === ROLE.student && user_id !== call.me.authorId) refuse(50001, 'not yourself');
    const { school } = call;
    // Only tasks meant for this person count, so a task for another subgroup does not lower the
    // share.
    const tasks = tasksIn(school, group_id).filter((task) => peopleFor(school, task).includes(user_id));
    const done = tasks.filter((task) => doneBy(school, task, user_id));
    // Having an entry in status is enough to be expected at a check-in, whatever the entry says.
    const checkIns = checkInsOf(school, group_id).filter(({ status }) => user_id in status);
    // A course without tasks or check-ins gives 0 here instead of NaN from dividing by zero.
    const share = (part: number, whole: number) => (whole ? part / whole : 0);
    // Rounds to two decimals: one of three tasks done gives 50 / 3, which becomes 16.67.
    const points = (full: number, reached: number) => ({ score: Math.round(full * reached * 100) / 100 });
    // The full marks 50, 20 and 30 stand both in scoring_item and in the calls of points, so they
    // have to change together. For study time, 45 minutes give 30 * 0.45 = 13.5, and from 100
    // minutes on the score stays at 30.
    return {
      scoring_item: [
        { scoring_item_type: 2, score: 50, title: '作业任务' },
        { scoring_item_type: 8, score: 20, title: '签到' },
        { scoring_item_type: 9, score: 30, title: '学习时长' },
      ],
      grade_detail: {
        should_register_number: checkIns.length,
        task_assign_number: tasks.length,
        public_resource_number: liveTree(school, { group_id }).filter((node) => node.public === 2).length,
        homework_grade: {
          ...points(50, share(done.length, tasks.length)),
          total_paper_number: tasks.length,
          total_task_number: tasks.length,
        },
        register_grade: points(20, share(countFor(school, group_id, user_id), checkIns.length)),
        study_length_grade: points(30, Math.min(1, minutesOf(school, { group_id, user_id }).length / FULL_MINUTES)),
      },
    };
  }),
});

/** The same, added up; all times are minutes. */
export const learningStatService = service(paths.statApi, 'ov', {
  'GET learn_length/queryDurationByUser': on(
    { group_id: text, user_id: text, clientType: number, unit: oneOf(2) },
    (call) => {
      const { school, me, fields } = call;
      const { group_id, user_id } = fields;
      // Everybody may ask for their own times; the role only matters for those of somebody else.
      if (user_id !== me.authorId) needNonStudent(call, group_id);
      const all = minutesOf(school, { group_id, user_id });
      // The set leaves one row per resource, in the order of first study. Minutes on a, b and a
      // give 2 for a and 1 for b, and resources without minutes have no row.
      return [...new Set(all.map(({ resource_id }) => resource_id))].map((resource_id) => ({
        resource_id,
        duration: all.filter((minute) => minute.resource_id === resource_id).length,
      }));
    },
  ),
  'GET learn_length/resource/total': on(ofResource, ({ school, fields }) => ({
    duration: minutesOf(school, { ...fields, role: ROLE.student }).length,
  })),
  'GET learn_length/resource/student': on(ofResource, ({ school, me, fields }) => {
    const mine = minutesOf(school, { ...fields, user_id: me.authorId });
    // learnRecord appends, so the last record is the latest. Without any, the duration is 0 and
    // the time is undefined.
    return { duration: mine.length, lasted_created_time: mine.at(-1)?.at };
  }),
  'GET learn_length/resource/every_student': on(ofResource, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    // Starts from the students and not from the minutes, so those who never opened the resource
    // are listed with 0.
    return studentsOf(school, fields.group_id).map((member) => {
      const { user_id, nickname, student_number, class_id } = memberFor(school, member);
      return {
        user_id,
        nickname,
        student_number,
        class_name: classOf(school, fields.group_id, class_id)?.class_name,
        duration: minutesOf(school, { ...fields, user_id }).length,
      };
    });
  }),
  'GET group/teaching/tip': on({ group_id: text, user_id: text }, (call) => {
    const { school, fields } = call;
    const { group_id, user_id } = fields;
    needNonStudent(call, group_id);
    // The first three numbers count what this person created in the course; the last one counts
    // the minutes they studied there themselves.
    return {
      resource_count: liveTree(school, { group_id }).filter(({ creator }) => creator === user_id).length,
      task_count: tasksIn(school, group_id).filter(({ creator_id }) => creator_id === user_id).length,
      interaction_count: checkInsOf(school, group_id).filter(({ creator }) => creator === user_id).length,
      learn_length_duration: minutesOf(school, { group_id, user_id }).length,
    };
  }),
});
