/*
 * Shows a course's functions as a horizontally paged row of buttons, with dots below once there is
 * more than one page. The scroll position drives everything: scrolling sets the current page,
 * which decides the highlighted dot, the page exposed to screen readers and the target of the
 * dots. Pressing the dots only scrolls, and the state follows from the scroll events.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, CustomPressable, ignoreWhenHidden, Title, useAppSize } from '#/components';
import type { CourseFunction } from '#/domain/menuTiles';

/**
 * Also caps the divisor for button widths: at a width of 360, three items get 120 each, while six
 * get 90 each.
 */
const PER_PAGE = 4;

/**
 * Each `type` has to be unique within `items`, since it is the key of its button, and the first
 * one on a page is the key of that page and its dot.
 */
type FunctionBarProps = { items: CourseFunction[]; onPress: (item: CourseFunction) => void };

/** The functions of a course, four to a page. */
export function FunctionBar({ items, onPress }: FunctionBarProps) {
  // The header leaves a margin on both sides.
  const width = useAppSize().width - 2 * sizes.WarpRowDistance;
  // Zero-based, and rounded from the scroll offset, so it changes halfway through a swipe: at a
  // width of 360, an offset of 200 gives page 1.
  const [currentPage, setCurrentPage] = useState(0);
  const scroller = useRef<ScrollView>(null);
  // Ten items give pages of 4, 4 and 2; no items give no pages.
  const pages = Array.from({ length: Math.ceil(items.length / PER_PAGE) }, (_, page) =>
    items.slice(page * PER_PAGE, (page + 1) * PER_PAGE),
  );
  // Wraps around: the last of three pages (2) leads back to 0. Without pages this is NaN, but it
  // is used only when there are at least two.
  const nextPage = (currentPage + 1) % pages.length;
  return (
    <View style={styles.card}>
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={50}
        onScroll={ignoreWhenHidden(({ nativeEvent }) =>
          setCurrentPage(Math.round(nativeEvent.contentOffset.x / (width || 1))),
        )}
      >
        {pages.map((page, index) => (
          // Buttons on an incomplete last page keep their width.
          <View key={page[0]?.type} style={[styles.page, { width }]} aria-hidden={index !== currentPage}>
            {page.map((item) => (
              <CustomPressable
                key={item.type}
                style={{ ...styles.item, width: width / Math.min(items.length, PER_PAGE) }}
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
        // Single dots would be too small to touch: together they open the next page.
        <CustomPressable
          style={styles.dots}
          aria-label={`第${nextPage + 1}页`}
          onPress={() => scroller.current?.scrollTo({ x: nextPage * width })}
        >
          {pages.map((page, index) => (
            <View key={page[0]?.type} style={[styles.dot, index === currentPage && styles.here]} />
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
    // The resources scroll below it.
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
