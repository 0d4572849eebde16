import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { Avatar } from '#/components/Avatar';
import { CustomImage } from '#/components/CustomImage';
import { CustomPressable } from '#/components/CustomPressable';
import { Popover } from '#/components/Popover';
import { Desc, MainTitle } from '#/components/Text';
import { mine_item_point } from '#/domain/points';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';

const openAccount = () => {
  const title = t('mine:handle_user_edit.title');
  push('userEdit', { title, point: mine_item_point('accountInformation', title) });
};

/** The signed-in user; a press opens the account. */
export function MineHeaderBar() {
  const { nickname, avatar, schools = [], fileCapacity } = useSelector((state: RootState) => state.auth.user);
  const { width } = useWindowDimensions();
  const schoolNames = schools
    .map(({ schoolInfo }) => schoolInfo?.schoolName)
    .filter(Boolean)
    .join('，');
  return (
    <CustomPressable style={[styles.bar, { height: width / 2 }]} onPress={openAccount}>
      <CustomImage
        source={require('#/assets/img/home_bg.svg')}
        resizeMode="cover"
        blurRadius={25}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.ring}>
        <Avatar avatar={avatar} style={styles.avatar} />
        <Desc text={fileCapacity?.caseName} style={styles.level} />
      </View>
      <View style={styles.name}>
        <MainTitle title={nickname || t('mine:render.mine_header_bar.text1')} numberOfLines={1} style={styles.white} />
        {schools.length > 0 && (
          <Popover text={schoolNames}>
            <Desc text={schoolNames} numberOfLines={1} style={styles.white} />
          </Popover>
        )}
      </View>
      <AppIcon.right size={24} color={colors.WHITE} />
    </CustomPressable>
  );
}

const styles = StyleSheet.create({
  bar: { ...baseStyles.row_vc, gap: 16, paddingHorizontal: 24, overflow: 'hidden', backgroundColor: colors.DEEPBLUE },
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
    color: colors.WHITE,
    backgroundColor: colors.YELLOW,
  },
  name: { flex: 1, alignItems: 'flex-start', gap: 4 },
  white: { color: colors.WHITE },
});
