import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomFastImage, Desc } from '#/components';

type CourseCoverProps = {
  uri?: string;
  mooc: boolean;
  /** shown at the lower edge; the first entry is the term */
  info: (string | null | undefined)[];
  /** shown in the upper left corner */
  mark?: ReactNode;
  /** shown in the middle */
  children?: ReactNode;
  style: StyleProp<ViewStyle>;
};

/** A course's picture with the most important facts on it. */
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

/** The style of all text on a cover: legible on any picture. */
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
