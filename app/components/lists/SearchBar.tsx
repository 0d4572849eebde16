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
    onChange(next.trim());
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
