/*
 * Lays out a message as a scrollable card: the time, a box with the title and texts, and below it
 * whatever the caller passes as children. It holds no state and leaves all actions to the caller.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Desc, MainTitle, Title } from '#/components';

/**
 * Everything is optional. `onPressTitle` does double duty: its presence also gives the title the
 * look of a link, so pass undefined when there is nothing to open.
 */
type MessageTextProps = {
  time?: string;
  title?: string;
  onPressTitle?: () => void;
  text?: string;
  note?: string;
  /** the warning and the buttons */
  children?: ReactNode;
};

/** The full text of a message. */
export const MessageText = ({ time, title, onPressTitle, text, note, children }: MessageTextProps) => (
  <ScrollView contentContainerStyle={styles.page}>
    <View style={styles.card}>
      <Desc text={time} style={styles.time} />
      <View style={styles.box}>
        <MainTitle title={title} onPress={onPressTitle} style={onPressTitle && styles.link} />
        <Title title={text} />
        <Desc text={note} style={styles.note} />
      </View>
      {children}
    </View>
  </ScrollView>
);

/**
 * The card's `gap` also separates the children, so buttons passed in need no margins of their own.
 */
const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance },
  card: { gap: 12, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  time: { textAlign: 'center' },
  box: { gap: 8, padding: 12, borderRadius: sizes.SmallRadius, backgroundColor: colors.BG },
  link: { alignSelf: 'flex-start', color: colors.BLUE },
  note: { marginTop: 2 },
});
