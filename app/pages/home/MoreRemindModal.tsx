/*
 * Shows a picture and a hint in a layer whose visibility belongs to the parent: the close button
 * and the layer's own onClose both just call hide, and the parent then has to set open to false.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomImage, IconButton, Layer, MainTitle } from '#/components';
import { t } from '#/i18n/t';

/**
 * Used as the visible title and as the label of the layer, so the two stay the same.
 */
const hint = t('home:renderContent.TeachingSpace.sub_page.courseDiscover.render.MoreRemindModal.title');

/** Tells the user that the other courses are on the website. */
export const MoreRemindModal = ({ open, hide }: { open: boolean; hide: () => void }) => (
  <Layer open={open} onClose={hide} label={hint}>
    <View style={styles.content}>
      <View style={styles.card}>
        <CustomImage source={require('#/assets/img/home/discover_remind.svg')} style={styles.picture} />
        <MainTitle title={hint} />
      </View>
      <IconButton icon="close" label="关闭" size={28} color={colors.WHITE} hitSlop={12} onPress={hide} />
    </View>
  </Layer>
);

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 20 },
  card: { alignItems: 'center', gap: 16, padding: 24, borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE },
  picture: { width: 234, height: 162 },
});
