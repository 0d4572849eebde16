import { useState } from 'react';

/**
 * The values of a form by field: `<UserName onChange={setField('phone')} />`.
 * Validate them with `feedback/checks`, where the first check that fails shows a toast:
 * `checkCode(code) && ensure(checked, '…')`.
 */
export function useForm<Form extends object>(initial: Form) {
  const [form, setForm] = useState(initial);
  const setField =
    <Name extends keyof Form>(name: Name) =>
    (value: Form[Name]) =>
      setForm((previous) => ({ ...previous, [name]: value }));
  return [form, setField, setForm] as const;
}
