/*
 * Renders single previews of courseware outside the class page and checks what they open, load and
 * report. show signs in as a student or teacher, fills the store with the course and its
 * resources, and mounts the component that previews has for the kind. Previews that are web pages
 * are judged by the source and the message handler of their web view. Films are driven through the
 * fake players, and requests are read from the test school.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { HomeActions } from '#/actions';
import type { PreviewKind } from '#/domain/classroomCourseware';
import type { Course, Courseware, Role } from '#/domain/records';
import { dispatch, dispatchAsync, session } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../../test/app';
import { players } from '../../../../test/players';
import { school } from '../../../../test/school';
import { previews } from '.';

const Stack = createNativeStackNavigator();
const STUDENT = 1;
const TEACHER = 4;
const people = { [STUDENT]: '13800000011', [TEACHER]: '13800000001' };

/** Shows a resource of the course in its live class. */
async function show(kind: PreviewKind, role: Role, node_id: string, others: Partial<Courseware> = {}) {
  // The order matters: the requests need a signed-in user, and the resources have to be in the
  // store before the preview first renders.
  const store = await startAs(people[role as keyof typeof people]);
  dispatch(HomeActions.setCourse({ id: 'math', site_id: '17', role } as Course));
  await dispatchAsync(HomeActions.getGroupResources({ group_id: 'math' }));
  const Preview = previews[kind];
  // The id of a resource follows from its node: math-quiz gives quote-math-quiz. The values in
  // others are spread later and win over these.
  const place = { group_id: 'math', course_id: 'class-1', node_id, resource_id: `quote-${node_id}` };
  return render(
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="class">
            {() => <Preview courseware={{ ...place, ...others }} role={role} isSpeaker={false} onShowNav={() => {}} />}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
}
/**
 * A web view is known by having both props; a picture, for example, has a source but no onMessage.
 */
const views = () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
/** The source of the web page, once there is one. */
const page = async () => {
  // Waits for exactly one, since a preview may first have to load what its address needs.
  await waitUntil(() => views().length === 1);
  return JSON.stringify(views()[0]?.props.source);
};

const papers = '/paper_mobile/exam/info';
/**
 * The path holds the class, the resource, the node and the group, in this order.
 */
const place = 'class-1/quote-math-quiz/math-quiz/math';
// The note appears twice because the same node opens for editing by the teacher and only for
// reading by the student.
test.each<[PreviewKind, Role, string, string]>([
  ['questions', TEACHER, 'math-quiz', `${papers}/teacher/${place}?access_token=`],
  ['mindMap', STUDENT, 'math-map', '/mindmap/group/preview/math-map?access_token='],
  ['teachingDesign', TEACHER, 'math-design', '/paper_mobile/teach_design/quote-math-design?access_token='],
  ['note', TEACHER, 'math-note', '#/note?node_id=math-note&&group_id=math&&type=course&&mode=edit'],
  ['note', STUDENT, 'math-note', '#/note?node_id=math-note&&group_id=math&&type=course&&mode=preview'],
  ['discussion', STUDENT, 'math-discussion', '/discuss/math/math-discussion/quote-math-discussion?hideBack=1&&role=1'],
])('courseware of the kind %s opens its page for role %d', async (kind, role, node_id, address) => {
  await show(kind, role, node_id);
  // The expected addresses stop before the value of the token, which this test doesn't fix.
  expect(await page()).toContain(address);
});

test('students see a question set once it is published as a task, and its page gets messages from the class', async () => {
  const { unmount } = await show('questions', STUDENT, 'math-quiz');
  await screen.findByText('无法查看作业/测练内容，需要教师发布任务后才能查看');
  await school.change('resources', 'math-quiz', { published: 1 });
  // The preview stays mounted and has to change from the message to the page by itself when the
  // store gets the new resources.
  dispatch(HomeActions.getGroupResources({ group_id: 'math' }));
  expect(await page()).toContain(`${papers}/student/class/${place}`);
  const written = { handlerName: 'onWritten', data: { text: '我的答案' } };
  // Calls the handler directly, as the web view would when its page posts a message. The text then
  // has to be found in the session.
  views()[0]?.props.onMessage({ nativeEvent: { data: JSON.stringify(written) } });
  expect(session.webview?.written).toBe('我的答案');
  await unmount();
  // The session must not keep the text of a page that is gone.
  expect(session.webview).toBeNull();
});

test('students cannot see a discussion that is neither public nor a task', async () => {
  await school.change('resources', 'math-discussion', { public: 1 });
  await show('discussion', STUDENT, 'math-discussion');
  await screen.findByText('任务不存在或未发布、未公开');
});

test.each<[PreviewKind, string]>([
  ['image', 'cloud/file_url'],
  ['audio', 'cloud/file_url'],
  ['office', 'cloud/file_url'],
  ['video', 'vod/video/play_auth'],
])('a file of the kind %s that failed to load can be retried', async (kind, path) => {
  await startAs(people[TEACHER]);
  // The first request gets no answer, so the preview has to show its failure and a way to retry.
  await school.fail(path, { drop: true });
  // Only films need a node with a video. The other kinds share the slides, since just the loading
  // of the file is tested.
  await show(kind, TEACHER, kind === 'video' ? 'math-film' : 'math-slides', { courseware_name: '函数与极限.pptx' });
  await userEvent.press(await screen.findByText('重新加载'));
  // Two requests mean that the tap on retry really asked again.
  await waitUntil(async () => (await school.requests(path)).length > 1);
  await waitUntil(() => !screen.queryByText('加载失败'));
});

test('a video reports its length as the course has it, and shows why it has failed', async () => {
  await school.change('resources', 'math-film', {
    resource: { id: 'quote-math-film', video_id: 'quote-math-film', duration: 120 },
  });
  await show('video', STUDENT, 'math-film');
  await screen.findByRole('button', { name: '播放' });
  const player = players.at(-1);
  await act(async () => player?.recover());
  await act(() => player?.seekTo(59.9));
  const reports = async () => (await school.requests('vod/duration')).filter(({ method }) => method === 'POST');
  await waitUntil(async () => (await reports()).length);
  // The player stands at 59.9, yet the report says 120 of 120: it is expressed in the length
  // stored with the course, not in that of the player.
  expect((await reports())[0]?.body).toMatchObject({ duration: 120, played: 120 });
  // The player's own message has to reach the student as a toast.
  await act(async () => player?.fail('解码失败'));
  await waitForToast('解码失败');
});
