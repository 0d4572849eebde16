/*
 * Shows the controls for a task filter that the caller owns. Nothing is kept here: each control
 * reads its value from `filter` and reports a choice through `narrow`, and the new value comes
 * back with the next render. The tabs are always there, while sorting and state disappear for the
 * showcase tab.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BAR_TYPE, CustomSelect, IconButton, ScrollSelectBar } from '#/components';
import type { Role } from '#/domain/records';
import { SHOWCASE, sortFilter, sortOptions, stateOptions, type TaskFilter, taskTabs } from '#/domain/taskList';

type TaskFilterBarProps = {
  filter: TaskFilter;
  /**
   * Gets just the fields that change, so the caller has to merge them into the filter it holds.
   */
  narrow: (change: Partial<TaskFilter>) => void;
  loginRole: Role;
  tabs?: typeof taskTabs;
};

/** Filters a list of tasks by type and state, and sorts it. */
export function TaskFilterBar({ filter, narrow, loginRole, tabs = taskTabs }: TaskFilterBarProps) {
  const { filterType, sortType, orderType, taskStatus } = filter;
  // Any other order counts as descending: the button then shows the down arrow, and a press sends
  // 'asc'.
  const isAscending = orderType === 'asc';
  return (
    <View style={styles.bar}>
      <ScrollSelectBar
        source={tabs}
        selectedIndex={tabs.findIndex(({ key }) => key === filterType)}
        onSelect={({ key }) => narrow({ filterType: key })}
        {...BAR_TYPE.BOLD}
        spaceDistance={17}
        style={styles.types}
        textWarpStyle={styles.type}
      />
      {filterType !== SHOWCASE && (
        <View style={styles.choices}>
          <CustomSelect
            {...flatSelect}
            title="排序方式"
            data={sortOptions}
            value={sortType}
            onValueChange={(field) => narrow(sortFilter(field))}
          />
          <IconButton
            icon={isAscending ? 'arrowup' : 'arrowdown'}
            label={isAscending ? '升序' : '降序'}
            color={colors.BLUE}
            hitSlop={12}
            onPress={() => narrow({ orderType: isAscending ? 'desc' : 'asc' })}
          />
          <View style={styles.space} />
          <CustomSelect
            {...flatSelect}
            title="任务状态"
            data={stateOptions(loginRole)}
            value={taskStatus}
            onValueChange={(state) => narrow({ taskStatus: state })}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: colors.WHITE },
  types: { paddingHorizontal: sizes.WarpRowDistance, borderBottomWidth: 1, borderColor: colors.GRAY },
  type: { paddingTop: 10, paddingBottom: 0 },
  choices: { ...baseStyles.row_vc, gap: 16, height: 44, paddingHorizontal: sizes.WarpRowDistance },
  space: { flex: 1 },
  choice: { minHeight: 44, paddingHorizontal: 0 },
});
/**
 * Shared by both selects and spread first, so that props written after it win. It has to stay
 * below `styles`, which it reads while the module loads.
 */
const flatSelect = {
  width: 'auto',
  borderWidth: 0,
  fontSize: sizes.SubtitleFont,
  color: colors.LIGHTBLACK,
  style: styles.choice,
} as const;
