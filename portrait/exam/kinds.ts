import { type AnswerItem, type Question, QuestionType } from '#/domain/questions';
import { hasValuableContent } from '#/domain/richText';

const { Simple, Multiple, Gap, Estimate, Subjective, Attach, Vote, Group, Program, Scale, Sort, Match } = QuestionType;

const names: Record<number, string> = {
  [Simple]: '单选题',
  [Multiple]: '多选题',
  [Gap]: '填空题',
  [Estimate]: '判断题',
  [Subjective]: '主观题',
  [Attach]: '附件题',
  [Vote]: '投票题',
  [Group]: '题组',
  [Program]: '编程题',
  [Scale]: '量表题',
  [Sort]: '排序题',
  [Match]: '匹配题',
};
export const nameOf = ({ type }: Pick<Question, 'type'>) => names[type] ?? '题目';

/** Kinds whose items are texts to choose from or to put in order. */
const CHOICES: number[] = [Simple, Multiple, Vote, Sort];
export const hasChoices = ({ type }: Question) => CHOICES.includes(type) || type === Match || type === Estimate;
/** The number of items of the others is fixed. */
export const takesMoreChoices = ({ type }: Question) => CHOICES.includes(type);

export const itemsOf = ({ answer_items }: Question) => answer_items ?? [];

/** The items of a new question, for each kind that can be added. */
const initialItems: Record<number, AnswerItem[]> = {
  [Simple]: [{ value: '' }, { value: '' }],
  [Multiple]: [{ value: '' }, { value: '' }],
  [Gap]: [{ value: '' }],
  [Estimate]: [{ value: '正确' }, { value: '错误' }],
  [Subjective]: [],
};
export const newKinds = Object.keys(initialItems).map(Number);
export const newQuestion = (type: number): Question => ({
  id: `question-${crypto.getRandomValues(new Uint32Array(2)).join('-')}`,
  type,
  title: '',
  score: 10,
  answer_items: initialItems[type],
});

/** What is missing before the question can be answered. */
export function missingIn(question: Question) {
  if (question.type === Group) return question.subQuestions?.length ? undefined : '题组中尚未添加题目';
  if (!hasValuableContent(question.title)) return '题干为空';
  if (hasChoices(question) && !itemsOf(question).length) return '尚未添加选项';
  const isBlank = ({ value, is_other_opt }: AnswerItem) => !is_other_opt && !hasValuableContent(value);
  if (hasChoices(question) && itemsOf(question).some(isBlank)) return '有选项为空';
}
