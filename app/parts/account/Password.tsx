/*
 * A password field whose eye button switches between hidden and readable text.
 */
import { useState } from 'react';
import { colors } from '#/assets/theme';
import { IconButton } from '#/components';
import { Field } from './Field';

type PasswordProps = {
  placeholder?: string;
  /**
   * Without it the input keeps its own text.
   */
  value?: string;
  onChange?: (text: string) => void;
};

export function Password({ placeholder = '请输入密码', ...rest }: PasswordProps) {
  // Starts hidden each time the field is mounted.
  const [eye, setEye] = useState(false);
  return (
    <Field icon="lock" type={eye ? 'text' : 'password'} placeholder={placeholder} {...rest}>
      <IconButton
        icon={eye ? 'eye' : 'eye_invisible'}
        label={eye ? '隐藏密码' : '显示密码'}
        color={colors.PLACEHOLDER}
        onPress={() => setEye(!eye)}
      />
    </Field>
  );
}
