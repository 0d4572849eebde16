import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { goBack } from '#/session/navigation';
import { CustomPopover } from '../dialogs/Popover';
import { Locked } from '../forms/Locked';
import { useScreenTitle } from '../hooks/useScreenTitle';
import { useAppSize } from './AppColumn';
import { IconButton } from './IconButton';
import { LightStatusBar } from './LightStatusBar';

export const HEADER_TYPE = {
  DEFAULT: { color: colors.NavTitle, backgroundColor: colors.BG },
  /** the live class */
  CLASS: { color: colors.WHITE, backgroundColor: colors.DARK },
  SCAN: { color: colors.WHITE, backgroundColor: 'rgba(235, 246, 255, 0.5)' },
};

type HeaderProps = {
  title?: string;
  /** what a tap on the title shows; the whole title by default */
  remindTitle?: string;
  titleIcon?: ReactNode;
  LeftAction?: ReactNode;
  showBackAction?: boolean;
  onBackPress?: () => void;
  type?: { color: string; backgroundColor: string };
  style?: StyleProp<ViewStyle>;
  /** the page's buttons, at the right */
  children?: ReactNode;
};

export function Header({
  title = '',
  remindTitle,
  titleIcon,
  LeftAction,
  showBackAction = true,
  onBackPress = goBack,
  type = HEADER_TYPE.DEFAULT,
  style,
  children,
}: HeaderProps) {
  useScreenTitle(title);
  // Sides of equal width keep the title centred; a long title takes all the space that the buttons leave.
  const isLong = estimateWidth(title) > useAppSize().width - 2 * (SIDE.width + sizes.WarpRowDistance + GAP);
  return (
    <View style={[styles.bar, { backgroundColor: type.backgroundColor }, style]} role="banner">
      {type.color === colors.WHITE && <LightStatusBar />}
      <View style={[SIDE, isLong && styles.narrow]}>
        {!LeftAction && showBackAction && (
          // Going back works even while a form is locked.
          <Locked value={false}>
            <IconButton
              icon="left"
              label="返回"
              size={sizes.MiddleIcon}
              color={type.color}
              // Must not reach below the header, over the first tab or row.
              hitSlop={{ top: 14, bottom: 14, left: 20, right: 20 }}
              onPress={() => onBackPress()}
            />
          </Locked>
        )}
        {LeftAction}
      </View>
      <View style={styles.middle}>
        {titleIcon}
        {title.trim() !== '' && (
          <View style={[styles.heading, titleIcon != null && styles.afterIcon]}>
            <CustomPopover
              text={remindTitle || title}
              role="heading"
              // Only truncated titles need keyboard focus.
              tabIndex={isLong ? 0 : -1}
              hitSlop={{ top: 13, bottom: 13, left: 8, right: 8 }}
            >
              <Text numberOfLines={1} style={[styles.title, { color: type.color }]}>
                {title}
              </Text>
            </CustomPopover>
          </View>
        )}
      </View>
      <View style={[SIDE, styles.right, isLong && styles.narrow]}>{children}</View>
    </View>
  );
}

/** Estimates the title's width: Chinese characters are as wide as they are high. */
const estimateWidth = (title: string) =>
  [...title].reduce((width, character) => width + sizes.MainTitleFont * (character > 'ÿ' ? 1 : 0.6), 0);

const GAP = 4;
const SIDE = { ...baseStyles.row_vc, width: 95 };
const styles = StyleSheet.create({
  bar: { ...baseStyles.row_vc, height: 44, paddingHorizontal: sizes.WarpRowDistance, zIndex: 1 },
  narrow: { width: 'auto', minWidth: 28 },
  right: { justifyContent: 'flex-end', gap: 16 },
  middle: { ...baseStyles.row_hc_vc, flex: 1, paddingHorizontal: GAP },
  heading: { flexShrink: 1 },
  title: { fontSize: sizes.MainTitleFont, textAlign: 'center' },
  afterIcon: { marginLeft: 4 },
});
