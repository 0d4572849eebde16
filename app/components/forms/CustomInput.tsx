/*
 * Draws a text field as a bordered box around a native `TextInput`, with optional elements at both
 * ends. Measures, variant and `style` shape the box, while font, colour and `textStyle` go to the
 * text. Focus is kept in state just to recolour the border. `Locked` and `isDisabled` both stop
 * editing, but only `isDisabled` also greys the box. The remaining props pass through
 * `useComposing`, and what it returns is spread last, so it wins over the caller's props.
 */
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
import { type Measures, toStyle } from '../basics/measures';
import { stopTouchPropagation } from '../basics/stopTouchPropagation';
import { FieldName } from './FieldName';
import { Locked } from './Locked';
import { useComposing } from './useComposing';

/**
 * The native `style` is left out because `style` here belongs to the surrounding box; the text has
 * `textStyle` instead.
 */
export type CustomInputProps = Omit<TextInputProps, 'style'> &
  Measures & {
    variant?: 'outline' | 'underlined' | 'unstyled';
    size?: 'md' | 'lg';
    type?: 'text' | 'password';
    fontSize?: number;
    isDisabled?: boolean;
    color?: ColorValue;
    borderColor?: ColorValue;
    /** calls `onChangeText` also while an input method is composing, as searches need */
    reportsWhileComposing?: boolean;
    /** drawn inside the field, at its ends */
    InputLeftElement?: ReactNode;
    InputRightElement?: ReactNode;
    style?: StyleProp<ViewStyle>;
    /** overrides the style of the text */
    textStyle?: StyleProp<TextStyle>;
    /**
     * Not destructured below, so it travels in `rest` together with the other native props.
     */
    ref?: Ref<TextInput>;
  };

/** iPhones zoom in on fields with a smaller font, and don't zoom out again. */
const MIN_FONT_SIZE = Platform.OS === 'web' ? 16 : 0;

/** Browsers put the cursor before existing text. */
function moveCursorToEnd({ target }: { target: unknown }) {
  // A target without `setSelectionRange` is left alone by the optional call. Equal start and end
  // give a cursor without a selection: for "abc" both are 3.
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
  reportsWhileComposing,
  onFocus,
  onBlur,
  ...rest
}: CustomInputProps) {
  const [focused, setFocused] = useState(false);
  // A ref, since changing it needs no new render. It limits the cursor move to the focus caused by
  // `autoFocus`; on later focuses the cursor stays where the user put it.
  const isFirstFocus = useRef(true);
  const name = useContext(FieldName);
  const isLocked = useContext(Locked);
  const { container, inputProps } = useComposing(rest, reportsWhileComposing);
  return (
    <View
      ref={container}
      {...stopTouchPropagation}
      style={[
        styles.box,
        styles[variant],
        variant !== 'unstyled' && { borderColor: focused ? colors.BLUE : borderColor },
        isDisabled && variant !== 'unstyled' && styles.disabled,
        { minHeight: size === 'lg' ? 44 : 36 },
        toStyle({ width, height, flex, margin, marginTop, marginRight, marginBottom, marginLeft }),
        style,
      ]}
    >
      {InputLeftElement}
      <TextInput
        style={[
          styles.input,
          rest.multiline && styles.multiline,
          { fontSize: Math.max(fontSize, MIN_FONT_SIZE), color, textAlign },
          textStyle,
        ]}
        placeholderTextColor={colors.PLACEHOLDER}
        selectionColor={colors.BLUE}
        secureTextEntry={type === 'password'}
        editable={!isDisabled && !isLocked}
        aria-label={rest.placeholder || name}
        autoCapitalize="none"
        onFocus={(event) => {
          // `onFocus` and `onBlur` are taken out of the props above. If they stayed in `rest`, the
          // spread below would replace these handlers and the border would no longer follow the
          // focus.
          setFocused(true);
          if (isFirstFocus.current && rest.autoFocus && rest.multiline) moveCursorToEnd(event);
          isFirstFocus.current = false;
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        {...rest}
        {...inputProps}
      />
      {InputRightElement}
    </View>
  );
}

/**
 * `outline`, `underlined` and `unstyled` are looked up by the value of `variant`, so each variant
 * needs a key here, even an empty one. `minWidth: 0` lets the input shrink in a narrow row instead
 * of pushing the right element out.
 */
const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, gap: sizes.WarpInTextLineDistance, paddingHorizontal: 10 },
  outline: { borderWidth: 1, borderRadius: sizes.SmallRadius },
  underlined: { borderBottomWidth: 1 },
  unstyled: {},
  disabled: { backgroundColor: colors.LIGHTGRAY },
  input: { flex: 1, alignSelf: 'stretch', minWidth: 0, paddingVertical: 6, ...browserOnly({ outlineStyle: 'none' }) },
  multiline: { paddingVertical: 8, lineHeight: 22, textAlignVertical: 'top' },
});
