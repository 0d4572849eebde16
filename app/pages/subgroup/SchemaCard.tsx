/*
 * Shows a grouping schema as a card with its counts, its actions and, when expanded, its groups.
 * The groups come from the store, and while they are undefined the counts show a dash and the
 * expanded part stays empty. The card hands its schema to shared actions or to the page's rename
 * callback and keeps just the expanded state itself. The inner list applies its own rules for who
 * sees, deletes or adds a group.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomPressable,
  Desc,
  IconButton,
  Label,
  LineSeparator,
  Row,
  Rows,
  Title,
  useSubmit,
} from '#/components';
import { formatDate } from '#/domain/dates';
import type { Subgroup, SubgroupSchema } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { countMembers, FREE, LOCKED, schemaTypeName } from '#/domain/subgroups';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { newSubgroup } from './newSubgroup';
import { deleteSchema, deleteSubgroup, showMembers, switchLock } from './schemaActions';

type SchemaCardProps = { schema: SubgroupSchema; onRename: (schema: SubgroupSchema) => void };

/** A grouping schema, with an expandable list of its groups. */
export function SchemaCard({ schema, onRename }: SchemaCardProps) {
  /** undefined until they have loaded */
  const subgroups = useSelector(({ home }: RootState) => home.subgroupList.find(({ id }) => id === schema.id)?.data);
  const isStudent = useSelector(userRoleSelector) === STUDENT;
  const [isExpanded, setExpanded] = useState(false);
  // Grey marks a locked schema, but the buttons stay pressable: unlocking uses one of them, and
  // the others leave it to their action to refuse.
  const color = schema.lock === LOCKED ? colors.PLACEHOLDER : colors.BLUE;
  // A plain function that returns an element, not a component. Defined as a component inside the
  // card, it would be a new type on each render and React would mount its buttons anew.
  const action = (icon: IconName, label: string, run: (schema: SubgroupSchema) => void) => (
    <IconButton icon={icon} label={label} color={color} hitSlop={0} style={styles.action} onPress={() => run(schema)} />
  );
  // The counts cover all groups of the schema, even those that the expanded list hides from a
  // student.
  return (
    <Rows>
      <CustomPressable
        style={styles.about}
        onPress={() => push('courseGroupPortrait', { item: schema, title: `${schema.title}-小组画像` })}
      >
        <View style={styles.line}>
          <Label tinted text={schemaTypeName(schema.type)} />
          <Desc text={formatDate(schema.created_at, 'YYYY-MM-DD HH:mm:ss')} />
        </View>
        <Title title={schema.title} style={styles.title} />
        <View style={styles.counts}>
          <Count count={subgroups?.length} of="小组" />
          <View style={styles.between} />
          <Count count={subgroups && countMembers(subgroups)} of="成员" />
        </View>
      </CustomPressable>
      <LineSeparator />
      <View style={styles.actions}>
        {!isStudent && (
          <>
            {schema.lock === LOCKED
              ? action('course_lock', '解锁', switchLock)
              : action('course_unlock', '锁定', switchLock)}
            {action('disk_edit', '修改标题', onRename)}
            {action('disk_delete', '删除分组方案', deleteSchema)}
            {action('member_list', '分组名单', showMembers)}
          </>
        )}
        <IconButton
          icon={isExpanded ? 'up' : 'down'}
          label={`${schema.title ?? ''}的小组`}
          aria-expanded={isExpanded}
          color={colors.MIDDLEBLACK}
          hitSlop={0}
          style={styles.action}
          onPress={() => setExpanded(!isExpanded)}
        />
      </View>
      {isExpanded && subgroups && <Subgroups schema={schema} subgroups={subgroups} isStudent={isStudent} />}
    </Rows>
  );
}

/**
 * The dash stands for a count that is not known yet. Because of the ?? operator a real 0 is shown
 * as 0, so an empty schema differs from one that is still loading.
 */
const Count = ({ count, of }: { count?: number; of: string }) => (
  <View style={styles.count}>
    <Title title={count ?? '—'} style={styles.number} />
    <Desc text={of} />
  </View>
);

/**
 * The list is required here, since the card renders this part just when the groups have loaded.
 */
type SubgroupsProps = { schema: SubgroupSchema; subgroups: Subgroup[]; isStudent: boolean };

/** Students only see the groups that they are in or have created. */
function Subgroups({ schema, subgroups, isStudent }: SubgroupsProps) {
  const userId = useSelector(({ auth }: RootState) => auth.user.id);
  const isOperator = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const adding = useSubmit();
  const add = async () => {
    // Without a group there is nothing to dispatch, and the button simply becomes usable again
    // once this promise settles.
    const subgroup = await newSubgroup(schema);
    if (subgroup) await dispatchAsync(HomeActions.addSubgroup(subgroup));
  };
  // For a student, a group with user_exists false and another creator is left out, while one they
  // created stays even if they are not in it. Creators and operators can delete by a long press.
  // Adding is open to operators, and to everyone in a free schema. The schema's type is copied
  // into the group on opening it, because the member tab of the detail page reads it to decide who
  // may add members.
  return (
    <>
      <LineSeparator />
      {subgroups
        .filter(({ user_exists, creator_id }) => !isStudent || user_exists || creator_id === userId)
        .map((subgroup) => (
          <Row
            key={subgroup.id}
            title={subgroup.group_name ?? ''}
            onPress={() =>
              push('courseGroupDetail', { item: { ...subgroup, type: schema.type }, title: subgroup.group_name })
            }
            onLongPress={
              isOperator || subgroup.creator_id === userId ? () => deleteSubgroup(schema, subgroup) : undefined
            }
          />
        ))}
      {(isOperator || schema.type === FREE) && (
        <Button
          text="添加分组"
          iconName="add"
          type={BUTTON_TYPE.CLEAR}
          size={ADD_BUTTON_SIZE}
          textStyle={styles.add}
          busy={adding.busy}
          onPress={() => adding.submit(add)}
        />
      )}
    </>
  );
}

/**
 * The constants below the components are read while rendering, when the module has finished
 * loading, so their position does no harm.
 */
const ADD_BUTTON_SIZE = { height: 48, fontSize: sizes.TitleFont };
/**
 * Equal flex makes the action buttons share the width evenly, whether a card has five of them or,
 * for a student, one.
 */
const styles = StyleSheet.create({
  about: { padding: sizes.WarpInRowDistance, gap: 8 },
  line: baseStyles.row_hsb_vc,
  title: { fontSize: 18, lineHeight: 26, fontWeight: 'bold', textAlign: 'center', color: colors.BLACK },
  counts: baseStyles.row_vc,
  count: { flex: 1, alignItems: 'center' },
  number: { fontSize: 20, lineHeight: 26, fontWeight: 'bold' },
  between: { width: 1, height: 30, backgroundColor: colors.GRAY },
  actions: { flexDirection: 'row' },
  action: { ...baseStyles.row_hc_vc, flex: 1, height: 44 },
  add: { color: colors.BLUE },
});
