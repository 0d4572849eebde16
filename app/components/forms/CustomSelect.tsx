/*
 * Shows the chosen option in a pressable box, and opens a sheet with all options as radio rows.
 * The parent owns the value: a press on a row closes the sheet and reports the new value, and the
 * box changes only when the parent passes it back. The single piece of state records whether the
 * sheet is open and which value was selected at that moment. Both the mark in the list and the
 * check for a real change rely on that record.
 */
import { type ReactNode, useContext, useState } from 'react';
import {
  type ColorValue,
  FlatList,
  type Insets,
  Keyboard,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { balancedLines, balancedLinesStyle } from '../basics/balancedLines';
import { CustomPressable } from '../basics/CustomPressable';
import { LineSeparator } from '../basics/LineSeparator';
import { type Measures, toStyle } from '../basics/measures';
import { MainTitle, Title } from '../basics/Text';
import { touchSlop } from '../basics/touchSlop';
import { Sheet } from '../dialogs/Sheet';
import { AppIcon } from '../pictures/AppIcon';
import { FieldName } from './FieldName';

/**
 * Primitives only, because options are compared with `===` and turned into list keys with
 * `String`. Values with the same text, such as 1 and "1", would therefore share a key.
 */
type SelectValue = string | number | boolean;
export type SelectItem<Value extends SelectValue> = { label: string; value: Value };

type CustomSelectProps<Value extends SelectValue> = Measures & {
  data?: SelectItem<Value>[];
  /** the selected value (controlled) */
  value?: SelectValue;
  /**
   * Shown in the placeholder colour while no option has the selected value.
   */
  placeholder?: string;
  /** title of the list of options */
  title?: string;
  disabled?: boolean;
  /** replaces the arrow */
  icon?: ReactNode;
  /**
   * Hides a custom `icon` too. A disabled select shows neither in any case.
   */
  hideIcon?: boolean;
  /** called only when another value is selected */
  onValueChange?: (value: Value) => void;
  color?: ColorValue;
  placeholderTextColor?: ColorValue;
  fontSize?: number;
  textAlign?: TextStyle['textAlign'];
  /**
   * With 0 the box also loses its white or grey background.
   */
  borderWidth?: number;
  borderColor?: ColorValue;
  hitSlop?: Insets;
  style?: StyleProp<ViewStyle>;
};

/**
 * The distance from one row to the next: a row is 1 lower than this, which leaves room for the
 * separator. `getItemLayout` computes offsets from it, so row 3 starts at 144; if the real heights
 * differed, the list would open at the wrong place.
 */
const ROW_HEIGHT = 48;
const MIN_HEIGHT = 36;
// Measured from inside the border.
const HIT_SLOP = { top: touchSlop(MIN_HEIGHT) + 1, bottom: touchSlop(MIN_HEIGHT) + 1 };

export function CustomSelect<Value extends SelectValue>({
  data = [],
  value = '',
  placeholder = '请选择',
  title,
  disabled = false,
  icon,
  hideIcon = false,
  onValueChange = () => {},
  color = colors.MIDDLEBLACK,
  placeholderTextColor = colors.PLACEHOLDER,
  fontSize = sizes.TitleFont,
  textAlign = 'center',
  borderWidth = 1,
  borderColor = colors.LimitGRAY,
  hitSlop = HIT_SLOP,
  style,
  ...measures
}: CustomSelectProps<Value>) {
  /** the selected value when the list opened; undefined while it is closed */
  const [opened, setOpened] = useState<{ value: SelectValue }>();
  const open = opened !== undefined;
  const close = () => setOpened(undefined);
  const selectedItem = data.find((item) => item.value === value);
  // While the sheet is open, the mark stays on the value it was opened with. An option whose value
  // is the placeholder text also matches, and the first match wins. Without a match this is -1,
  // and the list starts at row 0. Otherwise it starts three rows earlier, so index 5 starts at row
  // 2 and some context stays visible above.
  const selectedIndex = data.findIndex((item) => item.value === (opened?.value ?? value) || item.value === placeholder);
  const fieldName = useContext(FieldName);
  // `||` rather than `??`, so that an empty title falls through to the next name as well.
  const name = title || fieldName || placeholder;
  const select = (item: SelectItem<Value>) => {
    close();
    // `close` only schedules the new state, so `opened` still holds the value from the opening
    // here. Pressing the marked option just closes the sheet.
    if (item.value !== opened?.value) onValueChange(item.value);
  };
  return (
    <>
      <CustomPressable
        disabled={disabled}
        hitSlop={hitSlop}
        aria-expanded={open}
        aria-label={selectedItem ? `${name} ${selectedItem.label}` : name}
        onPress={() => {
          Keyboard.dismiss();
          // The value is wrapped in an object so that falsy values such as 0 or `false` still
          // count as open.
          setOpened({ value });
        }}
        style={[
          styles.box,
          { borderWidth, borderColor },
          borderWidth > 0 && (disabled ? styles.disabled : styles.framed),
          toStyle({ width: '120px', ...measures }),
          style,
        ]}
      >
        <Title
          title={selectedItem?.label ?? placeholder}
          numberOfLines={1}
          style={[
            styles.chosen,
            { fontSize, lineHeight: fontSize * 1.5, textAlign, color: selectedItem ? color : placeholderTextColor },
          ]}
        />
        {!hideIcon && !disabled && (icon ?? <AppIcon.down size={sizes.SmallIcon} color={colors.PLACEHOLDER} />)}
      </CustomPressable>
      <Sheet open={open} onClose={close} label={name}>
        {title !== undefined && <MainTitle title={title} style={styles.title} />}
        <FlatList
          data={data}
          keyExtractor={(item) => String(item.value)}
          getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
          initialScrollIndex={Math.max(0, selectedIndex - 3)}
          ItemSeparatorComponent={LineSeparator}
          contentContainerStyle={styles.list}
          renderItem={({ item, index }) => (
            <CustomPressable
              role="radio"
              aria-checked={index === selectedIndex}
              style={[styles.row, index === selectedIndex && styles.markedRow]}
              onPress={() => select(item)}
            >
              <Title
                title={item.label}
                numberOfLines={2}
                style={[styles.label, balancedLinesStyle, index === selectedIndex && styles.marked]}
                {...balancedLines}
              />
              {index === selectedIndex && (
                <View style={styles.tick}>
                  <AppIcon.agree size={sizes.MiddleIcon} color={colors.BLUE} />
                </View>
              )}
            </CustomPressable>
          )}
        />
      </Sheet>
    </>
  );
}

/**
 * The tick is positioned absolutely, so it doesn't push the centred label aside; the wide
 * horizontal padding of `row` keeps the label away from that edge.
 */
const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, minHeight: MIN_HEIGHT, paddingHorizontal: 12, gap: 6, borderRadius: sizes.SmallRadius },
  framed: { backgroundColor: colors.WHITE },
  disabled: { backgroundColor: colors.LIGHTGRAY },
  chosen: { flex: 1 },
  title: { padding: 14, textAlign: 'center' },
  list: { paddingBottom: sizes.WarpInColumnDistance },
  row: { ...baseStyles.row_hc_vc, height: ROW_HEIGHT - 1, paddingHorizontal: 48 },
  markedRow: { backgroundColor: colors.LIGHTBLUE },
  label: { textAlign: 'center' },
  marked: { color: colors.BLUE },
  tick: { position: 'absolute', right: 20 },
});
