/*
 * Draws the toast record it is given as a dark box on the `toast` layer, without dimming what lies
 * behind. It keeps no state of its own: visibility, icon and text all come from `remindSetting`,
 * and closing goes through `toast_cancel`, which the layer doesn't get while the icon is
 * `loading`.
 */
import { useEffect } from 'react';
import { AccessibilityInfo, ActivityIndicator, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { ToastRecord } from '#/domain/dialog';
import { toast_cancel } from '#/feedback/toast';
import { balancedLines, balancedLinesStyle } from '../basics/balancedLines';
import { MainTitle } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';
import { Layer } from './Layer';

/** Shows the store's toast. A loading toast stays until its work ends. */
export function RemindToastModal({ remindSetting = {} }: { remindSetting?: Partial<ToastRecord> }) {
  const { visible = false, icon = '', content = '' } = remindSetting;
  // `loading` is no entry of `AppIcon` here but stands for the spinner; an empty name leaves the
  // text alone in the box.
  const Icon = icon && icon !== 'loading' ? AppIcon[icon] : undefined;
  // Browsers announce an alert by themselves, phones don't.
  useEffect(() => {
    // Depends on the text as well, so a second message that replaces the first while the toast is
    // visible is announced, too.
    if (visible && content) AccessibilityInfo.announceForAccessibility(content);
  }, [visible, content]);
  return (
    <Layer open={visible} level="toast" dim={false} onClose={icon === 'loading' ? undefined : toast_cancel}>
      <View style={styles.box} role="alert" pointerEvents="none">
        {icon === 'loading' && <ActivityIndicator size="large" color={colors.WHITE} />}
        {Icon && <Icon size={30} color={colors.WHITE} />}
        <MainTitle title={content} style={[styles.text, balancedLinesStyle]} {...balancedLines} />
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  box: {
    ...baseStyles.column_hc_vc,
    maxWidth: 280,
    minWidth: 100,
    padding: 16,
    gap: 6,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.BLACK,
  },
  text: {
    // Breaks words that are longer than the box.
    maxWidth: '100%',
    color: colors.WHITE,
    fontSize: sizes.TitleFont,
    lineHeight: 20,
    fontWeight: '400',
    textAlign: 'center',
  },
});
