/*
 * Lets the user pick one of the spaces held in the store under `auth.user` and hands the choice to
 * `chooseSpace`. Opened with `isLogin`, it first requests the user info, and `stage` goes from
 * loading to shown or failed; opened otherwise, it shows the stored list at once. The cards are
 * drawn from the store, while the answer to the request decides just the stage and whether there
 * is anything to choose. A press on a card and an answer without spaces both end in
 * `onSelectSpaces`, which leaves the page by a reset to `root` or by closing the screen.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  CustomFlatList,
  CustomPressable,
  Desc,
  EmptyView,
  FailedView,
  Header,
  LoadingView,
  MainTitle,
  PageContainer,
  Title,
  useOnStale,
} from '#/components';
import type { Space } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { onBackKey } from '#/platform/backKey';
import { currentScreen, resetTo } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { chooseSpace, TEACHING_SPACE } from '#/session/space';
import type { RootState } from '#/state';

/**
 * Typed by `Space['type']`, so a type added there fails to compile until it gets an icon here.
 */
const SPACE_ICONS: Record<Space['type'], IconName> = {
  teaching: 'space_teaching',
  supervision: 'space_supervision',
  review: 'space_review',
  manager: 'space_manager',
};

/** A user with several roles chooses one: after the sign-in, or later from the home tab. */
export default function IdentitySelect({ route }: NativeStackScreenProps<Routes, 'identitySelect'>) {
  const isLogin = route.params?.isLogin ?? false;
  // The defaults cover a user record without these fields: the texts stay blank and the list
  // counts as empty.
  const { nickname = '', realname = '', manageSpaces = [] } = useSelector((state: RootState) => state.auth.user);
  const [stage, setStage] = useState<'loading' | 'failed' | 'shown'>(isLogin ? 'loading' : 'shown');
  // Just the type is compared with a card's, so two spaces of the same type would both be marked
  // as chosen.
  const chosen = useSelector((state: RootState) => state.home.selectSpace.type);

  // The default for `screen` is evaluated at the time of the call. That suits a press; a caller
  // that has waited for something passes the screen it took beforehand.
  const onSelectSpaces = (space: Space, screen = currentScreen()) => {
    // Manager spaces appear in the list but can't be entered here: the user gets a toast with the
    // space's title, nothing is chosen and the page stays open.
    if (space.type === 'manager') {
      return toast_info(t('auth:identity_select.onSelectSpaces.toast', { name: space.title }));
    }
    // Not awaited, so leaving the page doesn't wait for the choice to be completed.
    void chooseSpace(space);
    if (isLogin) resetTo('root');
    else screen.close();
  };
  const onRefresh = async () => {
    // Taken before the request, because another screen may be current once the answer arrives, and
    // `close` has to hit this one.
    const screen = currentScreen();
    const answer = await dispatchAsync(AuthActions.getUserInfo());
    setStage(answer?.success ? 'shown' : 'failed');
    // An empty array means there is nothing to choose, so the teaching space is taken without a
    // press. An answer without the field gives `undefined === 0`, which is false, and the page
    // stays open with its empty view.
    if (answer?.success && answer.data.manageSpaces?.length === 0) onSelectSpaces(TEACHING_SPACE, screen);
  };
  // An effect event sees the values of the latest render without being a dependency, so the effect
  // below runs again just when `isLogin` changes, not on each render.
  const load = useEffectEvent(() => void onRefresh());
  useEffect(() => {
    if (isLogin) load();
  }, [isLogin]);
  // Repeats a load that failed; in the other stages the callback does nothing.
  useOnStale(() => {
    if (stage === 'failed') void onRefresh();
  });
  // After a sign-in there is nothing to go back to.
  useEffect(() => (isLogin ? onBackKey(() => true) : undefined), [isLogin]);

  // A refresh doesn't set `stage` back to loading, so the list stays visible meanwhile. The failed
  // view sits inside the empty component: if a refresh fails while spaces are held, the cards
  // remain and no error view replaces them.
  return (
    <PageContainer>
      <Header title={t('auth:identity_select.render.title')} showBackAction={!isLogin} />
      <LoadingView showLoading={stage === 'loading'}>
        <Desc text={t('auth:identity_select.renderContent.text1', { nickname, realname })} style={styles.intro} />
        <CustomFlatList
          data={manageSpaces}
          keyExtractor={(_, index) => String(index)}
          renderItem={({ item }) => (
            <SpaceCard space={item} chosen={item.type === chosen} onPress={() => onSelectSpaces(item)} />
          )}
          contentContainerStyle={styles.list}
          ListEmptyComponent={
            stage === 'failed' ? (
              <FailedView onRetry={() => void onRefresh()} />
            ) : (
              <EmptyView title={t('auth:identity_select.renderContent.text2')} style={styles.empty} />
            )
          }
          onRefresh={() => void onRefresh()}
        />
      </LoadingView>
    </PageContainer>
  );
}

function SpaceCard({ space, chosen, onPress }: { space: Space; chosen: boolean; onPress: () => void }) {
  // The fallback matters at run time, when the data may hold a type that the record doesn't know;
  // without it there would be no icon component to render.
  const Icon = AppIcon[SPACE_ICONS[space.type] ?? 'space_teaching'];
  const color = chosen ? colors.BLUE : colors.BLACK;
  return (
    <CustomPressable
      style={[styles.card, { borderColor: chosen ? colors.BLUE : colors.GRAY }]}
      onPress={onPress}
      aria-selected={chosen}
    >
      <View style={styles.role}>
        <View style={styles.circle}>
          <Icon size={sizes.BigIcon} color={colors.BLUE} />
        </View>
        <View>
          <MainTitle title={space.role} />
          <Desc text={space.roleSpace?.trim()} />
        </View>
      </View>
      <View style={styles.space}>
        <AppIcon.space_arrow_right size={32} color={color} />
        <Title title={space.title} style={[styles.spaceTitle, { color }]} />
      </View>
      <View style={styles.school}>
        {space.schoolName?.trim() && (
          <>
            <AppIcon.space_school size={24} color={colors.PLACEHOLDER} />
            <Desc text={space.schoolName} />
          </>
        )}
      </View>
    </CustomPressable>
  );
}

/**
 * `school` has a fixed height, so the bottom strip keeps its size on a card whose space has no
 * school name.
 */
const styles = StyleSheet.create({
  intro: { padding: sizes.WarpRowDistance },
  list: { paddingHorizontal: sizes.WarpRowDistance, paddingBottom: 24, gap: sizes.WarpRowDistance },
  empty: { height: 400 },
  card: { borderWidth: 1, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  role: { ...baseStyles.row_vc, gap: 12, padding: sizes.WarpInRowDistance },
  circle: { ...baseStyles.row_hc_vc, width: 40, height: 40, borderRadius: 20, backgroundColor: colors.LIGHT4BLUE },
  space: { ...baseStyles.row_hc_vc, gap: 8, paddingVertical: 16 },
  spaceTitle: { fontSize: 20, lineHeight: 28 },
  school: { ...baseStyles.row_hc_vc, gap: 6, height: 50, backgroundColor: colors.MIDDLEGRAY },
});
