/*
 * Checks which parameters the assistant's web page receives in its address, and that opening and
 * closing it is reported. `openAs` starts the app for a user and returns `addressParams`, which
 * reads the address from the topmost web view. The tests prepare the course and its functions in
 * the store, on the server or in the route, open the page and compare the parameters.
 */
import { HomeActions } from '#/actions';
import type { AiMenu, Course } from '#/domain/records';
import { pop, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const menu = (menuCode: string, stuStatus: number): AiMenu => ({ menuId: menuCode, menuCode, status: 1, stuStatus });

async function openAs(phone: string) {
  await startAs(phone);
  const opened = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  /** The query parameters in the address of the page on top. */
  const addressParams = async () => {
    // A web view is recognised by having both of these props; the last match is the one on top.
    const views = () => opened.screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    await waitUntil(() => views().length);
    const { html, uri } = views().at(-1)?.props.source ?? {};
    // The address is either given directly or stands in a small HTML page that redirects to it, as
    // in `location.replace("…")`.
    const address = uri ?? /location\.replace\("([^"]+)"\)/.exec(html)?.[1];
    return Object.fromEntries(new URL(address).searchParams);
  };
  return { ...opened, addressParams };
}
/**
 * Joins the types in the order of arrival, so one comparison covers their number and order.
 */
const reports = async () =>
  (await school.requests('jx-lrs/front')).map(({ body }) => (body as { type: string }).type).join();

test('the assistant of a course gets the functions that students may use, and closing it is reported', async () => {
  const { addressParams } = await openAs('13800000011');
  // The blanks and the `&` in the name would break the query string if it weren't encoded.
  dispatch(HomeActions.setCourse({ id: '5838336090137714254', name: '微积分 & 代数', role: 1 } as Course));
  dispatch(HomeActions.setTeamIntelligenceSet([menu('GN001', 1), menu('GN002', 1)]));
  // `GN001` is on in the first list but off for students here, so the conversation assistant is
  // false; `GN002` is on in both.
  dispatch(HomeActions.setTeamAdvanceManager({ robot_helper: [menu('GN001', 0), menu('GN002', 1)] }));
  push('robotWeb');
  expect(await addressParams()).toMatchObject({
    robotId: '6',
    courseName: '微积分 & 代数',
    aiBearer: 'ai-token',
    hasOtherAssitant: 'true',
    hasConversationAssistant: 'false',
  });
  pop();
  await waitUntil(async () => (await reports()) === 'ai-qa-open,ai-qa-close');
});

test('the assistant waits for the functions of the course if they have not loaded yet', async () => {
  const { addressParams } = await openAs('13800000011');
  const result = [{ menuCode: 'GN001', status: 1 }];
  await school.fail('queryOneSiteDynamicMenuList', { body: { code: 200, result } });
  dispatch(HomeActions.setCourse({ id: 'math', site_id: 'site-math', name: '高等数学', role: 1 } as Course));
  // The page is opened right after the course was set, before its functions are in the store, so
  // the address has to wait for them.
  push('robotWeb');
  expect(await addressParams()).toMatchObject({ hasConversationAssistant: 'true' });
});

test('the assistant gets the functions of the course also for a task that a reminder has opened', async () => {
  const { addressParams } = await openAs('13800000011');
  // No course is set in the store here: it comes with the route's parameters alone.
  push('aiGuidaWeb', { question: '1 + 1 = ?', course: { id: 'math', site_id: 'site-math' } });
  expect(await addressParams()).toMatchObject({ questionToString: '1 + 1 = ?', hasConversationAssistant: 'true' });
});

test('the assistant restarts on each visit to its tab; without the configuration it still gets the token', async () => {
  // The configuration fails twice, so the first visit has to do with three parameters; `aiBearer`
  // turns up on the next one.
  await school.fail('config/global', { drop: true, times: 2 });
  const { screen, user, addressParams } = await openAs('13800000001');
  const visit = async () => user.press(await screen.findByLabelText('Orvia助手'));
  await visit();
  expect(Object.keys(await addressParams())).toEqual(['robotId', 'sessionId', 'ovBearer']);
  await user.press(screen.getByLabelText('我的'));
  await visit();
  await waitUntil(async () => (await addressParams()).aiBearer === 'ai-token');
  // Leaving the tab reports no closing, so two visits give two openings in a row.
  await waitUntil(async () => (await reports()) === 'ai-qa-open,ai-qa-open');
});
