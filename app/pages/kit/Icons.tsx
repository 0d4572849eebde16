/*
 * Draws the entries of AppIcon as a grid with their names, so an icon added there appears without
 * a change here.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc } from '#/components';
import { Section } from './Section';

export const Icons = () => (
  <Section title="图标 AppIcon" style={styles.icons}>
    {Object.entries(AppIcon).map(([name, Icon]) => (
      <View key={name} style={styles.icon}>
        <Icon size={sizes.BigMoreIcon} color={colors.LIGHTBLACK} />
        <Desc text={name} numberOfLines={1} style={styles.name} />
      </View>
    ))}
  </Section>
);

/**
 * Five cells of 20% fill a row exactly, so gap and padding are 0; any gap between them would push
 * the fifth cell to the next row.
 */
const styles = StyleSheet.create({
  icons: { flexDirection: 'row', flexWrap: 'wrap', gap: 0, padding: 0 },
  icon: { ...baseStyles.column_hc, width: '20%', paddingVertical: 8, paddingHorizontal: 2 },
  name: { fontSize: 10 },
});
