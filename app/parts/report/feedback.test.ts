/*
 * Checks the upload of a feedback attachment against a simulated school: once the file is stored
 * and sent along, and once the store refuses it.
 */
import '../../../test/xhr';
import { SystemApi } from '#/net/api';
import { readState } from '#/session/session';
import { dataOf, startAs, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';
import { submitUserFeedback, uploadUserReflectFile } from './feedback';

beforeEach(() => startAs('13800000001'));

describe('an attachment to the feedback', () => {
  const file = new File(['picture'], 'screen.png', { type: 'image/png' });
  const picked = { uri: 'blob:', name: file.name, type: file.type, size: file.size, file };

  test('is stored and sent along', async () => {
    const attachmentId = await dataOf(uploadUserReflectFile(picked));
    await waitForToast('上传成功!');
    // Reading the file back through its id shows that its content has arrived, which the id alone
    // wouldn't.
    const address = await SystemApi.getAttachmentURL({ attachId: attachmentId });
    expect(await (await fetch(address?.success ? (address.data ?? '') : '')).text()).toBe('picture');
    await submitUserFeedback({ title: '黑屏', content: '打开视频后', phone: '', attachmentId });
    await waitForToast('反馈成功!');
  });

  test('does not count when the store refuses it', async () => {
    await school.fail('store', { status: 403, body: '<Error/>' });
    // The attachment has its id before the file is posted, so a refusal must still give no answer
    // and no success message.
    expect(await uploadUserReflectFile(picked)).toBeUndefined();
    expect(readState(({ home }) => home.remindSetting.content)).not.toBe('上传成功!');
  });
});
