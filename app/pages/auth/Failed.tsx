/*
 * Centres a title and a retry button in the space it is given; it keeps no state, so the caller
 * loads again in `onRetry` and decides when to remove it.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { Button, Title } from '#/components';

type FailedProps = { title?: string; onRetry: () => void };

/** Stands in place of what could not be loaded. */
export const Failed = ({ title = '加载失败', onRetry }: FailedProps) => (
  <View style={styles.box}>
    <Title title={title} />
    <Button text="重试" style={styles.button} onPress={onRetry} />
  </View>
);

const styles = StyleSheet.create({
  box: { ...baseStyles.column_hc_vc, flex: 1, gap: 16, padding: 24 },
  button: { paddingHorizontal: 32 },
});
