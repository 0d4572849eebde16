/*
 * Shows the number of resources of a course, with a row of coloured tiles that scrolls sideways,
 * one per category. Categories and total arrive ready as props, and the total is displayed as
 * given, not added up from the tiles. Without categories the card keeps its header and leaves out
 * the row.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { underWhite } from '#/assets/contrast';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, SectionCard, Title } from '#/components';
import { getResourceSettingByType } from '#/domain/resourceKinds';
import type { SiteResourceCount } from '#/domain/supervision';
import { t } from '#/i18n/t';

const texts =
  'home:renderContent.SupervisionSpace.sub_page.courseSupervisionBuild.renderResourceDetail.SupervisionResourceGrid.renderHeader';

/** The resources of a course by category. */
export const SupervisionResourceGrid = ({ categories, total }: { categories: SiteResourceCount[]; total: number }) => (
  <SectionCard
    title={t(`${texts}.title`)}
    control={
      <View style={baseStyles.row_vc}>
        <Desc text={t(`${texts}.desc`)} />
        <Text style={styles.total}>{total}</Text>
      </View>
    }
  >
    {categories.length > 0 && (
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
        {categories.map((category) => (
          <Tile key={category.resourceTypeName} {...category} />
        ))}
      </ScrollView>
    )}
  </SectionCard>
);

/**
 * The type name is the key for the tile's label, colour and icon. It is also the React key in the
 * list above, so a type may occur there only once.
 */
function Tile({ resourceTypeName, resourceCount }: SiteResourceCount) {
  // The colour goes through underWhite before it becomes the background, because the icon, name
  // and count on it are white. The count is cut to a whole number, so 3.9 is shown as 3.
  const { name, color, icon } = getResourceSettingByType(resourceTypeName);
  const Icon = AppIcon[icon];
  return (
    <View style={[styles.tile, { backgroundColor: underWhite(color) }]}>
      <Icon size={sizes.BigIcon} color={colors.WHITE} />
      <Title title={name} numberOfLines={1} style={styles.name} />
      <Text style={styles.count}>{Math.trunc(resourceCount)}</Text>
    </View>
  );
}

/**
 * The tiles have a fixed size, which is why the name is held to a single line.
 */
const styles = StyleSheet.create({
  total: { fontSize: 22, fontWeight: 'bold', color: colors.BLACK },
  tiles: { gap: 10 },
  tile: { ...baseStyles.column_vsb, width: 85, height: 110, padding: 10, borderRadius: sizes.SmallRadius },
  name: { fontSize: sizes.SubtitleFont, color: colors.WHITE },
  count: { fontSize: 22, fontWeight: 'bold', color: colors.WHITE },
});
