import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, Title, useAppSize, whileShown } from '#/components';
import type { CourseFunction } from '#/domain/functions';

const IN_A_ROW = 4;

type FunctionBarProps = { items: CourseFunction[]; onPress: (item: CourseFunction) => void };

/** What a course leads to, four to a page. */
export function FunctionBar({ items, onPress }: FunctionBarProps) {
  // The header leaves a margin on both sides.
  const width = useAppSize().width - 2 * sizes.WarpRowDistance;
  const [shown, setShown] = useState(0);
  const scroller = useRef<ScrollView>(null);
  const pages = Array.from({ length: Math.ceil(items.length / IN_A_ROW) }, (_, page) =>
    items.slice(page * IN_A_ROW, (page + 1) * IN_A_ROW),
  );
  const next = (shown + 1) % pages.length;
  return (
    <View style={styles.card}>
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={50}
        onScroll={whileShown(({ nativeEvent }) => setShown(Math.round(nativeEvent.contentOffset.x / (width || 1))))}
      >
        {pages.map((page, index) => (
          // A last page that is not full keeps its places.
          <View key={page[0]?.type} style={[styles.page, { width }]} aria-hidden={index !== shown}>
            {page.map((item) => (
              <CustomPressable
                key={item.type}
                style={{ ...styles.item, width: width / Math.min(items.length, IN_A_ROW) }}
                onPress={() => onPress(item)}
              >
                <CustomImage source={item.icon} style={styles.icon} />
                <Title title={item.title} style={styles.title} />
              </CustomPressable>
            ))}
          </View>
        ))}
      </ScrollView>
      {pages.length > 1 && (
        // Single dots would be too small for a finger: together they lead to the next page.
        <CustomPressable
          style={styles.dots}
          aria-label={`第${next + 1}页`}
          onPress={() => scroller.current?.scrollTo({ x: next * width })}
        >
          {pages.map((page, index) => (
            <View key={page[0]?.type} style={[styles.dot, index === shown && styles.here]} />
          ))}
        </CustomPressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: 84,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
    overflow: 'hidden',
    // Rows pass below it.
    boxShadow: '0 4px 8px rgba(0, 0, 0, 0.08)',
  },
  page: { flexDirection: 'row' },
  item: { ...baseStyles.column_hc, gap: 3, minHeight: 84, paddingHorizontal: 4, paddingTop: 10 },
  icon: { width: 36, height: 36 },
  title: { fontSize: sizes.SubtitleFont, lineHeight: 18, textAlign: 'center' },
  dots: {
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'flex-end',
    gap: 4,
    position: 'absolute',
    bottom: 0,
    alignSelf: 'center',
    width: 40,
    height: 40,
    paddingBottom: 4,
  },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.LimitGRAY },
  here: { backgroundColor: colors.YELLOW },
});
