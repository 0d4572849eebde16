/*
 * Opens the discover page from the home tab and follows both of its lists through to a course's
 * page, checking the requests that are sent as well as what is shown.
 */
import { getRouter } from '#/session/navigation';
import { openApp, startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

test('the discover page lists courses of the user’s school, and opens them', async () => {
  await startAs('13800000011');
  const { screen, user } = await openApp();
  // The ids of these schools form the body of the list request, so they must be in the state
  // before the page opens.
  await waitUntil(({ auth }) => auth.user.schools);
  await user.press(await screen.findByRole('button', { name: '发现' }));
  await screen.findByText('Python程序设计');
  const [request] = await school.requests('site/hkPage');
  expect(request).toMatchObject({ body: ['1'], query: { pageNum: '1', pageSize: '8' } });

  await user.press(await screen.findByRole('tab', { name: /^课程（\d+）$/ }));
  await user.press(screen.getByRole('button', { name: '查看更多' }));
  await screen.findByText('请您到web端查看更多课程');
  await user.press(screen.getByRole('button', { name: '关闭' }));
  // Pressing 查看更多 opens a dialog and loads no further page, so one request remains.
  expect(await school.requests('site/courseCenterPage')).toHaveLength(1);

  await user.press(screen.getByText('概率论与数理统计'));
  await waitUntil(() => getRouter().name === 'courseVisitDetail');
  expect(getRouter().params).toMatchObject({
    isDiscover: true,
    item: { siteId: 'site-open-1', name: '概率论与数理统计' },
  });
});
