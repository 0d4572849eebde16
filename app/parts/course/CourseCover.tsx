import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomFastImage, Desc } from '#/components';

type CourseCoverProps = {
  uri?: string;
  mooc: boolean;
  /** stands at the lower edge, as far as it is known: the term first */
  info: (string | null | undefined)[];
  /** stands in the upper left corner */
  mark?: ReactNode;
  /** stands between the edges */
  children?: ReactNode;
  style: StyleProp<ViewStyle>;
};

/** A course's picture, with what matters most written over it. */
export const CourseCover = ({ uri, mooc, info, mark, children = <View />, style }: CourseCoverProps) => (
  <View style={[styles.cover, style]}>
    <CustomFastImage
      uri={uri}
      defaultSource={require('#/assets/img/course/cover.svg')}
      resizeMode="cover"
      style={StyleSheet.absoluteFill}
    />
    {(mark || mooc) && (
      <View style={baseStyles.row_vc}>
        {mark}
        {mooc && <Desc text="MOOC" style={[coverText, styles.mooc]} />}
      </View>
    )}
    {children}
    <Info pieces={info} />
  </View>
);

/** The term has a line of its own; the rest shares the second one. */
const Info = ({ pieces: [term, ...rest] }: { pieces: CourseCoverProps['info'] }) => (
  <View style={styles.info}>
    <Desc text={term?.trim()} numberOfLines={1} style={styles.line} />
    <Desc text={rest.filter((piece) => piece?.trim()).join(' | ')} numberOfLines={1} style={styles.line} />
  </View>
);

/** How everything is written over a cover: small, and legible on any picture, which still shows through. */
export const coverText = {
  paddingHorizontal: 6,
  fontSize: 10,
  lineHeight: 13,
  color: colors.WHITE,
  textShadowColor: colors.BLACK,
  textShadowRadius: 3,
  backgroundColor: 'rgba(0, 0, 0, 0.3)',
};

const styles = StyleSheet.create({
  cover: { ...baseStyles.column_vsb, borderRadius: sizes.SmallRadius, overflow: 'hidden' },
  mooc: { marginLeft: 'auto', fontWeight: 'bold', color: colors.YELLOW },
  info: { paddingBottom: 1, backgroundColor: coverText.backgroundColor },
  line: { ...coverText, backgroundColor: 'transparent', textAlign: 'center' },
});
