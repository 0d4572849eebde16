/*
 * Lays the course's name and teachers over a blurred, darkened picture that reaches up behind the
 * status bar. Whether `functions` is given decides between two layouts: a tall one whose function
 * buttons start on the picture, and a lower one without them. The caller chooses through optional
 * props which further buttons appear and what they do; only going back is handled here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  CustomFastImage,
  CustomPressable,
  Desc,
  IconButton,
  LightStatusBar,
  MainTitle,
  useScreenTitle,
} from '#/components';
import { getMainTeacherInfo } from '#/domain/courses';
import type { CourseFunction } from '#/domain/menuTiles';
import type { Course } from '#/domain/records';
import { pop } from '#/session/navigation';
import { FunctionBar } from './FunctionBar';

type CourseHeaderProps = {
  /**
   * May be partial: name, picture and teachers are each handed on even if they are undefined.
   */
  course: Partial<Course>;
  /** visitors have none */
  functions?: CourseFunction[];
  /**
   * Does nothing by default, so `functions` can be shown without it.
   */
  onFunction?: (item: CourseFunction) => void;
  /** buttons in the upper right corner */
  actions?: ReactNode;
  /** shown before the name */
  mark?: ReactNode;
  /**
   * Without it, the button for the history is left out.
   */
  onHistory?: () => void;
};

/** The header of a course's home: its cover, name and teachers, and the buttons of its functions. */
export function CourseHeader({
  course,
  functions,
  onFunction = () => {},
  actions,
  mark,
  onHistory,
}: CourseHeaderProps) {
  useScreenTitle(course.name);
  // Added to both heights and to the bar's margin, so the picture runs behind the status bar while
  // the buttons stay below it.
  const { top } = useSafeAreaInsets();
  // An empty `functions` list counts as given: the header has its full height at once and does not
  // jump when the list is filled later. With a top inset of 47 it is at least 257 high and its
  // cover 227; without `functions` both are 187.
  return (
    <View style={[styles.head, { minHeight: (functions ? HEIGHT : PLAIN_HEIGHT) + top }]}>
      <LightStatusBar />
      <View style={[styles.cover, { height: (functions ? COVER_HEIGHT : PLAIN_HEIGHT) + top }]}>
        {/* Larger than its frame, since the blur fades out at the edges. */}
        <CustomFastImage
          uri={course.cover_img}
          defaultSource={require('#/assets/img/course/cover.svg')}
          resizeMode="cover"
          blurRadius={25}
          style={styles.picture}
        />
        <View style={[StyleSheet.absoluteFill, styles.veil]} />
      </View>
      <View style={[styles.bar, { marginTop: top }]}>
        <IconButton icon="left" label="返回" color={colors.WHITE} style={styles.button} onPress={() => pop()} />
        <View style={baseStyles.row_vc}>{actions}</View>
      </View>
      <View style={styles.about}>
        <View style={styles.texts}>
          <View style={styles.naming}>
            {mark}
            <MainTitle role="heading" title={course.name} numberOfLines={2} style={styles.name} />
          </View>
          <Desc text={getMainTeacherInfo(course.teachers)} numberOfLines={2} style={styles.people} />
        </View>
        {onHistory && (
          <CustomPressable style={styles.history} onPress={onHistory}>
            <Desc text="查看记录" style={styles.white} />
            <AppIcon.right size={sizes.MiddleIcon} color={colors.WHITE} />
          </CustomPressable>
        )}
      </View>
      {functions && (
        <View style={styles.functions}>
          <FunctionBar items={functions} onPress={onFunction} />
        </View>
      )}
    </View>
  );
}

/** An icon button for this header. */
export const HeaderButton = (props: Pick<Parameters<typeof IconButton>[0], 'icon' | 'label' | 'onPress'>) => (
  <IconButton color={colors.WHITE} style={styles.button} {...props} />
);

/**
 * 30 more than the cover, so the header runs past the picture's lower edge. It is a minimum:
 * taller functions make the header grow.
 */
const HEIGHT = 210;
const COVER_HEIGHT = 180;
/**
 * Header and cover are equally high here, since no functions hang over the edge.
 */
const PLAIN_HEIGHT = 140;
/**
 * The functions start 126 below the inset, after the bar (40) and the row with the name (86),
 * which is 54 above the cover's lower edge.
 */
const styles = StyleSheet.create({
  head: { zIndex: 1 },
  cover: { position: 'absolute', top: 0, left: 0, right: 0, overflow: 'hidden', backgroundColor: colors.DEEPBLUE },
  picture: { position: 'absolute', top: -30, right: -30, bottom: -30, left: -30 },
  veil: { backgroundColor: 'rgba(0, 0, 0, 0.3)' },
  bar: { ...baseStyles.row_hsb_vc, height: 40 },
  button: { ...baseStyles.row_hc_vc, width: 44, height: 44 },
  about: { ...baseStyles.row_vc, gap: 12, height: 86, paddingHorizontal: sizes.WarpRowDistance },
  texts: { flex: 1 },
  naming: { ...baseStyles.row_vc, gap: 6 },
  name: { flexShrink: 1, minWidth: 0, fontSize: 18, lineHeight: 22, color: colors.WHITE },
  people: { lineHeight: 17, color: colors.WHITE },
  history: { ...baseStyles.row_vc, height: 44 },
  white: { color: colors.WHITE },
  functions: { marginHorizontal: sizes.WarpRowDistance },
});
