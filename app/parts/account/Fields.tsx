import { createContext, type ReactNode, type RefObject, useContext, useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useLatestCallback } from '#/components';

type FieldEntry = { input: RefObject<TextInput | null>; isEditable: () => boolean };
const FormContext = createContext<{ fields: FieldEntry[]; submit: () => void } | undefined>(undefined);

/** The fields of a form: the return key moves the focus to the next field, and submits the form from the last. */
export function Fields({ onSubmit, children }: { onSubmit: () => void; children: ReactNode }) {
  const submit = useLatestCallback(onSubmit);
  const [form] = useState(() => ({ fields: [], submit }));
  return <FormContext value={form}>{children}</FormContext>;
}

/** Registers a field with the surrounding `Fields`. */
export function useReturnKey(isDisabled = false) {
  const form = useContext(FormContext);
  const input = useRef<TextInput>(null);
  const isEditable = useLatestCallback(() => !isDisabled && input.current !== null);
  // Effects run in the order in which the fields are rendered.
  useEffect(() => void form?.fields.push({ input, isEditable }), [form, isEditable]);
  const onSubmitEditing = () => {
    if (!form) return;
    const { fields, submit } = form;
    const currentIndex = fields.findIndex((field) => field.input === input);
    const next = fields.slice(currentIndex + 1).find((field) => field.isEditable());
    if (next) next.input.current?.focus();
    else submit();
  };
  return { ref: input, onSubmitEditing };
}
