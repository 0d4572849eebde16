/*
 * Checks requests about users and schools against a simulated server, some through `userCalls` and
 * some directly at the endpoints. The tests keep three outcomes apart: success with data, a
 * refusal with a message, and `undefined` when no usable answer came. Toasts are checked as well,
 * since `toastOutcome` shows one for success only.
 */
import { readState } from '#/session/session';
import { startAs, waitForToast } from '../../test/app';
import { school } from '../../test/school';
import '../../test/xhr';
import { QMApi, SystemApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import {
  applyUserSchool,
  getPlatformTitle,
  getTermList,
  queryUserSchoolInfo,
  setCourseCollect,
  submitUserFeedback,
  uploadUserReflectFile,
} from './userCalls';

beforeEach(() => startAs('13800000001'));

/** The data of an answer that must have come. */
async function dataOf<A>(asked: Promise<ApiResponse<A>>) {
  const answer = await asked;
  // Stops the test with the server's message, where a missing answer would otherwise surface later
  // as a puzzling type error.
  if (!answer?.success) throw new Error(answer?.message ?? 'no answer');
  return answer.data;
}

test('terms are sorted latest first; an empty list is not the same as no answer', async () => {
  const ofSchool = { schoolId: '1' };
  const sorts = (await dataOf(getTermList(ofSchool))).map(({ termSort }) => termSort);
  expect(sorts).toHaveLength(3);
  // `sort` works in place, so without the copy the list would be compared with itself and pass in
  // any order.
  expect(sorts).toEqual([...sorts].sort((a, b) => b - a));
  // The server may send null for an empty list; it has to become [] before `getTermList` spreads
  // it, which would throw on null.
  await school.fail('term/list', { body: { code: 200, result: null } });
  expect(await getTermList(ofSchool)).toEqual({ success: true, data: [] });
  await school.fail('term/list', { drop: true });
  expect(await getTermList(ofSchool)).toBeUndefined();
});

test('returns the own name of a platform, or an empty text without one', async () => {
  expect(await dataOf(getPlatformTitle({ schoolCertify: 'demo' }))).toBe('示范云课堂');
  expect(await dataOf(getPlatformTitle({ schoolCertify: 'coast' }))).toBe('');
});

test('a user applies to one school and leaves another', async () => {
  const other = (await dataOf(QMApi.getSchoolList())).find(({ schoolCertify }) => schoolCertify === 'coast');
  const wish = { document: '调入', picUrl: '', userId: '9001', roleCode: 'JS004', loginName: '', domainCode: '' };
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  await waitForToast('申请成功，请等待管理员审核');
  const user = { userId: '9001' };
  expect(await dataOf(QMApi.queryUserApplyIngSchool(user))).toMatchObject([{ schoolName: other?.schoolName }]);
  // The same application again is refused. `toastOutcome` says nothing about refusals, so the
  // toast awaited next comes from elsewhere.
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  await waitForToast('您已加入或申请过该学校');

  const [place] = await dataOf(queryUserSchoolInfo(user));
  expect(place).toMatchObject({ schoolName: '示范大学', departmentName: '数学与统计学院', loginName: 't001' });
  // Places are deleted by the id of the membership, not of the school, which is why `place.id` is
  // used next.
  expect(await QMApi.deleteUserSchool(['somebody-else'])).toMatchObject({ success: false, message: '没有加入该学校' });
  expect(await QMApi.deleteUserSchool([place?.id ?? ''])).toMatchObject({ success: true });
  expect(await dataOf(queryUserSchoolInfo(user))).toEqual([]);
});

test('the code of a web sign-in can be scanned only once', async () => {
  const scanned = { indCode: 'web-1' };
  expect(await QMApi.scanLoginCodeConfirm(scanned)).toMatchObject({ success: true });
  expect(await QMApi.scanLoginSendIndCode({ ...scanned, status: 1 })).toMatchObject({ success: true });
  expect(await QMApi.scanLoginCodeConfirm(scanned)).toMatchObject({ message: '二维码已失效，请刷新后重试' });
});

test('collecting a course without an answer shows an error', async () => {
  await school.fail('enshrine', { drop: true });
  expect(await setCourseCollect('site-math', true)).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
});

test.each([404, 500])('an error %s without a reason counts as no answer', async (status) => {
  // The body has no message to show, so the result is `undefined` as for a dropped request, not a
  // refusal with `success: false`.
  await school.fail('enshrine', { status, body: { error: 'Error' } });
  expect(await setCourseCollect('site-math', true)).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
});

describe('an attachment to the feedback', () => {
  const file = new File(['picture'], 'screen.png', { type: 'image/png' });
  const picked = { uri: 'blob:', name: file.name, type: file.type, size: file.size, file };

  test('is stored and sent along', async () => {
    const attachmentId = await dataOf(uploadUserReflectFile(picked));
    await waitForToast('上传成功!');
    // The attachment is registered before its contents are sent, so an id alone proves little;
    // reading the text back shows that the file arrived.
    const address = await SystemApi.getAttachmentURL({ attachId: attachmentId });
    expect(await (await fetch(address?.success ? (address.data ?? '') : '')).text()).toBe('picture');
    await submitUserFeedback({ title: '黑屏', content: '打开视频后', phone: '', attachmentId });
    await waitForToast('反馈成功!');
  });

  test('does not count when the store refuses it', async () => {
    // By the time the store refuses, `QMApi.oss` has already given an attachment id. It must not
    // be returned, or feedback would point to a file that was never stored.
    await school.fail('store', { status: 403, body: '<Error/>' });
    expect(await uploadUserReflectFile(picked)).toBeUndefined();
    expect(readState(({ home }) => home.remindSetting.content)).not.toBe('上传成功!');
  });
});
