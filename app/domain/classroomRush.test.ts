import { getFancyComments } from './classroomComments';
import { rushOutcome } from './classroomRush';

const takers = [{ user_id: 'a' }, { user_id: 'b' }];
test.each([
  ['a', 2, '恭喜你，抢答成功'],
  ['c', 2, '名额已满，抢答活动自动结束'],
  // One more than there are places came through.
  ['c', 1, '名额已满，抢答活动自动结束'],
  ['c', 3, '时间已到，抢答活动自动结束'],
  ['c', 0, '时间已到，抢答活动自动结束'],
])('tells %s of %i places: %s', (user, count, text) => {
  expect(rushOutcome(takers, count, user)).toBe(text);
});

test.each([
  [4, 1, '喜欢你的认真劲儿，继续深入学习吧，相信你会有更大的收获！'],
  [0, 0, '老师知道你能力是可以的，只要端正学习态度……'],
  [4, -1, ''],
  [undefined, 0, '继续努力！'],
  [6, 0, '继续努力！'],
])('says for %s stars (%i): %s', (star, index, text) => {
  expect(getFancyComments(star, index)).toBe(text);
});
