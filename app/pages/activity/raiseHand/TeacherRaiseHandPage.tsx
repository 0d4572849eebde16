import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  ClassButton,
  CustomTabs,
  FailedView,
  getCourseAvatarUrl,
  HEADER_TYPE,
  Header,
  IconButton,
  LoadingView,
  PageContainer,
  SearchBar,
  TABS_TYPE,
  useBack,
  useQuery,
  useSubmit,
} from '#/components';
import { EventCode, type RaisedHand } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_info, toast_success, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { GradeCard, RatingNote } from '#/parts/classroom/GradeCard';
import { currentScreen, pop } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { giveStars } from '../stars';
import { HandList } from './HandList';
import { HandPicture } from './HandPicture';
import { RoundBar } from './RoundBar';
import { isOpen, NO_ROUND, useRound } from './useRound';

const RAISED_HAND = 4;
const RAISING_ALLOWED = 2;
const BARRED = 1;

function clearHands() {
  dispatch(HomeActions.setRaiseHandUsers({ method: 'get', data: [] }));
  dispatch(HomeActions.setSelectedHandUsers({ method: 'get', data: [] }));
}

/** The teacher lets students raise their hands, picks one of them and rates the answer. */
export default function TeacherRaiseHandPage({ route }: NativeStackScreenProps<Routes, 'courseRaiseHand'>) {
  const { group_id, id: course_id } = route.params.item;
  const place = { group_id, course_id };
  const { round, setRound, failed, retry } = useRound(place, true);
  const raised = useSelector(({ home }: RootState) => home.raiseHandUsers);
  const picked = useSelector(({ home }: RootState) => home.selectedHandUsers);
  const [tab, setTab] = useState(0);
  /** undefined while the search bar is hidden */
  const [search, setSearch] = useState<string>();
  const [ratedId, setRatedId] = useState<string>();
  const { busy, submit } = useSubmit();

  const raise_hand_id = round?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each round has its own hands
  useEffect(clearHands, [raise_hand_id]);
  const hands = useQuery(
    (fields) => dispatchAsync(HomeActions.getRaiseHandList(fields)),
    raise_hand_id ? { group_id, raise_hand_id } : undefined,
    // Another teacher may pick and rate, too.
    { group_id, staleOn: [EventCode.handPicked, EventCode.personRated, EventCode.ratingChanged] },
  );

  const start = async () => {
    const answer = await HomeApi.openRaiseHand(place);
    if (!answer?.success) return;
    toast_success('开启举手成功');
    if (answer.data) setRound({ ...NO_ROUND, id: answer.data.id, isOpen: isOpen(answer.data) });
    else retry();
  };
  const stop = async () => {
    if (!raise_hand_id) return;
    const answer = await HomeApi.closeRaiseHand({ ...place, raise_hand_id });
    // Another teacher may have stopped it, and the event was missed.
    if (!answer?.success) return retry();
    toast_success('结束举手成功');
    setRound(NO_ROUND);
  };
  const leave = () => {
    if (!raise_hand_id) return pop();
    const screen = currentScreen();
    const stopAndLeave = () => {
      void stop();
      screen.close();
    };
    showAlertDialog('提示', '确定结束举手吗?', [cancelButton(), confirmButton('确定', stopAndLeave)]);
  };
  const allow = async (isAllowed: boolean) => {
    if (!raise_hand_id) return;
    const is_open = isAllowed ? RAISING_ALLOWED : BARRED;
    const answer = await HomeApi.raiseHandChange({ ...place, raise_hand_id, is_open });
    if (!answer?.success) return;
    toast_success('设置成功');
    setRound({ ...round, isOpen: isOpen({ is_open, ...answer.data }) });
  };

  const pick = async (hand: RaisedHand) => {
    if (!raise_hand_id) return;
    const { student_raise_hand_id, user_id } = hand;
    const answer = await HomeApi.selectRaiseHand({ ...place, raise_hand_id, student_raise_hand_id });
    if (!answer?.success) return;
    dispatch(HomeActions.setRaiseHandUsers({ method: 'delete', id: user_id }));
    dispatch(HomeActions.setSelectedHandUsers({ method: 'add', data: { ...hand, ...answer.data } }));
    setRatedId(student_raise_hand_id);
  };
  const pickAny = async () => {
    const random = raised[Math.floor(Math.random() * raised.length)];
    if (random) await pick(random);
    else toast_info('没有可选择的对象');
  };
  const rate = async (star: number, hand: RaisedHand) => {
    const { student_raise_hand_id: id, user_id: student_id, nickname: student_name = '' } = hand;
    const stars = { student_id, student_name, star, activity_id: id, type: RAISED_HAND } as const;
    const answer = await giveStars(id, student_id, () => HomeApi.courseEvaluate({ ...place, ...stars }));
    if (!answer?.success) return false;
    dispatch(
      HomeActions.setSelectedHandUsers({ method: 'put', id, data: { ...hand, star: answer.data?.star ?? star } }),
    );
    return true;
  };

  const rated = picked.find(({ student_raise_hand_id }) => student_raise_hand_id === ratedId);
  const closeCard = () => setRatedId(undefined);
  useBack(rated ? closeCard : leave, raise_hand_id !== undefined);
  const content = () => {
    if (!round) return failed ? <FailedView color={colors.WHITE} onRetry={retry} /> : <LoadingView />;
    if (!raise_hand_id)
      return (
        <>
          <HandPicture />
          <ClassButton text="开始举手" busy={busy} onPress={() => submit(start)} />
        </>
      );
    if (rated)
      return (
        <>
          <ScrollView contentContainerStyle={styles.rated}>
            <GradeCard
              picture={{ uri: getCourseAvatarUrl(rated.user_id) }}
              name={rated.nickname}
              stars={rated.star ?? null}
              pickStar={(star) => rate(star, rated)}
            />
          </ScrollView>
          <ClassButton text="返回" ghost style={styles.back} onPress={closeCard} />
          <View style={styles.note}>
            <RatingNote star={rated.star} />
          </View>
        </>
      );
    return (
      <>
        <CustomTabs
          source={[`正在举手（${raised.length}人）`, `已选中（${picked.length}人）`]}
          type={TABS_TYPE.DARK}
          showLine={false}
          selected={tab}
          onSelect={setTab}
        >
          <View style={styles.list}>
            {search !== undefined && (
              <SearchBar placeholder="搜索学生姓名" defaultValue={search} style={styles.search} onChange={setSearch} />
            )}
            <HandList
              rows={raised.filter(({ nickname = '' }) => nickname.includes(search ?? ''))}
              filterKey={search}
              pager={hands}
              onPress={(hand) => submit(() => withSpinner(() => pick(hand)))}
            />
          </View>
          <HandList
            rows={picked}
            pager={hands}
            onPress={({ student_raise_hand_id }) => setRatedId(student_raise_hand_id)}
            pickStar={rate}
          />
        </CustomTabs>
        <RoundBar
          isOpen={round.isOpen}
          onAllow={(isAllowed) => submit(() => withSpinner(() => allow(isAllowed)))}
          onPickAny={() => submit(() => withSpinner(pickAny))}
          onStop={() => submit(() => withSpinner(stop))}
        />
      </>
    );
  };

  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title="举手" onBackPress={leave}>
        {raise_hand_id && !rated && tab === 0 && (
          <IconButton
            icon="search"
            label="搜索"
            size={sizes.BigMoreIcon}
            color={colors.WHITE}
            onPress={() => setSearch(search === undefined ? '' : undefined)}
          />
        )}
      </Header>
      {content()}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.DARK },
  rated: { ...baseStyles.column_vc, flexGrow: 1, padding: sizes.WarpRowDistance },
  back: { marginBottom: 16 },
  note: { marginHorizontal: sizes.WarpRowDistance, marginBottom: 24 },
  list: { flex: 1 },
  search: { minHeight: sizes.Touch, marginTop: 12, marginHorizontal: sizes.WarpRowDistance },
});
