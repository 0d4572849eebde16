/*
 * Serves the ordinary and the MOOC route with one page, and chooses between a new and a published
 * task by `isPublished(item)`. A new task is one form, checked and sent as a whole by
 * `publishNew`. A published one compares the form with `saved` and sends its basic, mark and
 * assignment sections separately. The route name selects a `kind`, whose policy goes to the form
 * hooks and whose wire functions shape what is sent.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HomeActions } from '#/actions';
import type { ActionCreator } from '#/actions/action';
import type { TaskSettings } from '#/actions/course/tasks';
import { baseStyles, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, EditGrid, Header, IconButton, PageContainer, useQuery, useSubmit } from '#/components';
import type { Paper } from '#/domain/questions';
import type { ResourceNode } from '#/domain/records';
import {
  hasChanges,
  newSettings,
  type QuesTaskSettings,
  type SavedSettings,
  type Section,
} from '#/domain/taskSettings';
import { moocPolicy, questionPolicy } from '#/domain/taskSettingsRules';
import { classTargets, getDefaultSubgroupSchemasId } from '#/domain/taskSettingsTargets';
import { getUpdateQuesTaskAssign, moocWire, ordinaryWire } from '#/domain/taskSettingsWire';
import { Distribution, isPublished } from '#/domain/tasks';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { toast_fail } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { schoolNow } from '#/platform/clock';
import { goBack, replace } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { askToEndQuestions } from './askToEndQuestions';
import { publishNew } from './newTask';
import { type Published, usePublished } from './publishedTask';
import { QuesBaseSetting } from './QuesBaseSetting';
import { QuesMarkSetting } from './QuesMarkSetting';
import { EndButton, SendButton, styles as shared } from './rows';
import { TaskDistributeSetting } from './TaskDistributeSetting';
import { TaskLoading } from './TaskLoading';
import { usePublishedTask } from './usePublishedTask';
import { useTaskActions } from './useTaskActions';
import { type Course, useTaskForm } from './useTaskForm';

/**
 * Keyed by route name, so that `kinds[name]` replaces branching and the route type of the page
 * follows from the keys. A new entry therefore needs a route of the same name in `Routes`.
 */
const kinds = {
  courseQuesTaskMoreSetting: { isMooc: false, policy: questionPolicy, wire: ordinaryWire },
  /** MOOC tasks are assigned to everybody, and have fewer settings. */
  courseMoocQuesTaskSetting: { isMooc: true, policy: moocPolicy, wire: moocWire },
};
type Kind = (typeof kinds)[keyof typeof kinds];
/**
 * The params of the ordinary route stand for both kinds, so those of the MOOC route have to stay
 * assignable to them.
 */
type Params = Routes['courseQuesTaskMoreSetting'] & { kind: Kind };

/** Publishes a question set with all its settings, and changes them afterwards, one section at a time. */
export default function QuesTaskMoreSettingPage({
  route: { name, params },
}: NativeStackScreenProps<Routes, keyof typeof kinds>) {
  const { item } = params;
  const kind = kinds[name];
  // This hook and the two queries run before the returns below, because React needs the same hooks
  // in the same order on each render. The cases are told apart by their arguments instead.
  const { revokeQuestions } = useTaskActions(item);
  const answer = usePublished(item, kind.isMooc);
  // Only an unpublished task asks for its paper here; a published one gets it as `task.paper`.
  const paper = useQuery(HomeApi.queryPaper, isPublished(item) ? undefined : { paper_id: item.quote_id ?? '' });
  if (!isPublished(item)) {
    // A MOOC's paper has to load first: only this page checks that it has questions.
    if (kind.isMooc && !paper.data) return <TaskLoading queries={[paper]} />;
    // An ordinary task doesn't wait for its paper. Until `paper.data` is there, the penalty shows
    // as a percentage without points.
    return <NewTask {...params} kind={kind} paper={paper.data} />;
  }
  // The form is mounted only with the answer at hand, so it can start from the published settings.
  if (answer.data) return <PublishedTask task={answer.data} kind={kind} />;
  return <TaskLoading queries={[answer]} onRevoke={revokeQuestions} />;
}

/**
 * `base` is renamed because the form returns a `base` of its own, and that one is passed on when
 * switching pages.
 */
function NewTask({ item, state, base: opened, inClass, class_ids, kind, paper }: Params & { paper?: Paper }) {
  const { isMooc, policy, wire } = kind;
  // Later spreads win: defaults first, then groups with the default scheme unless it is a MOOC,
  // then the targets of a class when opened in class, and finally `state`. The quick page hands
  // over its complete settings as `state`, so its distribution type replaces `Distribution.groups`
  // here.
  const open = (course: Course) => ({
    settings: {
      ...newSettings(item.type, schoolNow()),
      ...(!isMooc && {
        taskDistributeType: Distribution.groups,
        subgroupSchemasId: getDefaultSubgroupSchemasId(course),
      }),
      ...(inClass && classTargets(course, class_ids)),
      ...state,
    },
    base: opened,
  });
  // `course` isn't needed by the two setting sections, but the assignment card takes its groups,
  // classes and students from it.
  const { settings, base, set, course, showDatePicker, picker } = useTaskForm(open, policy);
  const { busy, publish } = useTaskActions(item);
  const section = { settings, set, showDatePicker, isMooc };
  // The MOOC check comes first and ends with a toast, so an empty paper never reaches `publish`.
  // The paper has loaded by then, as the page holds a MOOC back until it has. After that the
  // settings must pass with scope 'all'.
  const finish = () => {
    if (isMooc && paper?.questions.length === 0) return toast_fail('该作业/测练中尚未添加题目，不可发布');
    if (justQuesPublishSetting(settings, 'all')) publish(() => publishNew({ item, settings, inClass, wire }));
  };
  // Hands the edited settings and `base` to the quick page as params, so the edits travel along
  // when the pages are switched.
  const showLess = () =>
    replace('courseQuesTaskSetting', { item, state: settings, base, title: `${item.name}-快捷发布` });
  // Used for ordinary tasks only. The quick page publishes with `ordinaryWire`, so a MOOC must not
  // get a link to it.
  const back = (
    <View style={styles.left}>
      <IconButton icon="left" label="返回" size={sizes.MiddleIcon} hitSlop={14} onPress={goBack} />
      <Button text="快捷设置" type={BUTTON_TYPE.CLEAR} size={LINK} textStyle={shared.blue} onPress={showLess} />
    </View>
  );
  return (
    <PageContainer busy={busy}>
      <Header title="发布任务" LeftAction={isMooc ? undefined : back}>
        <SendButton busy={busy} onPress={finish} />
      </Header>
      <TaskDistributeSetting settings={settings} set={set} course={course} isFixed={isMooc}>
        <View style={shared.block}>
          <QuesBaseSetting {...section} showLimitTime={!isMooc} />
        </View>
        <View style={shared.block}>
          <QuesMarkSetting {...section} totalScore={paper?.total_score} />
        </View>
      </TaskDistributeSetting>
      {picker}
    </PageContainer>
  );
}

/**
 * `payload` is what the server receives; `update` is what the form records as saved once the
 * server has accepted it. They are built together so that both describe the same change.
 */
type Change = { payload: TaskSettings; update: SavedSettings };
type BuildChange = (item: ResourceNode, settings: QuesTaskSettings) => Change;

function PublishedTask({ task, kind }: { task: Published; kind: Kind }) {
  const { isMooc, policy, wire } = kind;
  // Holds two sets of values: `settings` as edited on screen and `saved` as last stored. Their
  // differences decide which sections show an edit bar.
  const form = usePublishedTask(task, isMooc, policy);
  const { settings, saved, isOver, course, set, showDatePicker, picker } = form;
  const { revokeQuestions, end } = useTaskActions(task.item);
  const { busy, submit } = useSubmit();
  // The page has one `busy` for its saves; this tells which section they belong to. It needn't be
  // cleared afterwards, since it counts only while `busy` is true.
  const [saving, setSaving] = useState<Section>();
  const section = { settings, set, showDatePicker, isMooc };
  // Unsaved basic changes also hide the button that ends the task, because `askToEndQuestions` is
  // handed the settings on screen.
  const isBasicChanged = hasChanges('basic', saved, settings);

  /** Sends one section, without unsaved changes of the others. */
  const save = (scope: Section, change: ActionCreator<{ data: TaskSettings }>, buildChange: BuildChange) =>
    submit(async () => {
      setSaving(scope);
      // May find nothing to save, in which case nothing is sent.
      const found = await form.prepareSave(scope);
      if (!found) return;
      // Builds from `found`, not from `task.item` and the settings on screen.
      const { payload, update } = buildChange(found.item, found.settings);
      // A missing or unsuccessful answer skips `markSaved`, so the section still differs from
      // `saved` and keeps its edit bar for another try.
      if ((await dispatchAsync(change({ data: payload })))?.success) form.markSaved(update);
    });
  // Scope, action and builder belong together in these three: the scope picks what is prepared,
  // the builder must give the payload its action expects.
  const saveBasic = () => save('basic', HomeActions.updatePublishRecordBasic, wire.basic);
  const saveMark = () => save('mark', HomeActions.updateMark, wire.mark);
  // The assignment builder is the same for both kinds, unlike the two above.
  const saveAssign = () => save('assign', HomeActions.updatePublishRecordAssign, getUpdateQuesTaskAssign);

  // Asked only if the mark mode itself differs from the saved one; a new penalty or deadline is
  // sent directly. Cancelling restores the whole mark scope, so other unsaved edits in it go too.
  const confirmMarkMode = () =>
    showAlertDialog('提示：', '修改教师批阅的方式，会删除之前的批改记录，是否确定修改批阅方式？', [
      cancelButton(() => form.restore('mark')),
      confirmButton('确认', saveMark),
    ]);
  // Gives a section its save and cancel handlers. `send` runs only after the settings pass the
  // check for this scope, so a mistake in another section needn't block it.
  const editProps = (scope: Section, send: () => void) => ({
    busy: busy && saving === scope,
    onSava: () => {
      if (justQuesPublishSetting(settings, scope)) send();
    },
    onCancel: () => form.restore(scope),
  });

  return (
    <PageContainer busy={busy}>
      <Header title="修改发布">
        {!isBasicChanged && !isOver && (
          <EndButton label="结束答题" onPress={() => askToEndQuestions(settings, end, isMooc)} />
        )}
      </Header>
      <TaskDistributeSetting
        settings={settings}
        set={set}
        course={course}
        isFixed={isMooc}
        disabled={isOver}
        onRevoke={revokeQuestions}
        edit={hasChanges('assign', saved, settings) ? editProps('assign', saveAssign) : undefined}
      >
        <EditGrid isEdit={isBasicChanged} style={shared.block} {...editProps('basic', saveBasic)}>
          <QuesBaseSetting {...section} showLimitTime={!isMooc} />
        </EditGrid>
        <EditGrid
          isEdit={hasChanges('mark', saved, settings)}
          style={shared.block}
          {...editProps('mark', settings.markMode === saved.markMode ? saveMark : confirmMarkMode)}
        >
          <QuesMarkSetting {...section} totalScore={task.paper?.total_score ?? 0} />
        </EditGrid>
      </TaskDistributeSetting>
      {picker}
    </PageContainer>
  );
}

/**
 * Can stand below the components that use it, as they read it when they render, after the module
 * has run.
 */
const LINK = { height: sizes.Touch, fontSize: sizes.TitleFont };
const styles = StyleSheet.create({ left: { ...baseStyles.row_vc, gap: 8 } });
