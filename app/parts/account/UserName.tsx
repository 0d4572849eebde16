import { t } from '#/i18n/t';
import { Field } from './Field';

type UserNameProps = { placeholder?: string; value?: string; onChange?: (text: string) => void };

export const UserName = ({ placeholder = t('auth:common.username.placeholder'), ...rest }: UserNameProps) => (
  <Field icon="user" placeholder={placeholder} {...rest} />
);
