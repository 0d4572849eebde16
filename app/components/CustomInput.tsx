/*
 * Draws a text field as a row: an optional element on the left, the native input, an optional
 * element on the right. Size, margin and border props shape the outer box, while font size, colour
 * and alignment go to the TextInput. Focus is the one state kept here, and it serves the border
 * colour; the text belongs to the caller, through the props passed on.
 */
import { type ComponentType, useState } from 'react';
import {
  type ColorValue,
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';

type CustomInputProps = Omit<TextInputProps, 'style'> & {
  /**
   * Laid on the outer box after the size and margin props, so it wins over them.
   */
  style?: StyleProp<ViewStyle>;
  variant?: 'outline' | 'underlined' | 'unstyled';
  size?: 'md' | 'lg';
  type?: 'text' | 'password';
  fontSize?: number;
  isDisabled?: boolean;
  width?: DimensionValue;
  height?: DimensionValue;
  margin?: DimensionValue;
  marginTop?: DimensionValue;
  marginLeft?: DimensionValue;
  color?: ColorValue;
  borderColor?: ColorValue;
  InputLeftElement?: ComponentType;
  InputRightElement?: ComponentType;
};

/** Sizes come as numbers, as "100%" or as "160px". */
const measure = (value?: DimensionValue) =>
  typeof value === 'string' && value.endsWith('px') ? Number.parseFloat(value) : value;

/**
 * The remaining props are spread last on the TextInput, so a caller's own aria-label or
 * autoCapitalize replaces the one set here. onFocus and onBlur are taken out first, because in
 * that spread they would replace the handlers that track focus.
 */
export function CustomInput({
  variant = 'outline',
  size = 'md',
  type = 'text',
  fontSize = sizes.TitleFont,
  isDisabled = false,
  width,
  height,
  margin,
  marginTop,
  marginLeft,
  color = colors.LIGHTBLACK,
  borderColor = colors.LimitGRAY,
  textAlign,
  InputLeftElement,
  InputRightElement,
  style,
  onFocus,
  onBlur,
  ...rest
}: CustomInputProps) {
  const [focused, setFocused] = useState(false);
  return (
    <View
      style={[
        styles.box,
        styles[variant],
        variant !== 'unstyled' && { borderColor: focused ? colors.BLUE : borderColor },
        isDisabled && styles.disabled,
        { minHeight: size === 'lg' ? 44 : 36 },
        {
          width: measure(width),
          height: measure(height),
          margin: measure(margin),
          marginTop: measure(marginTop),
          marginLeft: measure(marginLeft),
        },
        style,
      ]}
    >
      {InputLeftElement && <InputLeftElement />}
      <TextInput
        style={[styles.input, { fontSize, color, textAlign }]}
        placeholderTextColor={colors.PLACEHOLDER}
        selectionColor={colors.BLUE}
        secureTextEntry={type === 'password'}
        editable={!isDisabled}
        aria-label={rest.placeholder}
        autoCapitalize="none"
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        {...rest}
      />
      {InputRightElement && <InputRightElement />}
    </View>
  );
}

/**
 * minWidth 0 lets the input shrink beside its side elements instead of pushing them out of the
 * row.
 */
const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, paddingHorizontal: 10 },
  outline: { borderWidth: 1, borderRadius: sizes.SmallRadius },
  underlined: { borderBottomWidth: 1 },
  unstyled: {},
  disabled: { backgroundColor: colors.LIGHTGRAY },
  input: { flex: 1, minWidth: 0, paddingVertical: 6, outlineStyle: 'none' as 'solid' },
});
