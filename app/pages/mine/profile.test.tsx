/*
 * Drives the account pages of the running app by their visible texts, against a school backend
 * whose records, failures and delays the tests set up. Tests begin by signing in through a shared
 * helper, open a page by its route name, act on labels and placeholders, and then wait for a
 * toast, a stored user field or a list of open screens. The request log of the backend shows what
 * was sent, and also that nothing was sent. Order matters: a failure or delay has to be set before
 * the press that causes the request.
 */
import { pop, push } from '#/session/navigation';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Signs in first and opens the app afterwards, then returns everything that openApp gives plus two
 * form helpers bound to the same screen.
 */
async function openAs(phone: string) {
  await startAs(phone);
  const opened = await openApp();
  const { screen, user } = opened;
  // The tests push pages right after this helper returns, so it holds them back until the store
  // has a user id.
  await waitUntil(({ auth }) => auth.user.userId);
  const fill = async (hint: string, text: string) => {
    const field = await screen.findByPlaceholderText(hint);
    // The field may still hold a stored value or an earlier attempt. Pasting then delivers the
    // text in one change instead of one per key, so the limit tests hand over 501 or 600
    // characters at once.
    await user.clear(field);
    await user.paste(field, text);
  };
  /** Chooses an option from the list that a field opens. */
  const choose = async (field: string, choice: string) => {
    // Waits until the field is enabled as well as present. Its name includes the current choice,
    // so callers pass "学校名称" at first and "学校名称 空白学院" once that school is chosen.
    await user.press(await screen.findByRole('button', { name: field, disabled: false }));
    await user.press(await screen.findByRole('radio', { name: choice }));
  };
  return { ...opened, fill, choose };
}

test('statistics that fail to load are marked, and can be retried', async () => {
  // The retry further down is expected to succeed without more setup, so this failure has to cover
  // the first load only.
  await school.fail('personalFilesize', { body: { success: false, code: 50000, message: '' } });
  const { screen, user } = await openAs('13800000001');
  push('userPortrait');
  await screen.findByText('部分数据加载失败');
  // Two figures depend on the failed request, while the course limit checked next still shows: one
  // failure must not blank the whole page.
  expect(screen.getAllByText('未能加载')).toHaveLength(2);
  expect(screen.getByText('可开课数量限制为20')).toBeTruthy();
  await user.press(screen.getByText('重新加载'));
  await waitUntil(() => !screen.queryByText('部分数据加载失败'));
  expect(screen.getByText('文件存储容量10G')).toBeTruthy();
  expect(screen.queryByText('未能加载')).toBeNull();
});

test('a nickname has one to sixteen characters, and is sent untrimmed', async () => {
  const { press, fill } = await openAs('13800000001');
  push('userEditNickName');
  // Two spaces count as empty, and 17 characters are one over the limit. The page stays open after
  // a refusal, since the loop fills the same field again.
  for (const [nickname, refusal] of [
    ['  ', '昵称不能为空'],
    ['王'.repeat(17), '昵称最长为16位'],
  ] as const) {
    await fill('请输入昵称', nickname);
    await press('完成');
    await waitForToast(refusal);
  }
  // Spaces are ignored when checking for emptiness, but not removed: this is a space plus three
  // characters, and the store has to end up with all four.
  await fill('请输入昵称', ' 王教授');
  await press('完成');
  await waitUntil(({ auth }) => auth.user.nickname === ' 王教授' && openScreenNames() === 'root');
});

test('after the sign-in has ended, typed words stay until the user leaves them', async () => {
  const { screen, press, fill } = await openAs('13800000001');
  push('userEditNickName');
  await fill('请输入昵称', '王教授');
  // Revoked after the words are typed, so that the press on 完成 is what meets the ended sign-in.
  await school.tokens('13800000001', 'revoked');
  await press('完成');
  await screen.findByText(/^登录已失效.*填写的内容还没有提交/);
  await press('继续填写');
  // getByDisplayValue throws when nothing matches, so this line is an assertion even without
  // expect.
  screen.getByDisplayValue('王教授');
  await press('完成');
  await press('离开');
  await waitForToast('登录已失效或账号在其他移动设备上登录，请重新登录');
});

test('the previous avatar can be chosen again', async () => {
  // Stored before the app opens, so that the user loads with a picture of their own that differs
  // from the ones on offer.
  await school.change('accounts', '1001', { avatar: '/cloud/file_access/own' });
  const { screen, user } = await openAs('13800000001');
  push('userEditAvatar');
  const pictures = () => screen.findAllByRole('radio');
  // Looks the pictures up again for every pick, because the list changes after a choice and an old
  // index would then mean another picture.
  const pick = async (index: number) => user.press((await pictures())[index] as never);
  expect(await pictures()).toHaveLength(4);
  await pick(0);
  await waitUntil(({ auth }) => auth.user.avatar === '/cloud/file_access/avatar-1');
  // The replaced picture joins at the front: "own" is now at index 0, and avatar-1 has moved from
  // 0 to 1. Waiting for five entries keeps the next pick from using the old order.
  await waitUntil(async () => (await pictures()).length === 5);
  // This is the current avatar, so nothing is sent.
  await pick(1);
  // This press has no visible effect to wait for, and counting at once could miss a request that
  // is still on its way. The one request expected is from the first pick.
  await waitForIdle();
  expect(await school.requests('user/update')).toHaveLength(1);
  await pick(0);
  await waitUntil(({ auth }) => auth.user.avatar === '/cloud/file_access/own');
});

test('after a lost response, the pages of the account show what the server has', async () => {
  const { screen, user, press, fill, choose } = await openAs('13800000001');
  push('userEditAvatar');
  // The four updates in this test take effect although their responses are lost. A page that took
  // the missing answer for a failure would go on showing the old state.
  await school.fail('user/update', { unheard: true });
  await user.press((await screen.findAllByRole('radio'))[0] as never);
  await waitUntil(({ auth }) => auth.user.avatar === '/cloud/file_access/avatar-1');
  pop();

  push('userEditDocumentPassword');
  await press('设置密码');
  await fill('请输入阅读密码', 'read123');
  await school.fail('user/node_key', { unheard: true });
  await press('确定');
  // The offer to remove a password, together with the vanished input, shows that the page has
  // learned that one is set.
  await screen.findByRole('button', { name: '移除密码' });
  expect(screen.queryByPlaceholderText('请输入阅读密码')).toBeNull();
  pop();

  push('userEdit');
  await user.press(await screen.findByText('示范大学 · 数学与统计学院'));
  await school.fail('updateUserSchool', { unheard: true });
  await choose('院系 数学与统计学院', '外国语学院');
  await screen.findByRole('button', { name: '院系 外国语学院' });
  await school.fail('deleteUserSchool', { unheard: true });
  await press('退出学校');
  await press('是');
  // Screen names are joined from the bottom up, so this means that the school's page has closed
  // and the page below it is open.
  await waitUntil(() => openScreenNames() === 'root,userEdit' && !screen.queryByText(/示范大学/));
});

describe('schools', () => {
  test('the user can change the department, and leave a school', async () => {
    const { screen, user, press, choose } = await openAs('13800000001');
    push('userEdit');
    await user.press(await screen.findByText('示范大学 · 数学与统计学院'));
    // Holds the response back long enough for the press on 返回 to come first.
    await school.delay('updateUserSchool', 500);
    await choose('院系 数学与统计学院', '外国语学院');
    // The change shows even if the user goes back before the response.
    await press('返回');
    await waitForToast('修改成功');
    await user.press(await screen.findByText('示范大学 · 外国语学院'));
    await press('退出学校');
    await screen.findByText('是否确认退出示范大学？');
    await press('否');
    // Answering 否 must leave the server untouched; the same button then asks again.
    expect(await school.requests('deleteUserSchool')).toEqual([]);
    await press('退出学校');
    await press('是');
    await waitForToast('退出成功');
    await waitUntil(() => openScreenNames() === 'root,userEdit' && !screen.queryByText(/示范大学/));
  });

  test('of two places at one school, the user leaves the one on the screen', async () => {
    const { screen, user, press } = await openAs('13800000001');
    // Gives the user a second place at the same school. The school's name and id can't tell the
    // two apart, so the deletion has to go by the id of the place, as deleteUserSchool does.
    await school.change('places', 'place-9002', { userId: '9001', departmentCode: 'D03' });
    push('userEdit');
    await user.press(await screen.findByText('示范大学 · 外国语学院'));
    await press('退出学校');
    await press('是');
    await waitForToast('退出成功');
    await waitUntil(() => !screen.queryByText('示范大学 · 外国语学院'));
    screen.getByText('示范大学 · 数学与统计学院');
  });

  test.each([
    ['with a lockout warning for a user without phone and e-mail address', {}, true],
    ['without that warning for a user with an e-mail address', { email: 'li@demo.edu' }, false],
  ])('leaving a school needs a confirmation, %s', async (_, account, isForGood) => {
    const { screen, user, press } = await openAs('13800000002');
    // Both cases empty the phone number, and the row's own fields are laid over that. With the
    // e-mail address, isLastWayIn finds a name left to sign in with, so no warning is due.
    await school.change('accounts', '1002', { phone: '', ...account });
    push('userEdit');
    await user.press(await screen.findByText('示范大学 · 数学与统计学院'));
    await press('退出学校');
    await screen.findByText('是否确认退出示范大学？');
    // queryByText doesn't wait, so the question has to be on the screen first; otherwise the case
    // without a warning could pass before the dialog had opened.
    expect(Boolean(screen.queryByText(/将无法再登录.*手机号码/))).toBe(isForGood);
  });

  test('an application only sends a section of the chosen school, and shows as 待审核', async () => {
    const { screen, press, fill, choose } = await openAs('13800000001');
    push('userApplySchool');
    await press('确定');
    await waitForToast('请选择学校');
    await choose('学校名称', '空白学院');
    // The section fills in without a press of its own, which gives the later change of school
    // something to clear.
    await screen.findByRole('button', { name: '学段 本科' });
    await press('确定');
    await waitForToast('申请说明不能为空');
    await fill('请输入申请说明，最多500字', '字'.repeat(501));
    await waitForToast('申请说明不能超过500字');

    // The section of the previous school is cleared, even if those of the new one fail to load.
    await school.fail('base/domain/list', { drop: true, times: 9 });
    await choose('学校名称 空白学院', '海滨师范学院附属远程与继续教育学院（东校区）');
    await choose('角色', '教师');
    await press('确定');
    await waitForToast('申请成功，请等待管理员审核');
    await waitUntil(() => openScreenNames() === 'root');
    // The default keeps the destructuring from throwing when no request has arrived; the
    // comparison below then fails with a readable undefined.
    const [{ body } = { body: undefined }] = await school.requests('applyUserSchool');
    // Of the 501 characters entered, 500 are sent: the surplus is cut off rather than refused. The
    // empty domainCode proves that 本科 was not carried over to the new school.
    expect(body).toEqual({
      document: '字'.repeat(500),
      picUrl: '',
      schoolId: '3',
      userId: '9001',
      roleCode: 'JS004',
      loginName: '',
      domainCode: '',
    });

    push('userEdit');
    await screen.findByText('待审核');
    push('userApplySchool');
    await choose('学校名称', '海滨师范学院附属远程与继续教育学院（东校区）');
    await fill('请输入申请说明，最多500字', '再次申请');
    await press('确定');
    await screen.findByText(/发起的加入海滨师范学院附属远程与继续教育学院（东校区）申请尚未处理/);
    // Still the one request from before, so the repeated application was stopped before it was
    // sent.
    expect(await school.requests('applyUserSchool')).toHaveLength(1);
  });
});

test('feedback with forbidden words is not sent, and the form masks them', async () => {
  const { screen, user, press, fill } = await openAs('13800000001');
  push('userReflect');
  await fill('请输入标题', ' ');
  await press('提交');
  await waitForToast('标题不能为空');
  await fill('请输入标题', '赌博广告');
  await fill('请输入详细的问题描述，最多500字', '看'.repeat(600));
  await waitForToast('问题描述不能超过500字');
  expect(screen.getByText('500/500')).toBeTruthy();
  await press('提交');
  await waitForToast('标题中含有敏感信息，无法提交。');
  // The two forbidden characters become one asterisk each, and the rest of the title stays for the
  // user to correct.
  expect(screen.getByDisplayValue('**广告')).toBeTruthy();
  // The earlier press with a blank title was refused before the scan, so only the second press
  // counts here.
  expect(await school.requests('scan_text')).toHaveLength(1);

  await fill('请输入标题', '建议');
  const send = screen.getByRole('button', { name: '提交' });
  // Keeps the first submission pending while the second press arrives. Without the delay, the test
  // might not show that a double press sends a single feedback.
  await school.delay('scan_text', 300);
  await user.press(send);
  await user.press(send);
  await waitForToast('反馈成功!');
  await waitUntil(() => openScreenNames() === 'root');
  expect(await school.requests('sysFeedback')).toHaveLength(1);
});
