import { type ReactNode, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { askToLeave } from '#/feedback/dialog';
import type { Answer } from '#/net/answer';
import { CustomInput, type CustomInputProps } from '../forms/CustomInput';
import { Locked } from '../forms/Locked';
import { useSubmit } from '../hooks/useSubmit';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type NewNameCardProps = Pick<CustomInputProps, 'placeholder' | 'autoFocus' | 'InputLeftElement'> & {
  title: string;
  /** Shortens what is typed. */
  limit: (name: string) => string;
  /** Tells the user what is wrong with the name. */
  fits: (name: string) => boolean;
  onCreate: (name: string) => Promise<Answer>;
  onClose: () => void;
  /** stands above the field */
  children?: ReactNode;
};

/** Asks for the name of something new, and keeps it until that is made. It shows as long as it is mounted. */
export function NewNameCard({ title, limit, fits, onCreate, onClose, children, ...field }: NewNameCardProps) {
  const [name, setName] = useState('');
  const { busy, submit } = useSubmit();
  /** The name that got no answer: it may be taken by now, but by the user's own. */
  const unanswered = useRef<string>(undefined);
  const create = () => {
    Keyboard.dismiss();
    if (name !== unanswered.current && !fits(name)) return;
    submit(async () => {
      const answer = await onCreate(name);
      unanswered.current = answer ? undefined : name;
      if (answer?.success) onClose();
    });
  };
  const leave = () => !busy && (name ? askToLeave(onClose) : onClose());
  return (
    <DialogCard title={title} onClose={leave}>
      <DialogBody>
        {children}
        <Locked value={busy}>
          <CustomInput
            size="lg"
            value={name}
            onChangeText={(text) => setName(limit(text))}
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
