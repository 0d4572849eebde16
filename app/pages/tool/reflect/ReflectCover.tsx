import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomImage } from '#/components';
import { translateRichImages } from '#/domain/richText';

const size = { width: 75, height: 50, borderRadius: sizes.SmallRadius };

/** The first picture of a text, or an icon if a video or mind map comes first. */
export function ReflectCover({ content }: { content?: string }) {
  const [medium] = translateRichImages(content);
  if (!medium) return null;
  if (medium.type === 'IMAGE') return <CustomImage source={{ uri: medium.src }} resizeMode="cover" style={size} />;
  const Icon = AppIcon[medium.type === 'VIDEO' ? 'video_file' : 'mind_map_file'];
  return (
    <View style={styles.sign}>
      <Icon size={24} color={colors.BLUE} />
    </View>
  );
}

const styles = StyleSheet.create({ sign: { ...baseStyles.row_hc_vc, ...size, backgroundColor: colors.LIGHTBLUE } });
