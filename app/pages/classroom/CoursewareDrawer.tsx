/*
 * Draws the side menu that the student and teacher pages share: an optional heading, the list of
 * courseware and a bar of buttons. It keeps no state; the page decides whether it is open, which
 * rows it shows and which one is playing. A press on a row hands that row back to the page, which
 * chooses what happens. `DrawerButton` is the usual content of the bar, with a stacked form for
 * pages with many actions.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, DrawerModal, PagedList, type Pager, useAppSize } from '#/components';
import { getFileIconByType } from '#/domain/files';
import { NodeType } from '#/domain/tree';

const WIDTH = 330;
/** Width of the class that stays visible beside the drawer, for closing it with a touch. */
const VISIBLE_CLASS_WIDTH = 48;

/** A resource, or courseware that was played before. */
type DrawerRow = {
  /** the resource */
  id: string;
  type?: number;
  name?: string;
  mimetype?: string;
  /**
   * Only its truthiness matters: 0, false and a missing value all leave the check mark grey.
   */
  finish_teaching?: number | boolean;
};

/**
 * Generic over the row, so that `onPress` gives the page its own row type back. The student page
 * relies on this to read the `played` record that it added.
 */
type CoursewareDrawerProps<Row> = {
  open: boolean;
  onClose: () => void;
  /** above the list */
  heading?: ReactNode;
  /**
   * The ids serve as list keys and are compared with `playing`, so they must be unique; rows with
   * the same id would both be marked.
   */
  rows: Row[];
  /** the folder that contains the rows */
  folder?: string;
  /** id of the resource that is playing */
  playing?: string;
  onPress: (row: Row) => void;
  /**
   * Partial, so a page can pass the loading state it has even if that offers no refresh, for
   * example.
   */
  pager: Partial<Pager>;
  /** other actions of the class, as `DrawerButton`s */
  children: ReactNode;
};

/** The menu of a live class, which lists the courseware. */
export function CoursewareDrawer<Row extends DrawerRow>({
  open,
  onClose,
  heading,
  rows,
  folder,
  playing,
  onPress,
  pager,
  children,
}: CoursewareDrawerProps<Row>) {
  const { width } = useAppSize();
  const { bottom } = useSafeAreaInsets();
  // The panel is 330 wide where there is room, but leaves 48 of the class free: a width of 360
  // gives 312, and from 378 on it is the full 330. The bottom padding keeps the buttons clear of
  // the system's area at the edge of the screen.
  return (
    <DrawerModal open={open} onOpenChange={onClose} label="课堂菜单">
      <View style={[styles.panel, { width: Math.min(WIDTH, width - VISIBLE_CLASS_WIDTH), paddingBottom: bottom }]}>
        {heading}
        <PagedList
          pager={pager}
          placeholder="暂无资源数据"
          data={rows}
          filterKey={folder}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <CoursewareRow {...item} isPlaying={item.id === playing} onPress={() => onPress(item)} />
          )}
          contentContainerStyle={styles.rows}
        />
        <View style={styles.bar}>{children}</View>
      </View>
    </DrawerModal>
  );
}

type CoursewareRowProps = DrawerRow & { isPlaying: boolean; onPress: () => void };

/**
 * The defaults let a row without type or name still get an icon and an empty label.
 */
function CoursewareRow({ type = 0, name = '', mimetype, finish_teaching, isPlaying, onPress }: CoursewareRowProps) {
  const { icon, color } = getFileIconByType(type, name, mimetype);
  const Icon = AppIcon[icon];
  // The row that is playing has a dark background, so its check mark takes a different green.
  const doneColor = isPlaying ? colors.MIDDLEGREEN : colors.GREEN;
  // `aria-selected` tells screen readers which row is playing, which is otherwise visible only by
  // colour and icon. The file icon sits in a box of fixed width, so names line up although folder
  // icons have a size of their own.
  return (
    <CustomPressable style={[styles.row, isPlaying && styles.playing]} aria-selected={isPlaying} onPress={onPress}>
      <AppIcon.complete size={sizes.BigIcon} color={finish_teaching ? doneColor : colors.LimitGRAY} />
      <View style={[styles.lined, isPlaying && styles.playing]}>
        <View style={styles.icon}>
          <Icon size={type === NodeType.folder ? 18 : sizes.BigIcon} color={color} />
        </View>
        <Text numberOfLines={1} style={[styles.name, isPlaying && styles.playingName]}>
          {name}
        </Text>
        {isPlaying && <AppIcon.having_class size={sizes.BigIcon} color={colors.YELLOW} />}
      </View>
    </CustomPressable>
  );
}

type DrawerButtonProps = {
  icon: IconName;
  text: string;
  color?: string;
  /** shows the text below the icon, where there are many buttons */
  isStacked?: boolean;
  onPress: () => void;
};

/**
 * One colour serves both icon and text. In the stacked form the buttons share the width of the bar
 * evenly; otherwise each is as wide as its content.
 */
export function DrawerButton({ icon, text, color = colors.LIGHTBLACK, isStacked = false, onPress }: DrawerButtonProps) {
  const Icon = AppIcon[icon];
  return (
    <CustomPressable style={isStacked ? styles.stacked : styles.button} onPress={onPress}>
      <Icon size={isStacked ? sizes.BigMoreIcon : sizes.BigIcon} color={color} />
      <Text style={[isStacked ? styles.smallText : styles.text, { color }]}>{text}</Text>
    </CustomPressable>
  );
}

/**
 * `playing` is applied to the row and to its inner part, where it also gives the border the
 * background colour, so the dividing line vanishes. `bar` has a minimum height and wraps, so
 * buttons that do not fit move to another line.
 */
const styles = StyleSheet.create({
  panel: { flex: 1 },
  rows: { flexGrow: 1 },
  row: { ...baseStyles.row_vc, height: 56, gap: 12, paddingLeft: 12 },
  lined: {
    ...baseStyles.row_vc,
    flex: 1,
    height: '100%',
    gap: 12,
    paddingRight: 12,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  icon: { ...baseStyles.row_hc_vc, width: sizes.BigIcon },
  playing: { backgroundColor: colors.DARK, borderColor: colors.DARK },
  name: { flex: 1, fontSize: sizes.MainTitleFont, color: colors.LIGHTBLACK },
  playingName: { fontWeight: 'bold', color: colors.YELLOW },
  bar: {
    ...baseStyles.row_hsb_vc,
    flexWrap: 'wrap',
    alignContent: 'center',
    minHeight: 64,
    paddingHorizontal: 4,
    borderTopWidth: 1,
    borderColor: colors.GRAY,
  },
  button: { ...baseStyles.row_vc, gap: 6, height: sizes.Touch, paddingHorizontal: 8 },
  text: { fontSize: sizes.TitleFont },
  stacked: { ...baseStyles.column_hc_vc, flex: 1, gap: 4, minHeight: 56 },
  smallText: { fontSize: 12, textAlign: 'center' },
});
