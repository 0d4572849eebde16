import { parseJson } from './json';
import {
  anything,
  flag,
  list,
  listOrEmpty,
  number,
  type Read,
  type Reader,
  record,
  text,
  time,
  withDefault,
  writtenText,
} from './read';
import { hasValuableContent } from './richText';

export const QuestionType = {
  Simple: 1,
  Multiple: 2,
  Gap: 4,
  Estimate: 5,
  Subjective: 6,
  Attach: 7,
  Vote: 8,
  Group: 9,
  Program: 10,
  Scale: 11,
  Sort: 12,
  Match: 13,
} as const;

const AnswerItem = record(
  {},
  {
    /** rich text */
    value: writtenText,
    /** the "other" option, whose text is typed by the respondent */
    is_other_opt: flag,
    /** a target with which the other items are matched */
    is_target_opt: flag,
    /** of the first item of a program: its test cases as JSON; other kinds keep other values here */
    answer: anything,
  },
);
export type AnswerItem = Read<typeof AnswerItem>;

/** Question sets are saved as they were read, so no question may be left out. */
const needed = { type: withDefault(number, 0) };
const questionFields = {
  id: text,
  score: number,
  /** rich text */
  title: writtenText,
  answer_items: list(AnswerItem),
  /** 2 marked by a rubric */
  is_evaluation: number,
  evaluations: list(anything),
};
export type Question = Read<ReturnType<typeof plain>> & { subQuestions?: Question[] };
const plain = () => record(needed, questionFields);
export const Question: Reader<Question> = record(needed, {
  ...questionFields,
  subQuestions: (value: unknown) => list(Question)(value),
});

const { Simple, Multiple, Gap, Estimate, Vote, Group, Program, Sort, Match } = QuestionType;
const NEED_ITEMS: number[] = [Simple, Multiple, Estimate, Gap, Sort, Vote];
const NEED_TEXTS: number[] = [Simple, Multiple, Sort, Vote, Match];
const BY_RUBRIC = 2;

function isUnfinished({ type, answer_items = [], subQuestions = [] }: Question) {
  if (type === Group) return subQuestions.length === 0;
  if (type === Match) {
    const targets = answer_items.filter(({ is_target_opt }) => is_target_opt).length;
    return targets === 0 || targets === answer_items.length;
  }
  return NEED_ITEMS.includes(type) && answer_items.length === 0;
}

const lacksRubric = ({ is_evaluation, evaluations = [] }: Question) =>
  is_evaluation === BY_RUBRIC && evaluations.length === 0;
/** The places of the questions whose rubric is empty: "5", or "3.2" inside a group. */
const emptyRubrics = (questions: Question[]) =>
  questions.flatMap((question, index) =>
    question.type === Group
      ? (question.subQuestions ?? []).flatMap((sub, place) => (lacksRubric(sub) ? `${index + 1}.${place + 1}` : []))
      : lacksRubric(question)
        ? `${index + 1}`
        : [],
  );

const hasEmptyTexts = ({ type, title, answer_items = [] }: Question) =>
  !hasValuableContent(title) ||
  (NEED_TEXTS.includes(type) &&
    answer_items.some(({ is_other_opt, value }) => !is_other_opt && !hasValuableContent(value)));

/** A single empty case counts as none, since the web editor starts with one. */
function lacksCases({ type, answer_items = [] }: Question) {
  if (type !== Program) return false;
  const cases = parseJson(String(answer_items[0]?.answer || '[{}]'));
  if (!Array.isArray(cases)) return true;
  const [first] = cases as { in?: string; out?: string }[];
  return cases.length === 1 && !first?.in && !first?.out;
}

/** What prevents the publication of a question set, or calls for a warning. */
type QuestionProblem =
  { kind: 'none' | 'unfinished' | 'gaps' | 'cases' } | { kind: 'rubric'; place: string } | undefined;

export function questionProblem(questions: Question[]): QuestionProblem {
  if (!questions.length) return { kind: 'none' };
  if (questions.some(isUnfinished)) return { kind: 'unfinished' };
  const [place] = emptyRubrics(questions);
  if (place) return { kind: 'rubric', place };
  const all = questions.flatMap((question) => question.subQuestions ?? question);
  if (all.some(hasEmptyTexts)) return { kind: 'gaps' };
  return all.some(lacksCases) ? { kind: 'cases' } : undefined;
}

/** A question set. */
export const Paper = record(
  { questions: listOrEmpty(Question) },
  {
    /** 2 draws its questions at random */
    is_sampling: number,
    total_score: number,
    assign_to_type: number,
    /** how it was published */
    publish_record: record(
      {},
      {
        repetition_num: number,
        answer_visible: number,
        answer_visible_time: time,
        show_standard_answer: number,
        /** 2 yes */
        is_limit_time: number,
        limit_time: number,
        mark_mode: record(
          {},
          {
            mark_mode: number,
            mark_count: number,
            mark_end_time: time,
            un_assess_down_weight: number,
            score_type: number,
          },
        ),
      },
    ),
  },
);
export type Paper = Read<typeof Paper>;

/** Answers that are shown to the whole course, by question set. */
export const SharedAnswers = record(
  { node_id: text },
  {
    id: text,
    name: text,
    type: number,
    mimetype: text,
    parent_id: text,
    group_id: text,
    paper_id: text,
    shared_count: number,
    answer_records: list(record({ answer_record_id: text }, {})),
  },
);
export type SharedAnswers = Read<typeof SharedAnswers>;
