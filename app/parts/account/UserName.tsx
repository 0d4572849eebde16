import { StyleSheet } from 'react-native';
import { CustomInput } from '#/components/CustomInput';
import { t } from '#/i18n/t';
import { Field } from './Field';

type UserNameProps = { placeholder?: string; value?: string; onChange?: (text: string) => void };

export const UserName = ({ placeholder = t('auth:common.username.placeholder'), value, onChange }: UserNameProps) => (
  <Field icon="user">
    <CustomInput
      variant="unstyled"
      style={styles.input}
      placeholder={placeholder}
      value={value}
      onChangeText={onChange}
    />
  </Field>
);

const styles = StyleSheet.create({ input: { flex: 1 } });
