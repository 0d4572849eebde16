import type { MemberPlace, SchemaPlace, SubgroupPlace } from '#/domain/pageCalls';
import {
  averageOf,
  type CourseBoard,
  countKinds,
  type MemberPortrait,
  progressOf,
  type SchemaPortrait,
  type SubgroupPortrait,
  schemaPortrait,
} from '#/domain/portraits';
import type { Task } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import { scoredItems } from '#/domain/verdicts';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { querySubgroupMemberDetails } from '#/net/courseCalls';
import { select } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { peopleOf } from './course/people';

const TO_GROUPS = 2;

/** All of several answers, or nothing where one is missing: figures without it would be wrong. */
async function all<Data>(answers: Promise<Answer<Data>>[]) {
  const found = await Promise.all(answers);
  const data = found.flatMap((answer) => (answer?.success ? [answer.data] : []));
  return data.length === found.length ? data : undefined;
}

const detailsOf = (group_id: string, tasks: Task[], subgroup_id?: string) =>
  all(tasks.map(({ id, task_id = id }) => HomeApi.queryTaskDetails({ group_id, task_id, subgroup_id })));

export async function loadSchemaPortrait({ group_id, schema_id }: SchemaPlace): Promise<SchemaPortrait | undefined> {
  const [subgroups, notices] = await Promise.all([
    querySubgroupMemberDetails({ group_id, subgroup_schemas_id: schema_id }),
    HomeApi.queryTaskNotices({ group_id, role: select(userRoleSelector) }),
  ]);
  if (!subgroups?.success || !notices?.success) return;
  const { student_tasks, teacher_tasks } = notices.data;
  const toGroups = [...student_tasks, ...teacher_tasks].filter(({ assign_to_type }) => assign_to_type === TO_GROUPS);
  const tasks = await detailsOf(group_id, toGroups);
  return tasks && schemaPortrait(subgroups.data, tasks);
}

async function namesIn(group_id: string) {
  const members = await peopleOf(group_id);
  return members && new Map(members.map(({ user_id, nickname = '' }) => [user_id, nickname]));
}

async function minutesOf(group_id: string, user_id: string) {
  const answer = await HomeApi.queryDurationByUser({ group_id, user_id, clientType: 0, unit: 2 });
  return answer?.success ? answer.data.reduce((sum, { duration = 0 }) => sum + duration, 0) : undefined;
}

export async function loadSubgroupPortrait({
  group_id,
  subgroup_id,
}: SubgroupPlace): Promise<SubgroupPortrait | undefined> {
  const [notices, people, names, tree] = await Promise.all([
    HomeApi.querySubgroupTaskNotices({ group_id, subgroup_id, role: select(userRoleSelector) }),
    HomeApi.querySubgroupMembers({ group_id, subgroup_groups_id: subgroup_id }),
    namesIn(group_id),
    HomeApi.queryCourseResources({ group_id }),
  ]);
  if (!notices?.success || !people?.success || !names || !tree?.success) return;
  const [tasks, members] = await Promise.all([
    detailsOf(group_id, notices.data, subgroup_id),
    Promise.all(
      people.data.map(async ({ user_id: id, nickname = '' }) => ({
        id,
        name: names.get(id) ?? nickname,
        minutes: await minutesOf(group_id, id),
      })),
    ),
  ]);
  if (!tasks) return;
  return {
    members,
    tasks: notices.data.map(({ id, node_id, name }, index) => ({
      id,
      name: nodeOf(tree.data, node_id)?.name ?? name,
      ...progressOf(subgroup_id, tasks.slice(index, index + 1)),
    })),
  };
}

export async function loadCourseBoard(course: { group_id: string }): Promise<CourseBoard | undefined> {
  const [students, tree] = await Promise.all([HomeApi.groupRank(course), HomeApi.queryCourseResources(course)]);
  if (!students?.success || !tree?.success) return;
  return { students: students.data, resources: countKinds(tree.data) };
}

const NOTHING = { learn_length: 0, register_count: 0, task_count: 0 };

async function loadStudentPortrait(place: { group_id: string; user_id: string }): Promise<MemberPortrait | undefined> {
  const { group_id, user_id } = place;
  const [students, grade] = await Promise.all([HomeApi.groupRank({ group_id }), HomeApi.gradeStudentTip(place)]);
  if (!students?.success || !grade?.success) return;
  // Whoever has just joined is not counted yet.
  const student = students.data.find((one) => one.user_id === user_id) ?? { user_id, ...NOTHING };
  return {
    student,
    average: averageOf(students.data) ?? NOTHING,
    items: grade.data ? scoredItems(grade.data) : [],
  };
}

export async function loadMemberPortrait({ role, ...place }: MemberPlace): Promise<MemberPortrait | undefined> {
  if (role === String(STUDENT)) return loadStudentPortrait(place);
  const answer = await HomeApi.groupTeachingTip(place);
  return answer?.success ? { teaching: answer.data ?? {} } : undefined;
}
