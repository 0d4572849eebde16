import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Desc, MainTitle } from '../basics/Text';
import { Layer } from './Layer';

type VersionDialogProps = {
  open: boolean;
  title: string;
  text?: string;
  /** What has changed; # separates the items. */
  log?: string;
  height: number;
  /** the buttons, and what stands above them */
  children: ReactNode;
};

/** Offers a newer version of the app. Only its buttons close it. */
export function VersionDialog({ open, title, text, log = '', height, children }: VersionDialogProps) {
  const screen = useWindowDimensions();
  const items = log.split('#').filter((item) => item.trim());
  const numbered = log.includes('#');
  return (
    <Layer open={open} level="dialog" label={title}>
      <View style={[styles.box, { width: Math.min(screen.width, screen.height) - 40, height }]}>
        <MainTitle title={title} style={styles.title} />
        <ScrollView style={styles.body} contentContainerStyle={styles.notes}>
          <Desc text={text} style={styles.note} />
          {items.map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the notes of one version never change places
            <Desc key={index} text={numbered ? `${index + 1}、${item}` : item} style={styles.note} />
          ))}
        </ScrollView>
        {children}
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  box: { padding: 20, gap: 12, borderRadius: 15, backgroundColor: colors.WHITE },
  title: { textAlign: 'center' },
  body: { flex: 1 },
  notes: { gap: 4 },
  note: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.MIDDLEBLACK },
});
