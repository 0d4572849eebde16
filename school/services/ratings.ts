/*
 * Keeps the stars that teachers give for activities in a live class, with one rating for each pair
 * of activity and student in `school.ratings`. A new star replaces the old one, is copied to the
 * raised hand if the activity is one, and is then announced to the class.
 */
import { personIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { School } from '../school';
import { on, service } from '../service';
import { number, oneOf, text } from '../shapes';
import { inClass, taughtClass } from './classroom';

/** How somebody's part in an activity was rated; nothing while it isn't. */
export const starOf = ({ ratings }: School, activity_id: string, user_id: string) =>
  ratings.find((rating) => rating.activity_id === activity_id && rating.user_id === user_id)?.star;

/** Stars for what students do in a live class; `type` is 3 for a rush, 4 for a raised hand, 7 for a rush task. */
export const ratingService = service(paths.baseApi_inner, 'ov', {
  'POST course/evaluate': on(
    {
      ...inClass,
      student_id: text,
      student_name: text,
      star: oneOf(0, 1, 2, 3, 4, 5),
      activity_id: text,
      type: number,
    },
    (call) => {
      const { school, fields } = call;
      const { group_id, course_id, student_id: user_id, star, activity_id, type } = fields;
      taughtClass(call, fields);
      // Has to be asked before the old rating is removed below, or every rating would look like
      // the first.
      const isFirst = starOf(school, activity_id, user_id) === undefined;
      // A rating goes only if both ids match, so other students' stars for this activity stay, and
      // so do this student's stars for others.
      school.ratings = school.ratings.filter((known) => known.activity_id !== activity_id || known.user_id !== user_id);
      school.ratings.push({ activity_id, user_id, star });
      const hands = school.raiseHands.flatMap((activity) => activity.hands);
      // For a raised hand, `activity_id` is the id of the hand and not of its round. The star is
      // written to the hand as well, because the lists of hands are built from the stored hands
      // and don't look into `ratings`.
      for (const hand of hands) if (hand.student_raise_hand_id === activity_id) hand.star = star;

      const { nickname, class_name, student_number } = personIn(school, group_id, user_id);
      // `random` is a whole number from 1 to 5: a draw of 0.99 gives 4.95, which is rounded down
      // to 4 and becomes 5.
      sendEvent(call, group_id, isFirst ? EVENT.personRated : EVENT.ratingChanged, {
        course_id,
        evaluate_type: type,
        star,
        random: 1 + Math.floor(Math.random() * 5),
        be_evaluator_user_id: user_id,
        be_evaluator_nickname: nickname,
        be_evaluator_class_name: class_name,
        be_evaluator_student_number: student_number,
      });
      return { star };
    },
  ),
});
