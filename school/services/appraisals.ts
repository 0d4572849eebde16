/*
 * Lets the people of a course score each other in activities that a teacher runs. An activity
 * waits, is open or is over depending on its times, and can be revoked, which also drops its
 * scores. Judges fetch their players and submit all scores at once, as long as the activity is
 * open. Results are computed from the stored scores on each request. Handlers find the activity
 * through `activityOf`, or through `judged` where the caller wants to judge.
 */
import { nameIn } from '../course';
import { paths } from '../prefixes';
import type { Appraisal } from '../records/appraisals';
import { daysFromNow } from '../records/courses';
import { refuse } from '../refusal';
import { needMember, needNonStudent, needTeacher, teaches } from '../rights';
import { type Call, type Caller, on, service } from '../service';
import { list, number, oneOf, optional, record, text } from '../shapes';

const ofCourse = { group_id: text };
const ofActivity = { ...ofCourse, evaluation_activity_id: text };
type OfActivity = Call<{ group_id: string; evaluation_activity_id: string }>;

/**
 * The status only tells whether an activity was revoked. Whether it has begun or is over is worked
 * out from its times.
 */
const ACTIVE = 1;
const REVOKED = 2;
const hasBegun = ({ start_time }: Appraisal) => start_time <= daysFromNow(0);
/**
 * An activity is still open at the very moment of its end. That is why `evaluation/end` sets the
 * end a second back, 1/86400 of a day: with the current time it could still count as open.
 */
const isOver = ({ end_time }: Appraisal) => end_time < daysFromNow(0);
const isOpen = (activity: Appraisal) => activity.status === ACTIVE && hasBegun(activity) && !isOver(activity);
/**
 * There is no separate mark for having submitted: one score by a judge is enough. So a submission
 * has to store all its scores together, and dropping the scores lets everybody judge again.
 */
const hasJudged = ({ scores }: Appraisal, user_id: string) => scores.some(({ judge }) => judge === user_id);

/**
 * The course must match too, because callers check rights for the `group_id` that was sent. An
 * activity of another course counts as not found.
 */
const activityOf = ({ school, fields }: Pick<OfActivity, 'school' | 'fields'>) =>
  school.appraisals.find(({ id, group_id }) => id === fields.evaluation_activity_id && group_id === fields.group_id) ??
  refuse(3003301, '评价活动不存在');

function recordFor({ me }: Caller, appraisal: Appraisal) {
  // Who plays, who judges and who gave which score stays out of the answer; pages get counts
  // instead.
  const { players, judges, scores, ...activity } = appraisal;
  // With three listed judges of whom two have submitted, and a teacher outside the list who has
  // too, this gives 3 assigned and 2 submitted.
  return {
    ...activity,
    assign_count: judges.length,
    // Teachers may take part, but don't have to: they count on neither side.
    submit_count: judges.filter((judge) => hasJudged(appraisal, judge)).length,
    is_submit: hasJudged(appraisal, me.authorId) ? 2 : 1,
  };
}

/** What a player got: the mean, perhaps without the highest and the lowest score. */
function resultOf({ scores, score_type }: Appraisal, player: string) {
  // The comparison function is needed because `sort` alone compares as text and puts 10 before 9.
  const given = scores
    .filter(({ player_id }) => player_id === player)
    .map(({ score }) => score)
    .sort((a, b) => a - b);
  // For type 2, scores of 6, 8 and 10 leave only the 8. Two scores both count, since nothing would
  // be left without them.
  const counted = score_type === 2 && given.length > 2 ? given.slice(1, -1) : given;
  const sum = counted.reduce((all, score) => all + score, 0);
  // Rounds to two decimals: 7, 8 and 8 give 2300 / 3, rounded 767, so 7.67. Without scores the
  // result is undefined instead of a division by zero. `scores` still holds those that didn't
  // count.
  return { scores: given, score: counted.length ? Math.round((100 * sum) / counted.length) / 100 : undefined };
}

/** Changes an activity, and answers what it is now. */
const changing = (change: (activity: Appraisal) => Partial<Appraisal>) =>
  on(ofActivity, (call) => {
    needTeacher(call, call.fields.group_id);
    const activity = activityOf(call);
    // `change` runs first and may refuse, which leaves the activity untouched.
    return recordFor(call, Object.assign(activity, change(activity)));
  });

const isListed = ({ status }: Appraisal) => status === ACTIVE;

export const appraisalService = service(paths.baseApi_inner, 'ov', {
  'GET evaluation/queryEvaActivities': on(ofCourse, (call) => {
    const { group_id } = call.fields;
    needNonStudent(call, group_id);
    // Unlike the two lists for judges and players below, this one includes revoked activities.
    return call.school.appraisals.filter((one) => one.group_id === group_id).map((one) => recordFor(call, one));
  }),
  'GET evaluation/student/queryEvaJudgedByMe': on(ofCourse, (call) => {
    needMember(call, call.fields.group_id);
    return call.school.appraisals
      .filter((one) => one.group_id === call.fields.group_id && isListed(one) && one.judges.includes(call.me.authorId))
      .map((one) => recordFor(call, one));
  }),
  'GET evaluation/student/queryEvaJudgedToMe': on(ofCourse, (call) => {
    needMember(call, call.fields.group_id);
    return call.school.appraisals
      .filter((one) => one.group_id === call.fields.group_id && isListed(one) && one.players.includes(call.me.authorId))
      .map((one) => ({ ...recordFor(call, one), player_id: call.me.authorId }));
  }),
  'PUT evaluation/updatePublish': on(
    {
      ...ofActivity,
      is_judge_result_visiable: optional(oneOf(1, 2)),
      name: optional(text),
      start_time: optional(text),
      end_time: optional(text),
      score_type: optional(oneOf(1, 2)),
    },
    (call) => {
      const { group_id, evaluation_activity_id, ...change } = call.fields;
      needTeacher(call, group_id);
      const activity = activityOf(call);
      if (activity.status === REVOKED) refuse(3003302, '评价活动已被撤销');
      // Fields that weren't sent are undefined, and `Object.assign` would write that over the
      // stored values. A later `end_time` opens an activity again that was over, but whoever has
      // judged can't do so twice.
      const given = Object.fromEntries(Object.entries(change).filter(([, value]) => value !== undefined));
      return recordFor(call, Object.assign(activity, given));
    },
  ),
  'POST evaluation/start': changing((activity) =>
    hasBegun(activity) ? refuse(3003303, '评价活动已经开始') : { start_time: daysFromNow(-1 / 86400) },
  ),
  'POST evaluation/end': changing((activity) =>
    isOpen(activity) ? { end_time: daysFromNow(-1 / 86400) } : refuse(3003307, '评价活动未在进行中'),
  ),
  'POST evaluation/revoke': changing(() => ({ status: REVOKED, scores: [] })),
  'DELETE evaluation/del': on(ofActivity, (call) => {
    needTeacher(call, call.fields.group_id);
    const activity = activityOf(call);
    // Deleting takes two steps, and no handler here makes a revoked activity active again.
    if (activity.status !== REVOKED) refuse(3003305, '请先撤销评价活动');
    call.school.appraisals = call.school.appraisals.filter((one) => one !== activity);
  }),

  /** Whom the caller judges, and how. Teachers and assistants may always take part. */
  'GET evaluation/judge/players': on(ofActivity, (call) => {
    const { school, me } = call;
    const activity = judged(call);
    // Only the caller's own scores are shown to them, and they stay visible after the end, when
    // `is_open` is 1.
    const given = activity.scores.filter(({ judge }) => judge === me.authorId);
    return {
      name: activity.name,
      total_score: activity.total_score,
      is_submit: given.length ? 2 : 1,
      is_open: isOpen(activity) ? 2 : 1,
      players: playersFor(call, activity).map((player_id) => ({
        player_id,
        name: nameIn(school, activity.group_id, player_id),
        score: given.find((one) => one.player_id === player_id)?.score,
      })),
    };
  }),
  'POST evaluation/judge/submit': on({ ...ofActivity, scores: list(record) }, (call) => {
    const { me, fields } = call;
    const activity = judged(call);
    // `judged` has already refused what is revoked or hasn't begun, so what is left to catch here
    // is the end.
    if (!isOpen(activity)) refuse(3003307, '评价活动未在进行中');
    if (hasJudged(activity, me.authorId)) refuse(3003306, '已提交评价，不允许重复提交');
    const players = playersFor(call, activity);
    // Goes through the players that the caller has to judge, not through what was sent: a player
    // without a score is refused, and 0 and the full score are both valid.
    const scores = players.map((player_id) => {
      const score = number.read(fields.scores.find((one) => one.player_id === player_id)?.score, false);
      const isFair = score !== undefined && score >= 0 && score <= activity.total_score;
      return isFair ? { judge: me.authorId, player_id, score } : refuse(400, '评分无效');
    });
    // Catches what the loop above doesn't see: unknown players, the caller themselves, or somebody
    // scored twice. For players A and B, sending A, B and A gives 2 against 3.
    if (scores.length !== fields.scores.length) refuse(400, '评分无效');
    // Comes after all checks, so a refused submission stores nothing and can be sent again.
    activity.scores.push(...scores);
  }),
  'GET evaluation/results': on(ofActivity, (call) => {
    const { school, fields } = call;
    needNonStudent(call, fields.group_id);
    // Staff can follow the results while the activity is still running; a player without scores
    // has an undefined score.
    const activity = activityOf(call);
    return {
      ...recordFor(call, activity),
      players: activity.players.map((player_id) => ({
        player_id,
        name: nameIn(school, activity.group_id, player_id),
        score: resultOf(activity, player_id).score,
      })),
    };
  }),
  'GET evaluation/player/result': on({ ...ofActivity, player_id: text }, (call) => {
    const { me, fields } = call;
    const activity = activityOf(call);
    const isOwn = fields.player_id === me.authorId && activity.players.includes(me.authorId);
    // Teachers see any player's result at any time. Others see only their own, once the activity
    // is over and its results are made visible.
    if (!teaches(call, fields.group_id)) {
      if (!isOwn) refuse(50001, 'no permission');
      if (!isOver(activity)) refuse(3003309, '评价活动尚未结束');
      if (activity.is_judge_result_visiable !== 2) refuse(3003310, '教师未公开评价结果');
    }
    const { name, total_score } = activity;
    return { name, total_score, ...resultOf(activity, fields.player_id) };
  }),
});

/**
 * Nobody judges themselves, even if they are both judge and player. As a constant below the
 * service, it can be used only by handlers that run after the module has loaded.
 */
const playersFor = ({ me }: Caller, { players }: Appraisal) => players.filter((player) => player !== me.authorId);

/** The activity, if the caller is one of its judges. */
function judged(call: Pick<OfActivity, 'school' | 'me' | 'fields'>) {
  const activity = activityOf(call);
  // The right to judge is checked before the state, so others don't learn whether the activity was
  // revoked or has begun. One that is over passes, because judges may still look at what they
  // gave.
  const isJudge = activity.judges.includes(call.me.authorId) || teaches(call, activity.group_id);
  if (!isJudge) refuse(50001, 'no permission');
  if (activity.status === REVOKED) refuse(3003302, '评价活动已被撤销');
  return hasBegun(activity) ? activity : refuse(3003308, '评价活动尚未开始');
}
