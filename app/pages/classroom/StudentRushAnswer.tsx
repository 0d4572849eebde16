/*
 * Shows the rush held in the store: first a button to take a place, then the outcome with the
 * takers, and a rating in place of both when one arrives. The rush, the takers and the rating come
 * from the store, while the deadline, the student's accepted request and the stars are local
 * state. That state is never reset, so each rush needs a fresh mount, which RunningActivities
 * gives by putting the rush_id in the key.
 */
import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { ClassButton, useSubmit } from '#/components';
import { isFull, rushOutcome, takersOfRush } from '#/domain/classroomRush';
import { toast_success } from '#/feedback/toast';
import { ActivityPanel, RatedPanel } from '#/parts/classroom/ActivityPanel';
import { RushHead, RushOutcome, RushTime, TakersList, TakersStrip } from '#/parts/classroom/Rush';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

const LABEL = '抢答';

/** Students compete for the places of a rush. It shows a single rush, which doesn't reopen once it is over. */
export function StudentRushAnswer() {
  const rush = useSelector(({ im }: RootState) => im.rushContent);
  const answers = useSelector(({ im }: RootState) => im.rushAnswers);
  const rating = useSelector(({ im }: RootState) => im.rushAnswerScoreContent);
  const group_id = useSelector(({ home }: RootState) => home.liveClass.group_id ?? '');
  const me = useSelector(({ auth }: RootState) => auth.user.id);
  // Fixed at the first render, so that later renders don't extend it. The duration is in seconds:
  // 600 gives a deadline ten minutes away, while zero or none gives no deadline.
  const [deadline] = useState(() => (rush.duration ? Date.now() + rush.duration * 1000 : undefined));
  const [isTimeUp, setTimeUp] = useState(false);
  const [isAccepted, setAccepted] = useState(false);
  /** Stars by user id. Later lists of the students with places don't include them. */
  const [stars, setStars] = useState<Record<string, number | undefined>>({});
  const { busy, submit } = useSubmit();

  const { be_evaluator_user_id: ratedUserId, star } = rating;
  // Has to stand above the early return for the rating, so that the star is saved while the rating
  // covers the rush. Closing the rating empties the id, and the check then leaves the saved stars
  // as they are.
  useEffect(() => {
    if (ratedUserId) setStars((previous) => ({ ...previous, [ratedUserId]: star }));
  }, [ratedUserId, star]);

  const { rush_id = '', course_id = '', count, theme_content } = rush;
  const takers = takersOfRush(answers, rush_id).map((taker) => ({
    ...taker,
    star: stars[taker.user_id] ?? taker.star,
  }));
  const isListed = takers.some(({ user_id }) => user_id === me);
  // The event with the list may have been missed.
  const isTaken = isListed || isAccepted;
  const isOver = isTimeUp || rush.is_end || isFull(takers, count);
  // The teacher may have left: then no event reports the end.
  const isUnreported = isOver && !rush.is_end;
  useEffect(() => {
    // Storing the end also makes it final: with 2 places, a list of 2 followed by a late list of 1
    // would otherwise reopen the rush. The rest of the rush is kept, since without its rush_id the
    // panel would unmount.
    if (isUnreported) dispatch(ImActions.setIMRushContent({ ...rush, is_end: true }));
  }, [isUnreported, rush]);
  const takePlace = async () => {
    const answer = await dispatchAsync(HomeActions.studentRushAnswer({ group_id, course_id, rush_id }));
    // After a refusal isAccepted stays false, so the button remains usable for another try.
    if (!answer?.success) return;
    setAccepted(true);
    toast_success('恭喜你抢答成功');
  };

  const closeRating = () => dispatch(ImActions.setIMRushAnswerScoreContent({}));
  if (ratedUserId) return <RatedPanel label={LABEL} rating={rating} onBack={closeRating} />;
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
                size={LARGE_SIZE}
                busy={busy}
                disabled={isAccepted}
                onPress={() => submit(takePlace)}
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

const LARGE_SIZE = { height: 72, fontSize: 28 };
