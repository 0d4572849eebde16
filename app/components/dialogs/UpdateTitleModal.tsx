import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import { truncate } from '#/domain/validate';
import { toast_info } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import { CustomTextArea } from '../forms/CustomTextArea';
import { useSubmit } from '../hooks/useSubmit';
import { ModalCard } from './ModalCard';

type Request<Data> = {
  title: string;
  /** the field's placeholder, and the toast for an empty name */
  placeholder?: string;
  name?: string;
  /** the length to which a text that `rules` rejects is truncated; 0 for no limit */
  maxLength?: number;
  /** returns whether the name is valid, and shows the user what is wrong; `before` is the old name */
  rules?: (name: string, before?: string) => boolean;
  /** passed to `onChange` with the new name */
  data?: Data;
};
export type UpdateTitleModalRef<Data = unknown> = { show(request: Request<Data>): void; hide(): void };

type UpdateTitleModalProps<Data> = {
  allowEmpty?: boolean;
  /** The dialog stays open until a returned promise succeeds. */
  onChange?: ((name: string, data: Data) => void) | ((name: string, data: Data) => Promise<ApiResponse>);
  onHide?: () => void;
  /** replaces the text area; `edit` applies `maxLength` */
  field?: (name: string, edit: (name: string) => void) => ReactNode;
  ref?: Ref<UpdateTitleModalRef<Data>>;
};

/** Asks for a new name. Touches outside don't close it, and the back key asks before discarding text. */
export function UpdateTitleModal<Data = unknown>({
  allowEmpty = false,
  onChange = () => {},
  onHide = () => {},
  field,
  ref,
}: UpdateTitleModalProps<Data>) {
  const [request, setRequest] = useState<Request<Data>>();
  const [name, setName] = useState('');
  /** undefined once a name has been sent, since then the stored one may be another */
  const [original, setOriginal] = useState<string>();
  const { busy, submit } = useSubmit();
  const hide = () => setRequest(undefined);
  useImperativeHandle(ref, () => ({
    show: (next) => {
      setRequest(next);
      setName(next.name ?? '');
      setOriginal(next.name);
    },
    hide,
  }));

  if (!request) return null;
  const { title, placeholder = '', maxLength = 0, rules, data } = request;
  const isValid = (text: string) => !rules || rules(text, request.name);
  const edit = (text: string) => setName(maxLength > 0 && !isValid(text) ? truncate(text, maxLength) : text);
  const confirm = () => {
    if (!allowEmpty && !name.trim()) return toast_info(placeholder);
    if (!isValid(name)) return;
    // An unchanged name could overwrite one that somebody else has set meanwhile.
    if (name === original) return hide();
    setOriginal(undefined);
    submit(async () => {
      const answer = onChange(name, data as Data);
      // The dialog may show another item by now.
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
      isUnsaved={name !== (original ?? '')}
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
          // Long names wrap, but Enter submits.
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
