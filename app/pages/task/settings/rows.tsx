/*
 * Holds the small parts and styles that the settings pages share. None of them keeps state: a time
 * row shows its field from the settings it is given, and pressing it only asks for the date
 * picker, so the shown time changes when the row is rendered with new settings.
 */
import type { ComponentProps, ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, Desc, IconButton, SettingItem } from '#/components';
import { formatDate } from '#/domain/dates';
import type { TimeField } from '#/domain/taskSettingsRules';
import type { SectionProps } from './useTaskForm';

/** Submits the settings of the page. */
export const SendButton = (props: { busy: boolean; onPress: () => void }) => (
  <Button text="确定" type={BUTTON_TYPE.CLEAR} style={styles.send} textStyle={styles.blue} {...props} />
);

/** Ends a task before its time. */
export const EndButton = (props: { label: string; onPress: () => void }) => (
  <IconButton icon="exit" color={colors.RED} {...props} />
);

/** An explanation inside a row. */
export const Note = ({ text }: { text: string }) => <Desc text={text} style={styles.note} />;

/**
 * Of the props of SettingItem, only last and style are open to callers.
 */
type TimeRowProps = Pick<SectionProps, 'settings' | 'showDatePicker'> & {
  field: TimeField;
  title: string;
  /** the title of the date picker */
  name?: string;
} & Pick<ComponentProps<typeof SettingItem>, 'last' | 'style'>;
/**
 * The spread comes before extra and onPress, so it can't replace the shown time or the press.
 * Without a name, the picker takes the title of the row: one titled 开始时间 opens a picker called
 * 开始时间.
 */
export const TimeRow = ({ settings, showDatePicker, field, title, name = title, ...row }: TimeRowProps) => (
  <SettingItem title={title} {...row} extra={formatDate(settings[field])} onPress={() => showDatePicker(field, name)} />
);

/** Details of the choice above it. */
export const YellowBox = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View style={[styles.box, style]}>{children}</View>
);

/**
 * In block, overflow clips the rows inside to the rounded corners.
 */
export const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance },
  /** one white block for each section */
  sections: { gap: sizes.WarpRowDistance, paddingBottom: sizes.WarpRowDistance },
  block: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  send: { minWidth: sizes.Touch, marginLeft: 12 },
  blue: { color: colors.BLUE },
  note: { marginTop: 4, textAlign: 'right' },
  box: {
    gap: sizes.WarpInTextLineDistance,
    marginVertical: 4,
    padding: sizes.WarpInRowDistance,
    borderWidth: 1,
    borderRadius: sizes.SmallRadius,
    borderColor: colors.MIDDLEYELLOW,
    backgroundColor: colors.LIGHTYELLOW,
  },
});
