/*
 * Lets a teacher set the targets, times and late hand-in of a task, for a first publication or a
 * later change. The page picks the flow: an unpublished resource goes to `NewTask`, a published
 * one is fetched and then goes to `PublishedTask`. Each flow builds a form and a finishing step
 * and hands them to `Settings`, the view they share. On sending, `moocWire` or `ordinaryWire`
 * turns the settings into the data for the server, and the request runs inside `publish` from
 * `useTaskActions`, which also supplies `busy`.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { HomeActions } from '#/actions';
import { Header, PageContainer, SelectRow, SettingItem } from '#/components';
import { newSettings } from '#/domain/taskSettings';
import { commonPolicy } from '#/domain/taskSettingsRules';
import { classTargets } from '#/domain/taskSettingsTargets';
import { moocWire, ordinaryWire } from '#/domain/taskSettingsWire';
import { isPublished, TaskType } from '#/domain/tasks';
import { confirmRemoval } from '#/feedback/dialog';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { schoolNow } from '#/platform/clock';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { publishNew } from './newTask';
import { YesNoPicker } from './pickers';
import { type Published, usePublished } from './publishedTask';
import { EndButton, Note, SendButton, styles, TimeRow } from './rows';
import { TaskDistributeSetting } from './TaskDistributeSetting';
import { TaskLoading } from './TaskLoading';
import { usePublishedTask } from './usePublishedTask';
import { useTaskActions } from './useTaskActions';
import { useTaskForm } from './useTaskForm';

type Params = Routes['courseCommonTaskSetting'];

/** Publishes a resource that is no question set, and changes its task afterwards. */
export default function CommonTaskSettingPage({
  route: { name, params },
}: NativeStackScreenProps<Routes, 'courseCommonTaskSetting' | 'courseMoocCommonTaskSetting'>) {
  const { item } = params;
  const isMooc = name === 'courseMoocCommonTaskSetting';
  // Both hooks come before the early returns, so they run in the same order for unpublished
  // resources too. `revoke` is needed here because a task can be withdrawn even while its details
  // are loading or have failed to load.
  const { revoke } = useTaskActions(item, isMooc);
  const answer = usePublished(item, isMooc);
  if (!isPublished(item)) return <NewTask {...params} isMooc={isMooc} />;
  // `PublishedTask` mounts once the data is there, so its form can start from the real settings.
  if (answer.data) return <PublishedTask task={answer.data} isMooc={isMooc} />;
  return <TaskLoading queries={[answer]} onRevoke={revoke} />;
}

function NewTask({ item, inClass, class_ids, isMooc }: Params & { isMooc: boolean }) {
  const form = useTaskForm((course) => {
    // Outside a class this is a falsy value, and spreading it adds nothing. In a class the targets
    // are spread last and replace those of the new settings.
    const fromClass = inClass && classTargets(course, class_ids);
    return { settings: { ...newSettings(item.type, schoolNow()), ...fromClass } };
  }, commonPolicy);
  const { busy, publish } = useTaskActions(item, isMooc);
  const finish = () => {
    // Stops here if the settings do not pass the check, before `publish` is called.
    if (!justQuesPublishSetting(form.settings, 'all')) return;
    const wire = isMooc ? moocWire : ordinaryWire;
    // `publish` receives a function, not a running request, so it decides when the request starts.
    publish(() => publishNew({ item, settings: form.settings, inClass, wire }));
  };
  return <Settings title="发布任务" form={form} isMooc={isMooc} busy={busy} onFinish={finish} />;
}

function PublishedTask({ task, isMooc }: { task: Published; isMooc: boolean }) {
  const form = usePublishedTask(task, isMooc, commonPolicy);
  const { settings, isOver } = form;
  const { busy, publish, revoke, end } = useTaskActions(task.item, isMooc);
  const finish = () => {
    // A task that is over skips the check, in line with `disabled` in the view below.
    if (!isOver && !justQuesPublishSetting(settings, 'all')) return;
    publish(async () => {
      // May yield nothing, in which case no request is sent.
      const found = await form.prepareSave();
      if (!found) return;
      // Uses the item and settings that `prepareSave` returned, not those of the last render, so
      // whatever it adjusted is what gets sent.
      const data = (isMooc ? moocWire : ordinaryWire).task(found.item, found.settings);
      return dispatchAsync(HomeActions.publishTasks({ data, needBack: false }));
    });
  };
  // Ending waits for the confirmation. The arrow around `end` keeps arguments of the dialog from
  // reaching it.
  const askToEnd = () =>
    confirmRemoval(
      '是否立即结束讨论?',
      '结束讨论后学生无法继续参与讨论，可以通过修改任务截止时间重新激活任务。',
      () => end(),
      '结束任务',
    );

  return (
    <Settings title="修改发布" form={form} isMooc={isMooc} busy={busy} onFinish={finish} onRevoke={revoke}>
      {settings.taskType === TaskType.discussion && !isOver && <EndButton label="结束讨论" onPress={askToEnd} />}
    </Settings>
  );
}

type SettingsProps = {
  title: string;
  /**
   * Typed by the form for new tasks, so the form that `usePublishedTask` returns has to offer the
   * same fields.
   */
  form: ReturnType<typeof useTaskForm>;
  isMooc: boolean;
  busy: boolean;
  onFinish: () => void;
  /** of a published task */
  onRevoke?: () => void;
  /** more buttons of the header */
  children?: ReactNode;
};

/**
 * Shared by both flows, so differences come in as props: `onRevoke` and `children` are left out
 * for a new task. `picker` has to be rendered here, because the time rows merely ask for it
 * through `showDatePicker`.
 */
function Settings({ title, form, isMooc, busy, onFinish, onRevoke, children }: SettingsProps) {
  const { settings, isOver, course, set, showDatePicker, picker } = form;
  const isDiscussion = settings.taskType === TaskType.discussion;
  // Passed to both time rows. The second one is `last` exactly when the row for late hand-in is
  // absent, that is for a discussion or a MOOC, so the two conditions have to change together.
  const times = { settings, showDatePicker };
  return (
    <PageContainer busy={busy}>
      <Header title={title}>
        {children}
        <SendButton busy={busy} onPress={onFinish} />
      </Header>
      <TaskDistributeSetting
        settings={settings}
        set={set}
        course={course}
        isFixed={isMooc}
        disabled={isOver}
        onRevoke={onRevoke}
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
