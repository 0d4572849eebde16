import { startAs } from '../../test/app';
import { school } from '../../test/school';
import { HomeApi } from './api';

const warnings = jest.spyOn(console, 'warn').mockImplementation(() => undefined);
beforeEach(async () => {
  warnings.mockClear();
  await startAs('13800000001');
});
const answers = (path: string, data: unknown) => school.fail(path, { body: { success: true, data } });

test('an odd field is left out, and developers read its name without its value', async () => {
  await answers('group/teacher/groups', [{ id: 7, name: { secret: 'x' }, teachers: null, lock: '2' }]);
  const answer = await HomeApi.queryTeacherGroups({ time_flag: 1 });
  expect(JSON.stringify(answer)).toBe('{"success":true,"data":[{"id":"7","lock":2}]}');
  expect(warnings.mock.calls).toEqual([['Odd data from group/teacher/groups: name is a object']]);
});

const teaching = () => HomeApi.queryTeacherGroups({ time_flag: 1 });
const running = () => HomeApi.getOpenCourse({ group_id: 'math', is_in_course: 1 });
const renaming = () => HomeApi.updateDocument({ node_id: 'plan', name: '计划' });
const nothing = { success: true, data: undefined };
test.each([
  ['a list that is null', 'group/teacher/groups', teaching, null, undefined],
  ['a list of broken entries', 'group/teacher/groups', teaching, [{}], undefined],
  ['nothing, where there may be nothing', 'getOpenCourse', running, null, nothing],
  ['something else, where there may be nothing', 'getOpenCourse', running, 'none', undefined],
  ['an accepted change, told in other words', 'updateNode', renaming, 'done', nothing],
])('%s', async (_, path, ask, data, expected) => {
  await answers(path, data);
  expect(await ask()).toEqual(expected);
});
