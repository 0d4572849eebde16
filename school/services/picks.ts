/*
 * Lets a teacher pick a student or a group during a class, hand a pick on to somebody else, and
 * rate whoever holds it. Picks are kept in `school.picks` and found again by their id, which later
 * requests send as `activity_id`. Picking and passing check the target first, then store it, then
 * show it to the class through `show`. The random-number route stores its pick without sending an
 * event. A rating goes to the pick's current target only, so passing a pick on shuts out ratings
 * meant for the one before.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { memberOf, personIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Pick } from '../records/classroom';
import { refuse } from '../refusal';
import { needTeacher, studentsOf } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { anyText, list, oneOf, optional, record, text } from '../shapes';
import { inClass, taughtClass } from './classroom';
import { groupIn, peopleIn } from './subgroups';

/**
 * Values of `choice_type`. Apart from OWN_ITEM, whatever isn't GROUP is looked up as a member of
 * the course.
 */
const GROUP = 2;
const OWN_ITEM = 3;
/**
 * Values of `pick_type`. A BY_DRUM pick is the one kind that can be passed on. IN_ORDER is set by
 * the random-number route itself and isn't accepted from a request.
 */
const BY_DRUM = 3;
const IN_ORDER = 4;

/** Who was picked, as requests name them; they have to be in the course. */
function targetIn(school: School, group_id: string, choice_type: number, target: Record<string, unknown>) {
  // The target arrives as a record with unchecked fields, so its id is read here, and `??` turns a
  // failed read into a 400.
  const id = text.read(target.assign_to_id, false) ?? refuse(400, 'missing or wrong: assign_to_id');
  // `groupIn` is called for its check alone; its result isn't used.
  if (choice_type === GROUP) groupIn(school, group_id, id);
  else if (!memberOf(school, group_id, id)) refuse(50007, 'not in the course');
  return id;
}

/** Shows the class who was picked. */
function show(caller: Caller, course_id: string, { id, group_id, target, pick_type, choice_type }: Pick) {
  const { school } = caller;
  // For a person `group` stays undefined, so the nickname comes from `personIn` and
  // `subgroup_schemas_name` is left undefined.
  const group = choice_type === GROUP ? groupIn(school, group_id, target) : undefined;
  const nickname = group?.group.group_name ?? personIn(school, group_id, target).nickname;
  const selectPerson = { id: target, nickname, subgroup_schemas_name: group?.schema.title };
  sendEvent(caller, group_id, EVENT.personPicked, { course_id, selectPerson, pick_type, choice_type });
  // The routes answer with this, so the client gets the id it has to send back to pass the pick on
  // or rate it.
  return { id };
}

/** Who was rated, as the whole class reads it. */
function ratedIn(school: School, { group_id, target, choice_type }: Pick) {
  // A group is described by its people and its name, a person by the `be_evaluator` fields;
  // `choice_type` tells the receiver which of the two shapes it got.
  if (choice_type === GROUP) {
    const { schema, group } = groupIn(school, group_id, target);
    return {
      choice_type,
      user_ids: peopleIn(school, target),
      subgroup_schemas_name: schema.title,
      assign_to_name: group.group_name,
    };
  }
  const { user_id, nickname, class_name, student_number } = personIn(school, group_id, target);
  return {
    choice_type,
    be_evaluator_user_id: user_id,
    be_evaluator_nickname: nickname,
    be_evaluator_class_name: class_name,
    be_evaluator_student_number: student_number,
  };
}

const operator = record;

/** Teachers pick students and groups of the class, and rate them. */
export const pickService = service(paths.baseApi_inner, 'ov', {
  'GET course/queryCourseOnlineUsers': on({ course_id: text }, (call) => {
    const { school, fields } = call;
    // A class runs as long as it has no `end_time`. The request names no group, so the group comes
    // from the class found here, and the check of rights can only follow after it.
    const open = school.liveClasses.find(({ id, end_time }) => id === fields.course_id && !end_time);
    if (!open) return refuse(300403, 'course is closed');
    const { group_id, class_ids, present } = open;
    needTeacher(call, group_id);
    // Students outside the classes taking part are dropped, while absent ones stay as 'Offline'.
    // With `class_ids` of ['math-1'], a student of math-2 isn't returned at all.
    return studentsOf(school, group_id)
      .filter(({ class_id = '' }) => class_ids.includes(class_id))
      .map(({ user_id }) => ({
        ...personIn(school, group_id, user_id),
        status: present.includes(user_id) ? 'Online' : 'Offline',
      }));
  }),

  'POST course/pickStudent': on(
    { ...inClass, pick_type: oneOf(1, 2, BY_DRUM), choice_type: oneOf(1, GROUP), operator, target: record },
    (call) => {
      const { school, fields } = call;
      const { group_id, course_id, pick_type, choice_type } = fields;
      taughtClass(call, fields);
      const target = targetIn(school, group_id, choice_type, fields.target);
      // Stored without a star, which is how the rating route knows that the first rating is still
      // to come.
      const pick: Pick = { id: randomUUID(), group_id, pick_type, choice_type, target };
      school.picks.push(pick);
      return show(call, course_id, pick);
    },
  ),
  'POST course/pickPassing': on({ ...inClass, activity_id: text, operator, target: record }, (call) => {
    const { school, fields } = call;
    const { group_id, course_id, activity_id } = fields;
    taughtClass(call, fields);
    const pick = school.picks.find(({ id, pick_type }) => id === activity_id && pick_type === BY_DRUM);
    // One test covers two cases: if no drum pick has this id, `pick?.group_id` is undefined and
    // differs from the group, so an unknown id and a pick of another group get the same answer.
    if (pick?.group_id !== group_id) return refuse(50055, 'activity is over');
    // `choice_type` comes from the stored pick, so a group can only be followed by a group and a
    // person by a person.
    const target = targetIn(school, group_id, pick.choice_type, fields.target);
    // The stored pick is changed in place and keeps its id. Clearing `star` makes the next rating
    // a first one; otherwise the new target's first rating would be announced as a change.
    return show(call, course_id, Object.assign(pick, { target, star: undefined }));
  }),
  'POST course/pickRandomNumber': on(
    { ...inClass, choice_type: oneOf(1, GROUP, OWN_ITEM), random_numbers: list(record) },
    (call) => {
      const { school, fields } = call;
      const { group_id, choice_type, random_numbers } = fields;
      taughtClass(call, fields);
      // Only the first entry is used. An empty list gives `{}`, so `no` is undefined and the
      // request ends in the 400 below.
      const { no, name, id } = random_numbers[0] ?? {};
      if (!text.read(no, false) || anyText.read(name, false) === undefined) refuse(400, 'missing or wrong: no, name');
      // The id is wrapped in the shape of a request's target, so that `targetIn` can do the same
      // checks as for the other picks.
      const target = choice_type === OWN_ITEM ? '' : targetIn(school, group_id, choice_type, { assign_to_id: id });
      const pick: Pick = { id: randomUUID(), group_id, pick_type: IN_ORDER, choice_type, target };
      school.picks.push(pick);
      return { id: pick.id };
    },
  ),
  'POST course/updatePickEvaluate': on(
    {
      activity_id: text,
      star: oneOf(0, 1, 2, 3, 4, 5),
      target: record,
      class_name: optional(anyText),
      student_number: optional(anyText),
    },
    (call) => {
      const { school, fields } = call;
      const { activity_id, star, target } = fields;
      const pick = school.picks.find(({ id }) => id === activity_id) ?? refuse(50055, 'activity is over');
      needTeacher(call, pick.group_id);
      // Stops a rating that was meant for an earlier holder: once the drum has gone from A to B, a
      // rating sent for A is refused instead of being given to B.
      if (pick.target !== target.assign_to_id) refuse(50055, 'activity is over');
      // A pick can still be rated after its class has ended; the event's `course_id` is then
      // undefined.
      const open = school.liveClasses.find(({ group_id, end_time }) => group_id === pick.group_id && !end_time);
      // Has to be read before the star is written. Zero stars are a rating too, so the test is for
      // undefined: rating 0 and then 3 sends personRated first and ratingChanged second.
      const isFirst = pick.star === undefined;
      pick.star = star;
      // `random` lies between 1 and 5, since `randomInt` leaves out its upper bound.
      sendEvent(call, pick.group_id, isFirst ? EVENT.personRated : EVENT.ratingChanged, {
        course_id: open?.id,
        pick_type: pick.pick_type,
        star,
        random: randomInt(1, 6),
        ...ratedIn(school, pick),
      });
      return { star };
    },
  ),
  'POST course/closePickStudent': on(inClass, (call) => {
    // Closing only tells the class. The stored picks stay and can still be rated by their id.
    const { group_id, course_id } = call.fields;
    taughtClass(call, call.fields);
    sendEvent(call, group_id, EVENT.pickClosed, { course_id });
  }),
});
