import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { View } from 'react-native';
import { Header, PageContainer, SelectRow, SettingItem, useAnswer } from '#/components';
import type { TaskDetails } from '#/domain/records';
import { instant, judgeQuesAssignOriginHasCancel, newSettings } from '#/domain/taskSettings';
import { commonPolicy } from '#/domain/taskSettingsRules';
import { forClasses } from '#/domain/taskSettingsTargets';
import { moocDetails, moocWire, openPublished, ordinaryWire } from '#/domain/taskSettingsWire';
import { isPublished, TaskType } from '#/domain/tasks';
import { confirmRemoval } from '#/feedback/dialog';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { YesNoPicker } from './pickers';
import { EndButton, Note, SendButton, styles, TimeRow } from './rows';
import { TaskDistributeSetting } from './TaskDistributeSetting';
import { TaskToCome } from './TaskToCome';
import { confirmLoss, useTaskActions } from './useTaskActions';
import { useTaskForm } from './useTaskForm';

type Params = Routes['courseCommonTaskSetting'];

/** Publishes a resource that is no question set, and changes its task afterwards. */
export default function CommonTaskSettingPage({
  route: { name, params },
}: NativeStackScreenProps<Routes, 'courseCommonTaskSetting' | 'courseMoocCommonTaskSetting'>) {
  const { item } = params;
  const { group_id = '', task_id = '' } = item;
  const isMooc = name === 'courseMoocCommonTaskSetting';
  const { revoke } = useTaskActions(item);
  const answer = useAnswer(HomeApi.queryTaskDetails, isPublished(item) && !isMooc ? { group_id, task_id } : undefined);
  const details = isMooc ? moocDetails : answer.data;
  if (!isPublished(item)) return <Settings {...params} isMooc={isMooc} />;
  if (details) return <Settings {...params} isMooc={isMooc} details={details} />;
  return <TaskToCome answers={[answer]} onRevoke={revoke} />;
}

type SettingsProps = Params & { isMooc: boolean; details?: TaskDetails };

function Settings({ item, inClass, class_ids, isMooc, details }: SettingsProps) {
  const { settings, saved, isOver, course, set, showDatePicker, picker } = useTaskForm((course) => {
    if (details) return openPublished(item, details, course, Date.now());
    const fromClass = inClass && forClasses(course, class_ids);
    return { settings: { ...newSettings(item.type, Date.now()), ...fromClass } };
  }, commonPolicy);
  const { busy, publish, revoke, end } = useTaskActions(item, isMooc);
  const isDiscussion = settings.taskType === TaskType.discussion;
  const isRunning = Boolean(saved.endDate && instant(Date.now()) < saved.endDate);
  const times = { settings, showDatePicker };

  const finish = () => {
    if (!isOver && !justQuesPublishSetting(settings, 'all')) return;
    const send = () => publish((isMooc ? moocWire : ordinaryWire).task(item, settings), inClass);
    if (details && judgeQuesAssignOriginHasCancel(saved, settings)) confirmLoss(send);
    else send();
  };
  const askToEnd = () =>
    confirmRemoval(
      '是否立即结束讨论?',
      '结束讨论后学生无法继续参与讨论，可以通过修改任务截止时间重新激活任务。',
      () => end(),
      '结束任务',
    );

  return (
    <PageContainer>
      <Header title={details ? '修改发布' : '发布任务'}>
        {isDiscussion && isRunning && <EndButton label="结束讨论" onPress={askToEnd} />}
        <SendButton busy={busy} onPress={finish} />
      </Header>
      <TaskDistributeSetting
        settings={settings}
        set={set}
        course={course}
        isFixed={isMooc}
        disabled={isOver}
        onRevoke={details && revoke}
      >
        <View style={styles.block}>
          <SettingItem title="任务类型" arrow={false} extra={isDiscussion ? '讨论' : '自主观看'} />
          <TimeRow {...times} field="startDate" title="开始时间" />
          <TimeRow {...times} field="endDate" title="截止时间" last={isDiscussion || isMooc} />
          {!isDiscussion && !isMooc && (
            <SelectRow
              name="允许补交"
              data={YesNoPicker}
              value={settings.allowAfterSubmitted}
              onValueChange={(allowed) => set('allowAfterSubmitted', allowed)}
              last
            >
              <Note
                text={settings.allowAfterSubmitted ? '*任务截止后，未参与的学生可以补交' : '*任务截止后，不允许补交'}
              />
            </SelectRow>
          )}
        </View>
      </TaskDistributeSetting>
      {picker}
    </PageContainer>
  );
}
