/*
 * Runs a round of hand raising for the teacher: start it, pick a student by name or at random,
 * rate the answer and stop. `useHands` owns the round, the two lists and the requests; the page
 * keeps just the tab, the search text and the id of the hand on the card. Picking resolves to an
 * id that goes into `ratedId`, and the card opens when `picked` contains that id. Before a round
 * starts the page shows a start button, and during one the tabs with the bar below.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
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
  useSubmit,
} from '#/components';
import type { RaisedHand } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { GradeCard, RatingNote } from '#/parts/classroom/GradeCard';
import { currentScreen, pop } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { CardOverList } from '../CardOverList';
import { HandList } from './HandList';
import { HandPicture } from './HandPicture';
import { RoundBar } from './RoundBar';
import { useHands } from './useHands';

/**
 * `pickStar` takes just the star; the page binds the hand to it when it builds the card.
 */
type RatedHandProps = { hand: RaisedHand; pickStar: (star: number) => Promise<boolean>; onBack: () => void };

const RatedHand = ({ hand: { user_id, nickname, star }, pickStar, onBack }: RatedHandProps) => (
  <>
    <ScrollView contentContainerStyle={styles.rated}>
      <GradeCard
        picture={{ uri: getCourseAvatarUrl(user_id) }}
        name={nickname}
        stars={star ?? null}
        pickStar={pickStar}
      />
    </ScrollView>
    <ClassButton text="返回" ghost style={styles.back} onPress={onBack} />
    <View style={styles.note}>
      <RatingNote star={star} />
    </View>
  </>
);

/** The teacher lets students raise their hands, picks one of them and rates the answer. */
export default function TeacherRaiseHandPage({ route }: NativeStackScreenProps<Routes, 'courseRaiseHand'>) {
  // The rest of the result is kept as `hands`, whose functions send the requests: start, stop,
  // allow, pick, pickAny and rate.
  const { round, failed, retry, raised, picked, pager, ...hands } = useHands(route.params.item);
  // Tab 0 holds the raised hands and tab 1 the picked ones; the search button shows on tab 0 only.
  const [tab, setTab] = useState(0);
  /** undefined while the search bar is hidden */
  const [search, setSearch] = useState<string>();
  // An id rather than the hand itself, so that the card follows the list: after a rating it shows
  // the new stars, not a stale copy.
  const [ratedId, setRatedId] = useState<string>();
  const { busy, submit } = useSubmit();
  // For work within a running round. Starting one goes through plain `submit`, since the start
  // button shows `busy` itself.
  const submitWithSpinner = (work: () => Promise<unknown>) => submit(() => withSpinner(work));

  // A loaded round without an id has not been started, which is different from `round` being
  // undefined while it loads.
  const isRunning = round?.id !== undefined;
  const start = () => {
    // The page stays mounted between rounds, so the tab of the last round would otherwise still be
    // selected.
    setTab(0);
    submit(hands.start);
  };
  const leave = () => {
    // With no round there is nothing to stop, so the page closes without asking.
    if (!isRunning) return pop();
    // Taken before the dialog opens, so that confirming closes the screen that asked and not
    // whichever is current by then.
    const screen = currentScreen();
    const stopAndLeave = () => {
      // Not awaited: the page closes at once, whatever the server answers.
      void hands.stop();
      screen.close();
    };
    showAlertDialog('提示', '确定结束举手吗?', [cancelButton(), confirmButton('确定', stopAndLeave)]);
  };
  // Undefined when no card is open, and also when the id is not in `picked`; in both cases the
  // lists show.
  const rated = picked.find(({ student_raise_hand_id }) => student_raise_hand_id === ratedId);
  const closeCard = () => setRatedId(undefined);
  // Going back closes an open card first and asks about ending the round only when there is none.
  useBack(rated ? closeCard : leave, isRunning);

  const content = () => {
    if (!round) return failed ? <FailedView color={colors.WHITE} onRetry={retry} /> : <LoadingView />;
    if (!isRunning)
      return (
        <>
          <HandPicture />
          <ClassButton text="开始举手" busy={busy} onPress={start} />
        </>
      );
    // `hands.rate` expects the star and the hand. The picked list passes both itself, while here
    // the hand is filled in.
    const card = rated && <RatedHand hand={rated} pickStar={(star) => hands.rate(star, rated)} onBack={closeCard} />;
    // The lists are passed as children even while a card is open. In the raised list the search
    // text filters by nickname: "an" keeps "Dan" and drops "Eve", while a hidden or empty search
    // becomes '', which every name includes, so all rows stay. Both lists share one `pager`.
    return (
      <CardOverList card={card}>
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
              pager={pager}
              onPress={(hand) => submitWithSpinner(async () => setRatedId(await hands.pick(hand)))}
            />
          </View>
          <HandList
            rows={picked}
            pager={pager}
            onPress={({ student_raise_hand_id }) => setRatedId(student_raise_hand_id)}
            pickStar={hands.rate}
          />
        </CustomTabs>
        <RoundBar
          isOpen={round.isOpen}
          onAllow={(isAllowed) => submitWithSpinner(() => hands.allow(isAllowed))}
          onPickAny={() => submitWithSpinner(async () => setRatedId(await hands.pickAny()))}
          onStop={() => submitWithSpinner(hands.stop)}
        />
      </CardOverList>
    );
  };

  // The search button switches between undefined and an empty text, so hiding the bar also drops
  // the filter. It is absent while a card is open.
  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title="举手" onBackPress={leave}>
        {isRunning && !rated && tab === 0 && (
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
