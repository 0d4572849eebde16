import type { ReactNode } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { askToLeave } from '#/feedback/dialog';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type ModalCardProps = {
  title: string;
  onCancel: () => void;
  onSubmit: () => void;
  submitText?: string;
  /** something was entered that nobody has sent: the back key asks before that is lost */
  isUnsaved?: boolean;
  /** what was submitted is under way */
  busy?: boolean;
  children: ReactNode;
};

/**
 * A small form above the screen. It shows as long as it is mounted: a form that keeps what is entered in a component
 * around this card starts anew each time. Its buttons and the back key close it, but no slip of the finger beside it.
 */
export const ModalCard = ({
  title,
  onCancel,
  onSubmit,
  submitText = '确定',
  isUnsaved = false,
  busy,
  children,
}: ModalCardProps) => (
  <DialogCard
    title={title}
    onClose={Keyboard.dismiss}
    onBack={() => (isUnsaved && !busy ? askToLeave(onCancel) : onCancel())}
    cross={false}
  >
    <DialogBody style={styles.rows}>{children}</DialogBody>
    <DialogButtons>
      <DialogButton quiet text="取消" onPress={onCancel} />
      <DialogButton text={submitText} busy={busy} onPress={onSubmit} />
    </DialogButtons>
  </DialogCard>
);

const styles = StyleSheet.create({ rows: { paddingHorizontal: 0, paddingTop: 0, gap: 0 } });
