/*
 * Draws a grid of tiles from homeFunctions, each of which pushes its own route and params when
 * pressed.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, Title } from '#/components';
import { homeFunctions } from '#/domain/menuTiles';
import { push } from '#/session/navigation';

/** The links of the home tab, two in a row. */
export const HomeFuncBar = () => (
  <View style={styles.block}>
    {homeFunctions.map(({ type, title, icon, route, params }) => (
      <CustomPressable key={type} style={styles.item} onPress={() => push(route, params)}>
        <CustomImage source={icon} style={styles.icon} />
        <Title title={title} />
      </CustomPressable>
    ))}
  </View>
);

const GAP = sizes.WarpRowDistance;
/**
 * A basis of 40% lets two tiles and their gap fit into a row but not three, and flexGrow stretches
 * them to fill it. Two rows of (320 - GAP) / 2 and the GAP between them add up to the block's 320.
 */
const styles = StyleSheet.create({
  block: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, height: 320, margin: GAP },
  item: {
    ...baseStyles.column_hc_vc,
    flexGrow: 1,
    flexBasis: '40%',
    height: (320 - GAP) / 2,
    gap: 12,
    borderRadius: sizes.BigRadius,
    backgroundColor: colors.WHITE,
  },
  icon: { width: 48, height: 48 },
});
