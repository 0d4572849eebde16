import { type ReactNode, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { confirmLeave } from '#/feedback/dialog';
import type { ApiResponse } from '#/net/response';
import { CustomInput, type CustomInputProps } from '../forms/CustomInput';
import { Locked } from '../forms/Locked';
import { useSubmit } from '../hooks/useSubmit';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type NewNameCardProps = Pick<CustomInputProps, 'placeholder' | 'autoFocus' | 'InputLeftElement'> & {
  title: string;
  /** Limits the length of what is typed. */
  truncate: (name: string) => string;
  /** Returns whether the name is valid, and shows the user what is wrong with it. */
  validate: (name: string) => boolean;
  onCreate: (name: string) => Promise<ApiResponse>;
  onClose: () => void;
  /** stands above the field */
  children?: ReactNode;
};

/** Asks for the name of a new item, and stays open until that has been created. */
export function NewNameCard({ title, truncate, validate, onCreate, onClose, children, ...field }: NewNameCardProps) {
  const [name, setName] = useState('');
  const { busy, submit } = useSubmit();
  /** A name whose request got no response. It may exist by now because of that request, so it isn't validated again. */
  const unconfirmedName = useRef<string>(undefined);
  const create = () => {
    Keyboard.dismiss();
    if (name !== unconfirmedName.current && !validate(name)) return;
    submit(async () => {
      const answer = await onCreate(name);
      unconfirmedName.current = answer ? undefined : name;
      if (answer?.success) onClose();
    });
  };
  const cancel = () => !busy && (name ? confirmLeave(onClose) : onClose());
  return (
    <DialogCard title={title} onClose={cancel}>
      <DialogBody>
        {children}
        <Locked value={busy}>
          <CustomInput
            size="lg"
            value={name}
            onChangeText={(text) => setName(truncate(text))}
            onSubmitEditing={create}
            {...field}
          />
        </Locked>
      </DialogBody>
      <DialogButtons>
        <DialogButton text="完成" busy={busy} onPress={create} />
      </DialogButtons>
    </DialogCard>
  );
}
