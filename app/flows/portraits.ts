/*
 * Gathers the figures for portraits of a schema, a sub-group, a course and a member. The loaders
 * send independent requests together, then combine the answers with the calculations in the domain
 * modules. If an answer that the figures depend on is missing, the whole result is undefined;
 * learning times in a sub-group may be missing on their own. The user's role decides which
 * requests are made for schemas and sub-groups.
 */
import type { MemberPlace, SchemaPlace, SubgroupPlace } from '#/domain/pageCalls';
import { scoredItems } from '#/domain/portraitAdvice';
import {
  type CourseBoard,
  countKinds,
  type MemberPortrait,
  progressOf,
  type SchemaPortrait,
  type StudyTime,
  type SubgroupPortrait,
  schemaPortrait,
} from '#/domain/portraits';
import { averageOf, type StudentTotals } from '#/domain/ranking';
import type { Role, Subgroup, Task } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { getSubTasks } from '#/domain/tasks';
import { nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { getOrLoadMembers } from './course/people';
import { querySubgroupMemberDetails } from './course/subgroups';

/** The data of all answers, or undefined if one is missing: figures without it would be wrong. */
async function allData<Data>(answers: Promise<ApiResponse<Data>>[]) {
  // `Promise.all` keeps the order of the requests, whichever is answered first.
  // `loadSubgroupPortrait` relies on this to match details to tasks by index.
  const found = await Promise.all(answers);
  // The extra array keeps data that is itself a list together as one entry, since `flatMap`
  // flattens one level.
  const data = found.flatMap((answer) => (answer?.success ? [answer.data] : []));
  // With three answers and one failure, 2 is not 3, so the result is undefined. No requests at all
  // give an empty list, which counts as success.
  return data.length === found.length ? data : undefined;
}

const detailsOf = (group_id: string, tasks: Task[], subgroup_id?: string) =>
  allData(tasks.map(({ id: task_id }) => HomeApi.queryTaskDetails({ group_id, task_id, subgroup_id })));

/** Tasks of sub-groups, and the ids of those sub-groups whose tasks the user may not see. */
type GroupTasks = { tasks: Task[]; hiddenIds: string[] };

async function tasksOfCourse(group_id: string, role: Role): Promise<GroupTasks | undefined> {
  const notices = await HomeApi.queryTaskNotices({ group_id, role });
  if (!notices?.success) return;
  const { student_tasks, teacher_tasks } = notices.data;
  return { tasks: getSubTasks([...student_tasks, ...teacher_tasks]), hiddenIds: [] };
}

/** For a whole course, students get only their own tasks. So those of the other sub-groups are requested one by one. */
async function tasksOfEach(group_id: string, subgroups: Subgroup[], role: Role): Promise<GroupTasks | undefined> {
  const notices = await inBackground(() =>
    Promise.all(subgroups.map(({ id }) => HomeApi.querySubgroupTaskNotices({ group_id, subgroup_id: id, role }))),
  );
  // No answer at all gives up the whole portrait. An answer without success is different: its
  // sub-group goes into `hiddenIds`, and the others still count.
  if (!notices.every((answer) => answer)) return;
  const tasks = notices.flatMap((answer) => (answer?.success ? answer.data : []));
  // A task given to several sub-groups comes back once for each. Keyed by id, `[a, b]` and `[b,
  // c]` become a, b, c, so the details of b are requested and counted once.
  return {
    tasks: [...new Map(tasks.map((task) => [task.id, task])).values()],
    hiddenIds: subgroups.filter((_, index) => !notices[index]?.success).map(({ id }) => id),
  };
}

export async function loadSchemaPortrait({ group_id, schema_id }: SchemaPlace): Promise<SchemaPortrait | undefined> {
  const role = readState(userRoleSelector);
  const subgroups = await querySubgroupMemberDetails({ group_id, subgroup_schemas_id: schema_id });
  if (!subgroups?.success) return;
  const known = await (role === STUDENT ? tasksOfEach(group_id, subgroups.data, role) : tasksOfCourse(group_id, role));
  // An empty task list is truthy and goes on to a portrait without tasks; undefined stops here.
  const tasks = known && (await detailsOf(group_id, known.tasks));
  return tasks && schemaPortrait(subgroups.data, tasks, known.hiddenIds);
}

async function namesIn(group_id: string) {
  const members = await getOrLoadMembers(group_id);
  return members && new Map(members.map(({ user_id, nickname = '' }) => [user_id, nickname]));
}

/** Adds the learning times of members, with one request for all: there may be a thousand of them. */
async function timesOf(group_id: string) {
  // The result is a function, so this request can run beside the one for the members, before
  // anybody knows who they are.
  const answer = await HomeApi.groupRank({ group_id });
  // If the ranking fails, `minutes` is false and everybody's time is undefined, meaning unknown.
  // If it succeeds, somebody who is not in it gets 0.
  const minutes = answer?.success && new Map(answer.data.map(({ user_id, learn_length }) => [user_id, learn_length]));
  // New members are not in the ranking yet.
  return (people: StudyTime[]) =>
    people.map((one) => ({ ...one, minutes: minutes ? (minutes.get(one.id) ?? 0) : undefined }));
}

/** Students see only their own learning time, and the average. */
function ownTime(people: StudyTime[], total: StudentTotals | undefined): StudyTime[] {
  // Without totals the id to compare with is undefined, so nobody matches and the average stands
  // alone.
  const own = people.filter(({ id }) => id === total?.student?.user_id);
  // Unknown totals leave the average undefined, while totals without an average give 0.
  const average = { id: 'average', name: '人均', minutes: total && (averageOf(total)?.learn_length ?? 0) };
  return [...own.map((one) => ({ ...one, minutes: total?.student?.learn_length })), average];
}

export async function loadSubgroupPortrait({
  group_id,
  subgroup_id,
}: SubgroupPlace): Promise<SubgroupPortrait | undefined> {
  const role = readState(userRoleSelector);
  const [notices, people, names, totals, withTimes, tree] = await Promise.all([
    HomeApi.querySubgroupTaskNotices({ group_id, subgroup_id, role }),
    HomeApi.querySubgroupMembers({ group_id, subgroup_groups_id: subgroup_id }),
    namesIn(group_id),
    HomeApi.studentTotals({ group_id, subgroup_id }),
    role === STUDENT ? undefined : timesOf(group_id),
    HomeApi.queryCourseResources({ group_id }),
  ]);
  // Totals and times are not required here: without them the portrait still shows members and
  // tasks, with the minutes unknown.
  if (!notices?.success || !people?.success || !names || !tree?.success) return;
  const tasks = await detailsOf(group_id, notices.data, subgroup_id);
  if (!tasks) return;
  // The name from the course's member list comes first; the sub-group's own nickname serves for
  // somebody who is not on that list.
  const members = people.data.map(({ user_id: id, nickname = '' }) => ({ id, name: names.get(id) ?? nickname }));
  const total = totals?.success ? totals.data : undefined;
  // `tasks[index]` holds the details of `notices.data[index]`, so neither list may be filtered or
  // sorted in between. The slice passes `progressOf` a list of one, which gives the progress of
  // that task alone. A task whose node is not in the tree keeps its own name.
  return {
    size: members.length,
    minutes: total?.learn_length,
    members: withTimes ? withTimes(members) : ownTime(members, total),
    tasks: notices.data.map(({ id, node_id, name }, index) => ({
      id,
      name: nodeOf(tree.data, node_id)?.name ?? name,
      ...progressOf(subgroup_id, tasks.slice(index, index + 1)),
    })),
  };
}

export async function loadCourseBoard(course: { group_id: string }): Promise<CourseBoard | undefined> {
  const [students, tree] = await Promise.all([HomeApi.studentTotals(course), HomeApi.queryCourseResources(course)]);
  if (!students?.success || !tree?.success) return;
  return { students: students.data, resources: countKinds(tree.data) };
}

/**
 * Zeros for a student without totals, and for an average that can't be formed, so that the
 * portrait always has both sets of figures.
 */
const NOTHING = { learn_length: 0, register_count: 0, task_count: 0 };

async function loadStudentPortrait(place: { group_id: string; user_id: string }): Promise<MemberPortrait | undefined> {
  const [students, grade] = await Promise.all([HomeApi.studentTotals(place), HomeApi.gradeStudentTip(place)]);
  if (!students?.success || !grade?.success) return;
  return {
    // New members have no totals yet.
    student: students.data.student ?? NOTHING,
    average: averageOf(students.data) ?? NOTHING,
    items: grade.data ? scoredItems(grade.data) : [],
  };
}

export async function loadMemberPortrait({ role, ...place }: MemberPlace): Promise<MemberPortrait | undefined> {
  // The place carries the role as text, so the constant is converted before comparing. Every other
  // role gets the teaching figures.
  if (role === String(STUDENT)) return loadStudentPortrait(place);
  const answer = await HomeApi.groupTeachingTip(place);
  // A successful answer without data becomes an empty `teaching`, which the caller can tell from
  // undefined, the sign of a failed request.
  return answer?.success ? { teaching: answer.data ?? {} } : undefined;
}
