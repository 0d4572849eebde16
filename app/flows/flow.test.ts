import { HomeActions } from '#/actions';
import { put } from '#/session/session';
import { startAs, until } from '../../test/app';

test.each([
  ['before its request', { type: HomeActions.getCloudFileUrl.type }],
  [
    'with the answer',
    HomeActions.getCloudFileUrl({
      quote_id: 'quote-math-plan',
      callback: () => {
        throw new Error('the screen broke');
      },
    }),
  ],
])('a flow that fails %s ends neither itself nor any other', async (_, action) => {
  const complain = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await startAs('13800000011');
  put(action);
  await until(() => complain.mock.calls.length);

  const url = await new Promise((resolve) =>
    put(HomeActions.getCloudFileUrl({ quote_id: 'quote-math-plan', callback: (file) => resolve(file.url) })),
  );
  expect(url).toMatch(/quote-math-plan$/);
  put(HomeActions.getTeamStudentList({ time_flag: 1 }));
  await until(({ home }) => home.courseStuList.length);
  complain.mockRestore();
});
