import { useQuery } from '#/components';
import { type Appraisal, type AppraisalSettings, settingsOf, settingsProblem } from '#/domain/appraise';
import { NO, YES } from '#/domain/yesNo';
import { checkPeriod } from '#/feedback/checks';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { toast_info, toast_success, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { schoolNow } from '#/platform/clock';

/** No event reports that an activity has started, or that somebody has submitted an appraisal. */
export const APPRAISAL_POLL_MS = 10_000;

/** The appraisal activities of a course, with the staff's actions. `publish` and `update` return true if they succeed. */
export function useAppraisals(group_id: string) {
  const { data: all, ...pager } = useQuery(HomeApi.queryEvaActivities, { group_id }, { pollMs: APPRAISAL_POLL_MS });

  const idsOf = ({ id }: Appraisal) => ({ group_id, evaluation_activity_id: id });
  /** Returns whether the server has accepted the change. */
  async function change(send: () => Promise<ApiResponse<unknown>>, successText: string) {
    const answer = await withSpinner(send);
    if (!answer?.success) return false;
    toast_success(successText);
    pager.refresh();
    return true;
  }

  return {
    all,
    pager,
    start: (activity: Appraisal) =>
      confirm(
        '请注意：',
        '评价活动开始后参评人将可立即参与评价。是否立即开始评价活动？',
        () => void change(() => HomeApi.evaluationStart(idsOf(activity)), '立即开始评价活动成功'),
        '立即开始',
      ),
    end: (activity: Appraisal) =>
      confirm(
        '请注意：',
        '评价活动截止后参评人将无法继续参与评价。是否立即截止评价活动？',
        () => void change(() => HomeApi.evaluationEnd(idsOf(activity)), '立即截止评价活动成功'),
        '立即截止',
      ),
    revoke: (activity: Appraisal) =>
      confirmRemoval(
        '提示',
        '撤销活动后将视为放弃本次活动，此操作将影响正在评价的用户且此前已提交的评价记录将全部清除，建议谨慎操作。',
        () => void change(() => HomeApi.evaluationRevoke(idsOf(activity)), '撤销评价活动成功'),
      ),
    remove: (activity: Appraisal) =>
      confirmRemoval(
        `是否确定删除${activity.name ?? ''}？`,
        '评价活动删除后无法找回，请谨慎操作。',
        () => void change(() => HomeApi.evaluationDel(idsOf(activity)), '删除评价活动成功'),
      ),
    publish(activity: Appraisal, isVisible: boolean) {
      const is_judge_result_visiable = isVisible ? YES : NO;
      const send = () => HomeApi.updateEvaluationPublish({ ...idsOf(activity), is_judge_result_visiable });
      return change(send, '修改成功');
    },
    /** The server only takes all settings at once: the latest ones are loaded first, to keep changes by others. */
    async update(activity: Appraisal, changes: Partial<AppraisalSettings>) {
      const problem = settingsProblem({ ...settingsOf(activity), ...changes }, schoolNow());
      if (problem) return void toast_info(problem);
      const listed = await HomeApi.queryEvaActivities({ group_id });
      if (!listed?.success) return;
      const latest = listed.data.find(({ id }) => id === activity.id);
      if (!latest) return void toast_info('该评价活动已被删除');
      const settings = { ...settingsOf(latest), ...changes };
      const { start_time: startDate, end_time: endDate } = settings;
      // Two users may each have changed one of the dates.
      if (startDate && !checkPeriod('endDate', { startDate, endDate })) return;
      return change(() => HomeApi.updateEvaluationPublish({ ...idsOf(activity), ...settings }), '修改设置成功');
    },
  };
}
