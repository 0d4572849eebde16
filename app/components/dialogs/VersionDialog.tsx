import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useAppSize } from '../basics/AppColumn';
import { DialogBody, DialogButtons, DialogCard, DialogText } from './DialogCard';

type VersionDialogProps = {
  open: boolean;
  title: string;
  text?: string;
  /** What has changed; # separates the items. */
  log?: string;
  height: number;
  /** stands above the buttons */
  progress?: ReactNode;
  /** the buttons */
  children: ReactNode;
};

/** Offers a newer version of the app. Only its buttons close it. */
export function VersionDialog({ open, title, text, log = '', height, progress, children }: VersionDialogProps) {
  const app = useAppSize();
  const items = log.split('#').filter((item) => item.trim());
  const isNumbered = log.includes('#');
  return (
    <DialogCard
      open={open}
      level="dialog"
      title={title}
      style={[styles.card, { width: Math.min(app.width, app.height) - 40, height }]}
    >
      <DialogBody style={styles.notes}>
        <DialogText text={text} />
        {items.map((item, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the notes of one version never change places
          <DialogText key={index} text={isNumbered ? `${index + 1}、${item}` : item} />
        ))}
      </DialogBody>
      {progress}
      <DialogButtons style={styles.buttons}>{children}</DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 15 },
  notes: { paddingHorizontal: 20, gap: 4 },
  buttons: { marginTop: 'auto', paddingHorizontal: 20, paddingBottom: 20 },
});
