/*
 * Shows all activities of a course by phase and lets its staff start, end, change, revoke or
 * delete them. The requests come from `useAppraisals`; this page keeps only the selected tab and
 * the activity that is opened. The menu and the settings form share that one state, so at most one
 * of them shows, and the menu leads to the form by setting `isEdited`.
 */
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { EmptyView, Header, HeaderText, PageContainer, QueryView, useNow } from '#/components';
import { type Appraisal, groupByPhase, Phase } from '#/domain/appraise';
import { judgeRoleIsPreviewWeight } from '#/domain/roles';
import { toastOnlyOnWeb } from '#/feedback/resources';
import { toast_info } from '#/feedback/toast';
import { useCourseId } from '#/parts/course/useCourseId';
import { userRoleSelector } from '#/state/selectors';
import { showLocalPage } from '../showLocalPage';
import { AppraisePhases } from './AppraisePhases';
import { AppraiseSettingModal } from './AppraiseSettingModal';
import { AppraiseUpdateModal } from './AppraiseUpdateModal';
import { useAppraisals } from './useAppraisals';

/**
 * Includes the revoked phase, the only one in which an activity is deleted instead of revoked.
 */
const PHASE_ORDER = [Phase.running, Phase.upcoming, Phase.over, Phase.revoked];

/** The appraisal activities of a course, for its staff. */
export default function CourseTeacherAppraisePage() {
  const role = useSelector(userRoleSelector);
  const group_id = useCourseId();
  const { all, pager, ...actions } = useAppraisals(group_id);
  // `useNow` feeds the grouping, so an activity can move to another tab as time passes, without a
  // reload.
  const groups = groupByPhase(all, PHASE_ORDER, useNow());
  // The selected tab, and at the same time the phase of the opened activity, because its menu is
  // reached from a row of that tab.
  const [status, setStatus] = useState<Phase>(Phase.running);
  /** the activity whose menu is open, or whose settings are if `isEdited` */
  const [opened, setOpened] = useState<{ activity: Appraisal; isEdited: boolean }>();
  const close = () => setOpened(undefined);

  // Closes only after a truthy result. After a failed or refused change the dialog stays, so that
  // the user can try again without entering anything twice.
  const closeAfter = async (change: Promise<boolean | undefined>) => {
    if (await change) close();
  };
  // Joining is refused outside the running phase, though the phase is that of the tab and the
  // server may know better by then.
  const join = ({ id }: Appraisal, phase: Phase) =>
    phase === Phase.running
      ? showLocalPage({ title: '参与评价' }, 'appraiseActive', { group_id, activity_id: id })
      : toast_info('活动暂未开始或已结束时，不支持参与评价');

  return (
    <PageContainer>
      <Header title="评价活动">
        {!judgeRoleIsPreviewWeight(role) && <HeaderText text="发起评价" onPress={() => toastOnlyOnWeb('发起评价')} />}
      </Header>
      {all?.length ? (
        <AppraisePhases
          groups={groups}
          phase={status}
          onSelect={setStatus}
          pager={pager}
          role={role}
          kind="byMe"
          onJoinAppraise={join}
          onShowDetail={({ id }) =>
            showLocalPage({ title: '评价详情' }, 'groupAppraise', { group_id, activity_id: id })
          }
          onStartAppraise={actions.start}
          onEndAppraise={actions.end}
          onShowMoreSetting={(activity) => setOpened({ activity, isEdited: false })}
        />
      ) : (
        <QueryView {...pager}>
          <EmptyView
            title="暂无评价活动"
            subTitle="评价活动支持对课内学生/小组进行评价并计入总评成绩，可以通过web端发起评价"
          />
        </QueryView>
      )}
      {opened && !opened.isEdited && (
        <AppraiseSettingModal
          item={opened.activity}
          status={status}
          onClose={close}
          onChangePublic={(isVisible) => closeAfter(actions.publish(opened.activity, isVisible))}
          onCloneAppraise={() => toastOnlyOnWeb('再次发起评价')}
          onUpdateAppraise={() => setOpened({ ...opened, isEdited: true })}
          onDeleteAppraise={() => {
            // Closes first, because the result is not awaited here. The calls below still have the
            // activity: `opened` is the constant of this render, which `close` does not alter.
            close();
            // Must match the wording of the menu's button, which is chosen from the same `status`.
            if (status === Phase.revoked) actions.remove(opened.activity);
            else actions.revoke(opened.activity);
          }}
        />
      )}
      {opened?.isEdited && (
        <AppraiseUpdateModal
          item={opened.activity}
          onCancel={close}
          onChange={(changes) => closeAfter(actions.update(opened.activity, changes))}
        />
      )}
    </PageContainer>
  );
}
