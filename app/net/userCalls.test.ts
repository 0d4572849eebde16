/*
 * Tests the calls of `userCalls.ts` together with the direct `QMApi` and `SystemApi` calls that
 * they build on, against the test school. Each test starts with the sign-in in `beforeEach` and
 * then checks two things: what a call returns, and which toast the user gets. `school.fail` makes
 * a chosen request go wrong, which shows how a refusal or a lost connection reaches the caller.
 * Within a test the order matters, because later steps rely on what earlier ones have changed at
 * the school.
 */
import { select } from '#/session/session';
import { startAs, toast } from '../../test/app';
import { school } from '../../test/school';
import '../../test/xhr';
import { QMApi, SystemApi } from './api';
import {
  applyUserSchool,
  getPlatformTitle,
  getSchoolList,
  getTermList,
  queryUserApplyIngSchool,
  queryUserSchoolInfo,
  scanLoginCodeConfirm,
  scanLoginSendIndCode,
  submitUserFeedback,
  uploadUserReflectFile,
} from './userCalls';

beforeEach(() => startAs('13800000001'));

test('terms come latest first, and a refused list is an empty one', async () => {
  const sorts = (await getTermList('1')).map(({ termSort }) => termSort);
  // Without the length check an empty list would pass the comparison below, since `getTermList`
  // turns a failure into `[]`.
  expect(sorts).toHaveLength(3);
  expect(sorts).toEqual([...sorts].sort((a, b) => b - a));
  expect(await getTermList('77')).toEqual([]);
});

test('a school tells what it calls its platform, if it has a name of its own', async () => {
  expect(await getPlatformTitle('demo')).toBe('示范云课堂');
  expect(await getPlatformTitle('coast')).toBe('');
  // Without a school `getPlatformTitle` returns before it asks the server.
  expect(await getPlatformTitle(undefined)).toBe('');
});

test('somebody applies for a place at one school and leaves another', async () => {
  const [other] = (await getSchoolList()).filter(({ schoolCertify }) => schoolCertify === 'coast');
  const wish = { document: '调入', picUrl: '', userId: '9001', roleCode: 'JS004', loginName: '', domainCode: '' };
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  await toast('申请成功，请等待管理员审核');
  expect(await queryUserApplyIngSchool('9001')).toMatchObject([{ schoolName: other?.schoolName }]);
  // The same application again is refused, so `told` shows the server's own message instead of the
  // success text.
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  await toast('您已加入或申请过该学校');

  const [place] = await queryUserSchoolInfo('9001');
  expect(place).toMatchObject({ schoolName: '示范大学', departmentName: '数学与统计学院', loginName: 't001' });
  // A refusal arrives as an answer with `success: false`, not as an exception. It comes before the
  // real deletion, so the place still exists when its own id is sent.
  expect(await QMApi.deleteUserSchool(['somebody-else'])).toMatchObject({ success: false, message: '没有加入该学校' });
  expect(await QMApi.deleteUserSchool([place?.id ?? ''])).toMatchObject({ success: true });
  expect(await queryUserSchoolInfo('9001')).toEqual([]);
});

test('a sign-in on the web is scanned once, and confirmed or not', async () => {
  expect(await scanLoginCodeConfirm('web-1')).toEqual({ success: true, message: '扫描成功' });
  // Any answer but 0 declines. `success` is still true, because it tells that the call worked, not
  // that the web was signed in.
  expect(await scanLoginSendIndCode('web-1', 1)).toEqual({ success: true, message: '取消登录成功' });
  expect(await scanLoginCodeConfirm('web-1')).toEqual({ success: false, message: '二维码已失效，请刷新后重试' });
  // A dropped request gives no answer at all, and `status` passes that on as `undefined` rather
  // than as a failure with a message.
  await school.fail('scanLogin', { drop: true });
  expect(await scanLoginCodeConfirm('web-1')).toBeUndefined();
});

describe('an attachment to the feedback', () => {
  const file = new File(['picture'], 'screen.png', { type: 'image/png' });
  // As `file` is set, `postFile` sends the `File` itself and the `uri` is not used for the form.
  const picked = { uri: 'blob:', name: file.name, type: file.type, size: file.size, file };

  test('is stored and sent along', async () => {
    const attachmentId = (await uploadUserReflectFile(picked)) ?? '';
    await toast('上传成功!');
    const address = await SystemApi.getAttachmentURL({ attachId: attachmentId });
    // Reads the attachment back through its address, which proves that the content arrived and not
    // merely that an id was given.
    expect(await (await fetch(address?.success ? (address.data ?? '') : '')).text()).toBe('picture');
    expect(await submitUserFeedback({ title: '黑屏', content: '打开视频后', phone: '', attachmentId })).toBe(true);
    await toast('反馈成功!');
  });

  test('does not count when the store refuses it', async () => {
    // A 403 lies outside 200 to 299, so `postFile` resolves with `undefined`. By then `QMApi.oss`
    // has already returned an attachment, but its id is withheld from the caller.
    await school.fail('store', { status: 403, body: '<Error/>' });
    expect(await uploadUserReflectFile(picked)).toBeUndefined();
    expect(select(({ home }) => home.remindSetting.content)).not.toBe('上传成功!');
  });
});
