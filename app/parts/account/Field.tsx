import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomInput, type CustomInputProps } from '#/components';
import { normalizeCode } from '#/domain/validate';
import { useReturnKey } from './Fields';

type FrameProps = { icon: IconName; filled?: boolean; wide?: boolean; children: ReactNode };

/** The frame of all fields in the account forms, with an icon at the left. */
export function Frame({ icon, filled = false, wide = false, children }: FrameProps) {
  const Icon = AppIcon[icon];
  return (
    <View style={[styles.row, filled && styles.filled, wide && styles.wide]}>
      <Icon size={sizes.BigIcon} color={colors.BLUE} />
      {children}
    </View>
  );
}

type FieldProps = Pick<CustomInputProps, 'type' | 'placeholder' | 'value' | 'defaultValue' | 'keyboardType'> & {
  icon: IconName;
  disable?: boolean;
  /** takes the remaining width of its row */
  wide?: boolean;
  onChange?: (text: string) => void;
  children?: ReactNode;
};

/** A single-line text field in such a frame. */
export const Field = ({ icon, disable, wide, onChange, children, ...input }: FieldProps) => (
  <Frame icon={icon} filled={disable} wide={wide}>
    <CustomInput
      variant="unstyled"
      style={styles.input}
      isDisabled={disable}
      onChangeText={onChange}
      {...useReturnKey(disable)}
      autoCorrect={false}
      spellCheck={false}
      {...input}
    />
    {children}
  </Frame>
);

/** For a phone number, an e-mail address or a code: `onChange` gets the text normalized, as servers expect it. */
export const CleanField = ({ onChange, ...rest }: FieldProps) => (
  <Field onChange={(typed) => onChange?.(normalizeCode(typed))} {...rest} />
);

const styles = StyleSheet.create({
  row: {
    ...baseStyles.row_vc,
    height: 46,
    paddingHorizontal: sizes.WarpInRowDistance,
    borderWidth: 1,
    borderColor: colors.LimitGRAY,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.WHITE,
  },
  filled: { backgroundColor: colors.LIGHTGRAY },
  wide: { flex: 1 },
  input: { flex: 1, alignSelf: 'stretch' },
});
