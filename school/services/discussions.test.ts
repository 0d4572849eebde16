/*
 * Checks who may post in a discussion and whose posts they see, on a newly opened school whose
 * tasks, groups and members the tests alter as they go. In both tests `say` posts as one person
 * and gives undefined on success or the text of the refusal, so `toBeUndefined` means that the
 * post was accepted.
 */
import { openSchool } from '../openSchool';
import { instant } from '../records/tasks';
import { requestsTo } from '../testRequests';
import { discussionService, postsFor } from './discussions';

test('students can post only in a running discussion that they were assigned, which finishes their task', () => {
  const school = openSchool();
  const task = school.tasks.find(({ node_id }) => node_id === 'math-debate');
  const say = (who: string, node_id: string, key: string, words = '是') => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    const fields = { node_id, key, sheet: { words: [words] } };
    try {
      discussionService.rows['POST discussion/post']?.answer({ school, me, fields } as never);
    } catch (error) {
      return (error as Error).message;
    }
  };
  expect(say('1005', 'math-discussion', 'a')).toBe('讨论发布给你后才能参与');
  expect(say('1001', 'math-discussion', 'b')).toBeUndefined();
  expect(say('1005', 'math-debate', 'c', ' \n')).toBe('还没有输入内容');
  const before = school.posts.length;
  // Three calls but two new posts: the repeated key `d` must not add a second one.
  for (const key of ['d', 'd', 'e']) expect(say('1005', 'math-debate', key)).toBeUndefined();
  expect(school.posts).toHaveLength(before + 2);
  // 1004 had finished the task beforehand. 1005 appears once despite two posts.
  expect(task?.done.map(({ user_id }) => user_id)).toEqual(['1004', '1005']);
  Object.assign(task ?? {}, { end_time: instant(-1) });
  expect(say('1005', 'math-debate', 'f')).toBe('讨论已截止');
});

test('groups that discuss apart see their own posts and those of the teachers, and muted members post nothing', () => {
  const school = openSchool();
  // Starts without posts, so the authors seen below come from this test alone.
  school.posts = [];
  const request = requestsTo([discussionService]);
  const task = school.tasks.find(({ node_id }) => node_id === 'math-debate');
  const node = school.resources.find(({ id }) => id === 'math-debate');
  const say = (who: string) =>
    request(school, who, 'POST discussion/post', { node_id: 'math-debate', key: who, sheet: { words: ['是'] } });
  Object.assign(task ?? {}, { assign_to_type: 2, assign_to_ids: ['assigned-1', 'assigned-2'] });
  for (const who of ['1001', '1004', '1005']) expect(say(who)).toBeUndefined();
  const seenBy = (who: string) => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    // Reduces the posts to their authors, once each and sorted, so the order of posting does not
    // matter.
    return me && node && [...new Set(postsFor({ school, me }, node).map(({ user_id }) => user_id))].sort();
  };
  expect(seenBy('1005')).toEqual(['1001', '1004', '1005']);
  // Until here both groups read everything. Channel type 1 separates them: 1004 and 1005 no longer
  // see each other, but both still see 1001, who sees everybody.
  Object.assign(task ?? {}, { discussion_channel_type: 1 });
  expect(['1001', '1004', '1005'].map(seenBy)).toEqual([
    ['1001', '1004', '1005'],
    ['1001', '1004'],
    ['1001', '1005'],
  ]);
  // Posts stay with the group in which they were written.
  for (const member of school.subgroupMembers) if (member.user_id === '1004') member.subgroup_groups_id = 'assigned-2';
  // 1004 now reads the second group, where 1005 wrote, and still sees their own post. 1005 does
  // not see that post, because it was written in the first group.
  expect(['1004', '1005'].map(seenBy)).toEqual([
    ['1001', '1004', '1005'],
    ['1001', '1005'],
  ]);

  // Clears the earlier post with the key `1005`, so the refusal below is down to the ban and not
  // to a repeated key.
  school.posts = [];
  for (const member of school.members) if (member.user_id === '1005') member.ban = 1;
  expect(say('1005')).toBe('您已被禁言，暂时不能创建帖子。');
});
