import { useState } from 'react';
import { colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { CustomPressable } from '#/components/CustomPressable';
import { Field } from './Field';

type PasswordProps = {
  placeholder?: string;
  value?: string;
  onChange?: (text: string) => void;
  /** the return key of the last field sends a form */
  onSubmit?: () => void;
};

export function Password({ placeholder = '请输入密码', ...rest }: PasswordProps) {
  const [eye, setEye] = useState(false);
  const Eye = eye ? AppIcon.eye : AppIcon.eye_invisible;
  return (
    <Field icon="lock" type={eye ? 'text' : 'password'} placeholder={placeholder} {...rest}>
      <CustomPressable
        hitSlop={sizes.PressableSlop}
        onPress={() => setEye(!eye)}
        aria-label={eye ? '隐藏密码' : '显示密码'}
      >
        <Eye size={sizes.BigIcon} color={colors.PLACEHOLDER} />
      </CustomPressable>
    </Field>
  );
}
