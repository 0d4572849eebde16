/*
 * Tests the texts of a course that are edited in a web page or in the field for the cover, above
 * all what is saved when a screen closes early. `openText` finds the embedded web view and calls
 * its message handler directly, so a test can write as the page would. The requests logged by the
 * school then show how often, in what order and with which content the app saved.
 */
import { fireEvent } from '@testing-library/react-native';
import { getRouter, goBack, pop, push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** Opens the page of a text; `write` reports a change as its web page does. */
async function openText<Name extends 'courseOutline' | 'courseDescription'>(name: Name, params: Routes[Name]) {
  const { screen } = await openAppInCourse('13800000001', { id: 'math', site_id: 'site-math', role: 3 });
  // The type checker can't link a generic name with its params, so the pair is cast to one of the
  // two routes.
  push(...([name, params] as never as [name: 'courseDescription', params: Routes['courseDescription']]));
  await waitUntil(() => getRouter().name === name);
  // The web view is recognised by its props, `source` together with `onMessage`, as it has no
  // label or text to search for.
  const view = await waitUntil(
    () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props)[0],
  );
  const write = (content: string) =>
    view.props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName: 'onRichChange', data: { content } }) } });
  return { screen, write, address: JSON.stringify(view.props.source) };
}
const lines = (...texts: string[]) => JSON.stringify({ blocks: texts.map((text) => ({ text })), entityMap: {} });

test('a description of 501 letters is not sent, a shorter one is', async () => {
  const { screen, write, address } = await openText('courseDescription', { mode: 'edit' });
  expect(address).toContain('#/groupDescription?site_id=site-math&&mode=edit&&school_code=demo');
  // The lines hold 250 + 249 = 499 letters and reach 501 only when each line counts one more. The
  // shorter text gives 250 + 248 + 2 = 500, which is just allowed.
  write(lines('字'.repeat(250), '字'.repeat(249)));
  await screen.findByText('课程介绍不能超过500字');
  write(lines('字'.repeat(250), '字'.repeat(248)));
  await waitUntil(() => !screen.queryByText('课程介绍不能超过500字'));
  await waitUntil(async () => (await school.requests('group/updateGroup')).length);
  await waitForIdle();
  const sent = await school.requests('group/updateGroup');
  expect(sent.map(({ body }) => body)).toEqual([
    { group_id: 'math', updateInfo: { group_id: 'math', description: lines('字'.repeat(250), '字'.repeat(248)) } },
  ]);
});

test('quick changes to a chapter are sent in order, though the screen has closed', async () => {
  const item = { id: 'math-outline-1', title: '教学目标', content: '' };
  const { write } = await openText('courseOutline', { item, mode: 'edit' });
  await school.delay('courseOutline/update', 300);
  const sent = async () =>
    (await school.requests('courseOutline/update')).map(({ body }) => (body as { content: string }).content);
  // The first text is in flight, held up by the delay, when two more are written and the screen
  // closes. The middle one is replaced before its turn, so two requests are expected, the last
  // with the final text.
  write('学');
  await waitUntil(async () => (await sent()).length);
  for (const text of ['学会', '学会证明']) write(text);
  pop();
  await waitUntil(async () => (await sent()).length > 1);
  expect(await sent()).toEqual(['学', '学会证明']);
});

test('the title on the cover is saved once if the screen closes while its field has the focus', async () => {
  const { screen } = await openAppInCourse('13800000001', { id: 'math', role: 3 });
  push('courseCardTheme');
  const field = await screen.findByPlaceholderText(/课程封面/);
  await waitUntil(() => field.props.value === '高数');
  await fireEvent(field, 'focus');
  // The emoji takes two units in a JavaScript string, so the length is 49 + 2 = 51. The whole
  // emoji has to go, not half of it, which leaves the 49 letters expected below.
  await fireEvent.changeText(field, `${'周'.repeat(49)}😀`);
  await waitForToast('封面标题不能超过50字');
  goBack();
  await waitForToast('封面标题设置成功！');
  await waitForIdle();
  const sent = await school.requests('group/customInfo');
  expect(sent.map(({ body }) => body)).toEqual([{ group_id: 'math', custom_info: '周'.repeat(49) }]);
});

test('saving a title after its screen has closed does not close another screen', async () => {
  const { screen } = await openAppInCourse('13800000001', { id: 'math', role: 3 });
  // A second screen lies under the cover's, so that one close too many would show.
  push('courseClass');
  push('courseCardTheme');
  const field = await screen.findByPlaceholderText(/课程封面/);
  await waitUntil(() => field.props.value === '高数');
  await fireEvent(field, 'focus');
  await fireEvent.changeText(field, '微积分');
  await school.delay('group/customInfo', 300);
  // `goBack` starts the saving, which takes 300 ms, and `pop` removes the screen before the
  // answer. When the answer comes, it must not close `courseClass` as well.
  goBack();
  pop();
  await waitForToast('封面标题设置成功！');
  await waitForIdle();
  expect(openScreenNames()).toBe('root,courseClass');
});
