/*
 * Draws the avatar with a small label over a backdrop and makes the whole bar the way to the
 * account page. Avatar and label come from the signed-in user in the store, so a change there
 * shows here without any props.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { Avatar, Desc, useAppSize } from '#/components';
import { mine_item_point } from '#/domain/trackingPoints';
import { t } from '#/i18n/t';
import { Backdrop } from '#/parts/account/Backdrop';
import { UserBar } from '#/parts/account/UserBar';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';

/**
 * The title is translated at the press, and the same text goes to the page and to the tracking
 * point.
 */
const openAccount = () => {
  const title = t('mine:handle_user_edit.title');
  push('userEdit', { title, point: mine_item_point('accountInformation', title) });
};

/** The signed-in user; a press opens the account. */
export function MineHeaderBar() {
  // fileCapacity can be missing, in which case the label gets no text.
  const { avatar, fileCapacity } = useSelector((state: RootState) => state.auth.user);
  // The bar is half as high as the app is wide, 195 at a width of 390.
  const { width } = useAppSize();
  return (
    <View style={styles.card}>
      <Backdrop />
      <UserBar style={[styles.user, { height: width / 2 }]} onPress={openAccount}>
        <View style={styles.ring}>
          <Avatar avatar={avatar} style={styles.avatar} />
          <Desc text={fileCapacity?.caseName} numberOfLines={1} style={styles.level} />
        </View>
      </UserBar>
    </View>
  );
}

/**
 * The label is positioned absolutely, so it takes no room: the ring measures 60 + 2 × (3 + 1) = 68
 * and its radius of 40 makes it a circle.
 */
const styles = StyleSheet.create({
  card: { overflow: 'hidden', backgroundColor: colors.DEEPBLUE },
  user: { paddingHorizontal: 24 },
  ring: { alignItems: 'center', padding: 3, borderRadius: 40, borderWidth: 1, borderColor: colors.WHITE },
  avatar: { width: 60, height: 60, borderRadius: 30 },
  level: {
    position: 'absolute',
    bottom: -8,
    paddingHorizontal: 6,
    borderRadius: 8,
    overflow: 'hidden',
    fontSize: 10,
    lineHeight: 16,
    color: colors.LIGHTBLACK,
    backgroundColor: colors.YELLOW,
  },
});
