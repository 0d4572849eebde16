/*
 * Keeps teachers' reflections on a course in `school.reflections`. Listing and adding ask for a
 * teacher of the group, and the list shows what all its authors wrote. Changing and deleting go
 * through `ownOf` instead, which lets only the author through.
 */
import { randomUUID } from 'node:crypto';
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import { refuse } from '../refusal';
import { needTeacher } from '../rights';
import { type Call, on, service } from '../service';
import { anyText, oneOf, text } from '../shapes';

const written = { group_id: text, title: text, content: anyText, outline: anyText };
/**
 * Values of `sort_filed` and `sort_type`. The other value, 1, sorts by creation in the first and
 * puts the newest first in the second.
 */
const BY_CHANGE = 2;
const OLDEST_FIRST = 2;

/** One of the caller's own. */
const ownOf = ({ school, me, fields }: Pick<Call<{ rethinkId: string }>, 'school' | 'me' | 'fields'>) =>
  school.reflections.find(({ id, creator }) => id === fields.rethinkId && creator === me.authorId) ??
  refuse(3003401, '教学反思不存在');

export const reflectionService = service(paths.baseApi_inner, 'ov', {
  'GET resource/myRethink': on({ group_id: text, sort_filed: oneOf(1, 2), sort_type: oneOf(1, 2) }, (call) => {
    const { group_id, sort_filed, sort_type } = call.fields;
    needTeacher(call, group_id);
    const by = sort_filed === BY_CHANGE ? 'updated_at' : 'created_at';
    // `filter` makes a new array, so sorting and reversing it don't disturb the stored order. The
    // times are compared as texts, which works as long as their alphabetical order is their order
    // in time.
    const sorted = call.school.reflections
      .filter((one) => one.group_id === group_id)
      .sort((a, b) => b[by].localeCompare(a[by]));
    return sort_type === OLDEST_FIRST ? sorted.reverse() : sorted;
  }),
  'POST resource/myRethink': on(written, (call) => {
    const { group_id, title, content } = call.fields;
    needTeacher(call, group_id);
    const now = daysFromNow(0);
    const made = { group_id, title, content, id: randomUUID(), creator: call.me.authorId };
    // Both times start out equal, so a reflection that was never changed still has its place when
    // sorting by change. They are stored but aren't part of the answer.
    call.school.reflections.push({ ...made, created_at: now, updated_at: now });
    return made;
  }),
  'PUT resource/myRethink': on({ ...written, rethinkId: text }, (call) => {
    const { title, content } = call.fields;
    return Object.assign(ownOf(call), { title, content, updated_at: daysFromNow(0) });
  }),
  'DELETE resource/myRethink': on({ group_id: text, rethinkId: text }, (call) => {
    const own = ownOf(call);
    // `ownOf` returns the stored object, so comparing by identity removes exactly that one.
    call.school.reflections = call.school.reflections.filter((one) => one !== own);
  }),
});
