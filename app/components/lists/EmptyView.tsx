import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { Desc, MainTitle } from '../basics/Text';
import { CustomImage } from '../pictures/CustomImage';

type EmptyViewProps = {
  /** an empty title hides the picture too */
  title?: string;
  subTitle?: string;
  picture?: ReactNode;
  /** text colour, for dark pages */
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** such as a button to retry */
  children?: ReactNode;
};

const Box = () => <CustomImage source={require('#/assets/img/course/empty.svg')} style={styles.box} />;

/** Fills a page that has nothing to show. */
export const EmptyView = ({
  title = '很遗憾，没有找到任何数据',
  subTitle = '',
  picture = <Box />,
  color,
  style,
  children,
}: EmptyViewProps) => (
  <View style={[styles.page, style]}>
    {title !== '' && picture}
    <MainTitle title={title} style={[styles.text, color ? { color } : undefined]} />
    {subTitle.trim() !== '' && <Desc text={subTitle} style={[styles.text, color ? { color } : undefined]} />}
    {children}
  </View>
);

type EmptyListViewProps = Pick<EmptyViewProps, 'title' | 'color' | 'style'> & {
  refreshing?: boolean;
  rows?: unknown[];
};

/** Shown in place of an empty list. The first paragraph of `title` is the heading. */
export function EmptyListView({ title = '暂无数据', refreshing = false, rows = [], color, style }: EmptyListViewProps) {
  const [heading, ...rest] = title.split('\n\n');
  if (refreshing || rows.length > 0) return null;
  return <EmptyView title={heading} subTitle={rest.join('\n\n')} color={color} style={style} />;
}

const styles = StyleSheet.create({
  // Fills the available space, but respects a given height, which `flex: 1` would override.
  page: { ...baseStyles.column_hc_vc, flexGrow: 1, flexShrink: 1, gap: 8, paddingVertical: 12, paddingHorizontal: 24 },
  // Shrinks before the text does in low boxes.
  box: { flexShrink: 1, width: 160, height: 112, marginBottom: 4 },
  text: { textAlign: 'center' },
});
