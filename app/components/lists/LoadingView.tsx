/*
 * Fills the place of its children with a centred spinner and an optional line of text until
 * `showLoading` turns false; then the children render without a wrapper.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { Desc } from '../basics/Text';

type LoadingViewProps = {
  showLoading?: boolean;
  /** shown below the spinner */
  text?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Shown in place of a page's content while that loads. */
export function LoadingView({ showLoading = true, text, style, children }: LoadingViewProps) {
  // `style` belongs to the spinner's box alone, so it has no effect on the children returned here.
  if (!showLoading) return children;
  return (
    <View style={[styles.box, style]} role="progressbar" aria-label="加载中">
      <ActivityIndicator size="large" color={colors.BLUE} />
      {text && <Desc text={text} />}
    </View>
  );
}

const styles = StyleSheet.create({ box: { ...baseStyles.column_hc_vc, flex: 1, gap: 8 } });
