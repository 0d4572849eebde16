import { useState } from 'react';

/**
 * What the user enters into a form, by field: `<UserName onChange={into('phone')} />`.
 * The form refuses by the first check that fails: `checkCode(code) && ensure(checked, '…')`, from `feedback/checks`.
 */
export function useForm<Form extends object>(initial: Form) {
  const [form, setForm] = useState(initial);
  const into =
    <Name extends keyof Form>(name: Name) =>
    (value: Form[Name]) =>
      setForm((held) => ({ ...held, [name]: value }));
  return [form, into, setForm] as const;
}
