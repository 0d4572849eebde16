/*
 * Fills a place that has nothing to show with a centred icon, a title and an optional description.
 * Desc renders nothing when its text is missing, so without desc the icon and title stand alone.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon } from './AppIcon';
import { Desc, Title } from './Text';

type EmptyViewProps = { title?: string; desc?: string; style?: StyleProp<ViewStyle> };

export const EmptyView = ({ title = '暂无数据', desc, style }: EmptyViewProps) => (
  <View style={[styles.box, style]}>
    <AppIcon.courseEmpty size={64} color={colors.LimitGRAY} />
    <Title title={title} style={styles.title} />
    <Desc text={desc} />
  </View>
);

const styles = StyleSheet.create({
  box: { ...baseStyles.column_hc_vc, flex: 1, minHeight: 200, gap: 8, padding: 24 },
  title: { color: colors.PLACEHOLDER },
});
