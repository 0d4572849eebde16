/*
 * Builds the teacher evaluations that the demo school starts with, and the forms that two students
 * have already submitted. The template is a fixed tree of criteria, while `seedEvaluations` works
 * out its dates anew on each call. The parts are joined only by ids: a form names its evaluation
 * as `evaluation-` plus a key of `seeds`, and its scores name the template's leaves, so a renamed
 * key or leaf has to be changed in both places.
 */
import { daysFromNow } from './courses';

/** Students evaluate the teacher of a course, known to the platform by their account and its site. */
export type Evaluation = {
  id: string;
  siteId: string;
  activityName: string;
  termCode: string;
  starttime: string;
  endtime: string;
  evaluatedUserId: string;
  evaluatedUserName: string;
  evaluationSystemId: string;
  evaluationTemplateId: string;
  title: string;
  participants: string[];
};

/** What one student has filled in. */
export type EvaluationForm = {
  evaluationActivityId: string;
  participationUserId: string;
  advice: string;
  detailList: { evaluationTemplateContentId: string; score: number }[];
  score: number;
  /** "1" saved, "2" submitted */
  status: string;
};

/**
 * A node of the tree. A leaf has `childList: null` and is what gets a score; the value of an inner
 * node is the sum of its children, as c2 has 10 + 10 = 20 and c1 has 20 + 10 = 30.
 */
type Criterion = {
  id: string;
  fatherId: string;
  content: string;
  description?: string;
  contentValue: number;
  childList: Criterion[] | null;
};
const leaf = (
  id: string,
  fatherId: string,
  content: string,
  contentValue: number,
  description?: string,
): Criterion => ({
  id,
  fatherId,
  content,
  contentValue,
  description,
  childList: null,
});

/** The criteria by which the demo school has its teachers evaluated. */
export const evaluationTemplate = {
  id: 'system-1',
  systemName: '课堂教学评价表',
  isSubjectAdvice: '1',
  isAdviceRequired: '1',
  adviceTitle: '意见与建议',
  templateContentList: [
    {
      id: 'c1',
      fatherId: '0',
      content: '教学质量',
      contentValue: 30,
      childList: [
        {
          id: 'c2',
          fatherId: 'c1',
          content: '教学内容',
          contentValue: 20,
          childList: [
            leaf('c3', 'c2', '重点突出', 10, '讲解有条理，难点讲得清楚'),
            leaf('c4', 'c2', '联系实际', 10, '用例子说明知识的用处'),
          ],
        },
        leaf('c5', 'c1', '师生互动', 10),
      ],
    },
  ] satisfies Criterion[],
};

type Seed = { activityName: string; from: number; to: number };
/**
 * Days are counted from the moment of seeding, so one evaluation is running, one has yet to begin
 * and one is over, whenever the school is set up.
 */
const seeds: Record<string, Seed> = {
  middle: { activityName: '期中学生评教', from: -5, to: 10 },
  final: { activityName: '期末学生评教', from: 40, to: 60 },
  start: { activityName: '开学两周学生评教', from: -30, to: -16 },
};

/**
 * Pairs scores with the leaves by position: `details(9, 8, 10)` gives c3 9, c4 8 and c5 10. A
 * missing score becomes 0 and a fourth one is dropped.
 */
const details = (...scores: number[]) =>
  ['c3', 'c4', 'c5'].map((evaluationTemplateContentId, index) => ({
    evaluationTemplateContentId,
    score: scores[index] ?? 0,
  }));

/**
 * The `score` of a form is written by hand and has to equal the sum of its details, as 9 + 8 + 10
 * = 27.
 */
export const seedEvaluations = () => ({
  evaluations: Object.entries(seeds).map(
    ([id, { activityName, from, to }]): Evaluation => ({
      id: `evaluation-${id}`,
      siteId: 'site-math',
      activityName,
      title: activityName,
      termCode: daysFromNow(from).slice(0, 7),
      starttime: daysFromNow(from),
      endtime: daysFromNow(to),
      evaluatedUserId: '9001',
      evaluatedUserName: '王建国',
      evaluationSystemId: evaluationTemplate.id,
      evaluationTemplateId: 'template-1',
      participants: ['9004', '9005'],
    }),
  ),
  evaluationForms: [
    {
      evaluationActivityId: 'evaluation-start',
      participationUserId: '9004',
      advice: '希望多讲一些例题。',
      detailList: details(9, 8, 10),
      score: 27,
      status: '2',
    },
    {
      evaluationActivityId: 'evaluation-middle',
      participationUserId: '9005',
      advice: '课堂节奏很好。',
      detailList: details(10, 9, 9),
      score: 28,
      status: '2',
    },
  ] as EvaluationForm[],
});
