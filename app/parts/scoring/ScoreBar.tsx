/*
 * Shows the sum of a form's scores in a bottom bar, next to the buttons that a page passes as
 * children. If no item can be scored, a notice replaces the buttons; a page without buttons gets
 * just the total.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { BottomBar, Desc } from '#/components';
import { type Criterion, isScored, totalOf } from '#/domain/evaluation';

/**
 * The items may include criteria that take no score themselves.
 */
type ScoreBarProps = { text: string; items: Criterion[]; children: ReactNode };

/** A bottom bar with the total score, and the page's buttons. A form without criteria can't be submitted. */
export const ScoreBar = ({ text, items, children }: ScoreBarProps) => (
  <BottomBar>
    <View style={styles.score}>
      <Desc text={text} />
      <Text style={styles.total}>{totalOf(items)}</Text>
      <Desc text=" 分" />
    </View>
    {children && !items.some(isScored) ? <Desc text="暂无评分项，还不能提交" style={styles.empty} /> : children}
  </BottomBar>
);

const styles = StyleSheet.create({
  score: { ...baseStyles.row_vc, flex: 1, height: 44 },
  empty: { alignSelf: 'center' },
  total: { fontSize: 18, fontWeight: 'bold', color: colors.RED },
});
