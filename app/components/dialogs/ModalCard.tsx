import type { ReactNode } from 'react';
import { Keyboard, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { askToLeave } from '#/feedback/dialog';
import { mayLeave } from '#/session/sending';
import { Locked } from '../forms/Locked';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type ModalCardProps = {
  title: string;
  onCancel: () => void;
  onSubmit: () => void;
  submitText?: string;
  /** something was entered that nobody has sent: the back key asks before that is lost */
  isUnsaved?: boolean;
  /** what was submitted is under way: nothing can be changed until that has ended */
  busy?: boolean;
  /** what the user chooses from has yet to come */
  isLoading?: boolean;
  headingStyle?: StyleProp<ViewStyle>;
  bodyStyle?: StyleProp<ViewStyle>;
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
  busy = false,
  isLoading = false,
  headingStyle,
  bodyStyle,
  children,
}: ModalCardProps) => (
  <DialogCard
    title={title}
    onClose={Keyboard.dismiss}
    onBack={() => (!busy || mayLeave()) && (isUnsaved ? askToLeave(onCancel) : onCancel())}
    cross={false}
    headingStyle={headingStyle}
  >
    <DialogBody style={[styles.rows, bodyStyle]}>
      <Locked value={busy}>{children}</Locked>
    </DialogBody>
    <DialogButtons>
      <DialogButton quiet text="取消" onPress={() => (!busy || mayLeave()) && onCancel()} />
      <DialogButton text={submitText} busy={busy || isLoading} onPress={onSubmit} />
    </DialogButtons>
  </DialogCard>
);

const styles = StyleSheet.create({ rows: { paddingHorizontal: 0, paddingTop: 0, gap: 0 } });
