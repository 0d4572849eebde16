/*
 * Gives the teacher's page one object with the round, the raised and picked hands and the commands
 * that change them. The round comes from useRound; the hands live in the store, where the list
 * request and the commands put them. A new round id empties both lists and gives the query new
 * fields to load. Each command that sends a request changes local state only after an accepted
 * answer, so a refusal leaves the lists as they were.
 */
import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { RatedFor } from '#/domain/classroomPick';
import { EventCode, type LiveClass, type RaisedHand } from '#/domain/records';
import { NO, YES } from '#/domain/yesNo';
import { toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { isOpen, NO_ROUND, useRound } from './useRound';

/**
 * An empty result of a "get" replaces what the lists held.
 */
function clearHands() {
  dispatch(HomeActions.setRaiseHandUsers({ method: 'get', data: [] }));
  dispatch(HomeActions.setSelectedHandUsers({ method: 'get', data: [] }));
}

/** A round of raising hands, as its teacher runs it: students raise their hands, one is picked and rated. */
export function useHands({ group_id, id: course_id }: LiveClass) {
  const place = { group_id, course_id };
  // With `true`, a closing event that names no round leads to a reload, as it may belong to the
  // previous round.
  const { round, setRound, failed, retry } = useRound(place, true);
  const raised = useSelector(({ home }: RootState) => home.raiseHandUsers);
  const picked = useSelector(({ home }: RootState) => home.selectedHandUsers);

  // Undefined both while the round is loading and when none is running; the commands that need a
  // round return early then. The lists outlive this hook in the store, so the effect below also
  // runs on mount and removes hands from an earlier visit.
  const raise_hand_id = round?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each round has its own hands
  useEffect(clearHands, [raise_hand_id]);
  const pager = useQuery(
    (fields) => dispatchAsync(HomeActions.getRaiseHandList(fields)),
    raise_hand_id ? { group_id, raise_hand_id } : undefined,
    // Another teacher may pick and rate, too.
    { group_id, staleOn: [EventCode.handPicked, EventCode.personRated, EventCode.ratingChanged] },
  );

  const start = async () => {
    const answer = await HomeApi.openRaiseHand(place);
    if (!answer?.success) return;
    toast_success('开启举手成功');
    // The id is needed for the list and for later commands. An accepted answer without data
    // therefore leads to loading the round from the server.
    if (answer.data) setRound({ ...NO_ROUND, id: answer.data.id, isOpen: isOpen(answer.data) });
    else retry();
  };
  // The success toast depends on the answer, but a refusal isn't ignored: the reload shows whether
  // the round is still running.
  const stop = async () => {
    if (!raise_hand_id) return;
    const answer = await HomeApi.closeRaiseHand({ ...place, raise_hand_id });
    // Another teacher may have stopped it, and the event was missed.
    if (!answer?.success) return retry();
    toast_success('结束举手成功');
    setRound(NO_ROUND);
  };
  const allow = async (isAllowed: boolean) => {
    if (!raise_hand_id) return;
    const is_open = isAllowed ? YES : NO;
    const answer = await HomeApi.raiseHandChange({ ...place, raise_hand_id, is_open });
    if (!answer?.success) return;
    toast_success('设置成功');
    // The answer is spread last, so its is_open wins over the requested one; if data is null, the
    // requested value counts.
    setRound({ ...round, isOpen: isOpen({ is_open, ...answer.data }) });
  };

  /** Returns the id of the picked hand. */
  const pick = async (hand: RaisedHand) => {
    if (!raise_hand_id) return;
    const { student_raise_hand_id, user_id } = hand;
    const answer = await HomeApi.selectRaiseHand({ ...place, raise_hand_id, student_raise_hand_id });
    if (!answer?.success) return;
    // The raised list is addressed by user, whereas `rate` finds a picked hand by its hand id.
    dispatch(HomeActions.setRaiseHandUsers({ method: 'delete', id: user_id }));
    dispatch(HomeActions.setSelectedHandUsers({ method: 'add', data: { ...hand, ...answer.data } }));
    return student_raise_hand_id;
  };
  const pickAny = async () => {
    // Math.random() stays below 1, so the index stays in range: with 3 hands, 0.7 gives floor(2.1)
    // = 2, the last one. An empty list gives index 0 and therefore undefined, which leads to the
    // toast.
    const random = raised[Math.floor(Math.random() * raised.length)];
    if (random) return pick(random);
    toast_info('没有可选择的对象');
  };
  // The activity that is rated is the single hand, not the round. The result tells the caller
  // whether the rating was accepted.
  const rate = async (star: number, hand: RaisedHand) => {
    const { student_raise_hand_id: id, user_id: student_id, nickname: student_name = '' } = hand;
    const stars = { student_id, student_name, star, activity_id: id, type: RatedFor.raisedHand };
    const answer = await HomeApi.courseEvaluate({ ...place, ...stars });
    if (!answer?.success) return false;
    dispatch(
      HomeActions.setSelectedHandUsers({ method: 'put', id, data: { ...hand, star: answer.data?.star ?? star } }),
    );
    return true;
  };

  return { round, failed, retry, raised, picked, pager, start, stop, allow, pick, pickAny, rate };
}
