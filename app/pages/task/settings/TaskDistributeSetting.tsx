/*
 * Lays out the assignment card of a task page: the type of distribution, the rules that go with
 * it, and a list of students, groups or classes to tick. The page's other sections come in as
 * `children` and are placed in the list's header. `useTargets` turns the current type into
 * options, chosen ids and a setter, which the list and its "check all" control share. Choices are
 * written through `set`, and `edit` adds a frame with a bar to save or cancel. `DistributionRow`
 * also works alone, before any settings are known.
 */
import { type ReactNode, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, CheckCircleItem, Desc, EditBar, SelectRow, SettingItem, Title } from '#/components';
import { STUDENT } from '#/domain/roles';
import { getTargetClassList, getTargetSubGroupList } from '#/domain/taskSettingsTargets';
import { DiscussionChannel, Distribution, Finish, TaskType } from '#/domain/tasks';
import { MissingPeople } from '#/parts/course/MissingPeople';
import { useCourseId } from '#/parts/course/useCourseId';
import { CheckAll, CheckList, checkRow } from '../CheckList';
import { DistributeTypePicker } from './pickers';
import { Note, styles as shared, YellowBox } from './rows';
import type { Course, SectionProps } from './useTaskForm';

type DistributionProps = Pick<SectionProps, 'settings' | 'set'>;

type TaskDistributeSettingProps = DistributionProps & {
  course: Course;
  /** the task can only be assigned to everybody */
  isFixed?: boolean;
  /** the published task has ended, so its assignees can't be changed */
  disabled?: boolean;
  /** revokes a published task */
  onRevoke?: () => void;
  /** set if there are unsaved changes */
  edit?: { onSava: () => void; onCancel: () => void; busy: boolean };
  /** the sections above */
  children: ReactNode;
};

/** Who gets a task. Its list scrolls the whole page, since there may be a thousand students. */
export function TaskDistributeSetting({
  settings,
  set,
  course,
  isFixed = false,
  disabled = false,
  onRevoke,
  edit,
  children,
}: TaskDistributeSettingProps) {
  // `taskDistributeType` decides nearly everything below: which explanation, which extra rows and
  // which targets appear.
  const { taskDistributeType: type, subgroupSchemasId: schema_id } = settings;
  const group_id = useCourseId();
  // Only groups and classes can hand in together, so the finish types and the join rule depend on
  // this.
  const hasFinishTypes = type === Distribution.groups || type === Distribution.classes;
  // Classes are left out because their `CheckAll` sits inside the row titled 分配对象; groups and
  // persons get it as a row of its own above the list.
  const isListed = type === Distribution.groups || type === Distribution.persons;
  // Given to the list and to `CheckAll` alike, so ticking one and ticking all work on the same
  // ids.
  const choice = { ...useTargets({ settings, set }, course), disabled };
  // Header, list rows and footer all take this style, with side borders while there are unsaved
  // changes. The first part adds the top border and the last one the bottom, which together read
  // as a single frame.
  const partStyle = [styles.part, edit && styles.edited];
  // The finish type is locked as soon as `onRevoke` exists, that is, once the task is published,
  // while the targets stay open until `disabled`. For persons this is `false`, so the row gets no
  // children.
  const explanation = hasFinishTypes ? (
    <FinishTypes settings={settings} set={set} disabled={Boolean(onRevoke)} />
  ) : (
    type === Distribution.everybody &&
    !isFixed && (
      <YellowBox>
        <Desc text="*任务发给本课程全体人员。新进人员也会收到此任务" />
      </YellowBox>
    )
  );
  // The footer is drawn without `edit` too, since it carries the rounded bottom of the card.
  return (
    <CheckList
      {...choice}
      style={shared.page}
      cardStyle={partStyle}
      header={
        <>
          <View style={shared.sections}>
            {children}
            {type !== Distribution.everybody && <MissingPeople group_id={group_id} />}
          </View>
          <View style={[partStyle, styles.first, edit && styles.top]}>
            <DistributionRow
              value={type}
              onChange={isFixed ? undefined : (chosen) => set('taskDistributeType', chosen)}
              onRevoke={onRevoke}
            >
              {explanation}
            </DistributionRow>
            {hasFinishTypes && settings.taskType === TaskType.discussion && <JoinRule settings={settings} set={set} />}
            {type === Distribution.groups && (
              <SchemaRow value={schema_id} course={course} disabled={disabled} set={set} />
            )}
            {type === Distribution.classes ? (
              <SettingItem title="分配对象" arrow={false} extra={<CheckAll {...choice} />} />
            ) : (
              isListed && <CheckAll {...choice} style={checkRow} />
            )}
          </View>
        </>
      }
      footer={<View style={[partStyle, styles.last, edit && styles.bottom]}>{edit && <EditBar {...edit} />}</View>}
    />
  );
}

/** The students, groups or classes that can be selected. */
function useTargets({ settings, set }: DistributionProps, course: Course) {
  const { taskDistributeType: type, subgroupSchemasId, selectMembers, selectGroups } = settings;
  const { members } = course;
  // Keeps the list of students until `members` changes, and leaves out other roles. It stands
  // above the early return because hooks must run on each render, whatever the type.
  const students = useMemo(
    () =>
      members.filter(({ role }) => role === STUDENT).map(({ user_id, nickname }) => ({ id: user_id, name: nickname })),
    [members],
  );
  // Persons are stored in `selectMembers`; groups and classes share `selectGroups`.
  if (type === Distribution.persons) {
    return { options: students, chosen: selectMembers, onChange: (ids: string[]) => set('selectMembers', ids) };
  }
  // Functions, so that only the list for the current type is computed. `Distribution.everybody`
  // has no entry, which makes `groups` undefined and the options an empty array.
  const groups = {
    [Distribution.groups]: () => getTargetSubGroupList(course, subgroupSchemasId).groupList,
    [Distribution.classes]: () => getTargetClassList(course),
  }[type];
  return {
    options: (groups?.() ?? []).map(({ id, group_name }) => ({ id, name: group_name })),
    chosen: selectGroups,
    onChange: (ids: string[]) => set('selectGroups', ids),
  };
}

type DistributionRowProps = {
  value?: number;
  /** without it, the type can't be changed */
  onChange?: (type: number) => void;
  onRevoke?: () => void;
  children?: ReactNode;
};
/**
 * The props are all optional: while a published task is loading, the row is given just `onRevoke`
 * and shows the title with the revoke button.
 */
export function DistributionRow({ value, onChange, onRevoke, children }: DistributionRowProps) {
  // `last` holds if an explanation follows or if nothing else does: groups pass children,
  // everybody ends the card even without them. Persons have neither, so the row isn't the last
  // one.
  const row = { title: '任务分配', last: Boolean(children) || value === Distribution.everybody, children };
  // The picker needs `onChange` and no `onRevoke`. An ordinary published task passes both and so
  // gets the fixed row with the button; a MOOC passes no `onChange` and gets a fixed row from the
  // start.
  if (onChange && !onRevoke) {
    return (
      <SelectRow
        name="任务分配"
        data={DistributeTypePicker}
        value={value}
        placeholder="请选择"
        onValueChange={onChange}
        {...row}
      />
    );
  }
  const revoke = onRevoke && (
    <Button text="全部撤回" type={BUTTON_TYPE.YELLOW} size={SMALL} style={styles.revoke} onPress={onRevoke} />
  );
  // Undefined for a value that the picker doesn't list, or none at all; the row then has no label.
  const label = DistributeTypePicker.find((type) => type.value === value)?.label;
  return <SettingItem arrow={false} operation={revoke} extra={label} {...row} />;
}

/** What the assigned groups or classes are called. */
const unitOf = ({ taskDistributeType }: SectionProps['settings']) =>
  taskDistributeType === Distribution.groups ? { name: '小组', short: '组' } : { name: '班级', short: '班' };

/**
 * Its texts name the unit from `unitOf`, which treats whatever isn't groups as classes. That holds
 * because this is rendered for those two types only.
 */
function FinishTypes({ settings, set, disabled }: DistributionProps & { disabled: boolean }) {
  const { name } = unitOf(settings);
  // A plain function called for its element. As a component declared in here it would be a new
  // type on each render, and React would remount it. `onPress` ignores its argument, so pressing
  // the ticked option sets it again and can't leave both unticked.
  const choice = (type: number, title: string, text: string) => (
    <CheckCircleItem
      size={20}
      checked={settings.finishType === type}
      disabled={disabled}
      style={styles.finish}
      onPress={() => set('finishType', type)}
    >
      <View style={styles.finishText}>
        <Title title={title} />
        <Desc text={text} />
      </View>
    </CheckCircleItem>
  );
  return (
    <YellowBox>
      {choice(Finish.alone, '独立提交', `*${name}成员各自完成任务并提交`)}
      <Desc
        text={`*提醒：如果${name}中成员发生了变更，会造成以往的任务状态异常及数据丢失，请注意不要变更${name}成员 `}
        style={styles.warning}
      />
      {choice(Finish.together, '合作提交', `*${name}成员合作完成任务，由一人提交，以最后一个提交为准。`)}
    </YellowBox>
  );
}

/** Whether groups or classes see each other in a discussion. */
function JoinRule({ settings, set }: DistributionProps) {
  // Groups give 按组分开 and classes 按班分开, with the longer name used in the note.
  const { name, short } = unitOf(settings);
  return (
    <SettingItem
      title="参与规则"
      arrow={false}
      extra={
        <CheckCircleItem
          isCircle={false}
          size={20}
          checked={settings.discussionChannelType === DiscussionChannel.separate}
          onPress={(checked) =>
            set('discussionChannelType', checked ? DiscussionChannel.separate : DiscussionChannel.shared)
          }
        >
          <Title title={`按${short}分开`} />
        </CheckCircleItem>
      }
    >
      <Note text={`*勾选后学生在该讨论中仅可查看参与自己${name}成员的讨论，否则${short}间混合参与`} />
    </SettingItem>
  );
}

type SchemaRowProps = { value: string; course: Course; disabled: boolean; set: SectionProps['set'] };
function SchemaRow({ value, course, disabled, set }: SchemaRowProps) {
  // The same helper supplies the groups listed by `useTargets`, so picking another scheme here
  // also changes the list below.
  const { groupConfig } = getTargetSubGroupList(course, value);
  const chosen = groupConfig.find((schema) => schema.value === value);
  // After the task has ended the scheme is shown as text. The label is missing if the stored id
  // isn't among the schemes of the course.
  if (disabled) return <SettingItem title="分配对象" arrow={false} extra={chosen?.label} />;
  return (
    <SelectRow
      name="分配对象"
      data={groupConfig}
      value={value}
      placeholder="请选择"
      onValueChange={(id) => set('subgroupSchemasId', id)}
    />
  );
}

const SMALL = { height: 28, fontSize: sizes.SubtitleFont };
const styles = StyleSheet.create({
  // The card of this section, and the frame around it, consist of several views of the list.
  part: { backgroundColor: colors.WHITE },
  edited: { marginHorizontal: -1, borderLeftWidth: 1, borderRightWidth: 1, borderColor: colors.BLUE },
  first: {
    borderTopLeftRadius: sizes.MiddleRadius,
    borderTopRightRadius: sizes.MiddleRadius,
    overflow: 'hidden',
  },
  top: { marginTop: -1, borderTopWidth: 1 },
  last: {
    minHeight: sizes.MiddleRadius,
    borderBottomLeftRadius: sizes.MiddleRadius,
    borderBottomRightRadius: sizes.MiddleRadius,
    overflow: 'hidden',
  },
  bottom: { borderBottomWidth: 1 },
  revoke: { marginLeft: 6, paddingHorizontal: 10 },
  finish: { justifyContent: 'flex-start' },
  finishText: { flex: 1 },
  warning: { color: colors.DEEPRED },
});
