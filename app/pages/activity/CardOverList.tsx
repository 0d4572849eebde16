import { type ReactNode, useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { inert } from '#/platform/focus';

type CardOverListProps = {
  /** somebody from the list, whom the teacher rates */
  card?: ReactNode;
  children: ReactNode;
};

/** The list stays mounted behind the card, and so keeps its scroll position. */
export function CardOverList({ card, children }: CardOverListProps) {
  const isCovered = Boolean(card);
  // A search field behind the card would keep the focus.
  useEffect(() => {
    if (isCovered) Keyboard.dismiss();
  }, [isCovered]);
  return (
    <View style={styles.page}>
      <View style={styles.page} {...inert(isCovered)}>
        {children}
      </View>
      {card && <View style={styles.card}>{card}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  card: { ...StyleSheet.absoluteFill, backgroundColor: colors.DARK },
});
