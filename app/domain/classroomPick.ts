import { randomNumberForData } from './classroomPeople';
import { sortedBy } from './order';
import type { ClassUser, Subgroup, TeachingClass } from './records';
import { cut } from './validate';

/** The ways to pick, by the numbers that requests and events have for them. */
export const APPOINTED = 1;
export const AT_RANDOM = 2;
export const BY_DRUM = 3;
export const IN_ORDER = 4;

/** A student or a group, as somebody who can be picked. */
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
/** As the school wants them in a random order. */
export const placeOf = ({ no, id, name, student_number: stu_number, class_id, class_name }: Candidate) => ({
  no: String(no),
  id,
  name,
  stu_number,
  class_id,
  class_name,
});

/** Draws lots; those who were drawn before keep their numbers, and newcomers get the next ones. */
export function inRandomOrder(candidates: Candidate[], before: Candidate[] = []) {
  const numbers = new Map(before.map(({ id, no }) => [id, no]));
  const last = Math.max(0, ...before.map(({ no = 0 }) => no));
  const known = candidates.flatMap((one) => (numbers.has(one.id) ? { ...one, no: numbers.get(one.id) } : []));
  const fresh = randomNumberForData(candidates.filter(({ id }) => !numbers.has(id)));
  return [...sortedBy(known, 'no', 'asc'), ...fresh.map((one) => ({ ...one, no: one.no + last }))];
}

/* At random */

const FACES = 8;
const oneOf = <One>(pool: One[], chance: () => number) => pool[Math.floor(chance() * pool.length)] as One;

/** Who shows while the lots are drawn. Nobody draws lots for one. */
export const facesOf = <One>(pool: One[], chance = Math.random) =>
  pool.length > 1 ? Array.from({ length: FACES }, () => oneOf(pool, chance)) : pool;

/**
 * Picks somebody. Eight times out of ten it is somebody whose turn has not come yet; when all have had theirs, a new
 * round begins. `turns` are the ids of those who have had it.
 */
export function drawFrom<One extends { id: string }>(pool: One[], turns: string[], chance = Math.random) {
  const isFair = pool.length > 1 && Math.floor(chance() * 10) >= 2;
  const waiting = pool.filter(({ id }) => !turns.includes(id));
  const drawn = oneOf(isFair && waiting.length ? waiting : pool, chance);
  const before = isFair && !waiting.length ? [] : turns;
  return { drawn, turns: before.includes(drawn.id) ? before : [...before, drawn.id] };
}

/* By the drum */

/** The flower goes from hand to hand. */
export type Drum = {
  step: number;
  isRunning: boolean;
  /** hands that it still goes through once the drum has stopped */
  left?: number;
};
const SLOTS = 5;
const MOST_LEFT = 3;

/** Whoever stops it can't choose where. */
export const stopDrum = (drum: Drum, chance = Math.random): Drum =>
  drum.left === undefined ? { ...drum, isRunning: false, left: Math.floor(chance() * (MOST_LEFT + 1)) } : drum;
/** One beat later. Whoever drums on while it is stopping only hurries it. */
export const beat = ({ step, isRunning, left }: Drum): Drum => ({
  step: step + Number(isRunning) + Number(Boolean(left)),
  isRunning,
  left: left && left - 1,
});
export const holderAt = <One>(pool: One[], step: number) => pool[step % pool.length];

/** A few holders at a time; they show one by one, and then the next few take their places. */
export function slotsAt<One>(pool: One[], step: number) {
  const count = Math.min(pool.length, SLOTS);
  const lit = step % count;
  return Array.from({ length: count }, (_, slot) => ({
    holder: holderAt(pool, step - lit + slot),
    isShown: slot <= lit,
    isLit: slot === lit,
  }));
}

/* Lists */

const LONGEST = 12;
const CUT = 10;
const short = (name: string) => (name.length > LONGEST ? `${cut(name, CUT)}...` : name);

/** What a list of students can be narrowed to. */
export const classFilters = (class_ids: string[], classes: TeachingClass[]) => [
  { class_id: '', title: '全部' },
  ...class_ids.flatMap((id) => {
    const found = classes.find(({ class_id }) => class_id === id);
    return found ? { class_id: id, title: short(found.class_name ?? '') } : [];
  }),
];
export const narrowed = (students: Candidate[], class_id: string, search: string) =>
  students.filter(
    (student) =>
      (class_id === '' || student.class_id === class_id) && (search.trim() === '' || student.name.includes(search)),
  );

/** Who is in a group; an answer that is still to come leaves the place free. */
export const membersLine = (members: { nickname?: string }[] | undefined, separator = '，') =>
  `成员：${members ? members.map(({ nickname }) => nickname).join(separator) || '无' : ''}`;
/** The same for an answer that may have failed. */
export const loadedMembersLine = ({ data, failed }: { data?: { nickname?: string }[]; failed: boolean }) =>
  failed && !data ? '成员：--' : membersLine(data);
