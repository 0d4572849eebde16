import { formatDate, readDate } from './dates';
import { list, number, type Read, record, text, time } from './read';
import type { Role } from './records';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsSpecial, STUDENT } from './roles';
import { NO, YES } from './yesNo';

/** An activity in which members of a course judge the work of others; the result counts towards their grade. */
export const Appraisal = record(
  { id: text },
  {
    name: text,
    /** 1 active, 2 revoked */
    status: number,
    start_time: time,
    end_time: time,
    /** full marks */
    total_score: number,
    /** who is judged, and who judges: 1 everybody, 2 single members, 3 groups, 4 classes */
    player_type: number,
    judge_type: number,
    /** how many judges there are, and how many of them have submitted */
    assign_count: number,
    submit_count: number,
    /** 2 the user has submitted */
    is_submit: number,
    /** 2 students may see the results, 1 they may not */
    is_judge_result_visiable: number,
    /** 1 mean, 2 mean without the highest and the lowest score */
    score_type: number,
    /** the player whose result the user may read */
    player_id: text,
  },
);
export type Appraisal = Read<typeof Appraisal>;

/* Phases */

export const Phase = { running: 0, upcoming: 1, over: 2, revoked: 3 } as const;
export type Phase = (typeof Phase)[keyof typeof Phase];
const PHASES = ['进行中', '未开始', '已结束', '已撤销'];
const ACTIVE = 1;
const REVOKED = 2;

/** An activity is in no phase at the exact moment of its start or end. */
export function phaseOf({ status, start_time, end_time }: Appraisal, now: number): Phase | undefined {
  if (status === REVOKED) return Phase.revoked;
  if (status !== ACTIVE || !start_time || !end_time) return;
  const start = readDate(start_time).valueOf();
  const end = readDate(end_time).valueOf();
  if (now < start) return Phase.upcoming;
  if (now > end) return Phase.over;
  return start < now && now < end ? Phase.running : undefined;
}

/** The activities by phase, each with a heading such as "进行中(2)", or "进行中(--)" while they are loading. */
export function groupByPhase(all: Appraisal[] | undefined, phases: Phase[], now: number) {
  return phases.map((phase) => {
    const rows = all?.filter((one) => phaseOf(one, now) === phase);
    return { phase, rows, title: `${PHASES[phase]}(${rows?.length ?? '--'})` };
  });
}

/** The tab that is open at first: that of the activity that a message links to, else the running ones. */
export function initialPhase(all: Appraisal[] = [], activity_id = '', now: number): Phase {
  const named = activity_id.trim() ? all.find(({ id }) => id === activity_id) : undefined;
  const phase = named && phaseOf(named, now);
  return phase === undefined || phase === Phase.revoked ? Phase.running : phase;
}

/* Texts of a row */

type PartyTexts = { name: string; due: string; submitted: string; isMany: boolean };
const PARTY_TEXTS: Record<number, PartyTexts> = {
  1: { name: '全体', due: '人数', submitted: '人数', isMany: false },
  2: { name: '个人', due: '人数', submitted: '人数', isMany: false },
  3: { name: '小组', due: '小组', submitted: '人/组', isMany: true },
  4: { name: '班级', due: '班级', submitted: '人/班', isMany: true },
};
const partyTexts = (type = 0) => PARTY_TEXTS[type];

export const getNameByPlayerType = (type?: number) => partyTexts(type)?.name ?? '';
export const getNameByJudgeType = getNameByPlayerType;
export const getJudgePrefix = (type?: number) => partyTexts(type)?.due ?? '';
export const getJudgeSubmitPrefix = (type?: number) => partyTexts(type)?.submitted ?? '人数';

export const marksLine = ({ total_score = 0, player_type, judge_type }: Appraisal) =>
  `评价总分值：${total_score}分 | 被评设置：${getNameByPlayerType(player_type)} | 参评设置：${getNameByJudgeType(judge_type)}`;

/** How many judges there are, and how many of them have submitted; only staff see it. */
export function judgesLine({ judge_type, assign_count = 0, submit_count = 0 }: Appraisal) {
  const isMany = partyTexts(judge_type)?.isMany;
  const due = `应参评${getJudgePrefix(judge_type)}：${assign_count}${isMany ? '个' : '人'}`;
  return `${due} | 已提交${getJudgeSubmitPrefix(judge_type)}：${submit_count}${isMany ? '' : '人'}`;
}

const formatTime = (date?: string) => formatDate(date, 'YYYY/MM/DD HH:mm');
export const periodLine = ({ start_time, end_time }: Appraisal) =>
  `起止时间：${formatTime(start_time)} - ${formatTime(end_time)}`;

/* Permissions */

/** `byMe`: activities in which the user judges; `toMe`: those in which the user is judged. */
export type ListKind = 'byMe' | 'toMe';

/** Which buttons a row has, by role and phase. */
export function appraisalActions(role: Role, kind: ListKind, phase: Phase) {
  const isStaff = role !== STUDENT;
  const hasButtons = phase !== Phase.revoked;
  const mayJudge = hasButtons && (isStaff || kind === 'byMe');
  const isReadOnly = !isStaff && phase === Phase.over;
  return {
    isStaff,
    changes: judgeRoleHasCourseOperationWeight(role),
    join: mayJudge && !judgeRoleIsSpecial(role) ? (isReadOnly ? '查看评价' : '参与评价') : undefined,
    detail: hasButtons && (isStaff || kind === 'toMe'),
  };
}

/** Why a student can't open the page on which they judge. */
export function joinProblem({ is_submit }: Appraisal, phase: Phase) {
  if (phase === Phase.over && is_submit !== YES) return '未参与评价，无法查看评价结果';
  return phase === Phase.upcoming ? '活动暂未开始，不支持进入评价' : undefined;
}

/** Why a student can't read how others have judged them. */
export function resultProblem({ is_judge_result_visiable }: Appraisal, phase: Phase) {
  if (phase !== Phase.over) return '活动还未结束，不支持查看评价结果';
  return is_judge_result_visiable === NO ? '教师未公开评价结果' : undefined;
}

export type AppraisalSettings = Pick<Appraisal, 'start_time' | 'end_time'> & { name: string; score_type: number };

export const settingsOf = ({ name = '', start_time, end_time, score_type = 1 }: Appraisal): AppraisalSettings => ({
  name,
  start_time,
  end_time,
  score_type,
});

/** What is wrong with changed settings. */
export function settingsProblem({ name, end_time }: AppraisalSettings, now: number) {
  if (!name.trim()) return '评价活动名称不能为空';
  return end_time && readDate(end_time).valueOf() < now ? '截止时间不允许在当前时间之前' : undefined;
}

/* The pages on which people judge and read results */

/** A person or group that is judged; `score` is what the user gave, or the result. */
const Player = record({ player_id: text }, { name: text, score: number });
export type Player = Read<typeof Player>;
const activity = { name: text, total_score: number };

/** The form on which the user scores others. */
export const JudgeSheet = record(
  { players: list(Player) },
  {
    ...activity,
    /** 2 the user has submitted */
    is_submit: number,
    /** 2 the activity is running */
    is_open: number,
  },
);
export type JudgeSheet = Read<typeof JudgeSheet>;
/** The scores that the user has given so far. */
export const GivenScores = record({ scores: list(record({ player_id: text, score: number }, {})) }, {});
export type GivenScores = Read<typeof GivenScores>;
/** Fills in the scores that the user gave before. */
export const withGivenScores = (sheet: JudgeSheet, { scores }: GivenScores): JudgeSheet => ({
  ...sheet,
  players: sheet.players.map((player) => ({
    ...player,
    score: scores.find(({ player_id }) => player_id === player.player_id)?.score,
  })),
});
export const AppraisalResults = record(
  { players: list(Player) },
  { ...activity, assign_count: number, submit_count: number },
);
export type AppraisalResults = Read<typeof AppraisalResults>;
/** The result of one player, with the scores of the single judges but not their names. */
export const PlayerResult = record({ scores: list(number) }, { ...activity, score: number });
export type PlayerResult = Read<typeof PlayerResult>;
