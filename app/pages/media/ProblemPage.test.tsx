/*
 * Drives the problem form through the whole app against the simulated school server. `openForm`
 * signs in, opens the form for one film and hands back its text field and a `send` function; the
 * tests then read what reached the server through `reported`. One test follows validation and
 * closing, the other the choice between two overlapping uploads.
 */
import { getDocumentAsync } from 'expo-document-picker';
import { SystemApi } from '#/net/api';
import { push } from '#/session/navigation';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import '../../../test/xhr';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

const film = { id: 'math-film', name: '导数的几何意义.mp4', type: 9, group_id: 'math', parent_id: 'math-root' };

async function openForm() {
  await startAs('13800000011');
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  push('problem', { item: film });
  const text = await screen.findByPlaceholderText(/请详细描述您的问题/);
  const send = () => user.press(screen.getByRole('button', { name: '确定' }));
  return { screen, user, text, send };
}
const reported = async () => (await school.requests('sysFeedback')).map(({ body }) => body);

test('the form closes once the server has accepted the report', async () => {
  const { screen, user, text, send } = await openForm();
  await send();
  await waitForToast('请选择问题类型');
  // `其他` is pressed twice, so it ends up unticked; the title expected below holds just the other
  // two, in the order of ticking.
  for (const problem of ['其他', '黑屏无法播放', '播放时卡顿', '其他']) {
    await user.press(screen.getByRole('checkbox', { name: problem }));
  }
  await send();
  await waitForToast('请填写问题内容');
  // 450 characters are pasted, and the form keeps the first 400 and says so.
  await user.paste(text, '看'.repeat(450));
  await waitForToast('内容不超过400个字');
  expect(screen.getByText('400/400')).toBeTruthy();

  // The first valid report is lost on the way, so the form has to stay open with its input for the
  // second attempt.
  await school.fail('sysFeedback', { drop: true });
  await send();
  await waitForToast('网络请求失败，请检查网络！');
  await waitForIdle();
  expect(openScreenNames()).toBe('root,problem');
  await send();
  await waitForToast('反馈成功!');
  await waitUntil(() => openScreenNames() === 'root');
  expect((await reported()).at(-1)).toEqual({
    title: '黑屏无法播放、播放时卡顿：导数的几何意义.mp4',
    content: '看'.repeat(400),
    phone: '',
    attachmentId: '',
  });
});

test('the file that was picked last is attached, whichever upload ends first', async () => {
  const { screen, user, text, send } = await openForm();
  // The text of the picker also appears as the heading of its block, so the last match is the one
  // to press.
  const pick = async (name: string, mimeType: string, size = 4) => {
    const file = new File(['text'], name, { type: mimeType });
    const asset = { uri: `file:///${name}`, name, mimeType, size, file };
    jest.mocked(getDocumentAsync).mockResolvedValue({ canceled: false, assets: [asset] } as never);
    await user.press(screen.getAllByText('上传附件').at(-1) as never);
  };
  await pick('film.mov', 'video/quicktime', 200 * 1024 * 1024);
  await waitForToast('可上传一个任意格式的附件，最大支持200M');

  await user.press(screen.getByRole('checkbox', { name: '其他' }));
  await user.paste(text, '没有字幕');
  // Holds back the first upload for two seconds, so that it is still running when the second file
  // is picked.
  await school.delay('generateSignUpload', 2000);
  await pick('first.txt', 'text/plain');
  await send();
  await waitForToast('正在上传文件...');
  expect(await reported()).toEqual([]);

  await pick('second.csv', 'text/csv');
  await screen.findByRole('button', { name: '删除' });
  // Lets the delayed first upload end as well; its late result must not replace the second file,
  // hence the `.csv` expected at the end.
  await waitForIdle();
  await send();
  await waitForToast('反馈成功!');
  const [report] = (await reported()) as { attachmentId: string }[];
  const answer = await SystemApi.getAttachmentURL({ attachId: report?.attachmentId ?? '' });
  expect(answer).toMatchObject({ data: expect.stringMatching(/\.csv$/) });
});
