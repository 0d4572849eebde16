import { useState } from 'react';
import { useSelector } from 'react-redux';
import {
  EmptyView,
  FailedView,
  Header,
  HeaderText,
  LoadingView,
  PageContainer,
  usePager,
  useReturn,
} from '#/components';
import { type Appraisal, type AppraisalSettings, NO, Phase, settingsProblem, YES } from '#/domain/appraise';
import { judgeRoleIsPreviewWeight } from '#/domain/roles';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { tellOnlyOnWeb } from '#/feedback/resources';
import { toast_done, toast_info, toast_loading, toast_success, told } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { userRoleSelector } from '#/state/selectors';
import { showLocalPage } from '../showLocalPage';
import { useCourseId } from '../useCourseId';
import { AppraisePhases } from './AppraisePhases';
import { AppraiseSettingModal } from './AppraiseSettingModal';
import { AppraiseUpdateModal } from './AppraiseUpdateModal';

const PHASES = [Phase.running, Phase.upcoming, Phase.over, Phase.revoked];

/** The appraisal activities of a course, as its staff runs them. */
export default function CourseTeacherAppraisePage() {
  const role = useSelector(userRoleSelector);
  const group_id = useCourseId();
  const [appraises, setAppraises] = useState<Appraisal[]>();
  const pager = usePager(() => HomeApi.queryEvaActivities({ group_id }), group_id, setAppraises);
  // The user may have judged meanwhile, and so may others.
  useReturn(async () => {
    const answer = await HomeApi.queryEvaActivities({ group_id });
    if (answer?.success) setAppraises(answer.data);
  });
  const [status, setStatus] = useState<Phase>(Phase.running);
  /** the activity whose menu, or whose settings, are open */
  const [opened, setOpened] = useState<{ activity: Appraisal; isEdited: boolean }>();
  const close = () => setOpened(undefined);

  const placeOf = ({ id }: Appraisal) => ({ group_id, evaluation_activity_id: id });
  /** Shows a change once the school has accepted it, and tells whether it has. */
  async function change(
    activity: Appraisal,
    asked: () => Promise<Answer<Partial<Appraisal> | undefined>>,
    done: string,
  ) {
    toast_loading();
    const answer = await asked();
    if (!answer?.success) {
      toast_done();
      return false;
    }
    toast_success(done);
    // It may have accepted the change without telling what has become of the activity.
    if (!answer.data) pager.refresh();
    setAppraises((all) => all?.map((one) => (one.id === activity.id ? { ...one, ...answer.data } : one)));
    return true;
  }

  const start = (activity: Appraisal) =>
    confirm(
      '请注意：',
      '评价活动开始后参评人将可立即参与评价。是否立即开始评价活动？',
      () => void change(activity, () => HomeApi.evaluationStart(placeOf(activity)), '立即开始评价活动成功'),
      '立即开始',
    );
  const end = (activity: Appraisal) =>
    confirm(
      '请注意：',
      '评价活动截止后参评人将无法继续参与评价。是否立即截止评价活动？',
      () => void change(activity, () => HomeApi.evaluationEnd(placeOf(activity)), '立即截止评价活动成功'),
      '立即截止',
    );
  const publish = async (activity: Appraisal, isVisible: boolean) => {
    const is_judge_result_visiable = isVisible ? YES : NO;
    const asked = () => HomeApi.updateEvaluationPublish({ ...placeOf(activity), is_judge_result_visiable });
    if (await change(activity, asked, '修改成功')) close();
  };

  const revoke = (activity: Appraisal) =>
    confirmRemoval(
      '提示',
      '撤销活动后将视为放弃本次活动，此操作将影响正在评价的用户且此前已提交的评价记录将全部清除，建议谨慎操作。',
      () => void change(activity, () => HomeApi.evaluationRevoke(placeOf(activity)), '撤销评价活动成功'),
    );
  const deleteNow = async (activity: Appraisal) => {
    toast_loading();
    const answer = await told(HomeApi.evaluationDel(placeOf(activity)));
    if (!answer?.success) return toast_done();
    toast_success('删除评价活动成功');
    setAppraises((all) => all?.filter(({ id }) => id !== activity.id));
  };
  const remove = (activity: Appraisal) =>
    confirmRemoval(
      `是否确定删除${activity.name ?? ''}？`,
      '评价活动删除后无法找回，请谨慎操作。',
      () => void deleteNow(activity),
    );

  async function update(activity: Appraisal, settings: AppraisalSettings) {
    const problem = settingsProblem(settings);
    if (problem) return toast_info(problem);
    const asked = () => HomeApi.updateEvaluationPublish({ ...placeOf(activity), ...settings });
    if (await change(activity, asked, '修改设置成功')) close();
  }

  const join = ({ id }: Appraisal, phase: Phase) =>
    phase === Phase.running
      ? showLocalPage({ title: '参与评价' }, 'appraiseActive', { group_id, activity_id: id })
      : toast_info('活动暂未开始或已结束时，不支持参与评价');

  return (
    <PageContainer>
      <Header title="评价活动">
        {!judgeRoleIsPreviewWeight(role) && <HeaderText text="发起评价" onPress={() => tellOnlyOnWeb('发起评价')} />}
      </Header>
      {appraises?.length ? (
        <AppraisePhases
          all={appraises}
          phases={PHASES}
          phase={status}
          onSelect={setStatus}
          // It comes as a whole.
          pager={{ ...pager, next: undefined }}
          role={role}
          kind="byMe"
          onJoinAppraise={join}
          onShowDetail={({ id }) =>
            showLocalPage({ title: '评价详情' }, 'groupAppraise', { group_id, activity_id: id })
          }
          onStartAppraise={start}
          onEndAppraise={end}
          onShowMoreSetting={(activity) => setOpened({ activity, isEdited: false })}
        />
      ) : (
        <Placeholder {...pager} />
      )}
      {opened && !opened.isEdited && (
        <AppraiseSettingModal
          item={opened.activity}
          status={status}
          onClose={close}
          onChangePublic={(isVisible) => publish(opened.activity, isVisible)}
          onCloneAppraise={() => tellOnlyOnWeb('再次发起评价')}
          onUpdateAppraise={() => setOpened({ ...opened, isEdited: true })}
          onDeleteAppraise={() => {
            close();
            if (status === Phase.revoked) remove(opened.activity);
            else revoke(opened.activity);
          }}
        />
      )}
      {opened?.isEdited && (
        <AppraiseUpdateModal
          item={opened.activity}
          onCancel={close}
          onChange={(settings) => update(opened.activity, settings)}
        />
      )}
    </PageContainer>
  );
}

type PlaceholderProps = { busy: boolean; failed: boolean; retry: () => void };
function Placeholder({ busy, failed, retry }: PlaceholderProps) {
  if (busy) return <LoadingView />;
  if (failed) return <FailedView onRetry={retry} />;
  return (
    <EmptyView
      title="暂无评价活动"
      subTitle="评价活动支持对课内学生/小组进行评价并计入总评成绩，可以通过web端发起评价"
    />
  );
}
