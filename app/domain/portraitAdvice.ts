import { listOrEmpty, number, type Read, type Reader, record, text, withDefault } from './read';
import type { Member } from './records';
import { ASSISTANT } from './roles';

/* Students: by the grading of the course */

/** A student's result in one category. */
const Result = record(
  {},
  {
    score: number,
    total_paper_number: number,
    total_task_number: number,
    be_evaluate_score_number: number,
    total_be_evaluation_number: number,
  },
);
const GradeDetail = record(
  {},
  {
    study_grade: Result,
    homework_grade: Result,
    practice_grade: Result,
    exam_grade: Result,
    questionnaire_grade: Result,
    discussion_grade: Result,
    register_grade: Result,
    study_length_grade: Result,
    evaluation_grade: Result,
    evaluation_activity_grade: Result,
    should_register_number: number,
    task_assign_number: number,
    public_resource_number: number,
  },
);
type GradeDetail = Read<typeof GradeDetail>;

export const StudentGrade = record(
  {
    /** `score` are the full marks */
    scoring_item: listOrEmpty(record({ scoring_item_type: number }, { score: number, title: text })),
    grade_detail: withDefault(GradeDetail, {}),
  },
  {},
);
export type StudentGrade = Read<typeof StudentGrade>;

type Category = {
  resultOf: (detail: GradeDetail) => Read<typeof Result> | undefined;
  /** takes the place of the item's own title */
  title?: string;
  /** Whether the student had a chance to score. Only an explicit 0 means no: missing numbers don't. */
  counts?: (detail: GradeDetail) => boolean;
};

const withTasks = (resultOf: Category['resultOf']): Category => ({
  resultOf,
  counts: (detail) => {
    const { total_paper_number, total_task_number } = resultOf(detail) ?? {};
    return total_paper_number !== 0 && total_task_number !== 0;
  },
});

/** By `scoring_item_type`; others are ignored. */
const categories: Partial<Record<number, Category>> = {
  1: withTasks((detail) => detail.study_grade),
  2: withTasks((detail) => detail.homework_grade),
  3: withTasks((detail) => detail.practice_grade),
  4: withTasks((detail) => detail.exam_grade),
  5: withTasks((detail) => detail.questionnaire_grade),
  6: withTasks((detail) => detail.discussion_grade),
  8: {
    resultOf: (detail) => detail.register_grade,
    counts: (detail) => detail.should_register_number !== 0,
  },
  9: {
    resultOf: (detail) => detail.study_length_grade,
    counts: (detail) => detail.task_assign_number !== 0 || detail.public_resource_number !== 0,
  },
  11: {
    resultOf: (detail) => detail.evaluation_grade,
    title: '课堂表现',
    counts: (detail) => detail.evaluation_grade?.be_evaluate_score_number !== 0,
  },
  13: {
    resultOf: (detail) => detail.evaluation_activity_grade,
    title: '评价活动',
    counts: (detail) => detail.evaluation_activity_grade?.total_be_evaluation_number !== 0,
  },
};

export type ScoredItem = { title: string; score: number; full: number };

/** The categories that count for a student, in the course's order. */
export const scoredItems = ({ scoring_item, grade_detail }: StudentGrade): ScoredItem[] =>
  scoring_item.flatMap(({ scoring_item_type, score: full, title = '' }) => {
    const category = categories[scoring_item_type];
    const score = category?.resultOf(grade_detail)?.score;
    const isKept = category && full && score !== undefined && (category.counts?.(grade_detail) ?? true);
    return isKept ? [{ title: category.title ?? title, score, full }] : [];
  });

/** Removes floating-point errors: 0.285 × 100 is 28.5. */
const withoutFloatError = (value: number) => Number(value.toPrecision(12));
const toCents = (value: number) => Math.round(withoutFloatError(value * 100)) / 100;
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** Upper limits of the score, as a share of the full marks, for 1, 2, 3 and 4 stars. */
const BANDS = [0.4, 0.6, 0.8, 0.9];
const starsFor = (share: number) => {
  const band = BANDS.findIndex((end) => share < end);
  return band < 0 ? 5 : band + 1;
};

/** How many items are praised, by number of items (1 to 3) and stars; the others are called weak. */
const PRAISED = [
  [0, 0, 0, 0, 1],
  [0, 0, 1, 1, 2],
  [1, 1, 1, 2, 2],
];

const sentences: Record<number, (good: string, weak: string) => string> = {
  5: (good) => `，掌声送给优秀的你，你的${good}都完成得很好，继续保持哟~`,
  4: (good, weak) => `，Good！你的${good}都完成得挺好的，${weak}还有提升空间，继续加油！`,
  3: (good, weak) => `，只要肯用心，山海皆可平，你的${good}都完成得不错，${weak}还有提升空间，继续加油！`,
  2: (_, weak) => `，你的${weak}指标的提升空间最大，及时调整学习状态，相信你一定可以的！`,
  1: (_, weak) => `，要加油了哟，你的${weak}指标的提升空间最大。老师知道你能力是可以的，只要端正学习态度......`,
};
/** Texts for a single item that is neither good nor weak. */
const singleItemTexts: Record<number, (title: string) => string> = {
  4: (title) => `，Good！你的${title}都完成得挺好的,继续保持哟~`,
  3: (title) => `，你的${title}还有提升空间，继续加油`,
};

function adviceFor(star: number, titles: string[]) {
  const [only = ''] = titles;
  const special = titles.length === 1 && singleItemTexts[star];
  if (special) return special(only);
  const praised = PRAISED[titles.length - 1]?.[star - 1];
  const good = titles.slice(0, praised ?? 2);
  const weak = praised === undefined ? titles.slice(-2).reverse() : titles.slice(praised);
  return sentences[star]?.(good.join(), weak.join()) ?? '';
}

/** One to five stars for a student, and advice; empty if no category counts. */
export function tranStudyInfo(grade: StudentGrade, nickname = '') {
  const items = scoredItems(grade)
    .map(({ title, score, full }) => ({ title, full, rate: toCents(score / full), missed: toCents(full - score) }))
    .sort((a, b) => b.rate - a.rate || a.missed - b.missed);
  const achieved = sum(items.map(({ full, rate }) => full * rate));
  const star = starsFor(withoutFloatError(achieved / sum(items.map(({ full }) => full))));
  const titles = items.map(({ title }) => title);
  return { star, desc: titles.length ? nickname + adviceFor(star, titles) : '' };
}

/* Teachers and assistants: by their work on the course */

const counts = { resource_count: number, task_count: number, interaction_count: number, learn_length_duration: number };
const figures = record({}, counts);
export type TeachingFigures = Read<typeof figures>;
/** A teacher's work on a course; the duration is in minutes. A record without any of the figures is unreadable. */
export const TeachingFigures: Reader<TeachingFigures> = (value) => {
  const read = figures(value);
  return read && Object.keys(counts).some((name) => name in read) ? read : undefined;
};

/** Targets that a teacher should reach. */
export const TARGETS = { resources: 10, tasks: 5, interactions: 5, hours: 5 };

/** The targets that were reached, up to the first that wasn't. */
export function tranTeachInfo(
  { resource_count = 0, task_count = 0, interaction_count = 0, learn_length_duration = 0 }: TeachingFigures,
  { nickname = '', role }: Pick<Member, 'nickname' | 'role'>,
) {
  const time = `${nickname}${role === ASSISTANT ? '助教' : '老师'}的【备授课时长】`;
  const checks = [
    { isReached: resource_count >= TARGETS.resources, good: '【资源建设度】', bad: '【资源建设度】' },
    { isReached: task_count >= TARGETS.tasks, good: '【任务发布】', bad: '【任务发布】' },
    { isReached: interaction_count >= TARGETS.interactions, good: '【互动度】', bad: '【互动度】' },
    { isReached: Math.round(learn_length_duration / 60) >= TARGETS.hours, good: `和${time}`, bad: time },
  ];
  const missed = checks.findIndex(({ isReached }) => !isReached);
  const reached = missed < 0 ? checks : checks.slice(0, missed);
  return {
    goodTag: reached.map(({ good }) => good),
    badTag: missed < 0 ? [] : checks.slice(missed, missed + 1).map(({ bad }) => bad),
  };
}
