import { useState } from 'react';

/** What the user types into a form, by field: `<UserName onChange={into('phone')} />`. */
export function useForm<Form extends object>(initial: Form) {
  const [form, setForm] = useState(initial);
  const into =
    <Name extends keyof Form>(name: Name) =>
    (value: Form[Name]) =>
      setForm((held) => ({ ...held, [name]: value }));
  return [form, into, setForm] as const;
}
