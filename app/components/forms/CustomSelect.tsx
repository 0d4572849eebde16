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
import { CustomPressable } from '../basics/CustomPressable';
import { evenLines, evenLinesStyle } from '../basics/evenLines';
import { LineSeparator } from '../basics/LineSeparator';
import { type Measures, measured } from '../basics/measures';
import { MainTitle, Title } from '../basics/Text';
import { touchSlop } from '../basics/touchSlop';
import { Sheet } from '../dialogs/Sheet';
import { AppIcon } from '../pictures/AppIcon';
import { FieldName } from './FieldName';

type SelectValue = string | number | boolean;
export type SelectItem<Value extends SelectValue> = { label: string; value: Value };

type CustomSelectProps<Value extends SelectValue> = Measures & {
  data?: SelectItem<Value>[];
  /** the chosen value; the owner changes it */
  value?: SelectValue;
  placeholder?: string;
  /** heads the list of choices */
  title?: string;
  disabled?: boolean;
  /** takes the place of the arrow */
  icon?: ReactNode;
  hideIcon?: boolean;
  /** is told only of another value than the one that was ticked */
  onValueChange?: (value: Value) => void;
  color?: ColorValue;
  placeholderTextColor?: ColorValue;
  fontSize?: number;
  textAlign?: TextStyle['textAlign'];
  borderWidth?: number;
  borderColor?: ColorValue;
  hitSlop?: Insets;
  style?: StyleProp<ViewStyle>;
};

const ROW = 48;
const LOWEST = 36;
// Counted from inside the frame.
const SLOP = { top: touchSlop(LOWEST) + 1, bottom: touchSlop(LOWEST) + 1 };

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
  hitSlop = SLOP,
  style,
  ...place
}: CustomSelectProps<Value>) {
  /** what was chosen when the choices opened */
  const [ticked, setTicked] = useState<{ value: SelectValue }>();
  const open = ticked !== undefined;
  const close = () => setTicked(undefined);
  const chosen = data.find((item) => item.value === value);
  const marked = data.findIndex((item) => item.value === (ticked?.value ?? value) || item.value === placeholder);
  const fieldName = useContext(FieldName);
  const name = title || fieldName || placeholder;
  const pick = (item: SelectItem<Value>) => {
    close();
    if (item.value !== ticked?.value) onValueChange(item.value);
  };
  return (
    <>
      <CustomPressable
        disabled={disabled}
        hitSlop={hitSlop}
        aria-expanded={open}
        aria-label={chosen ? `${name} ${chosen.label}` : name}
        onPress={() => {
          Keyboard.dismiss();
          setTicked({ value });
        }}
        style={[
          styles.box,
          { borderWidth, borderColor },
          borderWidth > 0 && (disabled ? styles.disabled : styles.framed),
          measured({ width: '120px', ...place }),
          style,
        ]}
      >
        <Title
          title={chosen?.label ?? placeholder}
          numberOfLines={1}
          style={[
            styles.chosen,
            { fontSize, lineHeight: fontSize * 1.5, textAlign, color: chosen ? color : placeholderTextColor },
          ]}
        />
        {!hideIcon && !disabled && (icon ?? <AppIcon.down size={sizes.SmallIcon} color={colors.PLACEHOLDER} />)}
      </CustomPressable>
      <Sheet open={open} onClose={close} label={name}>
        {title !== undefined && <MainTitle title={title} style={styles.title} />}
        <FlatList
          data={data}
          keyExtractor={(item) => String(item.value)}
          getItemLayout={(_, index) => ({ length: ROW, offset: ROW * index, index })}
          initialScrollIndex={Math.max(0, marked - 3)}
          ItemSeparatorComponent={LineSeparator}
          contentContainerStyle={styles.list}
          renderItem={({ item, index }) => (
            <CustomPressable
              role="radio"
              aria-checked={index === marked}
              style={[styles.row, index === marked && styles.markedRow]}
              onPress={() => pick(item)}
            >
              <Title
                title={item.label}
                numberOfLines={2}
                style={[styles.label, evenLinesStyle, index === marked && styles.marked]}
                {...evenLines}
              />
              {index === marked && (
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

const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, minHeight: LOWEST, paddingHorizontal: 12, gap: 6, borderRadius: sizes.SmallRadius },
  framed: { backgroundColor: colors.WHITE },
  disabled: { backgroundColor: colors.LIGHTGRAY },
  chosen: { flex: 1 },
  title: { padding: 14, textAlign: 'center' },
  list: { paddingBottom: sizes.WarpInColumnDistance },
  row: { ...baseStyles.row_hc_vc, height: ROW - 1, paddingHorizontal: 48 },
  markedRow: { backgroundColor: colors.LIGHTBLUE },
  label: { textAlign: 'center' },
  marked: { color: colors.BLUE },
  tick: { position: 'absolute', right: 20 },
});
