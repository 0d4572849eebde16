/*
 * Serves the resource tree of a course: listing, reading, adding, changing, moving and deleting
 * its nodes, and the views, tags and knowledge that go with them. `seenBy` decides what somebody
 * gets to see, and `readable` puts the checks for a single resource in front of it. Requests that
 * change resources need a teacher, several of them through `taught`. Deleting marks nodes and
 * leaves them in `school.resources`, so `readable` has to look for the mark, while the tasks on
 * them are really removed.
 */
import { courseOf, memberOf } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import { newResource, type ResourceNode } from '../records/resources';
import { onResource, type Task } from '../records/tasks';
import { refuse } from '../refusal';
import { isClosedTo, needReader, needTeacher, type Reader, ROLE, rank, roleIn, seesAll, studentsOf } from '../rights';
import { type Caller, on, service } from '../service';
import { anyText, flag, number, oneOf, optional, record, text } from '../shapes';
import {
  addBranches,
  branch,
  DELETED,
  described,
  FILE,
  FOLDER,
  folderIn,
  liveTree,
  moveWithin,
  moving,
  nodeIn,
  QUESTIONS,
  refuseRoot,
  rewrite,
  treeOf,
} from '../trees';
import { playedTo } from './classroom';
import { peopleFor } from './subgroups';

const DISCUSSION = 8;
/**
 * The value of `public` that opens a resource to everybody who can read the course. With 1 it
 * stays hidden from students unless something else opens it.
 */
const PUBLIC = 2;

const ofCourse = { group_id: text };
const ofNode = { ...ofCourse, node_id: text };

/**
 * Resources as somebody sees them, if at all. Students see what was opened to them and what they have tasks on; so do
 * visitors. A task that others have is none for a student. What is in `played` they see, though it may be hidden.
 */
function seenBy(caller: Reader, group_id: string, played: string[] = []) {
  // The tasks are gone through once for the group, and the function returned is then applied to
  // each node. It gives a list with one node or none, so that `flatMap` can filter and replace in
  // one go.
  const { school, me } = caller;
  const role = roleIn(caller, group_id);
  // Stays empty for anyone but students, so teachers keep seeing the tasks of all.
  const ofOthers = school.tasks.filter(
    (task) => role === ROLE.student && task.group_id === group_id && !peopleFor(school, task).includes(me.authorId),
  );
  const hidden = new Set(ofOthers.map(({ node_id }) => node_id));
  return (node: ResourceNode): ResourceNode[] => {
    // The fields of `onResource()` are laid over a copy, because the stored node still has to show
    // the task to those who have it. The next line tests the copy, so a field replaced here can no
    // longer open the node.
    const seen = hidden.has(node.id) ? { ...node, ...onResource() } : node;
    // One reason is enough. Folders are open even if nothing in them is. A file with `public` 1
    // and `published` 0 is seen by students only while its id is in `played`.
    const isOpen = seen.type === FOLDER || seen.public === PUBLIC || seen.published === 1 || played.includes(node.id);
    return seesAll(role) || isOpen ? [seen] : [];
  };
}

/** A resource that the caller may look at. */
export function readable(caller: Reader, node_id: string, played?: string[]) {
  // The caller names only the resource, so the group that the rights are checked against comes
  // from the node itself.
  const node = nodeIn(caller.school.resources, node_id);
  const { group_id, del, subgroup_groups_id } = node;
  // Answered before the rights are checked, so a deleted resource is gone for teachers too.
  if (del === DELETED || subgroup_groups_id) return refuse(50015, 'resource is not exist');
  needReader(caller, group_id);
  // When the course is closed to the caller, only what a class is playing gets past this. `seenBy`
  // still has to agree afterwards.
  if (isClosedTo(caller, group_id) && !played?.includes(node_id)) refuse(50001, 'no permission');
  return seenBy(caller, group_id, played)(node)[0] ?? refuse(50001, 'no permission');
}

/** A resource for those who teach the course. */
function taught(caller: Reader, group_id: string, node_id: string) {
  needTeacher(caller, group_id);
  // The search covers only the group whose teacher was just checked. Searching all resources would
  // let a teacher of one course change those of another.
  return refuseRoot(nodeIn(liveTree(caller.school, { group_id }), node_id));
}

/** Sends an event about a task, but not to students who neither have it nor had it `before`. */
export function sendTaskEvent(caller: Caller, code: number, task: Task, before: string[] = []) {
  const { school } = caller;
  const { group_id, node_id, task_type } = task;
  const { name } = nodeIn(school.resources, node_id);
  // `before` holds those who had the task until now; without them, somebody taken off it wouldn't
  // hear of the change.
  const involved = [...before, ...peopleFor(school, task)];
  const students = studentsOf(school, group_id).map(({ user_id }) => user_id);
  // The event names whom to leave out, so teachers still get it. With students A, B and C,
  // `before` holding A and the task now given to B, only C is left out.
  const except = students.filter((id) => !involved.includes(id));
  sendEvent(caller, group_id, code, { node_id, name, task_type }, { except });
}

/** Who made a resource or the course may delete it, and so may those who stand above its maker. */
export function mayDelete({ school, me }: Reader, { group_id, creator }: ResourceNode) {
  const rankOf = (user: string) => rank(memberOf(school, group_id, user)?.role);
  // The rank has to be higher, not equal, so two teachers of the same rank can't delete each
  // other's resources. The creator of the course passes whatever the ranks are.
  return [creator, courseOf(school, group_id).creator].includes(me.authorId) || rankOf(me.authorId) > rankOf(creator);
}

export const resourceService = service(paths.baseApi_inner, 'ov', {
  'GET resource/queryCourseResources': on(ofCourse, (call) => {
    const { group_id } = call.fields;
    needReader(call, group_id);
    // `seenBy` gets no played ids here, so a hidden resource isn't listed even while a class plays
    // it.
    return treeOf(call.school, { group_id }).flatMap(seenBy(call, group_id));
  }),
  'GET resource/queryResource': on({ node_id: text, is_scan_resource: optional(flag) }, (call) =>
    readable(call, call.fields.node_id, playedTo(call)),
  ),
  'POST resource/addResource': on(
    {
      ...ofCourse,
      parent_id: text,
      name: text,
      type: oneOf(1, 2, 3, 6, 7, 8, 9, 10, 11),
      resource: record,
      description: optional(anyText),
      open_anonymous_mode: optional(flag),
    },
    (call) => {
      const { school, me, fields } = call;
      const { group_id, parent_id, name, type, resource, description, open_anonymous_mode } = fields;
      needTeacher(call, group_id);
      const folder = folderIn(liveTree(school, { group_id }), parent_id);
      // A course may open new resources by itself, but question sets are left out of this and
      // start hidden.
      const isPublic = courseOf(school, group_id).is_resource_auto_public && type !== QUESTIONS;
      // For other types this is `false`, and spreading `false` adds nothing, so a description sent
      // with them is dropped.
      const discussion = type === DISCUSSION && { description, open_anonymous_mode };
      const made = addBranches(school.resources, folder, described(school, name, type, resource), (node) =>
        newResource({ ...node, ...discussion, group_id, creator: me.authorId, public: isPublic ? PUBLIC : 1 }),
      );
      // The shape of the answer depends on the type: a file request gets the list of all nodes
      // made, the others get a single node.
      return type === FILE ? made : made[0];
    },
  ),
  'POST resource/updateResource': on(
    { ...ofNode, name: optional(text), tag: optional(anyText), content: optional(anyText) },
    (call) => {
      // `content` is split off because `rewrite` deals with it; the other fields are assigned to
      // the node as they are.
      const { group_id, node_id, content, ...changed } = call.fields;
      const node = taught(call, group_id, node_id);
      // Compared with undefined, so an empty text counts as new content too.
      if (content !== undefined) rewrite(node, content);
      return Object.assign(node, changed);
    },
  ),
  'POST resource/updateAttribute': on({ ...ofNode, download: oneOf(1, 2) }, (call) => {
    const { group_id, node_id, download } = call.fields;
    return Object.assign(taught(call, group_id, node_id), { download });
  }),
  'POST resource/publicResources': on({ ...ofCourse, activity_node_ids: anyText, pub: oneOf(1, 2) }, (call) => {
    const { group_id, activity_node_ids, pub } = call.fields;
    needTeacher(call, group_id);
    const wanted = activity_node_ids.split(',');
    // Ids that aren't in this tree are passed over without a refusal: for 'a,b' with only a in the
    // course, a is changed and returned.
    const found = liveTree(call.school, { group_id }).filter(({ id }) => wanted.includes(id));
    for (const node of found) node.public = pub;
    sendEvent(call, group_id, EVENT.visibilityChanged);
    return found;
  }),
  'POST resource/moveResource': on({ ...ofCourse, ...moving }, (call) => {
    const { group_id, ...way } = call.fields;
    needTeacher(call, group_id);
    moveWithin(liveTree(call.school, { group_id }), way);
  }),
  'POST resource/delResource': on(ofNode, (call) => {
    const node = taught(call, call.fields.group_id, call.fields.node_id);
    // For the chosen node itself a lack of rights refuses the whole request; further down it only
    // keeps the nodes concerned.
    if (!mayDelete(call, node)) refuse(50001, 'no permission');
    // What the caller may not delete stays, and so do the folders on the way to it.
    const tree = liveTree(call.school, call.fields);
    const all = branch(tree, node);
    const stays = all.filter((below) => !mayDelete(call, below));
    // A node goes only if nothing that stays lies in its branch. If folder F holds A and B and the
    // caller may not delete B, then F has B in its branch, so F and B stay and A goes.
    const gone = all.filter((below) => !stays.some((kept) => branch(tree, below).includes(kept)));
    // The nodes are marked and not taken out, so `sendTaskEvent` can still look up their names for
    // the events below.
    for (const below of gone) below.del = DELETED;
    const isGone = ({ node_id }: { node_id: string }) => gone.some(({ id }) => id === node_id);
    // Each event goes out with the task itself, from which `sendTaskEvent` works out who had it;
    // the tasks are dropped afterwards.
    for (const task of call.school.tasks.filter(isGone)) sendTaskEvent(call, EVENT.taskRevoked, task);
    call.school.tasks = call.school.tasks.filter((task) => !isGone(task));
  }),

  'GET resource/activityTags': on({}, () => ['课前预习', '课堂练习', '课后作业'].map((title) => ({ title }))),
  'GET resource/qrcode/permission': on(ofNode, (call) => {
    const { group_id, node_id } = call.fields;
    const role = roleIn(call, group_id);
    const node = nodeIn(liveTree(call.school, { group_id }), node_id);
    const is_in_group = role !== ROLE.visitor;
    // Close to the rules of `readable`, but as an answer instead of a refusal. Visitors get false
    // even for a public resource, and being played in a class doesn't count.
    const is_can_access = is_in_group && !isClosedTo(call, group_id) && seenBy(call, group_id)(node).length > 0;
    return { is_can_access, roles: [role], is_in_group };
  }),
  'POST resource/history/user/view': on({ ...ofCourse, resource_id: text }, (call) => {
    const { school, me, fields } = call;
    // Without played ids, a view is recorded only for what the caller could also open outside a
    // class.
    const { group_id, id: node_id } = readable(call, fields.resource_id);
    // The earlier view of the same resource is replaced by one at the front, so each user has one
    // entry for a resource and the newest comes first: viewing A, B and A again leaves A, B.
    school.views = school.views.filter((view) => view.user_id !== me.authorId || view.node_id !== node_id);
    school.views.unshift({ user_id: me.authorId, group_id, node_id, view_time: daysFromNow(0) });
  }),
  'GET resource/history/user/view': on(ofCourse, (call) => {
    const { school, me, fields } = call;
    needReader(call, fields.group_id);
    const seen = school.views.filter((view) => view.user_id === me.authorId && view.group_id === fields.group_id);
    const tree = liveTree(school, fields);
    // Goes through the views and not through the tree, to keep the newest first. A view whose
    // resource isn't in the live tree finds no match and is left out of the answer, but stays
    // stored.
    return seen.flatMap(({ node_id, view_time }) =>
      tree
        .filter(({ id }) => id === node_id)
        .map(({ id, name, type, mimetype, parent_id }) => ({ id, name, type, mimetype, parent_id, view_time })),
    );
  }),
  'GET resource/recommend': on({ ...ofCourse, role: optional(number) }, (call) => {
    const { group_id } = call.fields;
    needReader(call, group_id);
    const known = liveTree(call.school, { group_id }).filter(({ knowledge }) => knowledge.length);
    // Only `public` counts here: a resource opened by a task isn't recommended, and teachers get
    // no more than students do.
    return known.filter(({ public: open }) => open === PUBLIC).map((node) => ({ ...node, knowledges: pointsOf(node) }));
  }),
  'GET graphs/kg/group/knowledge/bind': on({ ...ofCourse, activity_node_id: text }, (call) =>
    pointsOf(readable(call, call.fields.activity_node_id)),
  ),
  'GET graphs/kg/group/label/bind': on({ ...ofCourse, activity_node_id: text }, (call) => {
    const { tag } = readable(call, call.fields.activity_node_id);
    // The tag is a single text that serves as both id and title; without one the list is empty.
    return tag ? [{ id: tag, title: tag }] : [];
  }),
});

/**
 * The title doubles as the id, so resources that share a title share the same point. The handlers
 * above can use this constant because they run on a request, after the whole module has been
 * loaded.
 */
const pointsOf = ({ knowledge }: ResourceNode) =>
  knowledge.map((title) => ({ id: title, knowledge_id: title, title, kg_name: '课程知识图谱' }));
