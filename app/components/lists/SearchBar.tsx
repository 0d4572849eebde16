import { useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextInput, type TextStyle, type ViewStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { IconButton } from '../basics/IconButton';
import { CustomInput } from '../forms/CustomInput';
import { AppIcon } from '../pictures/AppIcon';

type SearchBarProps = {
  placeholder?: string;
  /** initial text */
  defaultValue?: string;
  onChange?: (text: string) => void;
  onSubmit?: (text: string) => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** Web pages and documents put these into names. The joiner inside an emoji is no such character, but a part of it. */
const INVISIBLE =
  /[\u00ad\u200b\u200c\u200e\u200f\u202a-\u202e\u2060-\u2069\ufeff]|\u200d(?![\u2190-\u2bff\u{1f000}-\u{1faff}])/gu;
const clean = (text: string) =>
  text
    .replace(INVISIBLE, '')
    .replace(/\u00a0/g, ' ')
    .trim();

/**
 * Reports every edit at once, so that a list can follow. The text is trimmed, since keyboards add a space after a word.
 */
export function SearchBar({
  placeholder = '',
  defaultValue = '',
  onChange = () => {},
  onSubmit = () => {},
  style,
  textStyle,
}: SearchBarProps) {
  const field = useRef<TextInput>(null);
  const [text, setText] = useState(defaultValue);
  const change = (next: string) => {
    setText(next);
    onChange(clean(next));
  };
  const clear = () => {
    change('');
    field.current?.focus();
  };
  return (
    <CustomInput
      ref={field}
      value={text}
      onChangeText={change}
      reportsWhileComposing
      onSubmitEditing={() => onSubmit(text)}
      placeholder={placeholder}
      aria-label={placeholder || '搜索'}
      returnKeyType="done"
      borderColor={colors.GRAY}
      style={[styles.box, style]}
      textStyle={textStyle}
      InputLeftElement={<AppIcon.search size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />}
      InputRightElement={
        text !== '' && (
          <IconButton icon="close" label="清空" size={sizes.SmallIcon} color={colors.PLACEHOLDER} onPress={clear} />
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 40, backgroundColor: colors.WHITE },
});
