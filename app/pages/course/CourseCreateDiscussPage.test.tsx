/*
 * Runs the discussion form inside the whole app against a simulated school server. Each test opens
 * the form through openForm, acts as the teacher, and then checks toasts, open screens and the
 * requests that the server received. Delays and failures are set before the press that triggers
 * the request, so that they apply to it.
 */
import { waitFor } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import { getRouter, pop, popToTop, push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Route parameters for the two places where a discussion can be created; the sub-group adds its
 * own ids.
 */
const inCourse = { isSubGroup: false, parent_id: 'math-root' };
const inGroup = { isSubGroup: true, parent_id: 'assigned-1-root', schema_id: 'assigned', subgroup_id: 'assigned-1' };

/** A teacher is about to create a discussion in the mathematics course. */
async function openForm(place: Routes['courseCreateDiscuss'] = inCourse) {
  const { screen, user } = await openAppInCourse('13800000001', { id: 'math', role: 3 });
  dispatch(HomeActions.getGroupResources({ group_id: 'math' }));
  // The form opens only after the course's resources are in the store.
  await waitUntil(({ home }) => home.courseResources.length);
  push('course');
  push('courseCreateDiscuss', place);
  const name = await screen.findByPlaceholderText('请输入讨论主题');
  const description = screen.getByPlaceholderText('请输入讨论描述');
  const submit = () => user.press(screen.getByRole('button', { name: '确定' }));
  return { screen, user, name, description, submit };
}
/**
 * Returns the bodies of all requests to one path, so an empty array proves that nothing was
 * created there.
 */
const created = async (path = 'resource/addResource') => (await school.requests(path)).map(({ body }) => body);

// The checks come one at a time: an empty title, special characters, forbidden words in the title,
// then in the description. Each failing submit shows one toast and leaves the form open for the
// next attempt.
test('forbidden words are masked in the form; pressing 确定 twice creates one discussion', async () => {
  const { screen, user, name, description, submit } = await openForm();
  await submit();
  await waitForToast('请输入讨论主题!');
  await user.paste(name, '极限|连续');
  await submit();
  await waitForToast('讨论主题不能包含特殊字符（* \\ / : ? " < > 等）');
  await user.clear(name);
  await user.paste(name, '代考可以吗');
  await user.paste(description, ' 说说赌博 ');
  await submit();
  await waitForToast('讨论主题中含有敏感信息，无法提交。');
  // Two forbidden characters become two asterisks, and the rest of the title stays.
  expect(name.props.value).toBe('**可以吗');
  await user.clear(name);
  await user.paste(name, '极限');
  await submit();
  await waitForToast('讨论描述中含有敏感信息，无法提交。');
  // The description was also trimmed. It isn't edited again, so the masked text is what the final
  // request carries.
  expect(description.props.value).toBe('说说**');

  await user.press(screen.getByRole('checkbox', { name: '允许匿名发帖' }));
  // The delay keeps the first request open while the second press arrives; without it, the form
  // might already be closed by then.
  await school.delay('resource/addResource', 200);
  await submit();
  await submit();
  await screen.findByText(/^讨论创建成功/);
  expect(getRouter().name).toBe('course');
  // Comparing the whole array also checks the count: a second request would add an element and
  // fail the test.
  expect(await created()).toEqual([
    expect.objectContaining({ name: '极限', type: 8, description: '说说**', open_anonymous_mode: true }),
  ]);
});

test.each([
  ['no response', { drop: true }],
  ['an error page', { status: 502, body: '<html>' }],
])('a text check that got %s blocks the discussion, but does not call the text forbidden', async (_, trouble) => {
  const { user, name, submit } = await openForm();
  await user.paste(name, '极限');
  await school.fail('scan_text', trouble);
  await submit();
  await waitForToast('暂时无法检查讨论主题，请稍后重试');
  // The title stays unmasked, as a failed check says nothing about its words.
  expect(name.props.value).toBe('极限');
  expect(await created()).toEqual([]);
});

test('leaving during the text check creates no discussion, and closes no other screen', async () => {
  const { user, name, submit } = await openForm();
  await user.paste(name, '极限');
  // Holds the text check open, so that pop() runs before its answer.
  await school.delay('scan_text', 200);
  await submit();
  pop();
  await waitForIdle();
  // Waiting for idle first lets the late answer take effect. If it closed a screen after all, the
  // course would be missing here.
  expect(openScreenNames()).toBe('root,course');
  expect(await created()).toEqual([]);
});

test('leaving with written text needs a confirmation, unless the app itself closes the course', async () => {
  const { screen, user } = await openForm();
  const back = () => user.press(screen.getByRole('button', { name: '返回' }));
  // The form is still empty, so it closes without a question.
  await back();
  await waitUntil(() => openScreenNames() === 'root,course');
  push('courseCreateDiscuss', inCourse);
  await user.paste(await screen.findByPlaceholderText('请输入讨论主题'), '极限');
  await back();
  await user.press(await screen.findByRole('button', { name: '继续填写' }));
  expect(openScreenNames()).toBe('root,course,courseCreateDiscuss');
  await back();
  await user.press(await screen.findByRole('button', { name: '离开' }));
  await waitUntil(() => openScreenNames() === 'root,course');
  push('courseCreateDiscuss', inCourse);
  await user.paste(await screen.findByPlaceholderText('请输入讨论主题'), '极限');
  await back();
  await screen.findByRole('button', { name: '离开' });
  // The question is still open when the app closes the course. The stack must empty without an
  // answer, and the dialog must disappear with it.
  popToTop();
  await waitUntil(() => openScreenNames() === 'root');
  await waitFor(() => expect(screen.queryByRole('button', { name: '离开' })).toBeNull());
});

test('a discussion of a sub-group runs for a week by default', async () => {
  const { screen, user, name, submit } = await openForm(inGroup);
  // getByText throws if the deadline field is missing, so this line is a check in itself.
  screen.getByText('截止时间');
  await user.paste(name, '夹逼定理');
  await submit();
  await waitForToast('创建成功');
  const end = new Date();
  end.setDate(end.getDate() + 7);
  // The deadline is the last millisecond of the seventh day ahead in local time: a discussion
  // created on the 3rd ends on the 10th at 23:59:59.999. setDate carries over into the next month
  // where needed.
  end.setHours(23, 59, 59, 999);
  // The start time depends on the moment of submitting, so it is taken out and checked only to be
  // less than a minute old.
  const [{ start_time, ...sent }] = (await created('subgroup/resource/addResource')) as [{ start_time: string }];
  expect(sent).toMatchObject({ name: '夹逼定理', end_time: end.toISOString(), subgroup_groups_id: 'assigned-1' });
  expect(Date.now() - Date.parse(start_time)).toBeLessThan(60_000);
  expect(getRouter().name).toBe('course');
});
