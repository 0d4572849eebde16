/*
 * Manages the ways a course is divided: schemas, their groups, and the memberships that tie people
 * to groups, all kept in arrays on the `School`. The teaching classes of a course are shown as one
 * more schema, built on demand and locked, so code that reads through `schemasOf`, `groupsOf` and
 * `peopleIn` needn't tell classes from groups. Handlers that change an existing schema or group
 * find it first, then check rights and lock, and only then touch the arrays. Where an event is
 * sent, it follows the change. Tasks use the same lookups to work out who has to do them.
 */
import { randomUUID } from 'node:crypto';
import { courseOf, memberOf, nameIn, personIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import type { Place } from '../records/resources';
import { membership, newSubgroup, numbered, type Subgroup, type SubgroupSchema } from '../records/subgroups';
import type { Task } from '../records/tasks';
import { refuse } from '../refusal';
import { needReader, needTeacher, ROLE, roleIn, studentsOf } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { json, list, number, oneOf, optional, text } from '../shapes';
import { DELETED } from '../trees';

/**
 * `LOCKED` is a value of a schema's `lock`, while `RANDOM` and `FREE` are values of its `type`.
 * That two of them are the same number has no meaning.
 */
const LOCKED = 2;
const RANDOM = 2;
const FREE = 3;

/** The teaching classes count as one more schema, so that a task can go to classes as it goes to groups. */
function classesAsSchema(school: School, group_id: string): SubgroupSchema {
  // Nothing of this schema is stored, so its id is derived from the course and stays the same
  // between requests: course `c1` gives `c1-classes`. `schema_type` 2 makes `groupsOf` read the
  // classes, and the fixed lock makes `openSchema` and the delete route refuse it.
  const { creator: creator_id, created_at } = courseOf(school, group_id);
  return {
    id: `${group_id}-classes`,
    group_id,
    title: '教学班',
    type: 1,
    schema_type: 2,
    lock: LOCKED,
    creator_id,
    created_at,
  };
}
/**
 * The first entry is a new object on every call, so a change to it would be lost. The others are
 * the stored objects themselves, which is why the update route can change a schema in place.
 */
const schemasOf = (school: School, group_id: string) => [
  classesAsSchema(school, group_id),
  ...school.subgroupSchemas.filter((schema) => schema.group_id === group_id),
];
/**
 * Without `group_id` the schemas of all courses are searched, for requests that name a schema but
 * not its course. With it, a schema of another course counts as not existing.
 */
const schemaOf = (school: School, wanted: string, group_id?: string) =>
  school.courses
    .filter(({ id }) => !group_id || id === group_id)
    .flatMap((course) => schemasOf(school, course.id))
    .find(({ id }) => id === wanted) ?? refuse(50028, 'schema does not exist');

function groupsOf(school: School, schema: SubgroupSchema): Subgroup[] {
  // Groups made by people are stored with their schema's id. The rest of the function handles the
  // teaching classes.
  if (schema.schema_type === 1)
    return school.subgroups.filter(({ subgroup_schemas_id }) => subgroup_schemas_id === schema.id);
  const { group_id, creator_id } = schema;
  return school.classes
    .filter((teachingClass) => teachingClass.group_id === group_id)
    .map(({ class_id: id, class_name: group_name }, index) => {
      // A class keeps its own id as the group id, so `peopleIn` can find its people by `class_id`.
      // Its number is its position among the classes of the course, starting at 1, and its own
      // name replaces the one that `newSubgroup` gave.
      const place = { id, group_id, creator_id, subgroup_schemas_id: schema.id };
      return { ...newSubgroup(place, index + 1), group_name };
    });
}
/** A group that really is where the request says. */
export const groupOf = ({ subgroups }: School, { group_id, subgroup_schemas_id, subgroup_groups_id }: Place) =>
  subgroups.find(
    (group) =>
      group.id === subgroup_groups_id &&
      group.group_id === group_id &&
      (!subgroup_schemas_id || group.subgroup_schemas_id === subgroup_schemas_id),
  ) ?? refuse(50015, 'subgroup does not exist');

/** A group or a teaching class of a course, and the schema that it belongs to. */
export const groupIn = (school: School, group_id: string, id: string) =>
  schemasOf(school, group_id)
    .flatMap((schema) => groupsOf(school, schema).map((group) => ({ schema, group })))
    .find(({ group }) => group.id === id) ?? refuse(50015, 'subgroup does not exist');

/** Who is in a group or a teaching class. */
export const peopleIn = (school: School, id: string) =>
  [
    ...school.subgroupMembers.filter(({ subgroup_groups_id }) => subgroup_groups_id === id),
    ...school.members.filter(({ class_id }) => class_id === id),
  ].map(({ user_id }) => user_id);

/** Those who have to do a task; for one group alone, or all of them. Only students of the course do. */
export function peopleFor(school: School, task: Task, target?: string) {
  const { assign_to_type, assign_to_ids, finish_type, done, sent_back } = task;
  const students = studentsOf(school, task.group_id).map(({ user_id }) => user_id);
  // Type 3 means the whole course, so `target` makes no difference here.
  if (assign_to_type === 3) return students;
  const ids = target ? [target] : assign_to_ids;
  // Type 1 holds user ids, not group ids. The filter drops people who aren't students of the
  // course, such as somebody who has left it.
  if (assign_to_type === 1) return ids.filter((id) => students.includes(id));
  // Who has answered a task keeps it when they are moved to a class that doesn't have it.
  const placed = assign_to_ids.flatMap((id) => peopleIn(school, id));
  // Only with `finish_type` 1 do earlier answers keep somebody on the task. Answers that were sent
  // back count as well.
  const answered = finish_type === 1 ? [...done, ...sent_back] : [];
  // Say a task went to classes A and B, and a student answered it in A. After a move to C the
  // student is in neither class, so the answer keeps them under A. After a move to B they are in
  // `placed` and count under B alone. That is why `placed` is built from all assigned ids, even
  // when `target` names one group.
  const moved = answered.filter(({ user_id, group = '' }) => ids.includes(group) && !placed.includes(user_id));
  // The set keeps somebody who is found in two of the groups from being listed twice.
  const chosen = new Set([...ids.flatMap((id) => peopleIn(school, id)), ...moved.map(({ user_id }) => user_id)]);
  return [...chosen].filter((id) => students.includes(id));
}

/** A schema as one person sees it. */
const schemaFor = (caller: Caller, schema: SubgroupSchema) => ({
  ...schema,
  is_student: roleIn(caller, schema.group_id) === ROLE.student,
  is_joined: groupsOf(caller.school, schema).some(({ id }) => peopleIn(caller.school, id).includes(caller.me.authorId)),
});
const groupFor = ({ school, me }: Caller, group: Subgroup) => {
  // The people are counted anew on each reading, so no stored count has to be kept in step when
  // members come and go.
  const people = peopleIn(school, group.id);
  return { ...group, actual_member_counts: people.length, user_exists: people.includes(me.authorId) };
};
/**
 * `role` is undefined for somebody who is still listed in a group but is no longer a member of the
 * course.
 */
const memberIn = (school: School, group_id: string, user_id: string) => ({
  ...personIn(school, group_id, user_id),
  group_id,
  role: memberOf(school, group_id, user_id)?.role,
});

/** A schema whose groups may be changed: by teachers and those whom `others` lets in, by nobody while it is locked. */
function openSchema(caller: Caller, id: string, others: (schema: SubgroupSchema) => boolean = () => false) {
  const schema = schemaOf(caller.school, id);
  // `others` is asked first, and teacher rights are needed only if it says no. The lock is looked
  // at afterwards and holds for teachers too, who have to unlock the schema through the update
  // route.
  if (!others(schema)) needTeacher(caller, schema.group_id);
  return schema.lock === LOCKED ? refuse(50030, 'schema is locked') : schema;
}
/** In a free schema the students make the groups, and choose one. */
const chosenBy = (caller: Caller) => (schema: SubgroupSchema) =>
  schema.type === FREE && roleIn(caller, schema.group_id) === ROLE.student;
/** A group that the caller made, or may change as a teacher. */
const needOwnGroup = (caller: Caller, place: Place) => {
  // The schema is taken from the group that was found, not from the request. Being the group's
  // creator replaces teacher rights here but doesn't get past the lock.
  const group = groupOf(caller.school, place);
  openSchema(caller, group.subgroup_schemas_id, () => group.creator_id === caller.me.authorId);
  return group;
};

/**
 * The event gets the group object itself, not its id, so it can still be sent after the group has
 * been deleted from the school.
 */
export const sendSubgroupEvent = (caller: Caller, code: number, subgroup: Subgroup, content = {}) =>
  sendEvent(caller, subgroup.group_id, code, content, { subgroup });
/**
 * Each person gets an event of their own, with their nickname in this course. An empty list sends
 * nothing.
 */
function sendMemberEvents(caller: Caller, code: number, subgroup: Subgroup, people: string[]) {
  for (const id of people) {
    sendSubgroupEvent(caller, code, subgroup, { id, nickname: nameIn(caller.school, subgroup.group_id, id) });
  }
}

/** Somebody else may have added a group with the same number meanwhile: then the next free number is used. */
function freeNumber(
  { subgroups }: School,
  wanted: Pick<Subgroup, 'subgroup_schemas_id' | 'group_name' | 'group_number'>,
) {
  const { subgroup_schemas_id, group_name, group_number } = wanted;
  const taken = subgroups
    .filter((group) => group.subgroup_schemas_id === subgroup_schemas_id)
    .map((group) => group.group_number);
  // If 3 is wanted while 3 and 4 are taken, the group gets 5. A name that is just the numbered
  // default for 3 becomes the one for 5, while a name that somebody chose is kept. Numbers are
  // compared within one schema, so two schemas can both have a group 1.
  let free = group_number;
  while (taken.includes(free)) free++;
  return { group_name: group_name === numbered(group_number) ? numbered(free) : group_name, group_number: free };
}

/** Deals students out to groups, one after another. */
const dealOut = (groups: Subgroup[], students: { user_id: string }[]) =>
  groups.flatMap((group, turn) =>
    students.filter((_, index) => index % groups.length === turn).map(({ user_id }) => membership(group, user_id)),
  );

/**
 * Functions in this module also use `place` as a local name, which hides this shape inside them.
 */
const place = { group_id: text, subgroup_schemas_id: text, subgroup_groups_id: text };
const ofSchema = { group_id: text, subgroup_schemas_id: text };

/** Ways to divide a course, their groups and who is in them. */
export const subgroupService = service(paths.baseApi_inner, 'ov', {
  'GET subgroup/querySubgroupSchema': on({ group_id: text }, (call) => {
    needReader(call, call.fields.group_id);
    return schemasOf(call.school, call.fields.group_id).map((schema) => schemaFor(call, schema));
  }),
  'POST subgroup/addSubgroupSchema': on(
    {
      title: text,
      type: oneOf(1, RANDOM, FREE),
      group_id: text,
      creator_id: text,
      group_counts: optional(text),
      class_ids: optional(list(text)),
      random_range: optional(oneOf(1, 2)),
    },
    (call) => {
      const { school, fields } = call;
      const { title, type, group_id, creator_id, group_counts, class_ids = [], random_range } = fields;
      needTeacher(call, group_id);
      // The test is negated on purpose: a missing or non-numeric count becomes NaN, for which `>
      // 0` is false, so it is refused just like 0. The code after such checks counts on `refuse`
      // not returning.
      if (type !== FREE && !(Number(group_counts) > 0)) refuse(400, 'missing or wrong: group_counts');
      if (type === RANDOM && !(class_ids.length && random_range))
        refuse(400, 'missing or wrong: class_ids, random_range');
      const id = randomUUID();
      // The fields that the schema and its groups have in common.
      const made = { group_id, creator_id };
      const schema = { ...made, id, title, type, schema_type: 1 as const, lock: 1, created_at: daysFromNow(0) };
      // A free schema may come without a count and then starts with no groups, since its students
      // make them.
      const subgroups = Array.from({ length: Number(group_counts ?? 0) }, (_, index) =>
        newSubgroup({ ...made, id: randomUUID(), subgroup_schemas_id: id }, index + 1),
      );
      // Schema, groups and memberships have to be stored before the answer is built, because
      // `schemaFor` and `groupFor` read them back from the school. Built earlier, the answer would
      // show empty groups.
      school.subgroupSchemas.push(schema);
      school.subgroups.push(...subgroups);
      // Only students of the chosen classes are dealt out; somebody without a class isn't drawn.
      const drawn = studentsOf(school, group_id).filter(({ class_id = '' }) => class_ids.includes(class_id));
      // The students go round the groups in turn. With five students and two groups, the first
      // group gets those at positions 0, 2 and 4 and the second those at 1 and 3, so sizes differ
      // by one at most.
      if (type === RANDOM) school.subgroupMembers.push(...dealOut(subgroups, drawn));
      return { ...schemaFor(call, schema), subgroups: subgroups.map((group) => groupFor(call, group)) };
    },
  ),
  'PUT subgroup/updateSubgroupSchema': on({ group_id: text, id: text, content: json }, (call) => {
    const { school, fields } = call;
    const schema = schemaOf(school, fields.id, fields.group_id);
    needTeacher(call, schema.group_id);
    // Just the title and the lock are taken from the content, and what is missing keeps its
    // present value. Other properties sent along are ignored.
    const { title = schema.title, lock = schema.lock } = fields.content as Partial<SubgroupSchema>;
    // A locked schema can be changed only by a request that unlocks it. With lock 2, sending a
    // title alone is refused, while a title together with lock 1 sets both. An open schema may be
    // renamed and locked in one go. The teaching classes are refused in either case.
    if (schema.schema_type === 2 || (schema.lock === LOCKED && lock === LOCKED)) refuse(50030, 'schema is locked');
    return schemaFor(call, Object.assign(schema, { title, lock }));
  }),
  'POST subgroup/delSubgroupSchema': on({ group_id: text, id: text }, (call) => {
    const { school, fields } = call;
    const schema = schemaOf(school, fields.id, fields.group_id);
    needTeacher(call, schema.group_id);
    // This also stops the schema of the teaching classes, so what follows deals with stored
    // schemas and groups only.
    if (schema.lock === LOCKED) refuse(50051, 'schema is locked');
    school.subgroupSchemas = school.subgroupSchemas.filter(({ id }) => id !== schema.id);
    // The groups can still be found though the schema is gone from the list, because `groupsOf`
    // needs no more than the schema object.
    deleteGroups(school, groupsOf(school, schema));
    sendEvent(call, schema.group_id, EVENT.schemaDeleted, { schemas_name: schema.title });
    return schema;
  }),

  'GET subgroup/querySubgroupGroup': on({ subgroup_schemas_id: text }, (call) => {
    const { school, fields } = call;
    // The request doesn't name a course, so the schema has to be found first: the right to read is
    // checked for the course that it belongs to.
    const schema = schemaOf(school, fields.subgroup_schemas_id);
    needReader(call, schema.group_id);
    return groupsOf(school, schema).map((group) => groupFor(call, group));
  }),
  'POST subgroup/addSubgroup': on(
    {
      group_name: text,
      group_id: text,
      creator_id: text,
      group_number: number,
      member_counts: number,
      subgroup_schemas_id: text,
    },
    (call) => {
      // Called for its checks alone. Students get past the teacher check only in a free schema.
      openSchema(call, call.fields.subgroup_schemas_id, chosenBy(call));
      // The order of the spreads matters: `freeNumber` comes last, so that its number and name
      // replace the requested ones.
      const group = { id: randomUUID(), ...call.fields, ...freeNumber(call.school, call.fields) };
      call.school.subgroups.push(group);
      return groupFor(call, group);
    },
  ),
  'POST subgroup/updateSubgroupGroup': on({ ...ofSchema, id: text, content: json }, (call) => {
    const { id, content, ...place } = call.fields;
    // The request calls the group's id `id`, but `groupOf` looks for `subgroup_groups_id`.
    const group = needOwnGroup(call, { ...place, subgroup_groups_id: id });
    // The route accepts any JSON as content, so the name has to be read through its shape here.
    const group_name = text.read(content.group_name, false) ?? refuse(400, 'missing or wrong: group_name');
    return groupFor(call, Object.assign(group, { group_name }));
  }),
  'POST subgroup/delSubgroupGroup': on({ ...ofSchema, id: text }, (call) => {
    const { school, fields } = call;
    const group = needOwnGroup(call, { ...fields, subgroup_groups_id: fields.id });
    deleteGroups(school, [group]);
    // The group is gone from the school by now, but the object found before is enough for the
    // event and the answer.
    sendSubgroupEvent(call, EVENT.subgroupDeleted, group);
    return group;
  }),

  'GET subgroup/querySubgroupMemberDetail': on(ofSchema, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    // Looking the schema up within the course ties it to the course for which reading was just
    // allowed.
    const groups = groupsOf(school, schemaOf(school, fields.subgroup_schemas_id, fields.group_id));
    const members = (id: string) => peopleIn(school, id).map((user_id) => memberIn(school, fields.group_id, user_id));
    return { subgroups: groups.map((group) => ({ ...groupFor(call, group), members: members(group.id) })) };
  }),
  'GET subgroup/member/queryMembers': on({ group_id: text, subgroup_groups_id: text }, (call) => {
    const { group_id, subgroup_groups_id } = call.fields;
    needReader(call, group_id);
    return peopleIn(call.school, subgroup_groups_id).map((user_id) => ({
      ...memberIn(call.school, group_id, user_id),
      subgroup_groups_id,
    }));
  }),
  'GET subgroup/queryMembsersNotInSubgroupSchema': on(ofSchema, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    const schema = schemaOf(school, fields.subgroup_schemas_id, fields.group_id);
    // Everybody who is in some group of this schema. Groups of other schemas don't count, and for
    // the teaching classes the result is the students without a class.
    const placed = groupsOf(school, schema).flatMap(({ id }) => peopleIn(school, id));
    return studentsOf(school, fields.group_id)
      .filter(({ user_id }) => !placed.includes(user_id))
      .map(({ user_id }) => memberIn(school, fields.group_id, user_id));
  }),
  'POST subgroup/member/addMember': on({ ...place, user_id: text }, (call) => {
    const { school, fields } = call;
    const group = groupOf(school, fields);
    // Three kinds of people may add a member: teachers, students in a free schema, and whoever
    // created the group. The lock stops them all.
    const schema = openSchema(
      call,
      group.subgroup_schemas_id,
      (of) => chosenBy(call)(of) || group.creator_id === call.me.authorId,
    );
    if (!memberOf(school, group.group_id, fields.user_id)) refuse(50007, 'not in the course');
    // A person can be in one group per schema, so all its groups are searched, not just the one
    // asked for. Being in a group of another schema is no obstacle.
    if (groupsOf(school, schema).some(({ id }) => peopleIn(school, id).includes(fields.user_id)))
      refuse(50054, 'in a subgroup already');
    const made = membership(group, fields.user_id);
    school.subgroupMembers.push(made);
    sendMemberEvents(call, EVENT.subgroupJoined, group, [fields.user_id]);
    return made;
  }),
  'POST subgroup/member/delMember': on({ ...place, user_id: text }, (call) => {
    leave(call, call.fields, [call.fields.user_id]);
  }),
  'POST subgroup/member/remove': on({ group_id: text, subgroup_groups_id: text, user_ids: list(text) }, (call) => {
    // This request has no schema id, and `groupOf` then finds the group by course and group id
    // alone.
    leave(call, call.fields, call.fields.user_ids);
  }),
  'POST subgroup/member/move': on({ ...place, user_ids: list(text) }, (call) => {
    const { school, fields } = call;
    const group = groupOf(school, fields);
    // No exception is passed, so only teachers can move people.
    openSchema(call, group.subgroup_schemas_id);
    const inIt = peopleIn(school, group.id);
    // People who are in the group already are left out: their membership stays as it is and no
    // event is sent for them.
    const newcomers = fields.user_ids.filter((id) => !inIt.includes(id));
    // Only memberships in the same schema are replaced. Somebody in group A of this schema and
    // group X of another, moved to B, leaves A and stays in X.
    const moves = (member: { subgroup_schemas_id: string; user_id: string }) =>
      member.subgroup_schemas_id === group.subgroup_schemas_id && newcomers.includes(member.user_id);
    // Has to be collected before the memberships are replaced, since the events below need to know
    // which groups people came from. A person who was in no group gets just the joining event.
    const before = school.subgroupMembers.filter(moves);
    school.subgroupMembers = school.subgroupMembers.filter((member) => !moves(member));
    school.subgroupMembers.push(...newcomers.map((user_id) => membership(group, user_id)));
    for (const member of before) sendMemberEvents(call, EVENT.subgroupLeft, groupOf(school, member), [member.user_id]);
    sendMemberEvents(call, EVENT.subgroupJoined, group, newcomers);
  }),
});

/** Deletes groups with their memberships and resources. */
function deleteGroups(school: School, groups: Subgroup[]) {
  // The type admits undefined because a resource need not belong to a group. The set itself holds
  // only real ids, so resources of the course as a whole are left alone.
  const gone = new Set<string | undefined>(groups.map(({ id }) => id));
  school.subgroups = school.subgroups.filter(({ id }) => !gone.has(id));
  school.subgroupMembers = school.subgroupMembers.filter(({ subgroup_groups_id }) => !gone.has(subgroup_groups_id));
  // Resources stay in the list and are only marked, unlike the groups and memberships, which are
  // removed.
  for (const node of school.resources) if (gone.has(node.subgroup_groups_id)) node.del = DELETED;
}

function leave(caller: Caller, place: Place, user_ids: string[]) {
  const { school } = caller;
  const group = groupOf(school, place);
  // Needs a teacher and an unlocked schema, whichever of the two routes calls it.
  openSchema(caller, group.subgroup_schemas_id);
  const leaves = ({ subgroup_groups_id, user_id }: { subgroup_groups_id: string; user_id: string }) =>
    subgroup_groups_id === group.id && user_ids.includes(user_id);
  const gone = school.subgroupMembers.filter(leaves);
  // Refused only if none of the people is in the group. Otherwise those who aren't in it are
  // passed over and the others are removed.
  if (!gone.length) refuse(50027, 'not in the subgroup');
  school.subgroupMembers = school.subgroupMembers.filter((member) => !leaves(member));
  for (const { user_id } of gone) {
    // Taking oneself out is reported as quitting, and being taken out by somebody else as having
    // left.
    sendMemberEvents(caller, user_id === caller.me.authorId ? EVENT.subgroupQuit : EVENT.subgroupLeft, group, [
      user_id,
    ]);
  }
}
