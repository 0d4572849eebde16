/*
 * Keeps people's own documents as folder trees: it lists, adds, edits, locks, moves, bins and
 * finally deletes them. Handlers turn an id into a stored record through `mine`, `live` or
 * `openFolder`, which refuse what the caller may not use, then change that record in place and
 * answer with its `shown` form. The bin is a flag on a node, so what lies below a flagged folder
 * counts as binned without a flag of its own. New nodes go through `keep`, which checks the quota
 * and the target folder first.
 */
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import { type DocumentNode, diskRoot, newDocument } from '../records/documents';
import type { Sketch, StoredNode } from '../records/resources';
import { refuse } from '../refusal';
import { type Caller, on, service } from '../service';
import { anyText, flag, list, oneOf, optional, record, text } from '../shapes';
import { addBranches, branch, described, FILE, FOLDER, move, ROOT, rewrite } from '../trees';

/**
 * Types whose `quote_id` is also given out as `media_id` by `shown`.
 */
const STREAMED = [9, 10];

/** Everything that somebody keeps, the bin included. */
function diskOf({ school, me }: Caller) {
  // A function, not a stored list, because the push below must show up in the result: the first
  // use by somebody without documents creates their root, and the second call then finds it.
  const disk = () => school.documents.filter(({ creator }) => creator === me.authorId);
  if (!disk().length) school.documents.push(diskRoot(me.authorId));
  return disk();
}
/**
 * Somebody else's document gets the same refusal as an unknown id. Binned ones are found, so
 * handlers that must not touch the bin use `live` instead.
 */
export const mine = (caller: Caller, node_id: string) =>
  diskOf(caller).find(({ id }) => id === node_id) ?? refuse(30425, 'node is not exist');
/**
 * Passes the node through unless it is a root, so it can wrap a lookup within an expression.
 */
const notRoot = (node: DocumentNode) => (node.parent_id === ROOT ? refuse(30423, 'root cannot be changed') : node);

/** The folders around a node, nearest first. */
export const around = (nodes: DocumentNode[], { parent_id }: DocumentNode): DocumentNode[] =>
  nodes.filter(({ id }) => id === parent_id).flatMap((folder) => [folder, ...around(nodes, folder)]);
/** What was put into the bin: the node itself, or a folder around it. */
const binned = (nodes: DocumentNode[], node: DocumentNode) =>
  [node, ...around(nodes, node)].find(({ in_trash }) => in_trash);
/**
 * A file without a flag in folder B, itself in flagged folder A, has the folders [B, A] around it;
 * A is found, so the file is in the bin too.
 */
export const isInBin = (nodes: DocumentNode[], node: DocumentNode) => Boolean(binned(nodes, node));
/** One of the caller's documents outside the bin: another device may have deleted it. */
export function live(caller: Caller, node_id: string) {
  const node = mine(caller, node_id);
  return isInBin(caller.school.documents, node) ? refuse(30425, 'node is in the bin') : node;
}

/** A folder of the caller's that takes something up. */
function openFolder(caller: Caller, node_id: string) {
  // An unknown folder, somebody else's and a binned one all give 30409; a node of another type
  // gives 30440.
  const disk = diskOf(caller);
  const folder = disk.find(({ id }) => id === node_id);
  if (!folder || isInBin(disk, folder)) return refuse(30409, 'parent is not exist');
  return folder.type === FOLDER ? folder : refuse(30440, 'parent is no folder');
}

/** A document as the app gets it. */
export function shown(nodes: DocumentNode[], node: DocumentNode) {
  // Both are taken out of the spread: the flag comes back as part of `state`, the type within
  // `property`.
  const { in_trash, mimetype, ...known } = node;
  const media_id = STREAMED.includes(node.type) ? node.quote_id : undefined;
  const gone = binned(nodes, node);
  // The node's own flag wins: a binned file in a binned folder is 'in_trash', while
  // 'parent_in_trash' means that just a folder around it carries the flag.
  const state = in_trash ? 'in_trash' : gone ? 'parent_in_trash' : 'normal';
  // In the bin it is the time at which it came there.
  const { updated_at } = gone ?? node;
  return { ...known, updated_at, state, property: { mimetype, media_id } };
}
/**
 * Writes into the stored record and stamps the time last, so even a call with no fields marks the
 * node as changed.
 */
export const changed = ({ school }: Caller, node: DocumentNode, fields: Partial<DocumentNode>) =>
  shown(school.documents, Object.assign(node, fields, { updated_at: daysFromNow(0) }));

/** Folders don't count towards the limit. */
function needQuota(caller: Caller, branches: Sketch<StoredNode>[]) {
  // What lies in the bin doesn't count either. With a limit of 3 and 3 files kept, another file is
  // refused, but a new folder still passes.
  const disk = diskOf(caller);
  const kept = disk.filter((node) => node.type !== FOLDER && !isInBin(disk, node)).length;
  const isFull = kept >= caller.school.limits.ta_node_resource_number;
  if (isFull && branches.some(({ type }) => type !== FOLDER)) refuse(70001, 'too many documents');
}

/** Adds new documents to a folder of the caller's. */
export function keep(caller: Caller, folder: string, branches: Sketch<StoredNode>[]) {
  const { school, me } = caller;
  needQuota(caller, branches);
  // The quota and the folder are both checked before `addBranches` runs, so a refusal adds
  // nothing. `creator` comes after the spread, which makes the caller the owner whatever the
  // sketch held.
  const made = addBranches(school.documents, openFolder(caller, folder), branches, (node) =>
    newDocument({ ...node, creator: me.authorId }),
  );
  return made.map((node) => shown(school.documents, node));
}

const ofNode = { node_id: text };
const ofNodes = { node_ids: list(text) };

export const documentService = service(paths.baseApi_inner, 'ov', {
  'GET ta_node/nodes': on({}, (call) => {
    // Binned nodes are listed as well; the app tells them apart by `state`.
    const disk = diskOf(call);
    return disk.map((node) => shown(disk, node));
  }),
  'GET ta_node/queryNode': on(ofNode, (call) => {
    const node = mine(call, call.fields.node_id);
    return { ...shown(diskOf(call), node), video_id: node.resource?.video_id };
  }),
  'POST ta_node/addNode': on(
    {
      parent_id: text,
      name: text,
      type: oneOf(1, 2, 3, 6, 7, 9, 10, 11),
      info: optional(record),
      content: optional(text),
      files: optional(list(record)),
    },
    (call) => {
      const { parent_id, name, type, ...content } = call.fields;
      const made = keep(call, parent_id, described(call.school, name, type, content));
      // For FILE the answer is the whole list of what was made, for other types just the first
      // node.
      return type === FILE ? made : made[0];
    },
  ),
  'POST ta_node/updateNode': on({ ...ofNode, name: optional(text), content: optional(anyText) }, (call) => {
    const { node_id, content, ...fields } = call.fields;
    // Notes can also be written in the bin.
    const node = notRoot(content === undefined ? live(call, node_id) : mine(call, node_id));
    // Comes before `changed`, whose answer is built from the rewritten node. The test is for
    // undefined, so an empty text counts as content.
    if (content !== undefined) rewrite(node, content);
    return changed(call, node, fields);
  }),
  'PUT ta_node/nodes/lock': on({ ...ofNode, is_locked: flag }, (call) => {
    const { node_id, is_locked } = call.fields;
    // Only locking needs the password; unlocking works without one.
    if (is_locked && !call.me.node_key) refuse(30421, 'no reading password');
    return changed(call, notRoot(live(call, node_id)), { is_locked });
  }),
  'PUT ta_node/position/parent': on({ ...ofNode, parent_id: text, from_parent_id: text }, (call) => {
    const { node_id, parent_id, from_parent_id } = call.fields;
    const node = notRoot(live(call, node_id));
    // The app says where it believes the node to be. If another device has moved it meanwhile, the
    // request is refused instead of moving it from an unexpected place.
    if (node.parent_id !== from_parent_id) refuse(30409, 'parent is not exist');
    move(call.school.documents, [node], openFolder(call, parent_id));
    return changed(call, node, {});
  }),

  'DELETE ta_node/nodes': on(ofNode, (call) => {
    const node = mine(call, call.fields.node_id);
    if (node.parent_id === ROOT) refuse(30420, 'default folder');
    // Just this node is flagged; `isInBin` finds the flag from anything below it.
    changed(call, node, { in_trash: true });
  }),
  'PUT ta_node/trash': on(ofNodes, (call) => {
    // Every id is looked up before the first change, so one unknown id leaves the others
    // untouched.
    const nodes = call.fields.node_ids.map((id) => mine(call, id));
    for (const node of nodes) changed(call, node, { in_trash: false });
    // What lay in a folder that stays in the bin has no place to go back to.
    const disk = diskOf(call);
    // Runs after the flags are cleared. If file F and its folder A are both flagged and F alone is
    // restored, A still holds it in the bin, so F moves to the root; if both are restored, F stays
    // in A.
    const homeless = nodes.filter((node) => isInBin(disk, node));
    for (const root of disk.filter(({ parent_id }) => parent_id === ROOT)) move(disk, homeless, root);
  }),
  'PUT ta_node/trash/new': on({ ...ofNodes, parent_id: text }, (call) => {
    const nodes = call.fields.node_ids.map((id) => mine(call, id));
    // `openFolder` refuses a binned target before anything moves, so clearing the flags afterwards
    // really brings the nodes out.
    move(call.school.documents, nodes, openFolder(call, call.fields.parent_id));
    for (const node of nodes) changed(call, node, { in_trash: false });
  }),
  'POST ta_node/delTrash': on(ofNodes, (call) => {
    const disk = diskOf(call);
    const nodes = call.fields.node_ids.map((id) => mine(call, id));
    if (nodes.some((node) => !isInBin(disk, node))) refuse(30445, 'not in the bin');
    // Takes whole branches, as deleting a folder deletes its contents. The set absorbs duplicates
    // when a folder and something inside it are both named.
    const gone = new Set(nodes.flatMap((node) => branch(disk, node)));
    // Compares by identity, which works because `diskOf` filters the stored records without
    // copying them.
    call.school.documents = call.school.documents.filter((node) => !gone.has(node));
  }),
});
