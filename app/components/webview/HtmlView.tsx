/*
 * Turns an HTML string into native views. `readHtml` splits it into blocks, and a block becomes
 * either a picture or a row with an optional marker and a text. The runs of a block are nested in
 * one outer text, so that they wrap together as a paragraph and take its size and line height.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { readHtml } from '#/domain/html';
import { toOpenLink } from '#/flows/open';
import { keyboardPressProps } from '../basics/keyboardPressProps';
import { CustomImage } from '../pictures/CustomImage';

/** Takes the picture's aspect ratio once that has loaded. */
function Picture({ address }: { address: string }) {
  // Keeps a place for the picture until its size is known: at a width of 320 it is 200 high. A
  // loaded picture of 800 × 400 changes the ratio to 2 and the height to 160. A width of 0 gives 0
  // or NaN, and 1.6 stays.
  const [aspectRatio, setAspectRatio] = useState(1.6);
  return (
    <CustomImage
      source={{ uri: address }}
      accessibilityLabel="图片"
      style={{ width: '100%', aspectRatio }}
      onLoad={({ source }) => setAspectRatio(source.width / source.height || 1.6)}
    />
  );
}

/**
 * A press and the keyboard share one `open`, so both go through `toOpenLink`. Runs whose `href` is
 * undefined don't get these props and stay plain text.
 */
function linkProps(address: string) {
  const open = () => void toOpenLink(address);
  return { role: 'link' as const, onPress: open, ...keyboardPressProps(open) };
}

/** Renders HTML with native components: text, emphasis, lists, pictures and links. */
export function HtmlView({ html }: { html: string }) {
  // Parses again only when the HTML changes, not whenever the parent renders.
  const blocks = useMemo(() => readHtml(html), [html]);
  return (
    <View style={styles.blocks}>
      {blocks.map((block, index) =>
        block.kind === 'picture' ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a text never change places
          <Picture key={index} address={block.address} />
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a text never change places
          <View key={index} style={[styles.block, { paddingLeft: 16 * block.indent }]}>
            {block.marker && <Text style={[styles.text, styles.marker]}>{block.marker}</Text>}
            <Text style={[styles.text, styles.words, { textAlign: block.align }, block.heading && styles.bold]}>
              {block.runs.map(({ text, bold, italic, underline, color, href }, position) => (
                <Text
                  // biome-ignore lint/suspicious/noArrayIndexKey: as above
                  key={position}
                  style={[
                    bold && styles.bold,
                    italic && styles.italic,
                    underline && styles.underline,
                    { color },
                    href !== undefined && styles.link,
                  ]}
                  {...(href !== undefined && linkProps(href))}
                >
                  {text}
                </Text>
              ))}
            </Text>
          </View>
        ),
      )}
    </View>
  );
}

/**
 * `words` fills what the marker's 20 leaves, so wrapped lines stay beside the marker instead of
 * running under it. In a run, `link` comes after the run's own color and wins over it.
 */
const styles = StyleSheet.create({
  blocks: { gap: 8 },
  block: { flexDirection: 'row' },
  text: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.LIGHTBLACK },
  marker: { width: 20 },
  words: { flex: 1 },
  bold: { fontWeight: '600' },
  italic: { fontStyle: 'italic' },
  underline: { textDecorationLine: 'underline' },
  link: { color: colors.BLUE },
});
