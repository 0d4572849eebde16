import { randomNumberForData } from './classroomPeople';
import { sortedBy } from './order';
import type { ClassUser, Subgroup, TeachingClass } from './records';
import { truncate } from './validate';

/** The ways to pick, by their codes in requests and events. */
export const APPOINTED = 1;
export const AT_RANDOM = 2;
export const BY_DRUM = 3;
export const RANDOM_ORDER = 4;

/** What is picked, by `choice_type`: a student, a group, or an item that the teacher wrote. */
export const PickChoice = { student: 1, group: 2, ownItem: 3 } as const;

/** What somebody is rated for, by `evaluate_type`. */
export const RatedFor = { rushAnswer: 3, raisedHand: 4, rushTask: 7 } as const;

/** A student or group that can be picked. */
export type Candidate = {
  id: string;
  name: string;
  /** their place in a random order */
  no?: number;
  /** of students */
  class_id?: string;
  class_name?: string;
  student_number?: string;
  /** how many are in a group */
  people?: number;
};
export const asCandidate = ({ user_id, nickname = '', ...student }: ClassUser): Candidate => {
  const { class_id, class_name, student_number } = student;
  return { id: user_id, name: nickname, class_id, class_name, student_number };
};
export const groupAsCandidate = ({ id, group_name = '', actual_member_counts }: Subgroup): Candidate => ({
  id,
  name: group_name,
  people: actual_member_counts,
});

export const targetOf = ({ id, name }: Candidate) => ({ assign_to_name: name, assign_to_id: id });
/** An entry of a random order, as the server stores it. */
export const asOrderEntry = ({ no, id, name, student_number: stu_number, class_id, class_name }: Candidate) => ({
  no: String(no),
  id,
  name,
  stu_number,
  class_id,
  class_name,
});

/** Numbers the candidates at random. Those who already have a number keep it, and new ones get the next numbers. */
export function inRandomOrder(candidates: Candidate[], before: Candidate[] = []) {
  const numbers = new Map(before.map(({ id, no }) => [id, no]));
  const last = Math.max(0, ...before.map(({ no = 0 }) => no));
  const known = candidates.flatMap((one) => (numbers.has(one.id) ? { ...one, no: numbers.get(one.id) } : []));
  const fresh = randomNumberForData(candidates.filter(({ id }) => !numbers.has(id)));
  return [...sortedBy(known, 'no', 'asc'), ...fresh.map((one) => ({ ...one, no: one.no + last }))];
}

/* At random */

const FACE_COUNT = 8;
const randomOf = <One>(pool: One[], random: () => number) => pool[Math.floor(random() * pool.length)] as One;

/** The candidates that flash by before the pick; a single candidate is shown at once. */
export const randomFaces = <One>(pool: One[], random = Math.random) =>
  pool.length > 1 ? Array.from({ length: FACE_COUNT }, () => randomOf(pool, random)) : pool;

/**
 * Picks a candidate. Eight times out of ten only those who haven't been picked in this round are eligible; once all
 * have been, a new round begins. `turns` holds the ids that were picked in this round.
 */
export function pickRandom<One extends { id: string }>(pool: One[], turns: string[], random = Math.random) {
  const isFair = pool.length > 1 && Math.floor(random() * 10) >= 2;
  const waiting = pool.filter(({ id }) => !turns.includes(id));
  const drawn = randomOf(isFair && waiting.length ? waiting : pool, random);
  const before = isFair && !waiting.length ? [] : turns;
  return { drawn, turns: before.includes(drawn.id) ? before : [...before, drawn.id] };
}

/* The drum game (击鼓传花): a flower is passed from one candidate to the next until the drum stops */

export type Drum = {
  step: number;
  isRunning: boolean;
  /** steps that remain after the drum was stopped */
  left?: number;
};
const VISIBLE_SLOTS = 5;
const MAX_EXTRA_STEPS = 3;

/** Adds up to three random steps, so that nobody can stop the flower at a chosen candidate. */
export const stopDrum = (drum: Drum, random = Math.random): Drum =>
  drum.left === undefined ? { ...drum, isRunning: false, left: Math.floor(random() * (MAX_EXTRA_STEPS + 1)) } : drum;
/** Passes the flower on. Starting the drum again while steps remain only makes it faster. */
export const advanceDrum = ({ step, isRunning, left }: Drum): Drum => ({
  step: step + Number(isRunning) + Number(Boolean(left)),
  isRunning,
  left: left && left - 1,
});
export const holderAt = <One>(pool: One[], step: number) => pool[step % pool.length];

/** The few candidates on screen: they light up one by one, and are then replaced by the next few. */
export function visibleSlots<One>(pool: One[], step: number) {
  const count = Math.min(pool.length, VISIBLE_SLOTS);
  const lit = step % count;
  return Array.from({ length: count }, (_, slot) => ({
    holder: holderAt(pool, step - lit + slot),
    isShown: slot <= lit,
    isLit: slot === lit,
  }));
}

/* Lists */

const MAX_PICKED_NAME_LENGTH = 12;
const SHORTENED_LENGTH = 10;
const shorten = (name: string) =>
  name.length > MAX_PICKED_NAME_LENGTH ? `${truncate(name, SHORTENED_LENGTH)}...` : name;

/** Filter options for a list of students. */
export const classFilters = (class_ids: string[], classes: TeachingClass[]) => [
  { class_id: '', title: '全部' },
  ...class_ids.flatMap((id) => {
    const found = classes.find(({ class_id }) => class_id === id);
    return found ? { class_id: id, title: shorten(found.class_name ?? '') } : [];
  }),
];
export const filterStudents = (students: Candidate[], class_id: string, search: string) =>
  students.filter(
    (student) =>
      (class_id === '' || student.class_id === class_id) && (search.trim() === '' || student.name.includes(search)),
  );

/** The names of a group's members; none while they are loading. */
export const membersLine = (members: { nickname?: string }[] | undefined, separator = '，') =>
  `成员：${members ? members.map(({ nickname }) => nickname).join(separator) || '无' : ''}`;
/** The same for a query that may have failed. */
export const loadedMembersLine = ({ data, failed }: { data?: { nickname?: string }[]; failed: boolean }) =>
  failed && !data ? '成员：--' : membersLine(data);
