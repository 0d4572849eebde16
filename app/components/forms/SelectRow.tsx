import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon } from '../pictures/AppIcon';
import { CustomSelect, type SelectItem } from './CustomSelect';
import { SettingItem } from './SettingItem';

type SelectRowProps<Value extends string | number | boolean> = {
  /** title of the list of options, and of the row unless that has its own */
  name: string;
  data: SelectItem<Value>[];
  value?: Value;
  onValueChange: (value: Value) => void;
  placeholder?: string;
  disabled?: boolean;
} & Pick<ComponentProps<typeof SettingItem>, 'title' | 'icon' | 'isRequired' | 'last' | 'style' | 'children'>;

/** A row of a form whose value is one of a list. */
export const SelectRow = <Value extends string | number | boolean>({
  name,
  data,
  value,
  onValueChange,
  placeholder = '无',
  disabled = false,
  title = name,
  ...row
}: SelectRowProps<Value>) => (
  <SettingItem
    title={title}
    arrow={false}
    extra={
      <CustomSelect
        title={name}
        data={data}
        value={value}
        onValueChange={onValueChange}
        placeholder={placeholder}
        disabled={disabled || data.length === 0}
        borderWidth={0}
        textAlign="right"
        // Takes the width that the title leaves, however long the value is.
        width={0}
        // Touching the title or the row's edges opens it, too.
        hitSlop={{ left: 200, top: 6, right: sizes.WarpInRowDistance, bottom: 6 }}
        icon={<AppIcon.down size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />}
        style={styles.select}
      />
    }
    {...row}
  />
);

const styles = StyleSheet.create({
  select: { flexGrow: 1, gap: 10, paddingRight: 0 },
});
