/*
 * These are random actions of other people in a course, carried out by requests to the school's
 * server. addOthers puts a colleague and a classmate into the records and returns them with their
 * devices, and together with the dice and the server they form the scene that an act receives. An
 * act picks a fitting record from the server's present state, sends its request from one of the
 * devices and returns the fields for the log, or gives undefined if nothing fits. Records are
 * looked up anew for each act, because earlier acts may have changed or removed them.
 */
import { paths } from '../../school/prefixes';
import { type Account, newAccount } from '../../school/records/accounts';
import { instant } from '../../school/records/tasks';
import { person } from '../../school/school';
import { liveTree } from '../../school/trees';
import { type Device, deviceOf, type Server } from '../devices';
import type { Dice } from './dice';

const group_id = 'math';
const inner = paths.baseApi_inner;
/**
 * FOLDER, QUESTIONS and DISCUSSION are compared with the type of a node, STUDENT and ASSISTANT
 * with the role of a member, and FREE with the type of a group schema. Equal numbers therefore
 * mean different things.
 */
const FOLDER = 1;
const QUESTIONS = 7;
const DISCUSSION = 8;
const STUDENT = 1;
const ASSISTANT = 2;
const FREE = 3;
/** The screens of the test depend on these, so they are never deleted or renamed. */
const KEPT = ['math-limits', 'math-1', 'assigned'];

/** Adds members to the course who act without the app open. */
function addOthers(server: Server) {
  const { school } = server;
  const colleague = person(school, 'm001');
  // The colleague already has an account, but the classmate gets a new one. It is added to the
  // accounts before the membership below refers to its authorId.
  const classmate = newAccount(school.accounts.length, {
    loginName: 's003',
    nickname: '孙小虎',
    realname: '孙小虎',
    roles: ['student'],
  });
  school.accounts.push(classmate);
  // Both join directly in the records, without an invitation or a request. Only the student
  // belongs to a class.
  school.members.push(
    { group_id, user_id: colleague.authorId, role: 4 },
    { group_id, user_id: classmate.authorId, role: STUDENT, class_id: 'math-1' },
  );
  // Students carry their user id beside their device, because they send requests themselves and
  // are also named in those of the colleague.
  const student = (account: Account) => ({ id: account.authorId, ...deviceOf(server, account) });
  return {
    colleague: deviceOf(server, colleague),
    classmate: student(classmate),
    /** has the app open, and is sometimes removed from the course */
    guest: student(person(school, 's002')),
  };
}

type Scene = { dice: Dice; server: Server } & ReturnType<typeof addOthers>;
/** A random action; `undefined` if there is nothing to act on. */
type Act = (scene: Scene) => Promise<string> | undefined;

/** Sends a request and returns its fields, for the log. */
const ask = async (device: Device, method: 'POST' | 'PUT' | 'DELETE', path: string, fields: object = {}) => {
  // The course is added to the request but not to the returned text, so the log shows only the
  // fields that the act has chosen.
  await device.send(method, inner + path, { group_id, ...fields });
  return JSON.stringify(fields);
};
const post = (device: Device, path: string, fields?: object) => ask(device, 'POST', path, fields);

const ofCourse = <Known extends { group_id: string }>(known: Known[]) =>
  known.filter((one) => one.group_id === group_id);
/**
 * Leaves out the nodes directly below parent 1 and those in KEPT, so no act changes them through
 * this list. The folders below have no such exception: they can still receive resources.
 */
const nodes = ({ server: { school } }: Scene) =>
  liveTree(school, { group_id }).filter(({ id, parent_id }) => parent_id !== '1' && !KEPT.includes(id));
const folders = ({ server: { school } }: Scene) => liveTree(school, { group_id }).filter(({ type }) => type === FOLDER);
const students = ({ server: { school } }: Scene) => ofCourse(school.members).filter(({ role }) => role === STUDENT);
const tasks = ({ server: { school } }: Scene) => ofCourse(school.tasks);
/**
 * Groups count only if their schema doesn't have lock 2. The acts that pick a schema directly
 * apply the same condition.
 */
const groups = ({ server: { school } }: Scene) => {
  const open = school.subgroupSchemas.filter(({ lock }) => lock !== 2).map(({ id }) => id);
  return ofCourse(school.subgroups).filter(({ subgroup_schemas_id }) => open.includes(subgroup_schemas_id));
};
const placeOf = ({ id, subgroup_schemas_id }: { id: string; subgroup_schemas_id: string }) => ({
  subgroup_schemas_id,
  subgroup_groups_id: id,
});
/**
 * A class is open as long as it has no end time. The result is undefined when there is none, and
 * the acts on a class then do nothing.
 */
const openClass = ({ server: { school } }: Scene) => ofCourse(school.liveClasses).find(({ end_time }) => !end_time);
const isMember = ({ server: { school } }: Scene, { id }: { id: string }) =>
  ofCourse(school.members).some(({ user_id }) => user_id === id);
/**
 * Gives a term with a number, such as 导数42. Nothing keeps two names from being equal.
 */
const word = (dice: Dice) => `${dice.one(['极限', '导数', '积分', '级数', '向量'])}${dice.between(1, 99)}`;

/** The assignees of a task: everybody, one group, or a single student. */
function target(scene: Scene) {
  const { dice } = scene;
  const group = dice.one(groups(scene));
  const student = dice.one(students(scene));
  const type = dice.between(1, 3);
  if (type === 1 && student) return { assign_to_type: 1, assign_to_ids: student.user_id };
  if (type === 2 && group) return { assign_to_type: 2, assign_to_ids: group.id };
  // Also reached when a student or a group was thrown but none exists, so a task always has
  // assignees.
  return { assign_to_type: 3, assign_to_ids: group_id };
}
/**
 * The numbers for the start run from -2 to 0 and those for the end from 1 to 20, so a task never
 * ends before it starts.
 */
const times = (dice: Dice) => ({ start_time: instant(-dice.between(0, 2)), end_time: instant(dice.between(1, 20)) });

/** Actions for which the server sends events. */
export const actsWithEvents: { [what: string]: Act } = {
  'publishes a task': (scene) => {
    const { dice, colleague } = scene;
    // Folders can't be published, and a resource that is already out is not published again.
    const free = nodes(scene).filter(({ type, published }) => type !== FOLDER && !published);
    const node = dice.one(free);
    if (!node) return undefined;
    const publication = {
      ...times(dice),
      ...target(scene),
      finish_type: dice.between(1, 2),
      course_type: 1,
      notice: 1,
      is_course_task: '0',
      is_allow_after_submitted: false,
    };
    // The type of the node decides the request: questions go out as a survey with task_type 2,
    // discussions with task_type 6, and everything else as something to watch with task_type 1.
    // The last one takes a list of nodes, the other two a single id.
    if (node.type === QUESTIONS)
      return post(colleague, 'task/publish/survey', {
        ...publication,
        task_type: 2,
        activity_node_id: node.id,
        push_paper: {},
      });
    if (node.type === DISCUSSION)
      return post(colleague, 'task/publish/discussion', {
        ...publication,
        task_type: 6,
        activity_node_id: node.id,
        discussion_channel_type: 1,
      });
    return post(colleague, 'task/publish/watch', { ...publication, task_type: 1, activity_node_ids: [node.id] });
  },
  'changes when a task ends': (scene) => {
    const task = scene.dice.one(tasks(scene));
    // With no task to pick, the && passes the undefined on, which tells the caller that nothing
    // was done. Other acts use the same pattern.
    return task && post(scene.colleague, 'task/start_end_time', { task_id: task.id, ...times(scene.dice) });
  },
  'ends a task': (scene) => {
    const task = scene.dice.one(tasks(scene));
    return task && post(scene.colleague, 'resource/task/end', { task_id: task.id, node_id: task.node_id });
  },
  'revokes a task': (scene) => {
    const task = scene.dice.one(tasks(scene));
    return task && post(scene.colleague, 'resource/revokePublishRecord', { activity_node_ids: task.node_id });
  },
  'shows or hides a resource': (scene) => {
    // A node whose public is 2 gets 1, and any other gets 2, so a second throw on the same node
    // reverses the first. Questions are left out.
    const node = scene.dice.one(nodes(scene).filter(({ type }) => type !== QUESTIONS));
    return (
      node &&
      post(scene.colleague, 'resource/publicResources', { activity_node_ids: node.id, pub: node.public === 2 ? 1 : 2 })
    );
  },
  'moves somebody to another group': (scene) => {
    const [student, group] = [scene.dice.one(students(scene)), scene.dice.one(groups(scene))];
    if (!student || !group) return undefined;
    return post(scene.colleague, 'subgroup/member/move', { ...placeOf(group), user_ids: [student.user_id] });
  },
  'takes somebody out of a group': (scene) => {
    // The list of group members covers the whole school, so the ids of this course's open groups
    // narrow it down.
    const open = groups(scene).map(({ id }) => id);
    const member = scene.dice.one(
      scene.server.school.subgroupMembers.filter((one) => open.includes(one.subgroup_groups_id)),
    );
    if (!member) return undefined;
    return post(scene.colleague, 'subgroup/member/remove', {
      subgroup_groups_id: member.subgroup_groups_id,
      user_ids: [member.user_id],
    });
  },
  'joins or leaves a free group': (scene) => {
    const { school } = scene.server;
    const free = school.subgroupSchemas.filter(({ type }) => type === FREE).map(({ id }) => id);
    const group = scene.dice.one(groups(scene).filter((one) => free.includes(one.subgroup_schemas_id)));
    if (!group) return undefined;
    const { id: user_id } = scene.classmate;
    // The request is the same for joining and leaving. The act doesn't look whether the classmate
    // is in the group, so the outcome depends on the server's state.
    return post(scene.classmate, 'subgroup/member/addMember', { ...placeOf(group), user_id });
  },
  'deletes a group': (scene) => {
    const all = groups(scene);
    // Deletes a group only while there are more than three, so this act leaves at least three for
    // the others to use.
    const group = all.length > 3 ? scene.dice.one(all) : undefined;
    return (
      group &&
      post(scene.colleague, 'subgroup/delSubgroupGroup', {
        id: group.id,
        subgroup_schemas_id: group.subgroup_schemas_id,
      })
    );
  },
  'deletes a schema': (scene) => {
    const all = ofCourse(scene.server.school.subgroupSchemas).filter(({ lock }) => lock !== 2);
    const schema = all.length > 2 ? scene.dice.one(all) : undefined;
    return schema && post(scene.colleague, 'subgroup/delSubgroupSchema', { id: schema.id });
  },
  'makes a student an assistant, or a student again': (scene) => {
    const { dice, server } = scene;
    // The comparison takes in students and assistants and spares all higher roles. User 1004 keeps
    // the present role, too.
    const lower = ofCourse(server.school.members).filter(
      ({ role, user_id }) => role <= ASSISTANT && user_id !== '1004',
    );
    const member = dice.one(lower);
    if (!member) return undefined;
    // Whoever becomes a student again also needs a class, so this direction sends a class_id as
    // well.
    const change =
      member.role === STUDENT ? { role: String(ASSISTANT) } : { role: String(STUDENT), class_id: 'math-1' };
    return post(scene.colleague, 'group/updateRole', { member_id: member.user_id, ...change });
  },
  'mutes somebody, or lets them speak': (scene) => {
    const member = scene.dice.one(students(scene));
    // Only a ban of 1 is lifted, with -1. Any other value, even a missing one, counts as not muted
    // and becomes 1.
    return (
      member &&
      post(scene.colleague, 'group/updateMember', { member_id: member.user_id, ban: member.ban === 1 ? -1 : 1 })
    );
  },
  'removes a student, or asks them back': async (scene) => {
    const { dice, colleague, classmate, guest } = scene;
    // Half of the throws concern the guest, who has the app open, and the other half the
    // classmate.
    const student = dice.chance(0.5) ? guest : classmate;
    if (isMember(scene, student)) return post(colleague, 'group/delMember', { member_id: student.id });
    // Coming back takes two requests from two devices: the colleague invites, then the student
    // accepts. The first must be finished before the second, and only the fields of the second
    // reach the log.
    await post(colleague, 'group/invite', { member_id: student.id, role: STUDENT });
    return post(student, 'group/verifyInvite', { verify: 1, role: STUDENT, class_id: 'math-1' });
  },
  'leaves the course, or wants to come back': (scene) =>
    isMember(scene, scene.classmate)
      ? post(scene.classmate, 'group/quitGroup')
      : post(scene.classmate, 'group/joinGroup', { class_id: 'math-1', role: STUDENT }),
  'lets in who wants to join': ({ colleague }) => post(colleague, 'group/member/verify_invite/all', { verify: 1 }),
  'announces something': ({ dice, colleague }) =>
    post(colleague, 'group/announcement/v2', { content: `${word(dice)}的课改期` }),
  'changes an announcement': ({ dice, colleague, server }) => {
    const known = dice.one(ofCourse(server.school.announcements));
    return known && ask(colleague, 'PUT', `group/announcement/${known.id}`, { content: `${word(dice)}的课取消` });
  },
  'changes when the course ends': ({ dice, colleague }) =>
    post(colleague, 'group/updateGroup', { updateInfo: { group_id, endTime: instant(dice.between(30, 90)) } }),

  'begins or ends a class': (scene) => {
    const { colleague, dice } = scene;
    const open = openClass(scene);
    // An open class ends in about three of ten throws and otherwise goes on, so the acts that need
    // a class find one for a while.
    if (open) return dice.chance(0.3) ? post(colleague, 'course/closeCourse', { course_id: open.id }) : undefined;
    const begun = { group_name: '高等数学', parent_id: 'math-root', is_sync_resource: dice.chance(0.5) };
    return post(colleague, 'course/openCourse', { ...begun, class_ids: ['math-1'] });
  },
  'plays something in class': (scene) => {
    const open = openClass(scene);
    // Only resources in the folder that the class is teaching from can be played, so switching the
    // folder changes the choice.
    const node = scene.dice.one(
      nodes(scene).filter(({ type, parent_id }) => type !== FOLDER && parent_id === open?.parent_id),
    );
    if (!open || !node) return undefined;
    // The request has other names for the fields of a node: its id becomes node_id, and its
    // quote_id becomes resource_id.
    const { id: node_id, quote_id: resource_id, name: courseware_name, type: courseware_type, mimetype } = node;
    const played = { node_id, resource_id, courseware_name, courseware_type, mimetype };
    return post(scene.colleague, 'course/playCourseware', { course_id: open.id, ...played });
  },
  'teaches from another folder': (scene) => {
    const [open, folder] = [openClass(scene), scene.dice.one(folders(scene))];
    return open && folder && post(scene.colleague, 'course/switchFolder', { course_id: open.id, parent_id: folder.id });
  },
  'lets the class follow, or look around': (scene) => {
    const open = openClass(scene);
    // Built before it is certain that a class is open, hence the question marks. The && below
    // keeps these fields from being sent without one.
    const change = { course_id: open?.id, is_sync_resource: !open?.is_sync_resource };
    return open && post(scene.colleague, 'course/switch_course_sync', change);
  },
};

/** Actions without events: others see them only after a reload. */
export const actsWithoutEvents: { [what: string]: Act } = {
  'adds a resource': (scene) => {
    const folder = scene.dice.one(folders(scene));
    const made = { parent_id: folder?.id, name: word(scene.dice), resource: { content: '{}' } };
    return post(scene.colleague, 'resource/addResource', { ...made, type: scene.dice.one([FOLDER, 2]) });
  },
  'renames a resource': (scene) => {
    const node = scene.dice.one(nodes(scene));
    return node && post(scene.colleague, 'resource/updateResource', { node_id: node.id, name: word(scene.dice) });
  },
  'moves a resource': (scene) => {
    // Only resources are moved, never folders, so a folder can't end up inside itself. The
    // destination may be the folder where the resource already is.
    const [node, folder] = [
      scene.dice.one(nodes(scene).filter(({ type }) => type !== FOLDER)),
      scene.dice.one(folders(scene)),
    ];
    if (!node || !folder) return undefined;
    const way = { node_ids: [node.id], from_parent_id: node.parent_id, parent_id: folder.id };
    return post(scene.colleague, 'resource/moveResource', way);
  },
  'deletes a resource': (scene) => {
    // Folders are spared, so this act doesn't reduce the places where resources can be added or
    // moved to.
    const node = scene.dice.one(nodes(scene).filter(({ type }) => type !== FOLDER));
    return node && post(scene.colleague, 'resource/delResource', { node_id: node.id });
  },
  'renames somebody': (scene) => {
    const member = scene.dice.one(students(scene));
    return (
      member && post(scene.colleague, 'group/updateMember', { member_id: member.user_id, nickname: word(scene.dice) })
    );
  },
  'adds a class': ({ dice, colleague }) => post(colleague, 'group/class', { class_name: word(dice) }),
  'renames a class': ({ dice, colleague, server }) => {
    const known = dice.one(ofCourse(server.school.classes).filter(({ class_id }) => !KEPT.includes(class_id)));
    return known && ask(colleague, 'PUT', `group/class/${known.class_id}`, { class_name: word(dice) });
  },
  'moves a student to another class': (scene) => {
    const { dice, server, colleague } = scene;
    const [student, to] = [dice.one(students(scene)), dice.one(ofCourse(server.school.classes))];
    if (!student || !to) return undefined;
    // The new class is drawn from all classes of the course, so it can be the one the student is
    // already in.
    return post(colleague, 'group/member/to_class', { to_class_id: to.class_id, user_ids: [student.user_id] });
  },
  'adds a group': (scene) => {
    const { dice, server, colleague } = scene;
    const schema = dice.one(ofCourse(server.school.subgroupSchemas).filter(({ lock }) => lock !== 2));
    const made = { group_name: word(dice), group_number: 9, member_counts: 5000, creator_id: '1003' };
    return schema && post(colleague, 'subgroup/addSubgroup', { ...made, subgroup_schemas_id: schema.id });
  },
  'adds a schema': ({ dice, colleague }) =>
    post(colleague, 'subgroup/addSubgroupSchema', {
      title: word(dice),
      type: 1,
      creator_id: '1003',
      group_counts: '2',
    }),
  'renames a schema': ({ dice, colleague, server }) => {
    const free = ofCourse(server.school.subgroupSchemas).filter(({ id, lock }) => lock !== 2 && !KEPT.includes(id));
    const schema = dice.one(free);
    // The new title travels as JSON text inside the field content, not as a field of its own.
    const content = JSON.stringify({ title: word(dice) });
    return schema && ask(colleague, 'PUT', 'subgroup/updateSubgroupSchema', { id: schema.id, content });
  },
  // Only the applicants get an event.
  'sends away who wants to join': ({ colleague }) => post(colleague, 'group/member/verify_invite/all', { verify: 2 }),
  'takes an announcement back': ({ dice, colleague, server }) => {
    const all = ofCourse(server.school.announcements);
    // The last announcement is never taken back, so the act that changes one still finds
    // something.
    const known = all.length > 1 ? dice.one(all) : undefined;
    return known && ask(colleague, 'DELETE', `group/announcement/${known.id}`);
  },
  'finishes a task': (scene) => {
    // Takes only tasks for the whole course, so the classmate's group doesn't matter. Among the
    // tasks published here, task_type 1 stands for those to be watched, not for surveys or
    // discussions.
    const task = scene.dice.one(
      tasks(scene).filter(({ task_type, assign_to_type }) => task_type === 1 && assign_to_type === 3),
    );
    return task && post(scene.classmate, 'resource/finishActivity', { node_id: task.node_id, task_id: task.id });
  },
};

export type Others = ReturnType<typeof addOthers>;
export { addOthers };
