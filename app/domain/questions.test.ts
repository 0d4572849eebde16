/*
 * Checks which problem questionProblem reports for a question set. Each case changes a valid
 * question in one respect, because the checks run in a fixed order and the first problem found
 * hides later ones.
 */
import { type Question, QuestionType, questionProblem } from './questions';

const item = (value = '甲') => ({ value });
const simple: Question = { type: QuestionType.Simple, title: '极限是什么？', answer_items: [item(), item('乙')] };
/**
 * Without an answer, the check falls back to a single empty case, which counts as none.
 */
const program = (answer?: string): Question => ({
  type: QuestionType.Program,
  title: '排序',
  answer_items: [{ answer }],
});
/**
 * The empty title does no harm, since a group is replaced by its sub-questions before texts are
 * checked.
 */
const group = (...subQuestions: Question[]): Question => ({ type: QuestionType.Group, title: '', subQuestions });
const withRubric = { ...simple, is_evaluation: 2, evaluations: [] };

// Places count from 1: the second sub-question of the third question is "3.2", and of two empty
// rubrics the first is reported. A match question whose items are all targets has nothing left to
// match. An empty list of cases passes, unlike a list with one empty case.
test.each<[string, Question[], ReturnType<typeof questionProblem>]>([
  ['a valid set', [simple, group(simple), program('[{"in":"1","out":"1"}]')], undefined],
  ['no questions', [], { kind: 'none' }],
  ['a question without items', [{ ...simple, answer_items: [] }], { kind: 'unfinished' }],
  ['an empty group', [group()], { kind: 'unfinished' }],
  [
    'nothing to match with',
    [{ ...simple, type: QuestionType.Match, answer_items: [{ ...item(), is_target_opt: true }] }],
    { kind: 'unfinished' },
  ],
  ['an empty rubric in a group', [simple, simple, group(simple, withRubric)], { kind: 'rubric', place: '3.2' }],
  ['an empty rubric outside', [simple, withRubric, withRubric], { kind: 'rubric', place: '2' }],
  ['an empty item', [{ ...simple, answer_items: [item(), item(' ')] }], { kind: 'gaps' }],
  ['an "other" item', [{ ...simple, answer_items: [item(), { ...item(''), is_other_opt: true }] }], undefined],
  ['an empty stem in a group', [group({ ...simple, title: '{"blocks":[{"text":" "}]}' })], { kind: 'gaps' }],
  ['a picture as its stem', [{ ...simple, title: '{"blocks":[{"type":"atomic","text":" "}]}' }], undefined],
  ['a program without cases', [program()], { kind: 'cases' }],
  ['a program whose list of cases is empty', [program('[]')], undefined],
  ['a program with broken cases', [program('{"in')], { kind: 'cases' }],
])('problem of %s', (_, questions, problem) => {
  expect(questionProblem(questions)).toEqual(problem);
});
