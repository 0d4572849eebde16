import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { HomeActions } from '#/actions';
import type { On } from '#/actions/action';
import type { TaskSettings } from '#/actions/course/tasks';
import { baseStyles, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, EditGrid, Header, IconButton, PageContainer, useAnswer, useSubmit } from '#/components';
import type { Paper, TaskDetails } from '#/domain/study';
import {
  Distribution,
  instant,
  judgeQuesAssignHasChange,
  judgeQuesAssignOriginHasCancel,
  judgeQuesBasicHasChange,
  judgeQuesMarkHasChange,
  newSettings,
  type SavedSettings,
  type Section,
} from '#/domain/taskSettings';
import { questionPolicy } from '#/domain/taskSettingsRules';
import { forClasses, getDefaultSubgroupSchemasId } from '#/domain/taskSettingsTargets';
import {
  getPutQuesTaskInfo,
  getUpdateQuesTaskAssign,
  getUpdateQuesTaskBasic,
  getUpdateQuesTaskMark,
  isPublished,
  openPublished,
} from '#/domain/taskSettingsWire';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { HomeApi } from '#/net/api';
import { pop, replace } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import { askToEndQuestions } from './askToEndQuestions';
import { QuesBaseSetting } from './QuesBaseSetting';
import { QuesMarkSetting } from './QuesMarkSetting';
import { EndButton, SendButton, styles as shared } from './rows';
import { TaskDistributeSetting } from './TaskDistributeSetting';
import { TaskToCome } from './TaskToCome';
import { confirmLoss, useTaskActions } from './useTaskActions';
import { type Course, useTaskForm } from './useTaskForm';

type Params = Routes['courseQuesTaskMoreSetting'];

/** Publishes a question set with all its settings, and changes them afterwards, one section at a time. */
export default function QuesTaskMoreSettingPage({
  route: { params },
}: NativeStackScreenProps<Routes, 'courseQuesTaskMoreSetting'>) {
  const { item } = params;
  const { group_id = '', task_id = '', quote_id: paper_id = '' } = item;
  const { revokeQuestions } = useTaskActions(item);
  const paper = useAnswer(HomeApi.queryPaper, { paper_id });
  const details = useAnswer(HomeApi.queryTaskDetails, isPublished(item) ? { group_id, task_id } : undefined);
  if (!isPublished(item)) return <NewTask {...params} totalScore={paper.data?.total_score} />;
  if (paper.data && details.data) return <PublishedTask {...params} paper={paper.data} details={details.data} />;
  return <TaskToCome answers={[paper, details]} onRevoke={revokeQuestions} />;
}

function NewTask({ item, state, inClass, class_ids, totalScore }: Params & { totalScore?: number }) {
  const open = (course: Course) => ({
    settings: {
      ...newSettings(item.type, Date.now()),
      taskDistributeType: Distribution.groups,
      subgroupSchemasId: getDefaultSubgroupSchemasId(course),
      ...(inClass && forClasses(course, class_ids)),
      ...state,
    },
  });
  const { settings, set, course, showDatePicker, picker } = useTaskForm(open, questionPolicy);
  const { busy, publish } = useTaskActions(item);
  const section = { settings, set, showDatePicker };
  const finish = () => {
    if (justQuesPublishSetting(settings, 'all')) publish(getPutQuesTaskInfo(item, settings), inClass);
  };
  const showLess = () => replace('courseQuesTaskSetting', { item, state: settings, title: `${item.name}-快捷发布` });
  const back = (
    <View style={styles.left}>
      <IconButton icon="left" label="返回" size={sizes.MiddleIcon} hitSlop={14} onPress={() => pop()} />
      <Button text="快捷设置" type={BUTTON_TYPE.CLEAR} size={LINK} textStyle={shared.blue} onPress={showLess} />
    </View>
  );
  return (
    <PageContainer>
      <Header title="发布任务" LeftAction={back}>
        <SendButton busy={busy} onPress={finish} />
      </Header>
      <TaskDistributeSetting settings={settings} set={set} course={course}>
        <View style={shared.block}>
          <QuesBaseSetting {...section} showLimitTime />
        </View>
        <View style={shared.block}>
          <QuesMarkSetting {...section} totalScore={totalScore} />
        </View>
      </TaskDistributeSetting>
      {picker}
    </PageContainer>
  );
}

type Change = { payload: TaskSettings; update: SavedSettings };

function PublishedTask({ item, paper, details }: Params & { paper: Paper; details: TaskDetails }) {
  const form = useTaskForm((course) => openPublished(item, details, course, Date.now(), paper), questionPolicy);
  const { settings, saved, isOver, course, set, showDatePicker, picker } = form;
  const { revokeQuestions, end } = useTaskActions(item);
  const basic = useSubmit();
  const mark = useSubmit();
  const assign = useSubmit();
  const section = { settings, set, showDatePicker };
  const isBasicChanged = judgeQuesBasicHasChange(saved, settings);
  const isRunning = instant(Date.now()) < settings.endDate;

  const save = async (change: On<{ data: TaskSettings }>, { payload, update }: Change) => {
    const answer = await ask(change({ data: payload }));
    if (answer?.success) form.keepSaved(update);
  };
  const saveBasic = () =>
    basic.submit(() => save(HomeActions.updatePublishRecordBasic, getUpdateQuesTaskBasic(item, settings)));
  const saveMark = () => mark.submit(() => save(HomeActions.updateMark, getUpdateQuesTaskMark(item, settings)));
  const saveAssign = () =>
    assign.submit(() => save(HomeActions.updatePublishRecordAssign, getUpdateQuesTaskAssign(item, settings)));

  const askToMark = () =>
    showAlertDialog('提示：', '修改教师批阅的方式，会删除之前的批改记录，是否确定修改批阅方式？', [
      cancel(() => form.restore('mark')),
      proceed('确认', saveMark),
    ]);
  const edit = (scope: Section, busy: boolean, send: () => void) => ({
    busy,
    onSava: () => {
      if (justQuesPublishSetting(settings, scope)) send();
    },
    onCancel: () => form.restore(scope),
  });
  const loses = judgeQuesAssignOriginHasCancel(saved, settings);
  const editAssign = edit('assign', assign.busy, loses ? () => confirmLoss(saveAssign) : saveAssign);

  return (
    <PageContainer>
      <Header title="修改发布">
        {!isBasicChanged && isRunning && (
          <EndButton label="结束答题" onPress={() => askToEndQuestions(settings, end)} />
        )}
      </Header>
      <TaskDistributeSetting
        settings={settings}
        set={set}
        course={course}
        disabled={isOver}
        onRevoke={revokeQuestions}
        edit={judgeQuesAssignHasChange(saved, settings) ? editAssign : undefined}
      >
        <EditGrid isEdit={isBasicChanged} style={shared.block} {...edit('basic', basic.busy, saveBasic)}>
          <QuesBaseSetting {...section} showLimitTime />
        </EditGrid>
        <EditGrid
          isEdit={judgeQuesMarkHasChange(saved, settings)}
          style={shared.block}
          {...edit('mark', mark.busy, settings.markMode === saved.markMode ? saveMark : askToMark)}
        >
          <QuesMarkSetting {...section} totalScore={paper.total_score ?? 0} />
        </EditGrid>
      </TaskDistributeSetting>
      {picker}
    </PageContainer>
  );
}

const LINK = { height: sizes.Touch, fontSize: sizes.TitleFont };
const styles = StyleSheet.create({ left: { ...baseStyles.row_vc, gap: 8 } });
