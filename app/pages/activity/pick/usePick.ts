import { useRef, useState } from 'react';
import { asOrderEntry, BY_DRUM, type Candidate, PickChoice, RANDOM_ORDER, targetOf } from '#/domain/classroomPick';
import type { LiveClass, SubgroupSchema } from '#/domain/records';
import { withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { readState } from '#/session/session';
import { closeCard, stopClosingCard } from '../closeCard';

/** The user, by their name in the course. */
const operator = () =>
  readState(({ auth: { user }, home }) => {
    const me = home.courseMembers.find(({ user_id }) => user_id === user.id);
    return { nickname: me?.nickname || user.realname || '' };
  });

/**
 * Shows the picked student or group to the class, and rates them. `kind` is how they are picked; `schema` is the one that
 * the groups belong to.
 */
export function usePick({ id: course_id, group_id }: LiveClass, kind: number, schema?: SubgroupSchema) {
  const place = { group_id, course_id };
  const choice_type = schema ? PickChoice.group : PickChoice.student;
  const [picked, setPicked] = useState<Candidate>();
  const [activity, setActivity] = useState<string>();
  const [turns, setTurns] = useState<string[]>([]);
  const [stars, setStars] = useState<Record<string, number | undefined>>({});
  /** number of ratings in flight */
  const ratingsInFlight = useRef(0);
  /** the latest rating of who is picked: each opens the card of a random order */
  const latestRating = useRef<Promise<unknown>>(undefined);

  const sendPick = (candidate: Candidate) => {
    if (kind === RANDOM_ORDER)
      return HomeApi.pickRandomNumber({ ...place, choice_type, random_numbers: [asOrderEntry(candidate)] });
    const pick = { ...place, operator: operator(), target: targetOf(candidate) };
    // Once the flower is passed on, its activity accepts no more ratings of the previous holder.
    return kind === BY_DRUM && activity && !ratingsInFlight.current
      ? HomeApi.pickCoursePassing({ ...pick, activity_id: activity })
      : HomeApi.pickCourseStudent({ ...pick, pick_type: kind, choice_type });
  };
  const rate = async (star: number, candidate = picked, activity_id = activity) => {
    if (!candidate || !activity_id) return false;
    const { id, class_name, student_number } = candidate;
    const fields = { activity_id, star, class_name, student_number, target: targetOf(candidate) };
    ratingsInFlight.current++;
    const rating = HomeApi.updatePickEvaluate(fields);
    latestRating.current = rating;
    const answer = await rating;
    ratingsInFlight.current--;
    if (answer?.success) setStars((previous) => ({ ...previous, [id]: star }));
    return Boolean(answer?.success);
  };

  return {
    kind,
    schema,
    /** the one on the card */
    picked,
    /** the ids of all who were picked, the latest last */
    turns,
    stars,
    /** False if the server has not accepted it: then nothing changes. */
    select: async (candidate: Candidate, nextTurns = [...turns.filter((id) => id !== candidate.id), candidate.id]) => {
      stopClosingCard();
      const answer = await withSpinner(() => sendPick(candidate));
      // If only the response was lost, the class sees the card.
      if (!answer) void closeCard(place);
      if (!answer?.success || !answer.data) return false;
      latestRating.current = undefined;
      setActivity(answer.data.id);
      setTurns(nextTurns);
      setPicked(candidate);
      // In a random order, people who are called up again keep their stars; every other pick resets them.
      const resetsStars = kind !== RANDOM_ORDER;
      if (resetsStars) setStars((previous) => ({ ...previous, [candidate.id]: undefined }));
      if (resetsStars || !stars[candidate.id]) void rate(0, candidate, answer.data.id);
      return true;
    },
    rate: (star: number) => rate(star),
    /** Closes the card, also for the class. */
    close: () => {
      setPicked(undefined);
      void closeCard(place, kind === RANDOM_ORDER ? latestRating.current : undefined);
    },
    /** Begins a new round, in which nobody was picked yet. */
    reset: () => {
      setActivity(undefined);
      setTurns([]);
      if (schema) setStars({});
    },
  };
}
export type PickControl = ReturnType<typeof usePick>;

/** Props of the component that runs a way to pick. */
export type RunProps = {
  pick: PickControl;
  pool: Candidate[];
  /** the teaching classes that take part */
  class_ids: string[];
  /** reloads who is in the class */
  refresh?: () => Promise<ApiResponse>;
  /** back to the start button */
  leave: () => void;
};
