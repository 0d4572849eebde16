/*
 * Shows a dialog with one text area, driven through its ref instead of props. Calling show stores
 * the request, which opens the Layer, and copies its name into the edited text. Confirming checks
 * that text, closes the dialog and hands text and data to onChange; cancelling closes it and calls
 * onHide. The Layer's onClose just dismisses the keyboard, so a touch outside or the back key does
 * not discard the text.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { toast_info } from '#/feedback/toast';
import { BUTTON_TYPE, Button } from './Button';
import { CustomTextArea } from './CustomTextArea';
import { Layer } from './Layer';
import { LineSeparator } from './LineSeparator';
import { MainTitle } from './Text';

type Request<Data> = {
  title: string;
  /** the field's hint, and what an empty field is answered with */
  placeholder?: string;
  name?: string;
  /** where a text that the rule rejects is cut; 0 leaves it whole */
  maxLength?: number;
  /** tells the user itself what is wrong, and answers whether all is well */
  rules?: (name: string) => boolean;
  /** handed back with the new name */
  data?: Data;
};
export type UpdateTitleModalRef<Data = unknown> = { show(request: Request<Data>): void; hide(): void };

type UpdateTitleModalProps<Data> = {
  allowEmpty?: boolean;
  onChange?: (name: string, data: Data) => void;
  onHide?: () => void;
  ref?: Ref<UpdateTitleModalRef<Data>>;
};

/** Asks for a new name. What was typed is lost only by "取消". */
export function UpdateTitleModal<Data = unknown>({
  allowEmpty = false,
  onChange = () => {},
  onHide = () => {},
  ref,
}: UpdateTitleModalProps<Data>) {
  const [request, setRequest] = useState<Request<Data>>();
  const [name, setName] = useState('');
  const screen = useWindowDimensions();
  // Dropping the request closes the layer. Called through the ref, this runs neither onChange nor
  // onHide.
  const hide = () => setRequest(undefined);
  useImperativeHandle(ref, () => ({
    show: (next) => {
      setRequest(next);
      // Set on every show, so text left from an earlier request does not reappear.
      setName(next.name ?? '');
    },
    hide,
  }));

  const { title = '', placeholder = '', maxLength = 0, rules, data } = request ?? {};
  // The cut needs both a maxLength and a rule that rejects the text: with maxLength 5, a rejected
  // "abcdefg" becomes "abcde", while an accepted one stays whole. The rule runs on each edit.
  const edit = (text: string) => setName(maxLength > 0 && rules && !rules(text) ? text.slice(0, maxLength) : text);
  const confirm = () => {
    // Spaces alone count as empty here, but onChange gets the name untrimmed.
    if (!allowEmpty && !name.trim()) return toast_info(placeholder);
    if (rules && !rules(name)) return;
    // Closing comes first, so an onChange that calls show again leaves the new request open.
    hide();
    onChange(name, data as Data);
  };
  const cancel = () => {
    hide();
    onHide();
  };
  return (
    <Layer open={Boolean(request)} onClose={Keyboard.dismiss} label={title}>
      <View style={[styles.box, { width: Math.min(screen.width - 40, 480) }]}>
        <MainTitle title={title} numberOfLines={1} style={styles.title} />
        <LineSeparator />
        <CustomTextArea
          autoFocus
          variant="unstyled"
          style={styles.field}
          height={100}
          placeholder={placeholder}
          value={name}
          onChangeText={edit}
        />
        <View style={styles.buttons}>
          <Button text="取消" type={BUTTON_TYPE.DEFAULT} ghost round={false} style={styles.button} onPress={cancel} />
          <Button text="确定" round={false} style={styles.button} onPress={confirm} />
        </View>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  title: { lineHeight: 40, paddingHorizontal: 12, textAlign: 'center' },
  field: { paddingHorizontal: 16, paddingVertical: 4 },
  buttons: { flexDirection: 'row' },
  button: { flex: 1, height: 45 },
});
