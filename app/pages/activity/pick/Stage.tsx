import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { sizes } from '#/assets/theme';
import { CustomImage, useAppSize } from '#/components';
import { usePictureHeight } from '#/parts/classroom/GradeCard';

/** The height of the tabs and class names below the header, which disappear while picking is under way. */
const SPACE_ABOVE = 100;
const SPACE_BELOW_TABS = 10;

type StageProps = {
  /** in the space above the picture */
  above?: ReactNode;
  children: ReactNode;
  /** below the scrolled content */
  bottom?: ReactNode;
  /** the tabs still show */
  hasTabs?: boolean;
};

/** Keeps the picture at the same height on the page, with or without the tabs. */
export function Stage({ above, children, bottom, hasTabs = false }: StageProps) {
  const space = Math.min(SPACE_ABOVE, Math.max(0, useAppSize().height - sizes.LowScreen));
  const top = hasTabs ? SPACE_BELOW_TABS : space;
  return (
    <>
      <ScrollView contentContainerStyle={styles.middle}>
        <View style={[styles.above, { minHeight: top }]}>{above}</View>
        {children}
      </ScrollView>
      {bottom}
    </>
  );
}

export const StagePicture = ({ source }: { source: number }) => (
  <View style={[styles.frame, { height: usePictureHeight() }]}>
    <CustomImage source={source} style={styles.picture} />
  </View>
);

const styles = StyleSheet.create({
  middle: { flexGrow: 1, paddingHorizontal: sizes.WarpRowDistance, paddingBottom: 12 },
  above: { justifyContent: 'flex-end' },
  frame: { alignItems: 'center', paddingVertical: 12 },
  picture: { flex: 1, width: 300, maxWidth: '100%' },
});
