import { useRef, useState } from 'react';
import { BY_DRUM, type Candidate, IN_ORDER, placeOf, targetOf } from '#/domain/classroomPick';
import type { LiveClass, SubgroupSchema } from '#/domain/records';
import { toastIfNoResponse, withSpinner } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { readState } from '#/session/session';
import { giveStars } from '../stars';

const STUDENT = 1;
const GROUP = 2;

/** The user, by the name that they have in the course. */
const operator = () =>
  readState(({ auth: { user }, home }) => {
    const me = home.courseMembers.find(({ user_id }) => user_id === user.id);
    return { nickname: me?.nickname || user.realname || '' };
  });

/**
 * Shows the class whom the teacher has picked, and rates them. `kind` is the way; for groups, `scheme` is the one that
 * they belong to.
 */
export function usePick({ id: course_id, group_id }: LiveClass, kind: number, scheme?: SubgroupSchema) {
  const place = { group_id, course_id };
  const choice_type = scheme ? GROUP : STUDENT;
  const [picked, setPicked] = useState<Candidate>();
  const [activity, setActivity] = useState<string>();
  const [turns, setTurns] = useState<string[]>([]);
  const [stars, setStars] = useState<Record<string, number | undefined>>({});
  /** how many ratings are on their way */
  const rating = useRef(0);

  const post = (candidate: Candidate) => {
    if (kind === IN_ORDER)
      return HomeApi.pickRandomNumber({ ...place, choice_type, random_numbers: [placeOf(candidate)] });
    const pick = { ...place, operator: operator(), target: targetOf(candidate) };
    // Once the flower has gone on, its activity takes no stars for whoever held it before.
    return kind === BY_DRUM && activity && !rating.current
      ? HomeApi.pickCoursePassing({ ...pick, activity_id: activity })
      : HomeApi.pickCourseStudent({ ...pick, pick_type: kind, choice_type });
  };
  const rate = async (star: number, candidate = picked, activity_id = activity) => {
    if (!candidate || !activity_id) return false;
    const { id, class_name, student_number } = candidate;
    const given = { activity_id, star, class_name, student_number, target: targetOf(candidate) };
    rating.current++;
    const answer = await giveStars(activity_id, id, () => HomeApi.updatePickEvaluate(given));
    rating.current--;
    if (answer?.success) setStars((known) => ({ ...known, [id]: star }));
    return Boolean(answer?.success);
  };

  return {
    kind,
    scheme,
    /** who is on the card */
    picked,
    /** the ids of those who have had their turn, the latest last */
    turns,
    stars,
    /** False where the school has not accepted it: then all stays as it was. */
    take: async (candidate: Candidate, after = [...turns.filter((id) => id !== candidate.id), candidate.id]) => {
      const answer = await withSpinner(() => toastIfNoResponse(post(candidate)));
      if (!answer?.success || !answer.data) return false;
      setActivity(answer.data.id);
      setTurns(after);
      setPicked(candidate);
      // Whoever is called up again in an order keeps their stars; every other pick is rated anew.
      const isAnew = kind !== IN_ORDER;
      if (isAnew) setStars((known) => ({ ...known, [candidate.id]: undefined }));
      if (isAnew || !stars[candidate.id]) void rate(0, candidate, answer.data.id);
      return true;
    },
    rate: (star: number) => rate(star),
    /** Takes the card from the class. */
    close: () => {
      setPicked(undefined);
      void HomeApi.closePickStudent(place);
    },
    /** Nobody has had their turn yet. */
    startAnew: () => {
      setActivity(undefined);
      setTurns([]);
      if (scheme) setStars({});
    },
  };
}
export type Pick = ReturnType<typeof usePick>;

/** What each way to pick is given once it has begun. */
export type RunProps = {
  pick: Pick;
  pool: Candidate[];
  /** the teaching classes that take part */
  class_ids: string[];
  /** asks anew who is in the class */
  refresh?: () => Promise<Answer>;
  /** back to where it was begun */
  leave: () => void;
};
