/*
 * Follows `from-web` links from the system into the app, both at the start and while it runs.
 * `startFrom` sets the link that the next start finds, so it has to come before `openApp`.
 * `openLink` calls the listener that the app registered last, so it works only afterwards.
 * Requests for the permission show whether a link has been followed yet.
 */
import { screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { restartApp } from '#/platform/app';
import { storage } from '#/platform/storage';
import { getRouter } from '#/session/navigation';
import { openApp, startAs, startFlows, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';

const startFrom = (link: string) => jest.mocked(Linking.getInitialURL).mockResolvedValueOnce(link);
/** Opens a link while the app runs. */
const openLink = (url: string) => jest.mocked(Linking.addEventListener).mock.lastCall?.[1]({ url });
/**
 * Returns the current route once it has the name, so that its parameters can be compared too.
 */
const route = (name: string) => waitUntil(() => getRouter().name === name && getRouter());

const course = 'https://school.example/web/mycourse/math/resource/math-solutions';
const courseResource = { name: 'officeWeb', params: { item: { id: 'math-solutions' } } };
const shared = { name: 'shareDocumentFolder', params: { item: { id: 'doc-reading' } } };

// The variants are an empty pair between two `&`, a slash before the query, a second `=` in the
// value and a web address. In the path that holds both patterns, `/mynote/sharing/` wins over
// `/mycourse/`.
test.each([
  [`orvia://from-web?a=1&&web_path=${course}`, courseResource],
  [`orvia://from-web/?web_path=${course}=x`, courseResource],
  ['orvia://from-web?web_path=/mynote/sharing/doc-reading', shared],
  ['orvia://from-web?web_path=/mycourse/math/resource/mynote/sharing/doc-reading', shared],
  [`https://app.example/from-web?web_path=${course}`, courseResource],
])('an app started by %s opens that resource', async (link, target) => {
  await startAs('13800000001');
  startFrom(link);
  await openApp();
  expect(await route(target.name)).toMatchObject(target);
});

test('a link waits until a space is chosen', async () => {
  await startAs('13800000003');
  await storage.set({ need_select_space: '1' });
  startFrom(`orvia://from-web?web_path=${course}`);
  const { user } = await openApp();
  const space = await screen.findByRole('button', { name: /督导空间/ });
  // The user is signed in but `root` is not open yet, so the link is still waiting and nothing has
  // been requested.
  expect(await school.requests('qrcode/permission')).toEqual([]);
  await user.press(space);
  await route('officeWeb');
});

test('a link to a resource without permission only shows a toast', async () => {
  await startAs('13800000041');
  startFrom(`orvia://from-web?web_path=${course}`);
  await openApp();
  await waitForToast('没有权限访问此资源');
});

test('a running app opens links, and ignores unknown ones', async () => {
  await startAs('13800000001');
  await openApp();
  await route('Home');
  // This one never gets past the pattern for `from-web`. The next one does, but its path belongs
  // to no known resource.
  openLink(`orvia://elsewhere?web_path=${course}`);
  openLink('orvia://from-web?web_path=/somewhere');
  openLink('orvia://from-web?&&web_path=/questionbank/1');
  await waitForToast('移动端暂未开放题库功能，请去web端查看。');
  expect(getRouter().name).toBe('Home');
  openLink(`orvia://from-web?web_path=${course}`);
  await route('officeWeb');
});

test('the link that started the app is not opened again after a restart', async () => {
  await startAs('13800000001');
  restartApp();
  startFrom(`orvia://from-web?web_path=${course}`);
  await openApp();
  await route('Home');
  // Without this wait a request sent shortly after the home screen appears would be missed.
  await waitForIdle();
  expect(await school.requests('qrcode/permission')).toEqual([]);
});

test('without a sign-in a link only shows a toast', async () => {
  await startFlows();
  startFrom(`orvia://from-web?web_path=${course}`);
  await openApp();
  // The sign-in screen is enough for the link to be handled. It is dropped with the toast, not
  // kept for after the sign-in.
  await waitForToast('检测到未登录，资源无法展示');
  expect(getRouter().name).toBe('signIn');
});
