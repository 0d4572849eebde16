import { openSchool } from '../openSchool';
import { instant } from '../records/tasks';
import { discussionService } from './discussions';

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
  for (const key of ['d', 'd', 'e']) expect(say('1005', 'math-debate', key)).toBeUndefined();
  expect(school.posts).toHaveLength(before + 2);
  expect(task?.done.map(({ user_id }) => user_id)).toEqual(['1004', '1005']);
  Object.assign(task ?? {}, { end_time: instant(-1) });
  expect(say('1005', 'math-debate', 'f')).toBe('讨论已截止');
});
