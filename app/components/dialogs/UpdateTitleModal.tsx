import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import { cut } from '#/domain/validate';
import { toast_info } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { CustomTextArea } from '../forms/CustomTextArea';
import { useSubmit } from '../hooks/useSubmit';
import { ModalCard } from './ModalCard';

type Request<Data> = {
  title: string;
  /** the field's hint, and what an empty field is answered with */
  placeholder?: string;
  name?: string;
  /** where a text that the rule rejects is cut; 0 leaves it whole */
  maxLength?: number;
  /** tells the user itself what is wrong, and answers whether all is well; `before` is the name that is changed */
  rules?: (name: string, before?: string) => boolean;
  /** handed back with the new name */
  data?: Data;
};
export type UpdateTitleModalRef<Data = unknown> = { show(request: Request<Data>): void; hide(): void };

type UpdateTitleModalProps<Data> = {
  allowEmpty?: boolean;
  /** While an answer is awaited, and where the name was not taken, the dialog stays. */
  onChange?: ((name: string, data: Data) => void) | ((name: string, data: Data) => Promise<Answer>);
  onHide?: () => void;
  /** takes the place of the text area; `edit` keeps to the rule */
  field?: (name: string, edit: (name: string) => void) => ReactNode;
  ref?: Ref<UpdateTitleModalRef<Data>>;
};

/** Asks for a new name; the old one is no change. No touch outside takes what was typed, and the back key asks first. */
export function UpdateTitleModal<Data = unknown>({
  allowEmpty = false,
  onChange = () => {},
  onHide = () => {},
  field,
  ref,
}: UpdateTitleModalProps<Data>) {
  const [request, setRequest] = useState<Request<Data>>();
  const [name, setName] = useState('');
  const { busy, submit } = useSubmit();
  const hide = () => setRequest(undefined);
  useImperativeHandle(ref, () => ({
    show: (next) => {
      setRequest(next);
      setName(next.name ?? '');
    },
    hide,
  }));

  if (!request) return null;
  const { title, placeholder = '', name: opened = '', maxLength = 0, rules, data } = request;
  const fits = (text: string) => !rules || rules(text, request.name);
  const edit = (text: string) => setName(maxLength > 0 && !fits(text) ? cut(text, maxLength) : text);
  const confirm = () => {
    if (!allowEmpty && !name.trim()) return toast_info(placeholder);
    if (!fits(name)) return;
    // Somebody else may have found a better one meanwhile.
    if (name === request.name) return hide();
    submit(async () => {
      const answer = onChange(name, data as Data);
      // The user may have gone on to another name meanwhile.
      if (!answer || (await answer)?.success) setRequest((now) => (now === request ? undefined : now));
    });
  };
  const cancel = () => {
    hide();
    onHide();
  };
  return (
    <ModalCard
      title={title}
      isUnsaved={name !== opened}
      busy={busy}
      onCancel={cancel}
      onSubmit={confirm}
      headingStyle={styles.heading}
      bodyStyle={styles.body}
    >
      {field ? (
        field(name, edit)
      ) : (
        <CustomTextArea
          autoFocus
          variant="unstyled"
          height={100}
          placeholder={placeholder}
          value={name}
          onChangeText={edit}
          // Long names wrap, but Enter makes no second line.
          blurOnSubmit
          onSubmitEditing={confirm}
        />
      )}
    </ModalCard>
  );
}

const styles = StyleSheet.create({
  heading: { minHeight: 40 },
  body: { paddingHorizontal: 6, paddingTop: 4, paddingBottom: 4 },
});
