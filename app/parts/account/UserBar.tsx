/*
 * Lays the picture, name and schools over a pressable that fills the bar. The layers above it let
 * touches through by `pointerEvents`, so a press nearly anywhere reaches `onPress`; only the
 * schools catch their own.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon, behindContent, CustomPressable, Desc, MainTitle, Popover } from '#/components';
import { t } from '#/i18n/t';
import type { RootState } from '#/state';

type UserBarProps = {
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
  /** the user's picture */
  children: ReactNode;
};

/** The signed-in user. A press opens the account; one on the schools shows all of their names. */
export function UserBar({ style, onPress, children }: UserBarProps) {
  const { nickname, schools = [] } = useSelector((state: RootState) => state.auth.user);
  // `||` also replaces an empty nickname; the result is the label of the pressable as well.
  const name = nickname || t('mine:render.mine_header_bar.text1');
  // Schools without a name are dropped before joining, so no stray separators appear; with none
  // left the string is empty and the popover is omitted.
  const schoolNames = schools
    .map(({ schoolInfo }) => schoolInfo?.schoolName)
    .filter(Boolean)
    .join('，');
  // The pressable must come first: later siblings are drawn over it, and `box-none` keeps the
  // empty space around the texts from taking touches.
  return (
    <View style={[styles.bar, style]}>
      <CustomPressable style={behindContent} onPress={onPress} aria-label={name} />
      <View pointerEvents="none">{children}</View>
      <View pointerEvents="box-none" style={styles.texts}>
        <View pointerEvents="none" style={styles.whole}>
          <MainTitle title={name} numberOfLines={1} style={styles.name} />
        </View>
        {schoolNames !== '' && (
          <Popover text={schoolNames} hitSlop={{ top: 3, bottom: 21 }}>
            <Desc text={schoolNames} numberOfLines={1} style={styles.schools} />
          </Popover>
        )}
      </View>
      <View pointerEvents="none">
        <AppIcon.right size={24} color={colors.WHITE} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { ...baseStyles.row_vc, gap: 14 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 3 },
  whole: { alignSelf: 'stretch' },
  name: { fontSize: 18, color: colors.WHITE },
  schools: { color: colors.WHITE, opacity: 0.85 },
});
