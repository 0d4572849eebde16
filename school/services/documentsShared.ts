/*
 * Opens people's documents to others by shares, and keeps favourites and personal tags. A share is
 * a set of fields on the document itself and also covers what lies inside a folder, so access is
 * worked out by walking up from a node in `shareOf`. `within` builds on that to admit the owner or
 * somebody with a share, and `daysLeft` tells whether the share still runs. Changes to the
 * documents go through the helpers of the caller's own disk, so its rules on the bin, the quota
 * and the target folder hold here too.
 */
import { randomUUID } from 'node:crypto';
import { moment } from '../course';
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import type { Collection, DocumentNode } from '../records/documents';
import { refuse } from '../refusal';
import { type Caller, on, service } from '../service';
import { flag, oneOf, optional, record, text } from '../shapes';
import { branch, copyOf } from '../trees';
import { around, changed, isInBin, keep, live, mine, shown } from './documents';

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * The value of `expired_long` that has to go together with `perpetual`.
 */
const FOR_EVER = '0';

/** Some share only with their friends. */
const isFor = ({ school, me }: Caller, { share_type, creator }: DocumentNode) =>
  share_type !== 1 || school.friends.some((pair) => pair.includes(me.authorId) && pair.includes(creator));

/** What lets the caller at somebody's document: it is shared itself, or a folder around it is. */
const shareOf = (call: Caller, node: DocumentNode) => {
  const { documents } = call.school;
  // A binned document has no shares at all, even if `is_shared` is still set; once restored, the
  // same share opens it again.
  const shares = isInBin(documents, node) ? [] : [node, ...around(documents, node)];
  // Nearest first. If a file's own share is over but its folder is shared for ever, the folder is
  // chosen. If all are over, the nearest is still returned, so callers can tell an ended share
  // from none.
  const found = shares.filter((one) => one.is_shared && isFor(call, one));
  // One that is over doesn't close what another still opens.
  return found.find((one) => daysLeft(one) !== -1) ?? found[0];
};

/** Days until a share ends: none for ever, -1 once it is over. */
function daysLeft({ expired_at }: DocumentNode) {
  // Null also passes the `!== -1` tests, so a share without an end counts as running.
  if (!expired_at) return null;
  const days = (moment(expired_at) - Date.now()) / DAY_MS;
  // Rounds up: 36 hours left are 1.5 days and give 2, one minute gives 1. Zero never comes out,
  // and the very moment of the end already gives -1.
  return days > 0 ? Math.ceil(days) : -1;
}

/** One of the caller's own documents, or one that somebody shares. */
function within(call: Caller, node_id: string) {
  const node = call.school.documents.find(({ id }) => id === node_id) ?? refuse(30425, 'node is not exist');
  // For the owner `share` stays undefined, so neither an end date nor a ban on copying binds them.
  // Others may get a share that is over; a caller that minds must ask `daysLeft`.
  const share = node.creator === call.me.authorId ? undefined : (shareOf(call, node) ?? refuse(30427, 'not shared'));
  return { node, share };
}

/** A favourite with its document, while that is to be had. */
function favourite(call: Caller, { collection_id, node_id, created_at }: Collection) {
  const { school, me } = call;
  const node = school.documents.find(({ id }) => id === node_id);
  // The owner's own document stands in for a missing share, so favourites of one's own files stay
  // visible without sharing. The result is a list of one or none, made for `flatMap`; the stored
  // entry remains when its document can't be had.
  const share = node && (shareOf(call, node) ?? (node.creator === me.authorId && node));
  return node && share
    ? [{ ...shown(school.documents, node), collection_id, created_at, expired_at: daysLeft(share) }]
    : [];
}

/**
 * Somebody else's tag is refused just like an unknown one.
 */
const tagOf = ({ school, me }: Caller, tag_id: string) =>
  school.documentTags.find(({ id, user_id }) => id === tag_id && user_id === me.authorId) ??
  refuse(20402, 'no such tag');
function freeName({ school, me }: Caller, name: string) {
  // Names are unique per person, so two people can use the same one.
  const taken = school.documentTags.some((tag) => tag.user_id === me.authorId && tag.name === name);
  return taken ? refuse(20403, 'tag exists') : name;
}

/** Documents that people share, what others put by of them, and the tags. */
export const sharedDocumentService = service(paths.baseApi_inner, 'ov', {
  'POST ta_node/share': on(
    {
      node_id: text,
      expired_long: text,
      is_copyable: flag,
      perpetual: flag,
      share_type: optional(oneOf(1, 2)),
      property: optional(record),
    },
    (call) => {
      const { node_id, expired_long, is_copyable, perpetual, share_type = 2 } = call.fields;
      // Digits only: a sign, a decimal point or an empty text is refused before `Number` sees it.
      if (!/^\d+$/.test(expired_long)) refuse(400, 'missing or wrong: expired_long');
      // The two fields must agree: '0' with `perpetual`, or another number without it. '7' with
      // `perpetual` set is refused, and so is '0' without it.
      if (perpetual !== (expired_long === FOR_EVER)) refuse(400, 'missing or wrong: perpetual');
      const expired_at = perpetual ? null : daysFromNow(Number(expired_long));
      const share = { is_shared: true, shared_at: daysFromNow(0), expired_at, is_copyable, share_type };
      // `live` refuses documents in the bin, which couldn't be opened by a share anyway.
      return changed(call, live(call, node_id), share);
    },
  ),
  // An expired share returns the document's fields, by which the app explains what happened, but no content.
  'GET ta_node/queryNodeAnyway': on(
    { node_id: text, from_type: optional(oneOf(1)), from_user_id: optional(text) },
    (call) => {
      const { documents } = call.school;
      const node = documents.find(({ id }) => id === call.fields.node_id) ?? refuse(30425, 'node is not exist');
      const share = shareOf(call, node);
      // Owners get in whatever became of the share; others need one that hasn't ended.
      const isOpen = node.creator === call.me.authorId || (share && daysLeft(share) !== -1);
      if (isOpen) return shown(documents, node);
      // `shared_at` outlives the share, as ending one leaves it set. It separates a document that
      // was once shared itself from one that never was.
      if (!node.shared_at || !isFor(call, node)) return refuse(50001, 'no permission');
      return { ...shown(documents, node), resource: undefined };
    },
  ),
  'GET ta_node/shared': on({ node_id: text, user_id: text }, (call) => {
    const { school, fields } = call;
    const { node, share } = within(call, fields.node_id);
    // The first entry of the branch is the node itself, which is dropped: the answer lists what is
    // inside.
    const [, ...inside] = branch(school.documents, node);
    const collected = school.collections.filter(({ user_id }) => user_id === fields.user_id);
    const expired_at = share ? daysLeft(share) : null;
    // Each document gets the days left of the share that opened the outer node. `is_collected`
    // holds the favourite's record or null, not a boolean.
    const dataArray = inside.map((document) => ({
      ...shown(school.documents, document),
      expired_at,
      is_collected: collected.find(({ node_id }) => node_id === document.id) ?? null,
    }));
    return { dataArray };
  }),
  'DELETE ta_node/share': on({ node_id: text }, (call) => {
    // Ends just the node's own share; one on a folder around it goes on opening it.
    const node = mine(call, call.fields.node_id);
    if (!node.is_shared) refuse(30430, 'not shared');
    return changed(call, node, { is_shared: false, expired_at: null });
  }),
  'POST ta_node/copyNode': on({ node_id: text, parent_id: text }, (call) => {
    const { node, share } = within(call, call.fields.node_id);
    if (share && daysLeft(share) === -1) refuse(30427, 'the share is over');
    if (share && !share.is_copyable) refuse(30428, 'may not be copied');
    // `keep` makes the caller the owner of the copy, and can still refuse it for the quota or the
    // target folder.
    return keep(call, call.fields.parent_id, [copyOf(call.school, call.school.documents, node)])[0];
  }),

  'GET ta_node/collections': on({}, (call) => ({
    lists: call.school.collections
      .filter(({ user_id }) => user_id === call.me.authorId)
      .flatMap((entry) => favourite(call, entry)),
  })),
  'POST ta_node/collection': on({ node_id: text, resource_node_id: text }, (call) => {
    const { school, me, fields } = call;
    const node_id = within(call, fields.node_id).node.id;
    // One favourite per person and document; a repeated request is refused and adds no entry.
    if (school.collections.some((known) => known.user_id === me.authorId && known.node_id === node_id))
      refuse(30433, 'collected already');
    const entry = { collection_id: randomUUID(), user_id: me.authorId, node_id, created_at: daysFromNow(0) };
    school.collections.push(entry);
    return favourite(call, entry)[0];
  }),
  'DELETE ta_node/collection': on({ collection_id: text }, ({ school, me, fields }) => {
    const isMeant = ({ collection_id, user_id }: Collection) =>
      collection_id === fields.collection_id && user_id === me.authorId;
    // Looked up before the removal, because the answer needs the document's id.
    const { node_id: id } = school.collections.find(isMeant) ?? refuse(30432, 'not collected');
    school.collections = school.collections.filter((entry) => !isMeant(entry));
    return { id, collection_id: fields.collection_id };
  }),

  'GET tags/all': on({}, ({ school, me }) => ({
    tags: school.documentTags.filter(({ user_id }) => user_id === me.authorId),
  })),
  'POST ta_node/tag': on({ name: text }, (call) => {
    const tag = { id: randomUUID(), user_id: call.me.authorId, name: freeName(call, call.fields.name) };
    call.school.documentTags.push(tag);
    return tag;
  }),
  'PUT tags/tag/:id': on({ id: text, name: text }, (call) => {
    const { id, name } = call.fields;
    // The tag is looked up first, so an unknown tag is reported before a name that is taken, and a
    // refusal leaves the tag as it was.
    return Object.assign(tagOf(call, id), { name: freeName(call, name) });
  }),
  'DELETE tags/tag/:id': on({ id: text }, (call) => {
    const gone = tagOf(call, call.fields.id);
    call.school.documentTags = call.school.documentTags.filter((tag) => tag !== gone);
  }),
});
