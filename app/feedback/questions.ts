import { type Question, questionProblem } from '#/domain/questions';
import { cancelButton, confirmButton, showAlertDialog } from './dialog';
import { toast_fail } from './toast';

const UNFINISHED_TITLE = '作业/测练未完成编辑';

/** Publishes a question set unless it is incomplete. With minor gaps the teacher may publish it all the same. */
export function judgeQuestionCanPublished(questions: Question[] = [], onPublish = () => {}, onEdit = () => {}) {
  const problem = questionProblem(questions);
  const refuse = (reason: string) => showAlertDialog(UNFINISHED_TITLE, reason, [confirmButton('确定')]);
  const advise = (reason: string) =>
    showAlertDialog(UNFINISHED_TITLE, reason, [confirmButton('去编辑', onEdit), cancelButton(onPublish, '继续发布')]);
  switch (problem?.kind) {
    case 'none':
      return toast_fail('该作业/测练中尚未添加题目，不可发布');
    case 'unfinished':
      return refuse('请检查编辑页面的红色提醒内容，编辑完成后才能发布。');
    case 'rubric':
      return refuse(`第${problem.place}题设置了量规批阅，但是量规项为空，请修改后再发布。`);
    case 'gaps':
      return advise('检测到部分题目题干/选项为空，建议编辑完后再发布？');
    case 'cases':
      return advise('检测到有程序题未添加用例，建议补充测试用例完后再发布？');
    default:
      return onPublish();
  }
}

/** Questions that are drawn at random need equal scores. */
export const showQuestionSimplingRemind = (isModify: boolean) =>
  showAlertDialog(
    '提示',
    `同一题型下所有题分值相同才可开展随机抽题作答，请统一分值后再${isModify ? '修改' : ''}发布。`,
    [confirmButton('确定')],
  );
