import { colors } from '#/assets/theme';
import { formatDate, getDateYearWithMonth, readDate } from './dates';
import { isEmpty } from './json';
import { list, listOrEmpty, number, type Read, type Reader, record, text, textOrEmpty, time } from './read';
import type { Course } from './records';

/**
 * Keeps an id as the string or number that the server sent: it wants the same type back, and ids are compared strictly.
 */
const id: Reader<string | number> = (value) =>
  typeof value === 'string' || typeof value === 'number' ? value : undefined;
type Id = Read<typeof id>;

const subjectFields = {
  /** the teacher */
  evaluatedUserId: id,
  evaluatedUserName: text,
  evaluationSystemId: id,
  evaluationTemplateId: id,
  /** the student who fills in the form */
  participationUserId: id,
  termCode: text,
};

/** One student's evaluation, as the teacher gets to see it. */
export const ParticipantResult = record({ id }, { ...subjectFields, evaluationActivityId: id, score: number });
export type ParticipantResult = Read<typeof ParticipantResult>;

/** An activity in which students evaluate their teacher. The counts and results are there for the teacher alone. */
export const Evaluation = record(
  { id },
  {
    ...subjectFields,
    activityName: text,
    title: text,
    starttime: time,
    endtime: time,
    participationNum: number,
    finishEvaluationNum: number,
    unFinishEvaluationNum: number,
    participantResultList: list(ParticipantResult),
  },
);
export type Evaluation = Read<typeof Evaluation>;

/** The fields of an `Evaluation` or `ParticipantResult` that the form needs. */
export type EvaluationTarget = Pick<Evaluation, 'id' | keyof typeof subjectFields>;

/** A criterion. Those without a list of others below them are scored. */
export type Criterion = {
  id: Id;
  fatherId?: Id;
  content?: string;
  description?: string;
  /** full marks */
  contentValue?: number;
  score?: number;
  /** what a reviewer says of the score */
  scoreDescription?: string;
  childList?: Criterion[];
};
export const Criterion: Reader<Criterion> = record(
  { id },
  {
    fatherId: id,
    content: text,
    description: text,
    contentValue: number,
    score: number,
    scoreDescription: text,
    childList: list((child) => Criterion(child)),
  },
);

export const EvaluationTemplate = record(
  { templateContentList: list(Criterion) },
  {
    systemName: text,
    /** "1" yes */
    isSubjectAdvice: text,
    isAdviceRequired: text,
    adviceTitle: text,
  },
);
export type EvaluationTemplate = Read<typeof EvaluationTemplate>;

const StoredForm = record(
  {
    advice: textOrEmpty,
    detailList: listOrEmpty(record({ evaluationTemplateContentId: id }, { score: number })),
  },
  /** "2" submitted */
  { status: text },
);
export type EvaluationResult = Read<typeof StoredForm>;
/**
 * The stored form, or an empty one if there is none yet. Unreadable data must not count as empty, or a new form would
 * overwrite it.
 */
export const EvaluationResult: Reader<EvaluationResult> = (value) => StoredForm(isEmpty(value) ? {} : value);
export const SUBMITTED = '2';

/** What the student has filled in. */
export type FilledForm = { advice: string; detailList: Scores };
export const toFilledForm = ({ advice, detailList }: EvaluationResult): FilledForm => ({
  advice,
  detailList: detailList.flatMap(({ evaluationTemplateContentId, score }) =>
    score === undefined ? [] : { evaluationTemplateContentId, score },
  ),
});

/* Activities */

const STATES = {
  upcoming: { title: '未开始', color: colors.YELLOW },
  over: { title: '已结束', color: colors.LIGHTBLACK },
  running: { title: '进行中', color: colors.BLUE },
};

export function getEvaluationStatus({ starttime, endtime }: Evaluation, now: number) {
  if (starttime && now < readDate(starttime).valueOf()) return STATES.upcoming;
  return endtime && now > readDate(endtime).valueOf() ? STATES.over : STATES.running;
}
export const isOver = (activity: Evaluation, now: number) => getEvaluationStatus(activity, now) === STATES.over;
export const isRunning = (activity: Evaluation, now: number) => getEvaluationStatus(activity, now) === STATES.running;

/** Schools also have codes such as "2025-2026-1", and some engines would parse these as dates. */
const DATE = /^\d{4}[-/]?(0[1-9]|1[0-2])/;
export const termOf = ({ termCode = '' }: Pick<Evaluation, 'termCode'>) =>
  DATE.test(termCode) ? getDateYearWithMonth(termCode) : termCode;
const day = (date?: string) => formatDate(date, 'YYYY/MM/DD');
export const daysOf = ({ starttime, endtime }: Evaluation) => `起止时间：${day(starttime)}-${day(endtime)}`;

export const getEvaluationRequestBaseBody = (evaluated: EvaluationTarget, course: Pick<Course, 'site_id'>) => ({
  evaluatedSiteId: course.site_id,
  evaluatedUserId: evaluated.evaluatedUserId,
  evaluationActivityId: evaluated.id,
  evaluationSystemId: evaluated.evaluationSystemId,
  evaluationTemplateId: evaluated.evaluationTemplateId,
  participationUserId: evaluated.participationUserId,
  termCode: evaluated.termCode,
});
export type EvaluationRequest = ReturnType<typeof getEvaluationRequestBaseBody>;

/* The form */

/** All criteria, each before those below it. */
export const treeToFlat = (nodes: Criterion[]): Criterion[] =>
  nodes.flatMap((node) => [node, ...treeToFlat(node.childList ?? [])]);

/** Puts the criteria above one in front of it, the topmost first. */
export function assembleTitle(all: Criterion[], { fatherId }: Criterion, texts: string[] = []): string[] {
  const parent = all.find((node) => node.id === fatherId);
  if (!parent) return texts;
  // None comes twice, whatever the records say.
  const others = all.filter((node) => node !== parent);
  return assembleTitle(others, parent, [parent.content ?? '', ...texts]);
}

export const isScored = ({ childList }: Criterion) => childList === undefined;

/** The criteria with the scores that were stored for them. */
export const withScores = (all: Criterion[], { detailList }: Pick<EvaluationResult, 'detailList'>) =>
  all.map((node) => {
    const stored = detailList.find(({ evaluationTemplateContentId }) => evaluationTemplateContentId === node.id);
    return stored ? { ...node, score: stored.score } : node;
  });

export const totalOf = (all: Pick<Criterion, 'score'>[]) => all.reduce((sum, { score = 0 }) => sum + score, 0);

/** The criteria that would go without a score. */
export const unscored = (all: Criterion[]) => all.filter((node) => isScored(node) && node.score === undefined);

/** The scores as they are sent; criteria without one are left out. */
export const scoresOf = (all: Criterion[]) =>
  all.flatMap((node) =>
    isScored(node) && node.score !== undefined ? { evaluationTemplateContentId: node.id, score: node.score } : [],
  );
export type Scores = ReturnType<typeof scoresOf>;

const ANSWER_YES = '1';
export const hasAdvice = ({ isSubjectAdvice }: EvaluationTemplate) => isSubjectAdvice === ANSWER_YES;
export const needsAdvice = (template: EvaluationTemplate) =>
  hasAdvice(template) && template.isAdviceRequired === ANSWER_YES;
