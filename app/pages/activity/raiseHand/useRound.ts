import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { useLatestCallback, useQuery } from '#/components';
import type { RaiseHandStatus } from '#/domain/records';
import { NO } from '#/domain/yesNo';
import { HomeApi } from '#/net/api';
import { mapData } from '#/net/response';
import { readState } from '#/session/session';
import type { RootState } from '#/state';

/** The state of hand raising in a live class. */
export type Round = {
  /** undefined while no round is running */
  id?: string;
  /** students may raise their hands */
  isOpen: boolean;
  /** the user's own hand is up */
  isRaised: boolean;
};
export const NO_ROUND: Round = { isOpen: true, isRaised: false };
const RUNNING = 1;

export const isOpen = ({ is_open }: { is_open?: number }) => is_open !== NO;

export function roundOf({ ongoing_raise_hand, is_raise_hand = false }: RaiseHandStatus = {}): Round {
  // A new object each time, so that effects notice a repeated result.
  if (ongoing_raise_hand?.status !== RUNNING) return { ...NO_ROUND };
  return { id: ongoing_raise_hand.id, isOpen: isOpen(ongoing_raise_hand), isRaised: is_raise_hand };
}

/** An event that arrives during the request may be newer than the response: then the request is repeated. */
async function loadRound(place: { group_id: string; course_id: string }) {
  const latestEvent = () => readState(({ im }) => im.raiseHand);
  for (;;) {
    const before = latestEvent();
    const answer = await HomeApi.checkRaiseHandStart(place);
    if (latestEvent() === before) return mapData(Promise.resolve(answer), roundOf);
  }
}

/**
 * Loads the round of a live class and updates it by events. The teacher may get the event about the end of a round when
 * the next one has begun: `isTeacher` reloads instead.
 */
export function useRound(place: { group_id: string; course_id: string }, isTeacher = false) {
  const hand = useSelector(({ im }: RootState) => im.raiseHand);
  const setting = useSelector(({ im }: RootState) => im.raiseHandSetting);
  const [round, setRound] = useState<Round>();
  const { data, failed, retry } = useQuery(loadRound, place);
  useEffect(() => setRound((previous) => data ?? previous), [data]);
  const reload = useLatestCallback(retry);

  // Events that were in the store before may be about a round that is over.
  const lastSeen = useRef({ hand, setting });
  useEffect(() => {
    const before = lastSeen.current;
    lastSeen.current = { hand, setting };
    const { raise_hand_id: id, is_start = false } = hand;
    if (hand !== before.hand && !id && isTeacher) reload();
    else if (hand !== before.hand)
      setRound((previous) =>
        id ? { isOpen: previous?.id !== id || previous.isOpen, id, isRaised: is_start } : NO_ROUND,
      );
    if (setting !== before.setting) setRound((previous) => previous && { ...previous, isOpen: isOpen(setting) });
  }, [hand, setting, isTeacher, reload]);

  return { round, setRound, failed, retry };
}
