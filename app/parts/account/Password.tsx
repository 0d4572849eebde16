import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { CustomInput } from '#/components/CustomInput';
import { CustomPressable } from '#/components/CustomPressable';
import { Field } from './Field';

type PasswordProps = { placeholder?: string; value?: string; onChange?: (text: string) => void };

export function Password({ placeholder = '请输入密码', value, onChange }: PasswordProps) {
  const [eye, setEye] = useState(false);
  const Eye = eye ? AppIcon.eye : AppIcon.eye_invisible;
  return (
    <Field icon="lock">
      <CustomInput
        variant="unstyled"
        style={styles.input}
        type={eye ? 'text' : 'password'}
        placeholder={placeholder}
        value={value}
        onChangeText={onChange}
      />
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

const styles = StyleSheet.create({ input: { flex: 1 } });
