import { HomeActions } from '#/actions';
import { ask, put } from '#/session/session';
import { startAs, until } from '../../test/app';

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
