/*
 * Runs the checks that guard an ended course against a started app, comparing both the returned
 * boolean and the toast text left in the home store.
 */
import { WatchType } from '#/domain/courses';
import { readState } from '#/session/session';
import { startFlows } from '../../test/app';
import { judgeCanWatch, judgeGroupIsEnd } from './courses';

const over = { name: '高数', end_time: '2020-01-01 00:00:00' };
/**
 * This list lets students into the tasks of an ended course but not into its portrait.
 */
const open = { can_watch_module: [1, 2] };
const shown = () => readState(({ home }) => home.remindSetting.content);

beforeEach(() => startFlows());

test.each([
  ['a student may open parts that are still open', WatchType.tasks, 1, over, open, true, ''],
  [
    'a student may not open closed parts',
    WatchType.portrait,
    1,
    over,
    open,
    false,
    '课程"高数"已结课，禁止访问课程画像',
  ],
  ['a teacher may open everything', WatchType.portrait, 4, over, {}, true, ''],
  ['a running course is open to students', WatchType.portrait, 1, { name: '' }, {}, true, ''],
])('the end of a course: %s', (_, type, role, course, setting, allowed, toast) => {
  expect(judgeCanWatch(type, role, course, setting)).toBe(allowed);
  expect(shown()).toBe(toast);
});

test('judgeGroupIsEnd shows a toast unless told not to', () => {
  // The silent call goes first, since a toast from the other call would already have filled the
  // store.
  expect(judgeGroupIsEnd(over, false)).toBe(true);
  expect(shown()).toBe('');
  expect(judgeGroupIsEnd(over)).toBe(true);
  expect(shown()).toBe('课程已经结课，不允许操作');
});
