/*
 * Fetches the study time of one resource under a spinner and shows it in a dialog. The role
 * decides both the request and the text: students also see their last visit, others just the
 * total.
 */
import { readDate, transTimeHm } from '#/domain/dates';
import type { ResourceNode, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import type { LearnedTime } from '#/domain/studyTimes';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

const inWords = ({ duration = 0 }: LearnedTime) => transTimeHm(duration, 'minutes');
const lastVisit = ({ lasted_created_time: time }: LearnedTime) =>
  time ? readDate(time).format('YYYY-MM-DD HH:mm') : '无';

/** Shows students how long they have studied a resource, and others the total of all students. */
export async function showLearningTime({ group_id, id: resource_id }: ResourceNode, role: Role) {
  // Taken before the request, so a late answer doesn't open a dialog over another screen.
  const screen = currentScreen();
  const isStudent = role === STUDENT;
  const query = isStudent ? HomeApi.queryResourceStudyLearn : HomeApi.queryResourceLearnTotal;
  const answer = await withSpinner(() => query({ group_id, resource_id }));
  if (!answer?.success || !screen.isOnTop()) return;
  // A successful answer without data counts as no study: the duration becomes 0 and the last visit
  // "无".
  const learned = answer.data ?? {};
  const text = isStudent
    ? `资源学习时长：${inWords(learned)}\n\n学习时长数据为次日更新。\n\n最近访问时间：${lastVisit(learned)}`
    : `本资源所有学生的学习时长：${inWords(learned)}`;
  showAlertDialog('提示', text, [confirmButton('知道了')]);
}
