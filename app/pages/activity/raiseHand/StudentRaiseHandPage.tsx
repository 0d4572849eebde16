/*
 * Lets a student raise or lower a hand and shows the outcome. Two sources meet here: `useRound`
 * gives the round, and the `im` part of the store tells whether the student was picked and how
 * they were rated. `content` checks them in order: a rating first, then a missing round, then the
 * picture with a button. `raise` and `lower` change the local round only after the server has
 * accepted the request, and otherwise call `retry`.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  ClassButton,
  FailedView,
  HEADER_TYPE,
  Header,
  LoadingView,
  MainTitle,
  PageContainer,
  useSubmit,
} from '#/components';
import { isEmpty } from '#/domain/json';
import { toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { RatedPerson } from '#/parts/classroom/ActivityPanel';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';
import { HandPicture } from './HandPicture';
import { useRound } from './useRound';

/** Clears whom the teacher has picked and rated. */
function clearOutcome() {
  // Both entries are emptied together because the page reads them separately: one makes
  // `isPicked`, the other `isRated`. As an effect cleanup this runs when the round id changes and
  // when the page unmounts, but not on first mount.
  dispatch(ImActions.setIMStudentSelectedHand({}));
  dispatch(ImActions.setIMTeacherScoreContent({}));
}

/** Students raise their hands, and see whom the teacher picks. */
export default function StudentRaiseHandPage({ route }: NativeStackScreenProps<Routes, 'courseStudentRaiseHand'>) {
  const { group_id, id: course_id } = route.params.item;
  // There are three cases: no `round` means loading or failed, a `round` without an id means that
  // no activity is running, and one with an id can be joined.
  const { round, setRound, failed, retry } = useRound({ group_id, course_id });
  const rating = useSelector(({ im }: RootState) => im.teacherScoreContent);
  const isPicked = useSelector(({ im }: RootState) => !isEmpty(im.selectedRaiseHand));
  const { busy, submit } = useSubmit();
  const raise_hand_id = round?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each round starts without an outcome
  useEffect(() => clearOutcome, [raise_hand_id]);

  const raise = async () => {
    // An id also proves that `round` is defined, so it can be read and spread below.
    if (!raise_hand_id) return;
    // A round can run while raising is switched off; then a toast says so and no request is sent.
    if (!round.isOpen) return toast_info('课堂尚未开启举手功能');
    const answer = await HomeApi.studentStartRaiseHand({ group_id, course_id, raise_hand_id });
    // The round may be over, and its event was missed.
    if (!answer?.success) return retry();
    toast_success('举手成功');
    setRound({ ...round, isRaised: true });
    // The previous outcome has to go once the hand is up again. If it stayed, `isPicked` would
    // keep the button on "raise again" and the student could not lower the hand.
    clearOutcome();
  };
  const lower = async () => {
    if (!raise_hand_id) return;
    const answer = await HomeApi.studentEndRaiseHand({ group_id, course_id, raise_hand_id });
    // As in `raise`, a refusal may mean that the local round is out of date, so `isRaised` is left
    // alone.
    if (!answer?.success) return retry();
    toast_success('取消举手成功');
    setRound({ ...round, isRaised: false });
  };

  // A rating counts only within a round; without an id the page falls back to the idle picture.
  const isRated = raise_hand_id !== undefined && !isEmpty(rating);
  const button = () => {
    // Checked before `isRaised`, which `raise` has set to true and nothing on this page resets
    // after a pick. The other way round, a picked student would be offered to cancel instead of
    // raising again.
    if (isPicked) return <ClassButton text="重新举手" busy={busy} onPress={() => submit(raise)} />;
    if (!round?.isRaised) return <ClassButton text="我要举手" busy={busy} onPress={() => submit(raise)} />;
    return <ClassButton text="取消举手" type={BUTTON_TYPE.YELLOW} busy={busy} onPress={() => submit(lower)} />;
  };
  const content = () => {
    // The rating takes the whole content area, including the place of the button, which is why the
    // header offers to raise the hand again in this case.
    if (isRated)
      return (
        <ScrollView contentContainerStyle={styles.rated}>
          <RatedPerson rating={rating} />
        </ScrollView>
      );
    if (!round) return failed ? <FailedView color={colors.WHITE} onRetry={retry} /> : <LoadingView />;
    // Without an id the picture comes with a hint that no activity is open, and there is no
    // button.
    return (
      <>
        <HandPicture>
          {raise_hand_id && isPicked && <MainTitle title="您已被老师选中" style={styles.picked} />}
          {!raise_hand_id && <MainTitle title="教师未开启举手活动" style={styles.idle} />}
        </HandPicture>
        {raise_hand_id && button()}
      </>
    );
  };

  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title="举手">
        {isRated && (
          <Button
            text="重新举手"
            type={BUTTON_TYPE.CLEAR}
            size={AGAIN}
            textStyle={styles.again}
            disabled={busy}
            onPress={() => submit(raise)}
          />
        )}
      </Header>
      <View style={styles.page}>{content()}</View>
    </PageContainer>
  );
}

const AGAIN = { height: sizes.Touch, fontSize: sizes.TitleFont };
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.DARK },
  again: { color: colors.MIDDLEGREEN },
  rated: { ...baseStyles.column_vc, flexGrow: 1, gap: 20, padding: sizes.WarpRowDistance },
  picked: { fontSize: 36, lineHeight: 48, color: colors.WHITE },
  idle: { fontSize: 18, lineHeight: 26, color: colors.LimitGRAY },
});
