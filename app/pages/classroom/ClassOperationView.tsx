/*
 * Lays the teacher's tools in a tray over the courseware and lets a round button show or hide it.
 * `classroomToolRows` derives the rows from `context`, and each tool brings its own `run`, so this
 * component knows nothing about what a tool does. Its only state is whether the panel is visible.
 */
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomImage, CustomPressable, RoundButton } from '#/components';
import { classroomToolRows, type ToolContext } from './tools';

/**
 * The keys are the values of `tool.kind`, so a new kind needs its picture here. The paths must
 * stay literal strings, because the bundler resolves them at build time.
 */
const tiles = {
  courseware: require('#/assets/img/classroom/tool_courseware.svg') as number,
  activity: require('#/assets/img/classroom/tool_activity.svg') as number,
  class: require('#/assets/img/classroom/tool_class.svg') as number,
};

/** The teacher's tools over the courseware, behind a round button that is always in the same place. */
export function ClassOperationView({ context, openDrawer }: { context: ToolContext; openDrawer: () => void }) {
  // The tools are open when the view first appears.
  const [visible, setVisible] = useState(true);
  // The area above the tray closes the panel when pressed. It is hidden from screen readers and
  // the tab order, since the round button does the same. A row's key joins its icons, so `a`, an
  // empty cell and `b` give `a,,b`; two rows with the same icons would clash. An empty cell still
  // renders a view, which keeps the tools after it in their columns.
  return (
    <View style={styles.over}>
      {visible && (
        <View style={styles.panel}>
          <Pressable style={styles.rest} accessible={false} tabIndex={-1} onPress={() => setVisible(false)} />
          <ScrollView style={styles.tray} contentContainerStyle={styles.tools}>
            <CustomPressable style={styles.sequence} onPress={openDrawer}>
              <AppIcon.menu size={sizes.BigIcon} color={colors.LIGHTBLACK} />
              <Text style={styles.title}>展开教学序列</Text>
            </CustomPressable>
            {classroomToolRows(context).map((row) => (
              <View key={row.map((tool) => tool?.icon).join()} style={styles.row}>
                {row.map((tool, place) => {
                  // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell has no other key
                  if (!tool) return <View key={place} style={styles.cell} />;
                  // Needs a capital letter to be used as a JSX component.
                  const Icon = AppIcon[tool.icon];
                  // The picture for the kind fills the tile absolutely, and the icon drawn after
                  // it lies on top.
                  return (
                    <CustomPressable key={tool.icon} style={styles.cell} onPress={tool.run}>
                      <View style={styles.tile}>
                        <CustomImage source={tiles[tool.kind]} style={StyleSheet.absoluteFill} />
                        <Icon size={24} color={colors.WHITE} />
                      </View>
                      <Text style={styles.title}>{tool.title}</Text>
                    </CustomPressable>
                  );
                })}
              </View>
            ))}
          </ScrollView>
        </View>
      )}
      <View style={styles.round}>
        <RoundButton
          text={visible ? '收起工具' : '展开工具'}
          icon={visible ? 'minus' : 'add'}
          onPress={() => setVisible(!visible)}
        />
      </View>
    </View>
  );
}

/**
 * `box-none` lets touches pass through the container itself to the courseware while its children
 * still react. The tray takes the height of its content but may shrink and scroll, and `rest`
 * keeps at least `sizes.Touch` free above it for closing. The 24 in the bottom padding of `tools`
 * matches `bottom` of `round`, so change both together. Cells of 25% put four in a row.
 */
const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  panel: { flex: 1, backgroundColor: 'rgba(255, 255, 255, 0.85)' },
  rest: { flex: 1, minHeight: sizes.Touch, cursor: 'auto' },
  tray: {
    flexGrow: 0,
    flexShrink: 1,
    borderTopLeftRadius: sizes.BigRadius,
    borderTopRightRadius: sizes.BigRadius,
    backgroundColor: colors.WHITE,
    boxShadow: '0 -2px 8px rgba(0, 0, 0, 0.08)',
  },
  // The round button stands below the last row.
  tools: { alignItems: 'center', paddingTop: 20, paddingBottom: 24 + 64 + 12 },
  sequence: {
    ...baseStyles.row_hc_vc,
    gap: 8,
    minHeight: 46,
    marginBottom: 16,
    paddingHorizontal: 24,
    borderRadius: 23,
    borderWidth: 1,
    borderColor: colors.PLACEHOLDER,
  },
  row: { flexDirection: 'row', alignSelf: 'stretch' },
  cell: { ...baseStyles.column_hc, width: '25%', minHeight: 84, gap: 6, paddingHorizontal: 4, paddingVertical: 11 },
  tile: { ...baseStyles.row_hc_vc, padding: 6 },
  title: { fontSize: sizes.TitleFont, fontWeight: 'bold', textAlign: 'center', color: colors.LIGHTBLACK },
  round: { position: 'absolute', bottom: 24, alignSelf: 'center' },
});
