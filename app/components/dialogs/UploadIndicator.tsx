/*
 * Draws a small label just below the top inset for the uploads it is given, and lets touches
 * through to what lies beneath.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, sizes } from '#/assets/theme';
import type { Upload } from '#/domain/dialog';

/** Shows running uploads above the title of every screen, where it covers no content and no controls. */
export function UploadIndicator({ uploads }: { uploads: Upload[] }) {
  const { top } = useSafeAreaInsets();
  if (!uploads.length) return null;
  // A single upload is shown by its name, several by their number: three give 正在上传 3 个文件.
  return (
    <View style={[styles.line, { top }]} pointerEvents="none" role="status">
      <Text numberOfLines={1} style={styles.sign}>
        {`正在上传 ${uploads.length > 1 ? `${uploads.length} 个文件` : uploads[0]?.name}`}
      </Text>
    </View>
  );
}

/**
 * The line spans the full width only to centre the label, which takes at most half of it.
 */
const styles = StyleSheet.create({
  line: { position: 'absolute', left: 0, right: 0, alignItems: 'center', zIndex: 1 },
  sign: {
    maxWidth: '50%',
    paddingHorizontal: 8,
    borderBottomLeftRadius: sizes.SmallRadius,
    borderBottomRightRadius: sizes.SmallRadius,
    overflow: 'hidden',
    fontSize: 10,
    lineHeight: 13,
    color: colors.DARK,
    backgroundColor: colors.YELLOW,
  },
});
