import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { CheckCircleItem, MainTitle, Title } from '#/components';

type CheckRowProps = {
  title: string;
  checked: boolean;
  disabled?: boolean;
  /** it is the heading of the rows below it */
  isGroup?: boolean;
  onPress: (checked: boolean) => void;
};

/** A setting with a checkbox at the right. */
export function CheckRow({ title, isGroup = false, ...checkbox }: CheckRowProps) {
  const Name = isGroup ? MainTitle : Title;
  return (
    <CheckCircleItem left={false} aria-label={title} size={20} style={styles.row} {...checkbox}>
      <Name title={title} style={styles.title} />
    </CheckCircleItem>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, paddingVertical: 6 },
  title: { flex: 1, color: colors.LIGHTBLACK },
});
