import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { ask, put, select } from '#/session/session';
import { quiet, startAs, until } from '../../test/app';
import { school } from '../../test/school';

test.each([
  ['before its request', { type: HomeActions.getCloudFileUrl.type, payload: undefined }],
  ['with the answer', HomeActions.setPublicResources({ group_id: 'math', toPublic: true } as never)],
])('a flow that fails %s ends neither itself nor any other, and still answers', async (_, action) => {
  const complain = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await startAs('13800000011');
  expect(await ask(action)).toBeUndefined();
  expect(complain).toHaveBeenCalled();

  const file = { success: true, data: { url: expect.stringMatching(/quote-math-plan$/) } };
  expect(await ask(HomeActions.getCloudFileUrl({ quote_id: 'quote-math-plan' }))).toMatchObject(file);
  put(HomeActions.getTeamStudentList({ time_flag: 1 }));
  await until(({ home }) => home.courseStuList.length);
  complain.mockRestore();
});

describe('what the store holds of the school', () => {
  const group_id = 'math';
  const load = () => HomeActions.getClassList({ group_id });
  const names = () => select(({ home }) => home.courseClassList.map(({ class_name }) => class_name));
  const requests = async () => (await school.requests('group/class/list')).length;
  /** Another device changes a class; this one is only told. */
  const rename = (class_name: string) => school.change('classes', 'math-1', { class_name });

  beforeEach(async () => {
    await startAs('13800000001');
    put(HomeActions.setCourse({ id: group_id, role: 3 } as Course));
  });

  test('is asked for once more when it changed while an answer was on its way, however often that is told', async () => {
    await school.holdBack('group/class/list', 300);
    put(load());
    await until(requests);
    await rename('新班');
    for (let times = 0; times < 5; times++) put(load());
    await until(() => names().includes('新班'));
    await quiet();
    expect(await requests()).toBe(2);
  });

  test('keeps what the user has changed since the question', async () => {
    await school.holdBack('group/class/list', 300);
    const late = ask(load());
    await until(requests);
    await ask(HomeActions.createClass({ group_id, class_name: '晚班' }));
    await late;
    expect(names()).toContain('晚班');
  });

  test('comes from after a change of the user to those who ask then, and to all of them at once', async () => {
    await school.holdBack('group/class/list', 300);
    const known = (answer: unknown) => JSON.stringify(answer).includes('新班');
    const askTogether = () => Promise.all([ask(load()), ask(load())]);
    const before = askTogether();
    await until(requests);
    await HomeApi.groupClass({ group_id, class_name: '新班' });
    const after = askTogether();
    expect((await before).map(known)).toEqual([false, false]);
    expect((await after).map(known)).toEqual([true, true]);
    expect(await requests()).toBe(2);
  });

  test('is one list, whatever was asked for before: the last question counts', async () => {
    await school.delay('group/teacher/groups', 400);
    const first = ask(HomeActions.getTeamTeacherList({ time_flag: 1 }));
    const second = ask(HomeActions.getTeamTeacherList({ time_flag: 3 }));
    expect(await first).toEqual(await second);
    await quiet();
    expect(select(({ home }) => home.teamTimeFlag)).toBe(3);
  });
});
