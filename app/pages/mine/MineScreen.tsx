import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import type { IconName } from '#/assets/icons';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  Button,
  FailedView,
  PageContainer,
  Row,
  Rows,
  useQuery,
  VirtualizedView,
} from '#/components';
import { mine_item_point, type TrackingPoint } from '#/domain/trackingPoints';
import { toast_loading } from '#/feedback/toast';
import { confirmRestart } from '#/feedback/uploads';
import { userLoginOut } from '#/flows/mine/account';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { MineHeaderBar } from './MineHeaderBar';

type Entry = {
  title: string;
  icon: IconName;
  route: 'userPortrait' | 'userReflect' | 'mineAbout';
  point?: TrackingPoint;
};
const portrait = t('mine:render.items.0.title');
const entries: Entry[] = [
  { title: portrait, icon: 'knowledge', route: 'userPortrait', point: mine_item_point('personalImage', portrait) },
  { title: t('mine:render.items.2.title'), icon: 'supervision', route: 'userReflect' },
  { title: t('mine:render.items.3.title'), icon: 'info', route: 'mineAbout' },
];

export default function MineScreen() {
  const isLoaded = useSelector(({ auth }: RootState) => Boolean(auth.user.id));
  const { failed, refresh, retry } = useQuery(() => dispatchAsync(AuthActions.getUserInfo()), {});
  const logout = () => confirmRestart(() => toast_loading(t('mine:handle_logout.toast'), 6, () => void userLoginOut()));
  return (
    <PageContainer>
      <VirtualizedView onRefresh={refresh}>
        {failed && !isLoaded ? <FailedView onRetry={retry} /> : <MineHeaderBar />}
        {entries.map(({ title, icon, route, point }) => {
          const Icon = AppIcon[icon];
          return (
            <Rows key={route} style={styles.card}>
              <Row
                picture={<Icon size={sizes.BigMoreIcon} color={colors.BLUE} />}
                title={title}
                onPress={() => push(route, { title, point })}
                style={styles.entry}
              />
            </Rows>
          );
        })}
      </VirtualizedView>
      <Button text={t('mine:render.btns.0.title')} type={BUTTON_TYPE.YELLOW} style={styles.logout} onPress={logout} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  card: { margin: sizes.WarpRowDistance, marginBottom: 0 },
  entry: { minHeight: 56 },
  logout: { margin: sizes.WarpRowDistance, height: 44 },
});
