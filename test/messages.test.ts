/*
 * These tests call the API modules directly against the local school and check which messages each
 * user gets. startAs decides whose messages the next calls see, so a test switches users between
 * one person's action and another's view of it. The helper page fetches messages of one kind, and
 * unread gives the total over the kinds. The last two tests send plain requests to the school's
 * address and need no messages.
 */
import { HomeApi, MessageApi } from '#/net/api';
import { startAs } from './app';
import { school } from './school';

const TEACHER = '13800000001';
const STUDENT = '13800000011';
const group_id = 'math';

type Page = { list: { id: string; body: { msgId: string; msgCode: number } }[]; un_read_count: number };
type Kind =
  'queryTaskNotices' | 'queryCourseNotices' | 'queryTodoNotices' | 'querySystemNotices' | 'queryPersonalNotices';
/**
 * Asks for up to 20 messages of one kind, whether read or not, unless a test passes other fields;
 * msg_status 0 asks for the unread ones. After a failed request there is no list, so the test
 * breaks where it first uses it.
 */
async function page(kind: Kind, { page_size = 20, ...fields }: Partial<Parameters<(typeof MessageApi)[Kind]>[0]> = {}) {
  const answer = await MessageApi[kind]({ page_size, msg_status: null, ...fields });
  return (answer?.success && answer.data) as Page;
}
async function unread() {
  const answer = await MessageApi.msgUnReadCount();
  return answer?.success && answer.data.un_read_count;
}
const kinds: Kind[] = [
  'queryTaskNotices',
  'queryCourseNotices',
  'queryTodoNotices',
  'querySystemNotices',
  'queryPersonalNotices',
];

test.each([TEACHER, STUDENT])('the unread messages of %s are counted over all kinds', async (phone) => {
  await startAs(phone);
  const pages = await Promise.all(kinds.map((kind) => page(kind)));
  const open = await Promise.all(kinds.map((kind) => page(kind, { msg_status: 0 })));
  expect(pages.every(({ list }) => list.length)).toBe(true);
  // The un_read_count of a kind must equal the number of its entries with status 0. The comparison
  // works only while these fit on one page of 20.
  expect(open.map(({ list }) => list.length)).toEqual(pages.map(({ un_read_count }) => un_read_count));
  expect(await unread()).toBe(pages.reduce((sum, { un_read_count }) => sum + un_read_count, 0));
});

test('a task sends messages to others, and paging skips none when new ones come and some are read', async () => {
  await startAs(TEACHER);
  const change = () =>
    HomeApi.updatePublishTime({ group_id, task_id: 'task-math-film', start_time: 'a', end_time: 'b' });
  const count = (await page('queryTaskNotices')).list.length;
  await change();
  // The teacher who changed the task gets no message about it, so the list is as long as before.
  expect((await page('queryTaskNotices')).list).toHaveLength(count);

  await startAs(STUDENT);
  const all = (await page('queryTaskNotices', { msg_status: 0 })).list;
  const [first, second] = all;
  expect(first).toMatchObject({ msgStatus: [{ status: 0 }], body: { msgCode: 20010 } });
  const before = await unread();
  // A message is marked as read by the msgId in its body, whereas paging further down uses the id
  // of the entry itself.
  await MessageApi.updateMsgStatus({ message_ids: [first?.body.msgId ?? ''], status: 1 });
  expect(await unread()).toBe(Number(before) - 1);
  await startAs(TEACHER);
  await change();
  await startAs(STUDENT);
  // The message named here is read by now and no longer among the unread ones, and a newer one has
  // come in. The next page must still continue right behind it, with the second entry of the old
  // list.
  const next = await page('queryTaskNotices', { page_size: 1, msg_status: 0, last_msg_id: first?.id });
  expect(next.list.map(({ id }) => id)).toEqual([second?.id]);
});

test('deleting messages removes neither other messages nor those of other users', async () => {
  await startAs(STUDENT);
  const { list } = await page('queryTaskNotices');
  await MessageApi.delMessage({ id: list[0]?.body.msgId ?? '' });
  expect((await page('queryTaskNotices')).list).toEqual(list.slice(1));
  // Empties the first of the five kinds only; the others must still have entries.
  await MessageApi.delAllTaskMsg();
  const remaining = await Promise.all(kinds.map((kind) => page(kind)));
  expect(remaining.map(({ list }) => list.length > 0)).toEqual([false, true, true, true, true]);
  // This student's list must still be as long as the first student's was before the deletions.
  await startAs('13800000012');
  expect((await page('queryTaskNotices')).list).toHaveLength(list.length);
});

// Each row has the code of a request among the teacher's unread to-dos, the call that decides it,
// and the codes that another user then finds among the personal messages. The decided clone brings
// 10010, for example, and friendship brings none.
test.each([
  ['a clone', 10009, () => MessageApi.verifyCloneSite({ applay_id: 'clone-1', verify: 1 }), [10010]],
  [
    'a merger',
    10013,
    () => MessageApi.mergeSiteVerify({ siteId: 'site-open-2', mergeSiteId: 'site-data', applyStatus: 2 }),
    [10014],
  ],
  ['friendship', 10008, () => MessageApi.verifyFriend({ friend_id: '1003', status: 2 }), []],
])('a request for %s can be decided only once', async (_, code, answer, replies) => {
  const codes = ({ list }: Page) => list.map(({ body }) => body.msgCode);
  await startAs(TEACHER);
  expect(codes(await page('queryTodoNotices', { msg_status: 0 }))).toContain(code);
  expect(await answer()).toMatchObject({ success: true });
  expect(codes(await page('queryTodoNotices', { msg_status: 0 }))).not.toContain(code);
  // The same call again must fail, as the request has already been decided.
  expect(await answer()).toMatchObject({ success: false });
  await startAs('13800000003');
  expect(codes(await page('queryPersonalNotices'))).toEqual(replies);
});

test('a changed announcement is unread again, a deleted one disappears', async () => {
  // Signs in as the student on each call, so the teacher has to be signed in again before the next
  // change.
  const titles = async () => {
    await startAs(STUDENT);
    const { list } = await page('queryCourseNotices', { msg_status: 0 });
    return list.map((entry) => (entry as unknown as { msg_id: string }).msg_id);
  };
  expect(await titles()).toEqual(['announcement-2']);
  await startAs(TEACHER);
  await HomeApi.putAnnouncement({ group_id, id: 'announcement-1', content: '新的' });
  expect(await titles()).toEqual(['announcement-1', 'announcement-2']);
  await startAs(TEACHER);
  await HomeApi.deleteAnnouncement({ group_id, id: 'announcement-2' });
  expect(await titles()).toEqual(['announcement-1']);
});

test('the logo of a school accepts nothing but a colour in its address', async () => {
  const logo = (name: string) => fetch(`${school.address}/static/logo/${encodeURIComponent(name)}.svg`);
  expect(await (await logo('40A9FF')).text()).toContain('fill="#40A9FF"');
  // Written into the picture as it stands, this name would end the fill attribute and add a
  // script. The answer has to be a 404 with an empty body.
  const answer = await logo('"/><script>alert(1)</script>');
  expect([answer.status, await answer.text()]).toEqual([404, '']);
});

test('an incomplete form gets an error response', async () => {
  await startAs(TEACHER);
  // The body breaks off inside its first part, without the closing boundary. The school still
  // answers with status 200 and reports the error as code 400 in the JSON.
  const answer = await fetch(`${school.address}/api/jw-platform/user/freeRegister`, {
    method: 'POST',
    headers: { 'content-type': 'multipart/form-data; boundary=x' },
    body: '--x\r\ncontent-disposition: form-data; name="phone"\r\n\r\n138',
  });
  expect([answer.status, await answer.json()]).toMatchObject([200, { code: 400 }]);
});
