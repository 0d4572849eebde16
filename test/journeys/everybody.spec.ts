/*
 * Has a teacher and a student act against a separate server, up to the third round, and expects an
 * empty list from the play.
 */
import { startSchool } from '../../school/server';
import { play } from '../play/play';
import { expect, test } from './fixtures';

test('whatever others change and the network loses, a screen ends up with the same content as a new one', async ({
  browser,
  contextOptions: context,
}) => {
  test.slow();
  const server = await startSchool({ app: process.env.ORVIA_BUILD || 'dist/web' });
  const goesOn = (round: number) => round <= 3;
  expect(await play(browser, server, { seed: 1, names: ['王老师', '陈小明'], goesOn, context })).toEqual([]);
  await server.close();
});
