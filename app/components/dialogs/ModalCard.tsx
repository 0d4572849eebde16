import type { ReactNode } from 'react';
import { Keyboard, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { confirmLeave } from '#/feedback/dialog';
import { mayLeave } from '#/session/sending';
import { Locked } from '../forms/Locked';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type ModalCardProps = {
  title: string;
  onCancel: () => void;
  onSubmit: () => void;
  submitText?: string;
  /** has unsaved input: the back key asks before discarding it */
  isUnsaved?: boolean;
  /** the form is being sent: its controls are locked */
  busy?: boolean;
  /** the options are still loading */
  isLoading?: boolean;
  headingStyle?: StyleProp<ViewStyle>;
  bodyStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * A small form in a dialog. It shows as long as it is mounted: state in a component around it starts fresh each time.
 * Touches outside don't close it.
 */
export const ModalCard = ({
  title,
  onCancel,
  onSubmit,
  submitText = '确定',
  isUnsaved = false,
  busy = false,
  isLoading = false,
  headingStyle,
  bodyStyle,
  children,
}: ModalCardProps) => (
  <DialogCard
    title={title}
    onClose={Keyboard.dismiss}
    onBack={() => (!busy || mayLeave()) && (isUnsaved ? confirmLeave(onCancel) : onCancel())}
    cross={false}
    headingStyle={headingStyle}
  >
    <DialogBody style={[styles.rows, bodyStyle]}>
      <Locked value={busy}>{children}</Locked>
    </DialogBody>
    <DialogButtons>
      <DialogButton secondary text="取消" onPress={() => (!busy || mayLeave()) && onCancel()} />
      <DialogButton text={submitText} busy={busy || isLoading} onPress={onSubmit} />
    </DialogButtons>
  </DialogCard>
);

const styles = StyleSheet.create({ rows: { paddingHorizontal: 0, paddingTop: 0, gap: 0 } });
