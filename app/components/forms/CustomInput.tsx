import { type ReactNode, type Ref, useContext, useRef, useState } from 'react';
import {
  type ColorValue,
  Platform,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { browserOnly } from '../basics/browserOnly';
import { keepTouch } from '../basics/keepTouch';
import { type Measures, measured } from '../basics/measures';
import { FieldName } from './FieldName';
import { Locked } from './Locked';
import { useComposing } from './useComposing';

export type CustomInputProps = Omit<TextInputProps, 'style'> &
  Measures & {
    variant?: 'outline' | 'underlined' | 'unstyled';
    size?: 'md' | 'lg';
    type?: 'text' | 'password';
    fontSize?: number;
    isDisabled?: boolean;
    color?: ColorValue;
    borderColor?: ColorValue;
    /** reports letters from which an input method still composes words */
    hearsLetters?: boolean;
    /** drawn inside the field, at its ends */
    InputLeftElement?: ReactNode;
    InputRightElement?: ReactNode;
    style?: StyleProp<ViewStyle>;
    /** laid over the text */
    textStyle?: StyleProp<TextStyle>;
    ref?: Ref<TextInput>;
  };

/** iPhones zoom in on fields with smaller letters, and stay so. */
const LEAST_FONT = Platform.OS === 'web' ? 16 : 0;

/** Browsers begin before the first letter of a text that is there already. */
function goToEnd({ target }: { target: unknown }) {
  const field = target as Partial<HTMLTextAreaElement>;
  field.setSelectionRange?.(field.value?.length ?? 0, field.value?.length ?? 0);
}

export function CustomInput({
  variant = 'outline',
  size = 'md',
  type = 'text',
  fontSize = sizes.TitleFont,
  isDisabled = false,
  width,
  height,
  flex,
  margin,
  marginTop,
  marginRight,
  marginBottom,
  marginLeft,
  color = colors.LIGHTBLACK,
  borderColor = colors.LimitGRAY,
  textAlign,
  InputLeftElement,
  InputRightElement,
  style,
  textStyle,
  hearsLetters,
  onFocus,
  onBlur,
  ...rest
}: CustomInputProps) {
  const [focused, setFocused] = useState(false);
  const isNew = useRef(true);
  const name = useContext(FieldName);
  const isLocked = useContext(Locked);
  const { around, field } = useComposing(rest, hearsLetters);
  return (
    <View
      ref={around}
      {...keepTouch}
      style={[
        styles.box,
        styles[variant],
        variant !== 'unstyled' && { borderColor: focused ? colors.BLUE : borderColor },
        isDisabled && variant !== 'unstyled' && styles.disabled,
        { minHeight: size === 'lg' ? 44 : 36 },
        measured({ width, height, flex, margin, marginTop, marginRight, marginBottom, marginLeft }),
        style,
      ]}
    >
      {InputLeftElement}
      <TextInput
        style={[
          styles.input,
          rest.multiline && styles.multiline,
          { fontSize: Math.max(fontSize, LEAST_FONT), color, textAlign },
          textStyle,
        ]}
        placeholderTextColor={colors.PLACEHOLDER}
        selectionColor={colors.BLUE}
        secureTextEntry={type === 'password'}
        editable={!isDisabled && !isLocked}
        aria-label={rest.placeholder || name}
        autoCapitalize="none"
        onFocus={(event) => {
          setFocused(true);
          if (isNew.current && rest.autoFocus && rest.multiline) goToEnd(event);
          isNew.current = false;
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        {...rest}
        {...field}
      />
      {InputRightElement}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, gap: sizes.WarpInTextLineDistance, paddingHorizontal: 10 },
  outline: { borderWidth: 1, borderRadius: sizes.SmallRadius },
  underlined: { borderBottomWidth: 1 },
  unstyled: {},
  disabled: { backgroundColor: colors.LIGHTGRAY },
  input: { flex: 1, alignSelf: 'stretch', minWidth: 0, paddingVertical: 6, ...browserOnly({ outlineStyle: 'none' }) },
  multiline: { paddingVertical: 8, lineHeight: 22, textAlignVertical: 'top' },
});
