import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { CustomImage } from '#/components';

/** A raised hand in the middle of the page, with a text below it. */
export const HandPicture = ({ children }: { children?: ReactNode }) => (
  <View style={styles.middle}>
    <CustomImage source={require('#/assets/img/classroom/raise_hand.svg')} style={styles.hand} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  middle: { ...baseStyles.column_hc_vc, flex: 1, gap: 24 },
  hand: { width: 160, height: 176 },
});
