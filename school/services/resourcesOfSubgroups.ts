/*
 * Serves the resource trees of a course's sub-groups: listing, reading, adding, changing, sharing,
 * deleting and moving. Handlers that get all three ids of a sub-group turn them into a stored
 * place through `known`, while those that get a node id go through `readableInSubgroup`, and
 * through `open` when the node is to change. Two levels of access run through it all: editors may
 * change things, and other students see only part of the tree. Deleted nodes are marked, so reads
 * must test `del`.
 */
import { EVENT } from '../eventCodes';
import { paths } from '../prefixes';
import { newResource, type Place, type ResourceNode } from '../records/resources';
import { refuse } from '../refusal';
import { needReader, type Reader, ROLE, roleIn, teaches } from '../rights';
import { on, service } from '../service';
import { anyText, flag, oneOf, optional, record, text } from '../shapes';
import {
  addBranches,
  branch,
  DELETED,
  described,
  FILE,
  folderIn,
  liveTree,
  moveWithin,
  moving,
  nodeIn,
  refuseRoot,
  rewrite,
  treeOf,
} from '../trees';
import { mayDelete } from './resources';
import { groupOf, peopleIn, sendSubgroupEvent } from './subgroups';

/**
 * The one type that needs a start and an end time when it is added.
 */
const DISCUSSION = 8;

/** The sub-group's members, the student who made it and the course's teachers work with its resources. */
const mayEditIn = ({ school, me }: Reader, { group_id, subgroup_groups_id = '' }: Place) =>
  teaches({ school, me }, group_id) ||
  peopleIn(school, subgroup_groups_id).includes(me.authorId) ||
  school.subgroups.some(({ id, creator_id }) => id === subgroup_groups_id && creator_id === me.authorId);
/**
 * True for an editor, otherwise the request ends here, so callers put it as a bare statement
 * before the first change.
 */
export const needEditor = (caller: Reader, place: Place) => mayEditIn(caller, place) || refuse(50001, 'no permission');
/** Other students see what the sub-group shows them. Who watches the course sees all of it. */
const seesAll = (caller: Reader, place: Place) =>
  mayEditIn(caller, place) || roleIn(caller, place.group_id) !== ROLE.student;

/** A sub-group that really is one of the course's. */
function known({ school }: Reader, place: Place) {
  // The ids are taken from the sub-group that was found, not from the request, and its `id`
  // becomes `subgroup_groups_id` in the place.
  const { id, group_id, subgroup_schemas_id } = groupOf(school, place);
  return { group_id, subgroup_schemas_id, subgroup_groups_id: id };
}

/**
 * A node without a sub-group and a deleted one get the same answer, 50015. Then the caller must be
 * a reader of the node's course, and an unshared node further needs someone who sees all.
 */
export function readableInSubgroup(caller: Reader, node_id: string) {
  const node = nodeIn(caller.school.resources, node_id);
  if (!node.subgroup_groups_id || node.del === DELETED) return refuse(50015, 'resource is not exist');
  needReader(caller, node.group_id);
  if (!node.is_shared && !seesAll(caller, node)) refuse(50001, 'no permission');
  return node;
}
/** A resource that the caller may change. */
function open(caller: Reader, group_id: string, node_id: string) {
  const node = refuseRoot(readableInSubgroup(caller, node_id));
  // The share handler checks teaching against the `group_id` of the request; this comparison ties
  // that check to the course in which the node really lies.
  if (node.group_id !== group_id) refuse(50015, 'resource is not exist');
  needEditor(caller, node);
  return node;
}

export function sendNewResources(caller: Reader, place: Place, made: ResourceNode[]) {
  for (const { id, name } of made)
    sendSubgroupEvent(caller, EVENT.subgroupResourceAdded, groupOf(caller.school, place), { id, name });
}

const ofGroup = { group_id: text, subgroup_schemas_id: text, subgroup_groups_id: text };
const ofNode = { group_id: text, node_id: text };

export const subgroupResourceService = service(paths.baseApi_inner, 'ov', {
  'GET subgroup/resource/queryNodes': on(ofGroup, (call) => {
    const place = known(call, call.fields);
    needReader(call, place.group_id);
    const all = seesAll(call, place);
    // A student from another sub-group gets the nodes directly under '1', shared or not, and below
    // them only the shared ones.
    return treeOf(call.school, place).filter(({ parent_id, is_shared }) => all || parent_id === '1' || is_shared);
  }),
  'GET subgroup/resource/queryResource': on({ node_id: text }, (call) => readableInSubgroup(call, call.fields.node_id)),
  'GET subgroup/resource/querySharedResource': on({ group_id: text }, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    // Shared nodes of all the course's sub-groups are mixed here, so each row carries the names of
    // its sub-group and schema; a name is undefined if its record is not found.
    return school.resources
      .filter(({ group_id, del, is_shared }) => group_id === fields.group_id && del !== DELETED && is_shared)
      .map((node) => ({
        ...node,
        subgroup_schemas_name: school.subgroupSchemas.find(({ id }) => id === node.subgroup_schemas_id)?.title,
        subgroup_name: school.subgroups.find(({ id }) => id === node.subgroup_groups_id)?.group_name,
      }));
  }),
  'POST subgroup/resource/addResource': on(
    {
      ...ofGroup,
      parent_id: text,
      name: text,
      type: oneOf(1, 2, 3, 6, 7, 8, 9, 10, 11),
      resource: record,
      start_time: optional(text),
      end_time: optional(text),
      description: optional(anyText),
      open_anonymous_mode: optional(flag),
    },
    (call) => {
      const { school, me, fields } = call;
      const { parent_id, name, type, resource } = fields;
      const { start_time, end_time, description, open_anonymous_mode } = fields;
      const place = known(call, fields);
      needEditor(call, place);
      if (type === DISCUSSION && (!start_time || !end_time)) refuse(400, 'missing or wrong: start_time, end_time');
      // False for other types, and spreading false adds nothing, so times sent along with, say, a
      // type 1 resource are dropped.
      const discussion = type === DISCUSSION && { start_time, end_time, description, open_anonymous_mode };
      const folder = folderIn(liveTree(school, place), parent_id);
      const made = addBranches(school.resources, folder, described(school, name, type, resource), (node) =>
        newResource({ ...node, ...discussion, ...place, creator: me.authorId }),
      );
      sendNewResources(call, place, made);
      // One request can bring in several files, so the whole list is the answer for them; other
      // types answer with a single node.
      return type === FILE ? made : made[0];
    },
  ),
  'POST subgroup/resource/updateResource': on(
    { ...ofNode, name: optional(text), content: optional(anyText) },
    (call) => {
      const { group_id, node_id, name, content } = call.fields;
      const node = open(call, group_id, node_id);
      // Compared with undefined, so that an empty text still replaces the old content.
      if (content !== undefined) rewrite(node, content);
      return name ? Object.assign(node, { name }) : node;
    },
  ),
  'POST subgroup/resource/share': on({ ...ofNode, is_shared: flag }, (call) => {
    const { group_id, node_id, is_shared } = call.fields;
    // Being an editor is not enough for sharing: members and the sub-group's creator are refused
    // unless they teach the course.
    return teaches(call, group_id)
      ? Object.assign(open(call, group_id, node_id), { is_shared })
      : refuse(50001, 'no permission');
  }),
  'DELETE subgroup/resource/delResource': on({ ...ofGroup, node_id: text }, (call) => {
    const node = open(call, call.fields.group_id, call.fields.node_id);
    if (!mayDelete(call, node)) refuse(50001, 'no permission');
    // The node goes together with all that lies below it. The nodes are only marked as DELETED,
    // which is what `readableInSubgroup` and the list of shared resources test for.
    const gone: ResourceNode[] = branch(liveTree(call.school, known(call, call.fields)), node);
    return gone.map((below) => Object.assign(below, { del: DELETED }));
  }),
  'POST subgroup/resource/moveResource': on({ ...ofGroup, ...moving }, (call) => {
    const place = known(call, call.fields);
    needEditor(call, place);
    moveWithin(liveTree(call.school, place), call.fields);
  }),
});
