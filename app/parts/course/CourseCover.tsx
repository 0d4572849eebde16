import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomFastImage, Desc } from '#/components';

type CourseCoverProps = {
  uri?: string;
  mooc: boolean;
  /** stands at the lower edge, as far as it is known */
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
    <Info pieces={info.filter((piece) => piece?.trim())} />
  </View>
);

/** Takes a second line between two pieces, not inside one. */
const Info = ({ pieces }: { pieces: CourseCoverProps['info'] }) => (
  <View style={styles.info}>
    {pieces.map((piece, index) => (
      <Desc
        key={piece}
        text={index < pieces.length - 1 ? `${piece} |` : `${piece}`}
        numberOfLines={1}
        style={styles.piece}
      />
    ))}
  </View>
);

const small = { fontSize: 10, lineHeight: 14, color: colors.GRAY };
const strip = { paddingHorizontal: 6, backgroundColor: 'rgba(0, 0, 0, 0.55)' };
/** How everything is written over a cover: small, and legible on any picture. */
export const coverText = { ...small, ...strip };

const styles = StyleSheet.create({
  cover: { ...baseStyles.column_vsb, borderRadius: sizes.SmallRadius, overflow: 'hidden' },
  mooc: { marginLeft: 'auto', fontWeight: 'bold', color: colors.YELLOW },
  info: {
    ...strip,
    ...baseStyles.row_hc_vc,
    flexWrap: 'wrap',
    columnGap: 3,
    paddingVertical: 1,
    maxHeight: 30,
    overflow: 'hidden',
  },
  piece: { ...small, maxWidth: '100%' },
});
