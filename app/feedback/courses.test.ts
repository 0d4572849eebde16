import { WatchType } from '#/domain/courses';
import { readState } from '#/session/session';
import { startFlows } from '../../test/app';
import { judgeCanWatch, judgeGroupIsEnd } from './courses';

const over = { name: '高数', end_time: '2020-01-01 00:00:00' };
const open = { can_watch_module: [1, 2] };
const shown = () => readState(({ home }) => home.remindSetting.content);

beforeEach(() => startFlows());

test.each([
  ['what is still open', WatchType.tasks, 1, over, open, true, ''],
  ['what is closed', WatchType.portrait, 1, over, open, false, '课程"高数"已结课，禁止访问课程画像'],
  ['closed content, for which the screens speak', WatchType.content, 1, over, {}, false, ''],
  ['everything, as a teacher', WatchType.portrait, 4, over, {}, true, ''],
  ['everything of a running course', WatchType.portrait, 1, { name: '' }, {}, true, ''],
])('after the end of a course somebody asks for %s', (_, type, role, course, setting, allowed, toast) => {
  expect(judgeCanWatch(type, role, course, setting)).toBe(allowed);
  expect(shown()).toBe(toast);
});

test('a course that is over says so, unless the screen has words of its own', () => {
  expect(judgeGroupIsEnd(over, false)).toBe(true);
  expect(shown()).toBe('');
  expect(judgeGroupIsEnd(over)).toBe(true);
  expect(shown()).toBe('课程已经结课，不允许操作');
});
