/*
 * Turns a task's details and the people of its course into progress rows, and narrows such rows.
 * buildArchiveRows makes an unfinished row per student, then branches on the kind of recipient:
 * for everybody it marks the finishers, while for persons and groups it matches the parts by id
 * and judges them by their counts. Ids that match no current student or group give no row, and an
 * unknown kind gives an empty list.
 */
import { sortedBy } from './order';
import type { Member, Subgroup, SubgroupSchema, TaskDetails, TeachingClass } from './records';
import { STUDENT } from './roles';
import { sortByNumber } from './subgroups';
import { Distribution, FINISHED, Finish } from './tasks';
import { NodeType } from './tree';

const UNFINISHED = 1;

/** The progress of a student or group. */
export type ArchiveRow = {
  id: string;
  name: string;
  class_id?: string;
  class_name?: string;
  /** 2 finished, 1 not */
  finish: number;
  /**
   * A finished row can lack it, when the details name no finisher.
   */
  finish_time?: string;
  /** in seconds, for videos */
  watched_duration?: number;
  /** of a group whose members each finish on their own */
  members?: ArchiveRow[];
};

/** Tasks refer to people and groups only by id; this resolves them. */
export type CoursePeople = {
  members: Member[];
  classes: TeachingClass[];
  schemas: SubgroupSchema[];
  /**
   * The outer id is that of the schema; data holds its groups.
   */
  subgroups: { id: string; data: Subgroup[] }[];
};

type TaskPart = TaskDetails['detail_tasks'][number];
type Finisher = { user_id: string; finish_time?: string };
const finishersOf = ({ extra }: TaskPart): Finisher[] => extra?.finish_info ?? [];
/**
 * A part with 0 of 0 is not finished, though the comparison alone would let it through.
 */
const isFinished = ({ finish_count = 0, total_count = 0 }: TaskPart) => total_count > 0 && finish_count >= total_count;
const stateOf = (isDone: boolean) => (isDone ? FINISHED : UNFINISHED);
const byLatestFinish = <Row extends { finish_time?: string }>(rows: Row[]) => sortedBy(rows, 'finish_time', 'desc');

/** The students of a course by id, as rows that haven't finished. */
function studentRows({ type, node_type, watched_record = [] }: TaskDetails, { members, classes }: CoursePeople) {
  const classNames = new Map(classes.map(({ class_id, class_name }) => [class_id, class_name]));
  const watched = new Map(watched_record.map(({ user_id, watched_duration }) => [user_id, watched_duration]));
  // Rows of other tasks get no watched_duration at all; on a video, a student without a record
  // gets 0.
  const isVideo = (type ?? node_type) === NodeType.video;
  const students = members.filter(({ role }) => role === STUDENT);
  return new Map(
    students.map(({ user_id: id, nickname: name = '', class_id }): [string, ArchiveRow] => [
      id,
      {
        id,
        name,
        class_id,
        class_name: classNames.get(class_id ?? ''),
        finish: UNFINISHED,
        ...(isVideo && { watched_duration: watched.get(id) ?? 0 }),
      },
    ]),
  );
}

/** Marks the rows of those who have finished. */
function withFinishers(rows: ArchiveRow[], finishers: Finisher[]) {
  // Asking whether the id is there, not whether it has a time, also marks finishers whose time is
  // missing.
  const times = new Map(finishers.map(({ user_id, finish_time }) => [user_id, finish_time]));
  // Rows are copied, since a student may be in several groups that share the row and have finished
  // only for some of them.
  return rows.map((row) => (times.has(row.id) ? { ...row, finish: FINISHED, finish_time: times.get(row.id) } : row));
}

/** The names of the groups by id, sorted by schema. */
const groupNames = ({ schemas, subgroups }: CoursePeople) =>
  new Map(
    schemas.flatMap(({ id: schema_id, title = '' }) =>
      sortByNumber(subgroups.find(({ id }) => id === schema_id)?.data).map(
        ({ id, group_name = '' }): [string, string] => [id, `${title}/${group_name}`],
      ),
    ),
  );

/** One row for each student or group that has the task, without those who have left the course. */
export function buildArchiveRows(task: TaskDetails, people: CoursePeople): ArchiveRow[] {
  const { assign_to_type, finish_type, detail_tasks: parts } = task;
  const [first] = parts;
  // Without details it is unknown who has finished.
  if (!first) return [];
  const students = studentRows(task, people);

  // Only the first part counts here; finishers who are not students match no row.
  if (assign_to_type === Distribution.everybody) return withFinishers([...students.values()], finishersOf(first));

  if (assign_to_type === Distribution.persons) {
    return parts.flatMap((part) => {
      const student = students.get(part.assign_to_id);
      // The time depends on the part's own finish field, the state below on its counts.
      const finish_time = part.finish === FINISHED ? finishersOf(part)[0]?.finish_time : undefined;
      return student ? { ...student, finish: stateOf(isFinished(part)), finish_time } : [];
    });
  }

  if (assign_to_type !== Distribution.groups) return [];
  const names = groupNames(people);

  if (finish_type === Finish.alone) {
    return parts.flatMap((part) => {
      const { assign_to_id: id, subgroup_members = [] } = part;
      const name = names.get(id);
      if (name === undefined) return [];
      const known = subgroup_members.flatMap((user_id) => students.get(user_id) ?? []);
      const members = byLatestFinish(withFinishers(known, finishersOf(part)));
      const isDone = isFinished(part);
      // Sorting put the latest time first: members done at 2 and 5 make a finished group's time 5.
      return { id, name, finish: stateOf(isDone), finish_time: isDone ? members[0]?.finish_time : undefined, members };
    });
  }

  if (finish_type !== Finish.together) return [];
  const byGroup = new Map(parts.map((part) => [part.assign_to_id, part]));
  const isVideo = (task.node_type ?? task.type) === NodeType.video;
  // Walking the names, not the parts, gives the order by schema and group number.
  return [...names].flatMap(([id, name]) => {
    const part = byGroup.get(id);
    if (!part) return [];
    const isDone = isFinished(part);
    const finish_time = isDone ? byLatestFinish(finishersOf(part))[0]?.finish_time : undefined;
    const watched_duration = isVideo ? part.total_watched_time : undefined;
    return { id, name, finish: stateOf(isDone), finish_time, watched_duration };
  });
}

/**
 * Looks at the rows themselves, not at the members nested in them.
 */
export const finishedIn = (rows: ArchiveRow[]) => rows.filter(({ finish }) => finish === FINISHED);
export const unfinishedIn = (rows: ArchiveRow[]) => rows.filter(({ finish }) => finish === UNFINISHED);

type Narrowing = { class_id?: string; finish?: number; name?: string };
/**
 * A row must pass each condition that is set; an empty class, a finish of 0 and a blank name set
 * none. Group rows carry no class_id, so choosing a class removes them.
 */
export const narrowArchive = (rows: ArchiveRow[], { class_id, finish, name = '' }: Narrowing) =>
  rows.filter(
    (row) =>
      (!class_id || row.class_id === class_id) &&
      (!finish || row.finish === finish) &&
      (!name.trim() || row.name.includes(name)),
  );
