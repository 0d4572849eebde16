/*
 * Copies resources between three kinds of place: a person's own documents, a course and a
 * sub-group. For a course or sub-group the right to the target is checked first, then the target
 * folder is found, and only then is the source read, through the access check of its own kind.
 * Copies made in a sub-group are also announced by events. A separate query tells whether a file
 * id is among the school's files.
 */
import { paths } from '../prefixes';
import { newResource, type Place } from '../records/resources';
import { refuse } from '../refusal';
import { needTeacher, type Reader } from '../rights';
import { on, service } from '../service';
import { oneOf, record, text } from '../shapes';
import { addBranches, copyOf, folderIn, liveTree } from '../trees';
import { keep, mine } from './documents';
import { readable } from './resources';
import { needEditor, readableInSubgroup, sendNewResources } from './resourcesOfSubgroups';

const EXISTS = 1;
const GONE = 2;

type Sent = Record<string, unknown>;
/**
 * `from` and `to` come in as plain records, so the ids inside them are read here, and one that
 * does not read as text ends the request with 400.
 */
const field = (sent: Sent, name: string) => text.read(sent[name], false) ?? refuse(400, `missing or wrong: ${name}`);

/** What the caller wants to copy, from wherever it lies. */
function copied(caller: Reader, from: Sent) {
  const { school } = caller;
  // Cases match strictly: the number 1 copies from own documents, but the string '1' is refused.
  switch (from.origin_type) {
    case 1:
      return copyOf(school, school.documents, mine(caller, field(from, 'note_resource_id')));
    case 2:
      return copyOf(school, school.resources, readable(caller, field(from, 'group_resource_id')));
    case 3:
      return copyOf(school, school.resources, readableInSubgroup(caller, field(from, 'subgroup_resource_id')));
    default:
      return refuse(400, 'missing or wrong: origin_type');
  }
}

/** Adds a copy to a course or to one of its sub-groups. */
function paste(caller: Reader, from: Sent, to: Sent, place: Place) {
  const { school, me } = caller;
  const folder = folderIn(liveTree(school, place), field(to, 'parent_id'));
  // `place` and `creator` come after `...node`, so they win over the same fields of the source.
  return addBranches(school.resources, folder, [copied(caller, from)], (node) =>
    newResource({ ...node, ...place, creator: me.authorId }),
  );
}

const places = { from: record, to: record };

/** Copies between courses, their sub-groups and people's own documents. */
export const copyService = service(paths.baseApi_inner, 'ov', {
  'GET resource/queryStatus': on({ type: oneOf(6, 9), quote_id: text }, ({ school, fields }) => ({
    disk_status: school.files.some(({ id }) => id === fields.quote_id) ? EXISTS : GONE,
  })),
  'POST resource/group/copy': on(places, (call) => {
    const { from, to } = call.fields;
    const group_id = field(to, 'group_id');
    needTeacher(call, group_id);
    return paste(call, from, to, { group_id })[0];
  }),
  'POST subgroup/resource/copy': on(places, (call) => {
    const { from, to } = call.fields;
    const [group_id, subgroup_groups_id, subgroup_schemas_id] = [
      field(to, 'group_id'),
      field(to, 'subgroup_groups_id'),
      field(to, 'subgroup_schemas_id'),
    ];
    const place = { group_id, subgroup_groups_id, subgroup_schemas_id };
    needEditor(call, place);
    const made = paste(call, from, to, place);
    sendNewResources(call, place, made);
    return made[0];
  }),
  'POST resource/ta_node/copy': on(places, (call) => {
    const { from, to } = call.fields;
    return keep(call, field(to, 'parent_id'), [copied(call, from)])[0];
  }),
});
