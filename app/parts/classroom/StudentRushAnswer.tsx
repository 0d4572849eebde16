/*
 * Merges several records of the store with local state into the student's view of one rush. The
 * rush, its answers and a rating come from the store; the deadline, the accepted request and the
 * stars live in the component, so they last only while it stays mounted. Time up, an end event or
 * full places each turn the button and countdown into the outcome and the list of takers. A rating
 * covers all of that until it is put away.
 */
import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { ClassButton, useSubmit } from '#/components';
import { isFull, rushOutcome, takersIn } from '#/domain/classroomRush';
import { toast_success } from '#/feedback/toast';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { ActivityPanel, RatedPanel } from './ActivityPanel';
import { RushHead, RushOutcome, RushTime, TakersList, TakersStrip } from './Rush';

const LABEL = '抢答';

/** A student rushes for an answer. It shows one rush, and what is over stays over. */
export function StudentRushAnswer() {
  const rush = useSelector(({ im }: RootState) => im.rushContent);
  const answers = useSelector(({ im }: RootState) => im.rushAnswers);
  const rating = useSelector(({ im }: RootState) => im.rushAnswerScoreContent);
  const group_id = useSelector(({ home }: RootState) => home.liveClass.group_id ?? '');
  const me = useSelector(({ auth }: RootState) => auth.user.id);
  // Fixed at the first render, so later renders don't push the end back: a duration of 30 gives a
  // deadline 30,000 ms after mounting. A duration of 0 or none means no limit. RunningActivities
  // keys the panel by rush_id, so another rush mounts anew with its own deadline.
  const [deadline] = useState(() => (rush.duration ? Date.now() + rush.duration * 1000 : undefined));
  const [isTimeUp, setTimeUp] = useState(false);
  const [isAccepted, setAccepted] = useState(false);
  /** Later lists of the takers know nothing of these. */
  const [stars, setStars] = useState<Record<string, number | undefined>>({});
  const { busy, submit } = useSubmit();

  const { be_evaluator_user_id: rated, star } = rating;
  // Copies the star into local state while the rating is still in the store, since putRatingAway
  // empties that record.
  useEffect(() => {
    if (rated) setStars((known) => ({ ...known, [rated]: star }));
  }, [rated, star]);

  const { rush_id = '', course_id = '', count, theme_content } = rush;
  // A star noted here wins over the one in the list: with 4 noted and none listed, the taker shows
  // 4.
  const takers = takersIn(answers, rush_id).map((taker) => ({ ...taker, star: stars[taker.user_id] ?? taker.star }));
  const isListed = takers.some(({ user_id }) => user_id === me);
  // The list may have been missed.
  const isTaken = isListed || isAccepted;
  const isOver = isTimeUp || rush.is_end || isFull(takers, count);
  // Its teacher may have left it: then no event tells that it is over.
  const isUntold = isOver && !rush.is_end;
  // Writing is_end makes isUntold false, so the effect runs its dispatch once and then settles.
  useEffect(() => {
    if (isUntold) dispatch(ImActions.setIMRushContent({ ...rush, is_end: true }));
  }, [isUntold, rush]);
  const take = async () => {
    const answer = await dispatchAsync(HomeActions.studentRushAnswer({ group_id, course_id, rush_id }));
    // Without success isAccepted stays false, so the student can try again while the rush lasts.
    if (!answer?.success) return;
    setAccepted(true);
    toast_success('恭喜你抢答成功');
  };

  const putRatingAway = () => dispatch(ImActions.setIMRushAnswerScoreContent({}));
  // Must come after all hooks, whose order may not change between renders.
  if (rated) return <RatedPanel label={LABEL} rating={rating} onBack={putRatingAway} />;
  return (
    <ActivityPanel
      label={LABEL}
      onClose={() => dispatch(ImActions.setIMRushContent({}))}
      button={
        !isOver && (
          <>
            <TakersStrip takers={takers} />
            {!isListed && (
              <ClassButton
                text="参与抢答"
                size={LARGE}
                busy={busy}
                disabled={isAccepted}
                onPress={() => submit(take)}
              />
            )}
          </>
        )
      }
    >
      <RushHead theme={theme_content} takers={takers} places={count} />
      {isOver ? (
        <>
          <RushOutcome text={rushOutcome(takers, count, isTaken)} isTaken={isTaken} isFull={isFull(takers, count)} />
          <TakersList takers={takers} me={me} />
        </>
      ) : (
        <RushTime deadline={deadline} onEnd={() => setTimeUp(true)} />
      )}
    </ActivityPanel>
  );
}

const LARGE = { height: 72, fontSize: 28 };
