/*
 * Runs rounds of hand raising in a live class. Rounds are kept in `school.raiseHands`, each with
 * its own hands, and starting one while another runs returns the running one, so a course has one
 * at a time. Requests that act on a round go through `taughtRound` or `studentsRound`, which check
 * the caller and then that the round named is the running one. A selected hand stays in its round,
 * so that it can be listed and rated later, and its student may raise a new one.
 */
import { randomUUID } from 'node:crypto';
import { personIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { RaiseHand } from '../records/classroom';
import { refuse } from '../refusal';
import { needMember, needTeacher } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { oneOf, text } from '../shapes';
import { inClass, runningClass, taughtClass } from './classroom';

/**
 * Values of a round's `status`. Ended rounds stay in the list and can still be read by id.
 */
const RUNNING = 1;
const ENDED = 2;
/**
 * The value of `is_open` that lets hands go up. The other one, 1, stops new hands but leaves those
 * already up, which can still be selected or taken down.
 */
const ALLOWED = 2;
/**
 * Values of `hand_status`. It's added when a hand is sent out and isn't stored, because a hand
 * that was taken down is no longer in the round.
 */
const UP = 2;
const DOWN = 1;

type Hand = RaiseHand['hands'][number];
/**
 * One hand as events and lists show it. The hand's own fields are spread after the person's, so
 * they win where names clash. `raise_hand_id` is the id of the round, while
 * `student_raise_hand_id` is that of the hand. Hands in a round count as up, so only taking one
 * down passes a status.
 */
const handFor = (school: School, group_id: string, { hands: _, id }: RaiseHand, hand: Hand, hand_status = UP) => ({
  ...personIn(school, group_id, hand.user_id),
  ...hand,
  raise_hand_id: id,
  hand_status,
});

const runningRound = ({ raiseHands }: School, course_id: string) =>
  raiseHands.find((round) => round.course_id === course_id && round.status === RUNNING);
/**
 * Leaves out `hands`, so that answers about a round don't carry the list of who raised theirs.
 */
const aboutRound = ({ hands: _, ...round }: RaiseHand) => round;

const ofRound = { ...inClass, raise_hand_id: text };
type OfRound = { group_id: string; course_id: string; raise_hand_id: string };
/** The round that is meant, while it runs. */
function roundOf({ school }: Caller, { course_id, raise_hand_id }: OfRound) {
  // The running round is found first and its id compared afterwards, so an ended round, a round of
  // another course and an unknown id get the same refusal. With no round running, `round?.id` is
  // undefined and can't match.
  const round = runningRound(school, course_id);
  return round?.id === raise_hand_id ? round : refuse(50055, 'activity is over');
}
/**
 * The class is checked before the round, so a caller who fails that check gets its refusal
 * whatever round was named.
 */
function taughtRound(caller: Caller, fields: OfRound) {
  taughtClass(caller, fields);
  return roundOf(caller, fields);
}
function studentsRound(caller: Caller, fields: OfRound) {
  runningClass(caller.school, fields);
  needMember(caller, fields.group_id);
  return roundOf(caller, fields);
}

/** Students raise their hands, and the teacher picks one of them. */
export const raiseHandService = service(paths.baseApi_inner, 'ov', {
  'GET course/raise_hand/one/ongoing': on(inClass, (call) => {
    const { school, me, fields } = call;
    runningClass(school, fields);
    needMember(call, fields.group_id);
    const round = runningRound(school, fields.course_id);
    // Only a hand still waiting counts. After it was selected this is false again, and the student
    // can raise another.
    const is_raise_hand = round?.hands.some(({ user_id, is_selected }) => user_id === me.authorId && !is_selected);
    return { is_raise_hand: is_raise_hand ?? false, ongoing_raise_hand: round && aboutRound(round) };
  }),
  'GET course/raise_hand/list': on({ group_id: text, raise_hand_id: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    // The status isn't looked at, so hands can be listed after the round has ended. An unknown id
    // gives two empty lists and no refusal.
    const round = school.raiseHands.find(({ id }) => id === fields.raise_hand_id);
    const hands = round?.hands.map((hand) => handFor(school, fields.group_id, round, hand)) ?? [];
    // Waiting hands come in the order they were raised. Selected ones are stored in the order they
    // were picked, so reversing puts the latest first: picking A and then B gives B, A.
    return {
      raising_hand_user: hands.filter(({ is_selected }) => !is_selected),
      selected_hand_user: hands.filter(({ is_selected }) => is_selected).reverse(),
    };
  }),

  'POST course/raise_hand/start': on(inClass, (call) => {
    const { school, fields } = call;
    const { group_id, id: course_id } = taughtClass(call, fields);
    const running = runningRound(school, course_id);
    // Starting again returns the running round without another event, so the hands already up
    // aren't lost.
    if (running) return aboutRound(running);
    const round = { id: randomUUID(), course_id, status: RUNNING, is_open: ALLOWED, hands: [] };
    school.raiseHands.push(round);
    sendEvent(call, group_id, EVENT.handsOpened, { course_id, raise_hand_id: round.id });
    return aboutRound(round);
  }),
  'POST course/raise_hand/end': on(ofRound, (call) => {
    const { group_id, course_id } = call.fields;
    // `taughtRound` returns the stored round itself, so setting a field on it changes the school's
    // data.
    taughtRound(call, call.fields).status = ENDED;
    sendEvent(call, group_id, EVENT.handsClosed, { course_id });
  }),
  'POST course/raise_hand/change': on({ ...ofRound, is_open: oneOf(1, 2) }, (call) => {
    const { group_id, course_id, raise_hand_id, is_open } = call.fields;
    taughtRound(call, call.fields).is_open = is_open;
    sendEvent(call, group_id, EVENT.handsSettingChanged, { course_id, raise_hand_id, is_open });
    return { is_open };
  }),
  'POST course/raise_hand/select': on({ ...ofRound, student_raise_hand_id: text }, (call) => {
    const { school, fields } = call;
    const round = taughtRound(call, fields);
    // Hands selected before are found as well; picking one again moves it to the end, as the
    // latest pick.
    const picked = round.hands.find((hand) => hand.student_raise_hand_id === fields.student_raise_hand_id);
    if (!picked) return refuse(40404, 'the hand is down');
    // The latest pick is the last one.
    round.hands = [...round.hands.filter((hand) => hand !== picked), Object.assign(picked, { is_selected: true })];
    const { course_id, group_id } = fields;
    sendEvent(call, group_id, EVENT.handPicked, { course_id, ...handFor(school, group_id, round, picked) });
    return { is_selected: true, hand_status: UP, user_id: picked.user_id };
  }),

  'POST course/student/start/raise_hand': on(ofRound, (call) => {
    const { school, me, fields } = call;
    const { group_id, course_id } = fields;
    const round = studentsRound(call, fields);
    if (round.is_open !== ALLOWED) refuse(50056, 'raising hands is not allowed');
    // Pressing twice adds no second hand and sends no second event.
    if (round.hands.some(({ user_id, is_selected }) => user_id === me.authorId && !is_selected)) return;
    const hand = { student_raise_hand_id: randomUUID(), user_id: me.authorId, is_selected: false };
    round.hands.push(hand);
    sendEvent(call, group_id, EVENT.handChanged, { course_id, ...handFor(school, group_id, round, hand) });
  }),
  'POST course/student/end/raise_hand': on(ofRound, (call) => {
    const { school, me, fields } = call;
    const { group_id, course_id } = fields;
    const round = studentsRound(call, fields);
    const hand = round.hands.find(({ user_id, is_selected }) => user_id === me.authorId && !is_selected);
    // Either no hand was up or it has been selected in the meantime; a selected hand can't be
    // taken down any more.
    if (!hand) return;
    round.hands = round.hands.filter((other) => other !== hand);
    // The hand has left the round but is still held here, so the event can tell whose hand went
    // down.
    sendEvent(call, group_id, EVENT.handChanged, { course_id, ...handFor(school, group_id, round, hand, DOWN) });
  }),
});
