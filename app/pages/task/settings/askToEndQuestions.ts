/*
 * Chooses the dialog for ending a question set now, and calls end only from a button in it. The
 * texts depend on the kind of course and on who marks. Before the start there is only a notice,
 * with no way to end.
 */
import { type QuesTaskSettings, toIsoTime } from '#/domain/taskSettings';
import { isMarkedByStudents, Review } from '#/domain/tasks';
import { cancelButton, confirmButton, confirmRemoval, dangerButton, showAlertDialog } from '#/feedback/dialog';
import { schoolNow } from '#/platform/clock';

const texts = {
  byTeachers:
    '结束答题后学生无法继续作答，系统将自动提交那些已开始答题但未提交的学生答卷。此后仍可通过修改答题截止时间推迟结束任务。',
  results: '\n由于你设置了“定时公布”批改结果或答案，可以选择是否在结束答题时立即公布批改结果。',
  byStudents:
    '结束答题后学生将无法继续作答，系统将自动提交那些已开始答题但未提交的学生答卷，自/互评类任务也将立即自动分配自评/互评。此后仍可通过修改答题截止时间推迟结束任务。自/互评类任务若曾经分配过自评/互评，则系统不再自动分配，可通过手动重新分配',
};
const moocTexts = {
  byTeachers: '结束答题后学生无法继续作答并自动提交答题，可以通过修改答题截止时间延迟结束任务。',
  byStudents: '结束答题后学生无法继续作答并自动提交答题，自评/互评任务不支持修改答题截止时间。',
};

/** Asks before a question set ends early. Results with a set publication time can be published at once. */
export function askToEndQuestions(
  { startDate, markMode, reviewType }: QuesTaskSettings,
  end: (withResults?: boolean) => void,
  isMooc = false,
) {
  // Compared as text, which agrees with the order in time as long as both are ISO times of the
  // same form.
  if (toIsoTime(schoolNow()) < startDate) {
    const early = '答题尚未开始，不支持结束答题。如需取消任务，可在修改发布功能中撤销任务';
    return showAlertDialog('提示：', early, [confirmButton('知道了')]);
  }
  const byStudents = isMarkedByStudents(markMode);
  // Only then is there a second choice; otherwise a plain confirmation is enough.
  const hasResults = !isMooc && !byStudents && reviewType === Review.timed;
  const { byTeachers, byStudents: studentsText } = isMooc ? moocTexts : texts;
  const text = byStudents ? studentsText : byTeachers + (hasResults ? texts.results : '');
  // The arrow function keeps anything the button may pass from arriving as withResults.
  if (!hasResults) return confirmRemoval('是否立即结束答题?', text, () => end(), '结束答题');
  showAlertDialog('是否立即结束答题?', text, [
    confirmButton('结束答题并公布批改', () => end(true)),
    dangerButton('仅结束答题', () => end()),
    cancelButton(),
  ]);
}
