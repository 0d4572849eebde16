/*
 * A field whose `onChange` gets normalized text, and whose placeholder is translated unless the
 * caller passes one.
 */
import { t } from '#/i18n/t';
import { CleanField } from './Field';

type UserNameProps = { placeholder?: string; value?: string; onChange?: (text: string) => void };

/** A phone number or an e-mail address. */
export const UserName = ({ placeholder = t('auth:common.username.placeholder'), ...rest }: UserNameProps) => (
  <CleanField icon="user" placeholder={placeholder} {...rest} />
);
