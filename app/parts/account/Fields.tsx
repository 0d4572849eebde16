import { createContext, type ReactNode, type RefObject, useContext, useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useLatestCallback } from '#/components';

type Place = { input: RefObject<TextInput | null>; isOpen: () => boolean };
const Form = createContext<{ places: Place[]; submit: () => void } | undefined>(undefined);

/** The fields of a form: the return key leads from each to the next one, and from the last sends the form. */
export function Fields({ onSubmit, children }: { onSubmit: () => void; children: ReactNode }) {
  const submit = useLatestCallback(onSubmit);
  const [form] = useState(() => ({ places: [], submit }));
  return <Form value={form}>{children}</Form>;
}

/** The part of one field in that. */
export function useReturnKey(isDisabled = false) {
  const form = useContext(Form);
  const input = useRef<TextInput>(null);
  const isOpen = useLatestCallback(() => !isDisabled && input.current !== null);
  // Fields get their places in the order in which they stand.
  useEffect(() => void form?.places.push({ input, isOpen }), [form, isOpen]);
  const onSubmitEditing = () => {
    if (!form) return;
    const { places, submit } = form;
    const here = places.findIndex((place) => place.input === input);
    const next = places.slice(here + 1).find((place) => place.isOpen());
    if (next) next.input.current?.focus();
    else submit();
  };
  return { ref: input, onSubmitEditing };
}
