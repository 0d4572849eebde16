import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { sizes } from '#/assets/theme';
import { CustomImage, useAppSize } from '#/components';
import { usePictureHeight } from '#/parts/classroom/GradeCard';

/** Below the header. The tabs and the classes, which go when something runs, leave this much of it. */
const TOP = 100;
const BELOW_TABS = 10;

type StageProps = {
  /** in the room above the picture */
  above?: ReactNode;
  children: ReactNode;
  /** in reach of the thumb */
  bottom?: ReactNode;
  /** nothing runs yet */
  hasTabs?: boolean;
};

/** Somebody's picture keeps its place on the page, whatever comes and goes around it. */
export function Stage({ above, children, bottom, hasTabs = false }: StageProps) {
  const room = Math.min(TOP, Math.max(0, useAppSize().height - sizes.LowScreen));
  const top = hasTabs ? BELOW_TABS : room;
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
