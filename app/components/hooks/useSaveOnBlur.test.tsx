/*
 * Drives a course's card through the app against a fake school, and counts the requests that
 * leaving the field and leaving the screen cause. Each test opens the screen with `open`, writes
 * through its `write`, goes back and then compares what `sent` lists. Failures and delays are set
 * before the writing they should affect.
 */
import { fireEvent } from '@testing-library/react-native';
import type { Course } from '#/domain/records';
import { UNREACHABLE } from '#/feedback/toast';
import { goBack, push } from '#/session/navigation';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** Opens the text on a course's card, which is saved on blur. */
async function open() {
  const course = { id: 'math', name: '高等数学', role: 3, custom_info: '高数' } as Course;
  const { screen, user } = await openAppInCourse('13800000001', course);
  push('courseCardTheme');
  const field = await screen.findByPlaceholderText(/课程封面/);
  await waitForIdle();
  // Focus comes first because it fixes the text that the edit is compared with; the blur starts
  // the save.
  const write = async (text: string) => {
    await fireEvent(field, 'focus');
    await fireEvent.changeText(field, text);
    await fireEvent(field, 'blur');
  };
  const sent = async () =>
    (await school.requests('group/customInfo')).map(({ body }) => (body as { custom_info: string }).custom_info);
  return { screen, user, field, write, sent };
}

test.each([
  ['did not reach the school', { drop: true }, UNREACHABLE],
  ['was refused', { body: { success: false, code: 50001 } }, '没有权限。'],
])(
  'a text that %s is sent again when the screen closes, and never discarded without asking',
  async (_, trouble, reason) => {
    const { screen, user, field, write, sent } = await open();
    // Two failures use up the save on blur and the one on going back, so the third attempt gets
    // through.
    await school.fail('group/customInfo', { ...trouble, times: 2 });
    await write('周一 3、4 节');
    await waitForToast(reason);
    goBack();
    await screen.findByText(/^填写的内容还没有提交/);
    // The dialog takes the focus.
    await fireEvent(field, 'blur');
    await waitForIdle();
    // Still two: a blur while the dialog is open sends nothing.
    expect(await sent()).toHaveLength(2);
    await user.press(screen.getByText('继续填写'));
    expect(field.props.value).toBe('周一 3、4 节');
    goBack();
    await waitForToast('封面标题设置成功！');
    await waitUntil(() => openScreenNames() === 'root');
    expect(await sent()).toHaveLength(3);
  },
);

test('restoring the old text while a new one is being saved ends with the old one', async () => {
  const { field, write, sent } = await open();
  const before = field.props.value;
  // Holds the first save open long enough for the second text to be written meanwhile.
  await school.delay('group/customInfo', 300);
  await write('周一');
  await write(before);
  goBack();
  await waitUntil(() => openScreenNames() === 'root');
  // The old text is sent although it equals the stored one, since 周一 was on its way. Going back
  // joins that save instead of adding a third request.
  expect(await sent()).toEqual(['周一', before]);
});
