/*
 * Runs the resource list of a course, with its create bar, menus and dialogs, on the app's store
 * against the test school. The open helper signs in, fills the store, renders a small navigator
 * and returns the gestures that tests use. Records changed at the school before open are part of
 * the loaded list, while those changed afterwards are unknown to the app until it asks again.
 * Results are read from the screen, the toasts, the store, the current route or the requests the
 * school has received.
 */
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen, userEvent } from '@testing-library/react-native';
import { getDocumentAsync } from 'expo-document-picker';
import { Provider, useSelector } from 'react-redux';
import { AuthActions, HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BottomBar, CustomAlertDialog, LayerHost } from '#/components';
import type { Course } from '#/domain/records';
import { childrenOf } from '#/domain/tree';
import { localPageHandlers } from '#/flows/pageCalls';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { getRouter, setTopLevelNavigator } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import '../../../test/xhr';
import { CreateBar } from './CreateBar';
import { courseHandlers } from './courseHandlers';
import { ResourceList } from './ResourceList';

// The mock resolves to no file by itself; a test that picks one sets the result first.
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
const STUDENT = '13800000011';

/**
 * Turns a reader of the home state into a selector for the whole state. The comma in <T,> keeps
 * the type parameter from being parsed as a JSX tag.
 */
const ofHome =
  <T,>(read: (home: RootState['home']) => T) =>
  ({ home }: RootState) =>
    read(home);

/** A folder of a course with the button that adds resources; the root looks like the home of a course. */
function Resources({ folder }: { folder: string }) {
  const tree = useSelector(ofHome(({ courseResources }) => courseResources));
  const course = useSelector(ofHome(({ course }) => course));
  // Refresh does nothing here, because the rows follow the store through the selectors above.
  const handlers = courseHandlers({ course, folder, refresh: () => {} });
  return (
    <>
      <ResourceList
        rows={childrenOf(tree, folder)}
        tree={tree}
        course={course}
        handlers={handlers}
        pager={{}}
        isFolder={folder !== 'math-root'}
      />
      <BottomBar>
        <CreateBar course={course} handlers={handlers} />
      </BottomBar>
    </>
  );
}

/**
 * The open dialog is part of the home state rather than of a component, so it has to be rendered
 * once beside the navigator. Closing it clears that state.
 */
function Dialogs() {
  const dialog = useSelector(ofHome(({ alertDialog }) => alertDialog));
  return <CustomAlertDialog alertDialog={dialog} clearAlertDialog={() => dispatch(HomeActions.hideAlertDialog())} />;
}

const Stack = createNativeStackNavigator<Routes>();
/**
 * The study screen needs no content, as the test that leads there reads only the name of the
 * route.
 */
const Empty = () => null;

/**
 * Prepares the store before rendering: session, user, course, resources and members, in this
 * order. The role comes from the course fields passed in, not from the phone number, so a test has
 * to choose both to match. The folder decides which level of the tree is listed.
 */
async function open(phone: string, course: Partial<Course>, folder = 'math-root') {
  const store = await startAs(phone);
  await dispatchAsync(AuthActions.getUserInfo());
  dispatch(HomeActions.setCourse({ id: 'math', creator: '1001', ...course } as Course));
  // Awaited so that the rows are there at the first render, where some tests look for them at once
  // with getBy queries.
  await dispatchAsync(HomeActions.getGroupResources({ group_id: 'math' }));
  dispatch(HomeActions.getGroupMembers({ group_id: 'math' }));
  // The members were requested without waiting, so this holds the render back until at least one
  // has arrived.
  await waitUntil(({ home }) => home.courseMembers.length);
  // Handlers navigate from outside React, so the session gets this ref as soon as the container is
  // ready. Tests read the resulting route through getRouter.
  const navigator = createNavigationContainerRef<Routes>();
  await render(
    <Provider store={store}>
      <LayerHost>
        <NavigationContainer ref={navigator} onReady={() => setTopLevelNavigator(navigator)}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="courseDetail">{() => <Resources folder={folder} />}</Stack.Screen>
            <Stack.Screen name="courseResourceStudy" component={Empty} />
          </Stack.Navigator>
        </NavigationContainer>
        <Dialogs />
      </LayerHost>
    </Provider>,
  );
  const user = userEvent.setup();
  const press = async (text: string) => user.press(await screen.findByText(text));
  // Opens the menu of one row by the accessible name of its button, such as “知识结构 更多”, then
  // presses an entry. The name must be the one currently shown, so after a rename tests pass the
  // new one.
  const choose = async (name: string, entry: string) => {
    await user.press(await screen.findByRole('button', { name: `${name} 更多` }));
    await press(entry);
  };
  const add = async (entry: string) => {
    await press('新增');
    await press(entry);
  };
  return { user, press, choose, add };
}
/**
 * Reads the store instead of the screen. It returns a list, so matching it against one element
 * also proves that no second node has the name.
 */
const named = (name: string) => readState(({ home }) => home.courseResources.filter((node) => node.name === name));

test('a teacher can rename a resource, and set, change and delete its tag', async () => {
  const { user, press, choose } = await open(TEACHER, { role: 3 });
  await choose('知识结构', '重命名');
  const name = await screen.findByDisplayValue('知识结构');
  // Typing appends, so the field now holds “知识结构|”. The name is refused and the dialog stays open,
  // which is why the same field can be used again below.
  await user.type(name, '|');
  await press('确定');
  await waitForToast('资源名称中不能包含\\ / : * ? " < > | 等特殊字符');
  await user.clear(name);
  await user.type(name, '概念图');
  await press('确定');
  await screen.findByText('概念图');

  await choose('概念图', '设置活动标签');
  // Confirming an empty tag is an error here, since the resource has none yet. Further down the
  // same step on an existing tag deletes it.
  await press('确定');
  await waitForToast('活动标签不能为空');
  await press('请选择');
  await press('课前预习');
  await press('确定');
  await screen.findByText('课前预习');

  await choose('概念图', '编辑活动标签');
  await user.clear(await screen.findByDisplayValue('课前预习'));
  await screen.findByText('标签内容为空时，点击确定会删除标签');
  await press('确定');
  // A deleted tag is an empty string in the store, not a missing field.
  await waitUntil(({ home }) => home.courseResources.some(({ name, tag }) => name === '概念图' && tag === ''));
  expect(screen.queryByText('课前预习')).toBeNull();
});

test('the dialog keeps the new name if saving it fails', async () => {
  const { user, press, choose } = await open(TEACHER, { role: 3 });
  await choose('知识结构', '重命名');
  const name = await screen.findByDisplayValue('知识结构');
  await user.clear(name);
  await user.type(name, '概念图');
  // Only the next request gets this page instead of JSON, and the user is told of a network
  // failure. The second press is answered normally, so it saves the text that is still in the
  // field.
  await school.fail('resource/updateResource', { status: 502, body: '<html>' });
  await press('确定');
  await waitForToast('网络请求失败，请检查网络！');
  await screen.findByDisplayValue('概念图');
  await press('确定');
  await waitForToast('修改成功');
  await waitUntil(() => !screen.queryByDisplayValue('概念图'));
});

test('questions that failed to load are not reported as missing', async () => {
  const { choose } = await open(TEACHER, { role: 3 });
  await school.fail('survey/queryPaper', { drop: true });
  await choose('课堂测验', '发布任务');
  await waitForToast('网络请求失败，请检查网络！');
  // A later toast would replace the content in the store. Waiting until all is quiet shows that no
  // message about missing questions follows the network error.
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.content)).toBe('网络请求失败，请检查网络！');
});

test('questions are checked before publishing only after their last changes have been saved', async () => {
  const { choose } = await open(TEACHER, { role: 3 });
  // Holds the save back so that it is still under way when publishing is chosen. A check that
  // didn't wait for it would still find the old questions.
  await school.delay('survey/updatePaper', 500);
  const emptied = { group_id: 'math', paper_id: 'quote-math-quiz', questions: [] };
  // Deliberately not awaited, because the test needs the save and the publishing to overlap.
  void localPageHandlers.onAsk({ name: 'saveQuestions', fields: emptied as never });
  await choose('课堂测验', '发布任务');
  await waitForToast('该作业/测练中尚未添加题目，不可发布');
});

test('only its creator, or somebody with a higher role, can delete a resource', async () => {
  const { user, press, choose } = await open(ASSISTANT, { role: 2 });
  await choose('教学进度.pdf', '删除');
  await screen.findByText('无法删除该资源，仅该资源的创建者或课程创建者才有权限删除');
  await press('知道了');
  // The menu is opened without choosing an entry, so that the colour of the delete entry can be
  // checked before it is pressed.
  await user.press(screen.getByRole('button', { name: '习题课 更多' }));
  expect(await screen.findByText('删除')).toHaveStyle({ color: colors.RED });
  await press('删除');
  await screen.findByText('是否确定删除《习题课》？课程内的资源删除后无法找回，发布的任务会被取消，请谨慎操作');
  await press('否');
  // Neither the refused attempt nor the one answered with “否” may reach the server.
  expect(await school.requests('resource/delResource')).toHaveLength(0);
});

test('students see how long they have studied, and a failed request does not show as zero', async () => {
  const { press, choose } = await open(STUDENT, { role: 1 });
  expect(screen.queryByRole('button', { name: '第三章 积分 更多' })).toBeNull();
  // The failure hits only the first attempt. The second one shows the real figure, which proves
  // that the error was not kept as a result.
  await school.fail('learn_length/resource/student', { drop: true });
  await choose('教学进度.pdf', '查看学习时长');
  await waitForToast('网络请求失败，请检查网络！');
  await choose('教学进度.pdf', '查看学习时长');
  // The time of the last visit varies between runs, so only its format is matched, while the 12
  // minutes are fixed.
  await screen.findByText(/^资源学习时长：12分钟 学习时长数据为次日更新。 最近访问时间：\d{4}-\d\d-\d\d \d\d:\d\d$/);
  await press('知道了');
});

test('teachers see the study time of each student, but only the total in a MOOC course', async () => {
  const { press, choose } = await open(TEACHER, { role: 3, course_property: '2' });
  await choose('教学进度.pdf', '查看学习时长');
  await screen.findByText(/^本资源所有学生的学习时长：/);
  await press('知道了');
  // Sets the course again without course_property while the list stays mounted. The same menu
  // entry now opens a screen instead of the dialog with the total.
  dispatch(HomeActions.setCourse({ id: 'math', role: 3 } as Course));
  await choose('教学进度.pdf', '查看学习时长');
  await waitUntil(() => getRouter().name === 'courseResourceStudy');
});

test('a folder shows teachers what was taught, and can be made visible as a whole', async () => {
  const { press, choose } = await open(TEACHER, { role: 3 }, 'math-limits');
  expect(screen.getAllByLabelText('已授课')).toHaveLength(2);
  expect(screen.getAllByLabelText('未授课')).toHaveLength(2);
  expect(screen.queryByText('备授课')).toBeNull();
  expect(screen.getAllByText('可见')).toHaveLength(2);
  await choose('例题', '设置学生可见');
  await press('确认');
  // Two items were visible before, so a third label shows that the change to the folder has
  // reached the list.
  await waitUntil(() => screen.getAllByText('可见').length === 3);
});

test.each([
  [3, 2],
  [8, 1],
])('role %d sees which files can be downloaded; only members also see it of videos', async (role, count) => {
  // Both records have to change before open loads the tree. Role 3 then sees the label on the file
  // and on the video, which makes 2, and role 8 only on the file, which makes 1.
  await school.change('resources', 'math-solutions', { type: 6, download: 2 });
  await school.change('resources', 'math-board', { type: 9, download: 2 });
  await open(TEACHER, { role }, 'math-examples');
  expect(screen.getAllByText('可下载')).toHaveLength(count);
});

test('a folder that a colleague has created shows after reconnecting', async () => {
  await open(TEACHER, { role: 3 }, 'math-limits');
  const made = { group_id: 'math', parent_id: 'math-limits', name: '同事的文件夹', type: 1, resource: {} };
  // Calling the API directly bypasses the store, as a change from another device would. The folder
  // appears only because markStale makes the list load again.
  await HomeApi.addResource(made);
  markStale();
  await screen.findByText('同事的文件夹');
});

test('hiding all resources from students needs a confirmation', async () => {
  const { user, press } = await open(TEACHER, { role: 3 });
  await user.press(screen.getByRole('button', { name: '公开设置' }));
  await press('取消所有公开');
  await press('取消');
  expect(await school.requests('all_public')).toHaveLength(0);
  // The entry can be pressed again without reopening the menu, since cancelling closes only the
  // confirmation.
  await press('取消所有公开');
  await press('确定');
  await waitForToast('设置全部取消成功');
  expect(screen.queryByText('取消所有公开')).toBeNull();
});

test('copying a resource shows a message if the request fails', async () => {
  const { choose } = await open(TEACHER, { role: 3 });
  await school.fail('resource/queryStatus', { drop: true });
  await choose('教学进度.pdf', '文档复制');
  await waitForToast('网络请求失败，请检查网络！');
});

test('a file that has just been deleted does not open', async () => {
  const { user } = await open(STUDENT, { role: 1 });
  // Changed after the list has loaded, so the row is still there to press and only the server
  // knows that the file is gone.
  await school.change('resources', 'math-plan', { del: 2 });
  await user.press(screen.getByRole('button', { name: '教学进度.pdf' }));
  await waitForToast('资源不存在。');
  // Lets a late navigation happen before the route is checked; otherwise the test could pass too
  // early.
  await waitForIdle();
  expect(getRouter().name).toBe('courseDetail');
});

test('a copied resource can be pasted once', async () => {
  const { press, choose, add } = await open(TEACHER, { role: 3 });
  await choose('知识结构', '文档复制');
  await waitForToast('文档已复制');
  await add('文档粘贴');
  await waitForToast('粘贴成功');
  await press('新增');
  // Finding another entry first proves that the menu is open, so the absence of the paste entry
  // means something.
  await screen.findByText('本地资源');
  expect(screen.queryByText('文档粘贴')).toBeNull();
});

test('a resource that can be edited only on the web is created after a confirmation', async () => {
  const { press, add } = await open(TEACHER, { role: 3 });
  await add('导图');
  await screen.findByText('创建导图后，需要去web端编辑完善，是否继续创建导图？');
  await press('是');
  await waitForToast('资源创建成功');
  expect(named('新建导图')).toMatchObject([{ type: 3 }]);
});

test('a picked file becomes a resource once it has been uploaded', async () => {
  const { add } = await open(TEACHER, { role: 3 });
  const file = new File(['text'], '讲义.txt', { type: 'text/plain' });
  const asset = { uri: 'file:///cache/1', name: file.name, mimeType: file.type, size: file.size, file };
  // This result stays in place for later calls, so both attempts below pick the same file.
  jest.mocked(getDocumentAsync).mockResolvedValue({ canceled: false, assets: [asset] } as never);
  await school.fail('store', { drop: true });
  await add('本地资源');
  await waitForToast('讲义.txt上传失败：网络请求失败，请检查网络！');
  // The upload comes before the record: when it fails, no resource may be created that has no file
  // behind it.
  expect(await school.requests('addResource')).toHaveLength(0);

  await add('本地资源');
  await waitForToast('资源创建成功');
  expect(named('讲义.txt')).toMatchObject([{ type: 6, mimetype: 'text/plain' }]);
});

test.each([
  [STUDENT, 1, '课程已经结课，不允许操作'],
  [TEACHER, 3, '资源创建成功'],
])('after the end of a course, only its teachers can add resources', async (phone, role, toast) => {
  // The end time lies in the past, so the course is over for both users. The role decides which
  // toast appears.
  const { add } = await open(phone, { role, end_time: '2020-01-01 00:00:00' });
  await add('文件夹');
  await waitForToast(toast);
});
