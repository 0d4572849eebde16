/*
 * Tests the message centre through its requests: lists, unread counts, paging, deleting and the
 * answering of requests. Each test opens a school, lets somebody cause or handle messages, and
 * compares what the people concerned see before and after. Many expectations rest on the starting
 * data, such as which announcement is unread or that a list is not empty.
 */
import { EVENT } from '../eventCodes';
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { announcementService } from './announcements';
import { mergeService, messageService } from './messages';
import { taskService } from './tasks';

const TEACHER = '1001';
const OTHER_TEACHER = '1003';
const STUDENT = '1004';
const OTHER_STUDENT = '1005';
const group_id = 'math';
const KINDS = ['task_notice', 'announcement', 'todo', 'system', 'personal'];
const send = requestsTo([messageService, mergeService, announcementService, taskService]);

/**
 * Names only the fields that the tests read. id serves for paging, while body.msgId is what
 * requests to mark or delete a message expect.
 */
type Page = { list: { id: string; msg_id: string; body: { msgId: string; msgCode: number } }[]; un_read_count: number };
/** A school, and the requests that its people send to the message centre. */
function openCentre() {
  const school = openSchool();
  // Later fields win, so a test can replace the page size of 20, or add a filter.
  const page = (who: string, kind: string, fields: object = {}) =>
    send(school, who, `GET message/im/${kind}`, { page_size: 20, ...fields }) as Page;
  const unread = (who: string) =>
    (send(school, who, 'GET message/im/un_read_count') as { un_read_count: number }).un_read_count;
  return { school, page, unread };
}

test.each([TEACHER, STUDENT])('the unread messages of %s are counted over all kinds', (who) => {
  const { page, unread } = openCentre();
  const pages = KINDS.map((kind) => page(who, kind));
  const open = KINDS.map((kind) => page(who, kind, { msg_status: 0 }));
  // Every kind needs at least one message, or the sums below could agree without showing anything.
  expect(pages.every(({ list }) => list.length)).toBe(true);
  // Compares the number of unread messages listed with the count that comes with the unfiltered
  // page. This works while no kind has more than 20 unread ones.
  expect(open.map(({ list }) => list.length)).toEqual(pages.map(({ un_read_count }) => un_read_count));
  expect(unread(who)).toBe(pages.reduce((sum, { un_read_count }) => sum + un_read_count, 0));
});

test('a task sends messages to others, and paging skips none when new ones come and some are read', () => {
  const { school, page, unread } = openCentre();
  const times = { start_time: '2030-01-01 08:00:00', end_time: '2030-01-02 08:00:00' };
  // Called twice: once to create a message, and once more so that a new one arrives between two
  // pages.
  const change = () =>
    send(school, TEACHER, 'POST task/start_end_time', { group_id, task_id: 'task-math-film', ...times });
  const { length } = page(TEACHER, 'task_notice').list;
  change();
  // The teacher made the change, so the teacher's own list must not grow.
  expect(page(TEACHER, 'task_notice').list).toHaveLength(length);

  const [first, second] = page(STUDENT, 'task_notice', { msg_status: 0 }).list;
  expect(first).toMatchObject({ msgStatus: [{ status: 0 }], body: { msgCode: EVENT.taskChanged } });
  const before = unread(STUDENT);
  send(school, STUDENT, 'PUT message/im/updateStatus', { message_ids: [first?.body.msgId], status: 1 });
  expect(unread(STUDENT)).toBe(before - 1);
  change();
  // By now the first message is read and a newer one stands before it. Paging goes on from the id
  // of the first, so the second must follow; without last_msg_id this page would hold the newest.
  const next = page(STUDENT, 'task_notice', { page_size: 1, msg_status: 0, last_msg_id: first?.id });
  expect(next.list.map(({ id }) => id)).toEqual([second?.id]);
});

test('only students who have a task, or have just lost it, get messages about it', () => {
  const { school, page } = openCentre();
  // Gives the number of new messages that a request causes, first for STUDENT and then for
  // OTHER_STUDENT.
  const toldBy = (path: string, fields: object) => {
    const count = () => [STUDENT, OTHER_STUDENT].map((who) => page(who, 'task_notice').list.length);
    const before = count();
    send(school, TEACHER, path, { group_id, ...fields });
    return count().map((now, index) => now - (before[index] ?? 0));
  };
  const assignment = { node_task_type: { node_id: 'math-homework' }, assign_to_type: 1, assign_to_ids: [STUDENT] };
  // The first assignment takes the task from OTHER_STUDENT, who is told once. The second changes
  // nothing for them, so only STUDENT hears of it, and the same goes for revoking the task.
  expect(toldBy('POST resource/task/paper/updatePublishRecordAssign', assignment)).toEqual([1, 1]);
  expect(toldBy('POST resource/task/paper/updatePublishRecordAssign', assignment)).toEqual([1, 0]);
  expect(toldBy('POST resource/revokePublishRecord', { activity_node_ids: ['math-homework'] })).toEqual([1, 0]);
});

test('deleting messages removes neither other messages nor those of other users', () => {
  const { school, page } = openCentre();
  const { list } = page(STUDENT, 'task_notice');
  send(school, STUDENT, 'DELETE message/im/user/:id', { id: list[0]?.body.msgId });
  // The list starts with the deleted message, so exactly the rest must remain, in the same order.
  expect(page(STUDENT, 'task_notice').list).toEqual(list.slice(1));
  send(school, STUDENT, 'DELETE message/im/empty_task_notice');
  expect(KINDS.map((kind) => page(STUDENT, kind).list.length > 0)).toEqual([false, true, true, true, true]);
  // Compared with the first student's old list, as both students start with the same number of
  // notices.
  expect(page(OTHER_STUDENT, 'task_notice').list).toHaveLength(list.length);
});

const merger = { siteId: 'site-open-2', mergeSiteId: 'site-data', applyStatus: 2 };
// A row holds a label, the code of the to-do, the path and fields of the answer, and the codes
// that the other teacher finds afterwards. Friendship has no codes, because friend/verify sends no
// event.
test.each([
  ['a clone', EVENT.cloneRequest, 'group/verifyCloneSite', { applay_id: 'clone-1', verify: 1 }, [EVENT.cloneAnswered]],
  ['a merger', EVENT.mergeRequest, 'site/mergeSiteVerify', merger, [EVENT.mergeAnswered]],
  ['friendship', EVENT.friendRequest, 'friend/verify', { friend_id: OTHER_TEACHER, status: 2 }, []],
])('a request for %s can be decided only once', (_, code, path, verdict, replies) => {
  const { school, page } = openCentre();
  // To-dos are asked for with 0, so answered ones disappear from the result; for other kinds the
  // empty field requests everything.
  const codes = (who: string, kind: string) =>
    page(who, kind, { msg_status: kind === 'todo' ? 0 : '' }).list.map(({ body }) => body.msgCode);
  const decide = () => send(school, TEACHER, `POST ${path}`, verdict);
  expect(codes(TEACHER, 'todo')).toContain(code);
  expect(decide()).toBeUndefined();
  expect(codes(TEACHER, 'todo')).not.toContain(code);
  expect(decide()).toBe('该申请已处理或不存在');
  // Compares the whole list, so the second attempt must not have sent another reply.
  expect(codes(OTHER_TEACHER, 'personal')).toEqual(replies);
});

test('a changed announcement is unread again, a deleted one disappears', () => {
  const { school, page } = openCentre();
  const unreadOnes = () => page(STUDENT, 'announcement', { msg_status: 0 }).list.map(({ msg_id }) => msg_id);
  // The other announcement has been read at the start, which is what makes its return below
  // visible.
  expect(unreadOnes()).toEqual(['announcement-2']);
  send(school, TEACHER, 'PUT group/announcement/:id', { group_id, id: 'announcement-1', content: '新的' });
  // Lists begin with the newest, so the changed announcement now stands before the other one.
  expect(unreadOnes()).toEqual(['announcement-1', 'announcement-2']);
  send(school, TEACHER, 'DELETE group/announcement/:id', { group_id, id: 'announcement-2' });
  expect(unreadOnes()).toEqual(['announcement-1']);
});
