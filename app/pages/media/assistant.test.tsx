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
  /** What the page on top was told in its address. */
  const told = async () => {
    const views = () => opened.screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    await waitUntil(() => views().length);
    const { html, uri } = views().at(-1)?.props.source ?? {};
    const address = uri ?? /location\.replace\("([^"]+)"\)/.exec(html)?.[1];
    return Object.fromEntries(new URL(address).searchParams);
  };
  return { ...opened, told };
}
const reports = async () =>
  (await school.requests('jx-lrs/front')).map(({ body }) => (body as { type: string }).type).join();

test('the assistant of a course knows what its students may use, and that they have left', async () => {
  const { told } = await openAs('13800000011');
  dispatch(HomeActions.setCourse({ id: '5838336090137714254', name: '微积分 & 代数', role: 1 } as Course));
  dispatch(HomeActions.setTeamIntelligenceSet([menu('GN001', 1), menu('GN002', 1)]));
  dispatch(HomeActions.setTeamAdvanceManager({ robot_helper: [menu('GN001', 0), menu('GN002', 1)] }));
  push('robotWeb');
  expect(await told()).toMatchObject({
    robotId: '6',
    courseName: '微积分 & 代数',
    aiBearer: 'ai-token',
    hasOtherAssitant: 'true',
    hasConversationAssistant: 'false',
  });
  pop();
  await waitUntil(async () => (await reports()) === 'ai-qa-open,ai-qa-close');
});

test('who asks it before the course has told what it may do there waits for that', async () => {
  const { told } = await openAs('13800000011');
  dispatch(HomeActions.setCourse({ id: 'math', site_id: 'site-math', name: '高等数学', role: 1 } as Course));
  push('robotWeb');
  expect(await told()).toMatchObject({ hasConversationAssistant: 'true' });
});

test('a reminder leads to a task past its course: the assistant there knows all the same what it may do', async () => {
  const { told } = await openAs('13800000011');
  push('aiGuidaWeb', { question: '1 + 1 = ?', course: { id: 'math', site_id: 'site-math' } });
  expect(await told()).toMatchObject({ questionToString: '1 + 1 = ?', hasConversationAssistant: 'true' });
});

test('each visit to its tab begins anew; without a configuration the page still knows the user', async () => {
  await school.fail('config/global', { drop: true, times: 2 });
  const { screen, user, told } = await openAs('13800000001');
  const visit = async () => user.press(await screen.findByLabelText('Orvia助手'));
  await visit();
  expect(Object.keys(await told())).toEqual(['robotId', 'sessionId', 'ovBearer']);
  await user.press(screen.getByLabelText('我的'));
  await visit();
  await waitUntil(async () => (await told()).aiBearer === 'ai-token');
  await waitUntil(async () => (await reports()) === 'ai-qa-open,ai-qa-open');
});
