/*
 * Runs the app as a signed-in user against the test school and checks screens that show a web page
 * from both sides: the address that the web view gets, and what the app does when the page sends
 * it a message. The tests begin with openAs, which starts the app and makes "math" the current
 * course, and then open a screen. After that, page() gives the source as text and a send function
 * that plays the part of the page. State is read from the shared session, so most steps wait for
 * it to change before the next one runs.
 */
import { HomeActions } from '#/actions';
import type { Course, Task } from '#/domain/records';
import { goToGroupFileDesc } from '#/flows/openResource';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, session } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * The course is set only once the user's id is in the state, so that it is the current one before
 * a test opens a screen.
 */
async function openAs(phone: string) {
  await startAs(phone);
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  dispatch(HomeActions.setCourse({ id: 'math', site_id: 'site-math' } as Course));
  /** The web view of the page on top, once it is there. */
  const page = async () => {
    // Web views are recognised by having both props, whatever component renders them.
    const views = () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    // Expects one web view for each screen above the root: "root,teachDesignWeb" gives 2 - 1 = 1.
    // So page() only returns while all screens above the root show a web page.
    await waitUntil(() => views().length === openScreenNames().split(',').length - 1);
    // The last view is the one on top. Its props are read once, so the result doesn't follow later
    // renders.
    const props = views().at(-1)?.props ?? {};
    return {
      source: JSON.stringify(props.source),
      // Imitates the event of a web view, whose data is a JSON string. Without data,
      // JSON.stringify leaves that key out.
      send: (handlerName: string, data?: object) =>
        props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName, data }) } }),
    };
  };
  return { screen, user, page };
}

const homework = {
  id: 'math-homework',
  name: '第一次作业',
  type: 7,
  group_id: 'math',
  quote_id: 'quote-math-homework',
};
const discussion = { id: 'math-discussion', name: '为什么需要极限？', type: 8, group_id: 'math', quote_id: 'q' };

test('a question set becomes the current resource and the page that gets events, and marks its task as done', async () => {
  const { page } = await openAs('13800000011');
  // The notice starts with finish 1, so that the change to 2 after onRefreshTask can be seen. Its
  // id is the task_id passed below.
  dispatch(HomeActions.setTaskNotices([{ id: 'task-1', finish: 1 } as Task]));
  goToGroupFileDesc({ ...homework, paper_id: 'quote-math-homework', task_id: 'task-1' }, 1);
  const { source, send } = await page();
  expect(source).toContain('/exam/info/student/course/null/quote-math-homework/math-homework/math?access_token=');
  await waitUntil(({ home }) => home.courseCurrentNode.id === homework.id);
  // Kept to compare by identity later: closing the second page must bring back this very object,
  // not a similar one.
  const questions = session.webview;
  send('onWritten', { text: '我的答案' });
  expect(questions?.written).toBe('我的答案');
  send('onRefreshTask');
  await waitUntil(({ home }) => home.taskNotices[0]?.finish === 2);
  // Reporting the task as done also clears the text that onWritten stored.
  expect(questions?.written).toBeUndefined();

  // A second page replaces it until that closes.
  goToGroupFileDesc(discussion, 1);
  await waitUntil(() => session.webview !== questions);
  pop();
  await waitUntil(({ home }) => home.courseCurrentNode.id === homework.id && session.webview === questions);
  pop();
  // Only task-1 was put into the state, so the notice awaited next must come from the refetch that
  // starts when the page closes.
  await waitUntil(({ home }) => !home.courseCurrentNode.id && session.webview === null);
  // What was handed in at the last moment shows without the page.
  await waitUntil(({ home }) => home.taskNotices.some(({ id }) => id === 'task-math-homework'));
});

test('a question set of another course than the current one gets its own course in the address', async () => {
  const { page } = await openAs('13800000011');
  // The current course is still "math" here, so site-physics can only come from the course passed
  // along.
  goToGroupFileDesc(homework, 1, { course: { id: 'physics', site_id: 'site-physics' } });
  const { source } = await page();
  expect(source).toContain('site_id=site-physics');
});

// Each row has the end of the test's name, the expected number of reload buttons and a function
// that opens the page. It is a function because the app must be running before anything is opened.
test.each<[string, number, () => unknown]>([
  ['of a resource has a button', 1, () => goToGroupFileDesc({ ...discussion, type: 2 }, 4)],
  ['of the assistant has no button', 0, () => push('robotWeb')],
  ['of a portrait has no button', 0, () => push('courseGroupPortrait', { item: { id: 'lab', group_id: 'math' } })],
  ['of a description has no button', 0, () => push('courseDescription', { mode: 'preview' })],
])('a page %s to reload it', async (_, count, open) => {
  const { page, screen } = await openAs('13800000001');
  open();
  // Without this wait, the rows that expect 0 would pass before the page is there.
  await page();
  expect(screen.queryAllByRole('button', { name: '刷新' })).toHaveLength(count);
});

test('a page can have the app open other pages, but those of other sites get no token in their address', async () => {
  const { page, screen } = await openAs('13800000001');
  goToGroupFileDesc({ ...discussion, type: 11 }, 4);
  const { send } = await page();
  // Opens a page from the first one, reads its source and closes it again. Waiting for the old
  // stack matters, because page() counts the open screens on the next call.
  const opened = async (url: string) => {
    // needAuth is true for both addresses, so only the site makes the difference in the result.
    send('onOpenWebview', { url, title: '网页', needAuth: true });
    const { source } = await page();
    pop();
    await waitUntil(() => openScreenNames() === 'root,teachDesignWeb');
    return source;
  };
  expect(await opened(`${school.address}/pages/mobile/any`)).toMatch(/any\?access_token=\w+&&refresh_token=\w+/);
  expect(await opened('https://other.example/any')).not.toMatch(/any\?/);

  // Neither this message nor the next may open a screen, so the route at the end must still be
  // teachDesignWeb.
  send('onOpenWebview', { url: '";alert(1)//', isLocal: true });
  send('onShowOffice', { quote_id: 'x', name: '模型.psd' });
  await waitForToast('移动客户端暂不支持打开此类型文件');
  expect(getRouter().name).toBe('teachDesignWeb');

  // Must come before the push, as the screen asks for the address of its file when it opens.
  await school.fail('cloud/file_url', { drop: true });
  push('officeWeb', { item: { name: '讲义.pdf', quote_id: 'quote-math-plan', download: 2 }, fromBridge: true });
  await screen.findByText('无法载入当前页面，请退出重试');
});
