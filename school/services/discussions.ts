import { memberOf } from '../course';
import { paths } from '../prefixes';
import type { Post } from '../records/discussions';
import type { ResourceNode } from '../records/resources';
import { instant } from '../records/tasks';
import { refuse } from '../refusal';
import { roleIn, seesAll, teaches } from '../rights';
import { type Caller, on, service } from '../service';
import { optional, record, text } from '../shapes';
import { peopleFor, peopleIn } from './subgroups';
import { groupFor, noteDone, taskOn } from './tasks';

const APART = 1;
const MUTED = 1;

/** Who can take part in a discussion, and when: set by its task, or by its sub-group. */
function participationOf(caller: Caller, node: ResourceNode) {
  const { subgroup_groups_id, start_time = '', end_time = '' } = node;
  if (subgroup_groups_id) return { people: peopleIn(caller.school, subgroup_groups_id), start_time, end_time };
  const task = taskOn(caller.school, node);
  return task && { ...task, people: peopleFor(caller.school, task) };
}

/** What has been said, as somebody may see it: groups or classes can discuss apart from each other. */
export function postsFor(caller: Caller, node: ResourceNode) {
  const { school, me } = caller;
  const posts = school.posts.filter(({ node_id }) => node_id === node.id);
  const task = taskOn(caller.school, node);
  if (task?.discussion_channel_type !== APART || seesAll(roleIn(caller, node.group_id))) return posts;
  const mine = groupFor(school, task, me.authorId);
  return posts.filter(({ user_id, group = mine }) => group === mine || user_id === me.authorId);
}

/** Why the caller can't post now; undefined if they can. */
export function postProblem(caller: Caller, node: ResourceNode) {
  if (memberOf(caller.school, node.group_id, caller.me.authorId)?.ban === MUTED)
    return '您已被禁言，暂时不能创建帖子。';
  if (teaches(caller, node.group_id)) return;
  const plan = participationOf(caller, node);
  if (!plan?.people.includes(caller.me.authorId)) return '讨论发布给你后才能参与';
  if (plan.start_time > instant()) return '讨论尚未开始';
  if (plan.end_time < instant()) return '讨论已截止';
}

/** Requests of the school's page for discussions, which shows the message of a refusal. */
export const discussionService = service(paths.baseApi_inner, 'ov', {
  /** A retry after a lost response has the same `key`, and makes no second post. */
  'POST discussion/post': on({ node_id: text, to: optional(text), sheet: record, key: text }, (call) => {
    const { school, me, fields } = call;
    const { node_id, to, sheet, key: id } = fields;
    if (school.posts.some((post) => post.id === id)) return;
    const node = school.resources.find((other) => other.id === node_id) ?? refuse(60010, '讨论不存在');
    const silent = postProblem(call, node);
    if (silent) refuse(3003101, silent);
    const words = String(sheet.words ?? '').trim();
    if (!words) refuse(300307, '还没有输入内容');
    const isAnonymous = node.open_anonymous_mode && Boolean(sheet.anonymous);
    const post: Post = { id, node_id, to, user_id: me.authorId, created_at: instant(), words, isAnonymous };
    school.posts.push(post);
    const task = taskOn(school, node);
    if (!task || !peopleFor(school, task).includes(me.authorId)) return;
    post.group = groupFor(school, task, me.authorId);
    if (!task.done.some(({ user_id }) => user_id === me.authorId)) noteDone(call, task);
  }),
});
