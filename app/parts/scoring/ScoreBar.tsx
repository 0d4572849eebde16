import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { BottomBar, Desc } from '#/components';
import { type Criterion, totalOf } from '#/domain/evaluation';

type ScoreBarProps = { text: string; items: Criterion[]; children: ReactNode };

/** A bottom bar with the total score, and the page's buttons. */
export const ScoreBar = ({ text, items, children }: ScoreBarProps) => (
  <BottomBar>
    <View style={styles.score}>
      <Desc text={text} />
      <Text style={styles.total}>{totalOf(items)}</Text>
      <Desc text=" 分" />
    </View>
    {children}
  </BottomBar>
);

const styles = StyleSheet.create({
  score: { ...baseStyles.row_vc, flex: 1, height: 44 },
  total: { fontSize: 18, fontWeight: 'bold', color: colors.RED },
});
