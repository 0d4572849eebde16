import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { useLatestCallback, useQuery } from '#/components';
import type { RaiseHandStatus } from '#/domain/records';
import { withData } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { readState } from '#/session/session';
import type { RootState } from '#/state';

/** How the raising of hands stands in a class. */
export type Round = {
  /** nothing while no round runs */
  id?: string;
  /** students may raise their hands */
  isOpen: boolean;
  /** the user's own hand is up */
  isRaised: boolean;
};
export const NO_ROUND: Round = { isOpen: true, isRaised: false };
const RUNNING = 1;
const BARRED = 1;

export const isOpen = ({ is_open }: { is_open?: number }) => is_open !== BARRED;

export function roundOf({ ongoing_raise_hand, is_raise_hand = false }: RaiseHandStatus = {}): Round {
  // A new record: that there is none may be news once more.
  if (ongoing_raise_hand?.status !== RUNNING) return { ...NO_ROUND };
  return { id: ongoing_raise_hand.id, isOpen: isOpen(ongoing_raise_hand), isRaised: is_raise_hand };
}

/** What is told while the school answers may be newer than its answer: then it is asked again. */
async function askForRound(place: { group_id: string; course_id: string }) {
  const told = () => readState(({ im }) => im.raiseHand);
  for (;;) {
    const before = told();
    const answer = await HomeApi.checkRaiseHandStart(place);
    if (told() === before) return withData(Promise.resolve(answer), roundOf);
  }
}

/**
 * Follows the raising of hands in a class: what the school says, and what is told from then on. Who runs the rounds may
 * be told of an end when the next one has begun: `isMine` makes sure of it.
 */
export function useRound(place: { group_id: string; course_id: string }, isMine = false) {
  const hand = useSelector(({ im }: RootState) => im.raiseHand);
  const setting = useSelector(({ im }: RootState) => im.raiseHandSetting);
  const [round, setRound] = useState<Round>();
  const { data, failed, retry } = useQuery(askForRound, place);
  useEffect(() => setRound((known) => data ?? known), [data]);
  const again = useLatestCallback(retry);

  // What the store held before may be about a round that is over.
  const seen = useRef({ hand, setting });
  useEffect(() => {
    const before = seen.current;
    seen.current = { hand, setting };
    const { raise_hand_id: id, is_start = false } = hand;
    if (hand !== before.hand && !id && isMine) again();
    else if (hand !== before.hand)
      setRound((known) => (id ? { isOpen: known?.id !== id || known.isOpen, id, isRaised: is_start } : NO_ROUND));
    if (setting !== before.setting) setRound((known) => known && { ...known, isOpen: isOpen(setting) });
  }, [hand, setting, isMine, again]);

  return { round, setRound, failed, retry };
}
