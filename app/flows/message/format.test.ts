/*
 * Checks how messages from the server become the items that the message lists show. `show` builds
 * a raw record around a code and a body, reads it through the same schema as `readAs` is given
 * elsewhere in the tests, and hands it to the formatter of its kind. The table then compares
 * titles, texts, ids and pictures, and the last two tests cover sparse messages and announcements.
 */
import { readAs } from '#/domain/read';
import { AnnouncementRecord, EventCode, MessageRecord } from '#/domain/records';
import { startFlows } from '../../../test/app';
import { formatCourseMessage, formatPersonMessage, formatSysMessage, formatTaskMessage } from './format';

const formatters = { task: formatTaskMessage, person: formatPersonMessage, sys: formatSysMessage };
/**
 * A part that is left out takes the default from `show`. A null `group`, or an `operator` given as
 * undefined, replaces the default, since the spread copies such values too.
 */
type Body = { operator?: object; group?: object | null; content?: object };
const operator = { id: '1001', nickname: '王老师', role: 4, school_name: '示范大学' };
const group = { id: 'math', name: '高等数学', cover_img: '' };

/** Formats a message from the server. Addresses come without the server's own. */
function show(kind: keyof typeof formatters, msgCode: number, msgBody?: Body, more: object = {}) {
  // The numeric id 7 and `msgId` are kept apart: the item's `id` is `m-7`, while 7 becomes
  // `vernierId`, as the string `7`. `more` comes last so that a test can replace `msgStatus`.
  const sent = { id: 7, createdAt: '2026-09-01 08:00:00', msgStatus: [{ status: 0 }], ...more };
  const body = { msgCode, msgId: 'm-7', msgBody: { operator, group, ...msgBody } };
  const item = formatters[kind](readAs(MessageRecord, { ...sent, body }, 'a test') as MessageRecord);
  // Cuts off all that stands before `cloud/`, so `/cloud/file/avatar/1003` becomes
  // `cloud/file/avatar/1003`. A picture from elsewhere has no such part and stays whole.
  return { ...item, avatar: String(item.avatar).replace(/^.*(?=cloud\/)/, '') };
}
beforeEach(startFlows);

/**
 * Shared by the request to clone a course and the answer to it. The keys are spelt `applay` as in
 * the messages; the item has `applyId`, and the number 5 as a string.
 */
const clone = {
  applayer: { schoolShortName: '示大', nickname: '钱主任', avatar: '/cloud/file/avatar/1003' },
  fromGroup: { name: '大学物理' },
  applayId: 5,
};
// Rows name only the fields that matter to them. An invitation without `be_join_role` reads 学生,
// one with 2 reads 助教. In the clone request three flags are 1, but the text names two parts, and
// with no flags the list is empty. The type of a status counts: a merge succeeds with the number 1
// and fails with the string, a review passes with the string 2 and is refused with the number. The
// unknown code 99999 still gets the course's name and cover.
test.each<[keyof typeof formatters, number, Body, object]>([
  [
    'task',
    EventCode.invitation,
    { content: { be_join_role: 2 } },
    { content: '王老师 邀请您参加课程 - 角色（助教）', be_join_role: 2 },
  ],
  [
    'task',
    EventCode.invitation,
    {},
    { content: '王老师 邀请您参加课程 - 角色（学生）', avatar: 'cloud/group/cover/math' },
  ],
  ['task', EventCode.application, {}, { content: '王老师 申请加入课程 - 角色（教师）' }],
  [
    'task',
    EventCode.application,
    { operator: { nickname: '赵同学' }, content: { class_id: 1, class_name: '一班' } },
    { content: '赵同学 申请加入课程 - 班级《一班》', class_id: '1' },
  ],
  [
    'task',
    EventCode.answersReturned,
    { content: { node_name: '课堂测验' } },
    { content: '答题记录被发回，请返回重新作答课堂测验' },
  ],
  [
    'task',
    EventCode.taskPublished,
    { content: { node_id: 'n', name: '作业' } },
    { content: '王老师 发布了任务 作业', node_id: 'n' },
  ],
  ['task', EventCode.taskRevoked, { content: { name: '作业' } }, { content: '王老师 撤销了任务 作业' }],
  ['task', EventCode.taskChanged, { content: { name: null } }, { content: '王老师 修改了任务 ' }],
  [
    'task',
    EventCode.peerMarkingFailed,
    { content: { node_name: '互评' } },
    { content: expect.stringMatching(/^由于互评任务《互评》.*\n修改方式/) },
  ],
  [
    'task',
    EventCode.cloneRequest,
    { content: { ...clone, applayParams: { is_clone_grade: 1, isAppend: 1, is_clone_res: 1, is_clone_setting: 0 } } },
    {
      title: '申请克隆课程',
      content: '【示大】-【钱主任】申请克隆您的课程《大学物理》,克隆内容包含总评成绩设置、备授课内容',
      avatar: 'cloud/file/avatar/1003',
      applyId: '5',
    },
  ],
  ['task', EventCode.cloneRequest, {}, { content: '【】-【】申请克隆您的课程《》,克隆内容包含' }],
  [
    'task',
    EventCode.friendRequest,
    {},
    { title: '王老师的好友申请', content: '王老师想要加您为好友', group_id: undefined },
  ],
  [
    'task',
    EventCode.mergeRequest,
    { content: { merge_site_id: 1, be_merge_site_id: 2, be_merge_site_name: '数据结构' } },
    {
      content: '【示范大学】-【王老师】申请合并您的课程《数据结构》的课程成员，合并完成后您的课程将会被删除',
      mainSiteId: '1',
      beMergedSiteId: '2',
    },
  ],
  ['task', 99999, {}, { title: '高等数学', group_id: 'math', avatar: 'cloud/group/cover/math' }],
  [
    'person',
    EventCode.applicationAnswered,
    {},
    { title: '申请加入课程成功', content: '你发起的加入高等数学的申请被通过，已经加入该课程。' },
  ],
  [
    'person',
    EventCode.applicationAnswered,
    { content: { is_refuse: true } },
    { title: '申请加入课程失败', content: '你发起的加入高等数学的申请被拒绝，无法加入该课程。' },
  ],
  [
    'person',
    EventCode.applicationAnswered,
    { content: { is_refuse: true, refuse_type: 1 } },
    { content: '你发起的加入高等数学课程申请，由于目标班级已被解散，请重新申请加入课程' },
  ],
  [
    'person',
    50002,
    { content: { feedback_title: '没有声音', reply_content: '请更新' } },
    { title: '反馈回复：“没有声音”', content: '管理员王老师回复了您的反馈：请更新。' },
  ],
  [
    'person',
    EventCode.cloneAnswered,
    { content: { verify: 1, ...clone, verifier: { avatar: 'https://pictures.example/a.png' } } },
    { title: '课程克隆成功', avatar: 'https://pictures.example/a.png' },
  ],
  [
    'person',
    EventCode.cloneAnswered,
    { content: { verify: 2, ...clone } },
    { title: '课程克隆失败', content: expect.stringContaining('《大学物理》') },
  ],
  [
    'person',
    EventCode.appraisalPublished,
    { content: { activity_id: 12, activity_name: '期中评价' } },
    { title: '期中评价', content: '王老师发布了评价活动《期中评价》', activity_id: '12' },
  ],
  // The status of a merge is a number, that of a review a string.
  [
    'person',
    EventCode.mergeAnswered,
    { content: { apply_status: 1 } },
    { title: '课程合并成功', content: expect.stringContaining('《（未知课程）》') },
  ],
  ['person', EventCode.mergeAnswered, { content: { apply_status: '1' } }, { title: '课程合并失败' }],
  [
    'person',
    EventCode.reviewAnswered,
    { content: { apply_status: '2', level: 'A' } },
    { title: '金课评审申请通过', content: expect.stringContaining('【A】等级申请已通过') },
  ],
  ['person', EventCode.reviewAnswered, { content: { apply_status: 2 } }, { title: '金课评审申请拒绝' }],
  [
    'sys',
    50001,
    { group: null, content: { check_status: 1, apply_time: '2026-08-30', school_name: '示范大学' } },
    { title: '申请加入学校成功', content: '你在2026-08-30发起的加入示范大学的申请被通过，已经加入该学校。' },
  ],
  ['person', 50001, {}, { title: '申请加入学校失败', content: '你在发起的加入的申请被拒绝，无法加入该学校。' }],
])('%s %i: %j', (kind, code, body, shown) => {
  // `toMatchObject` ignores fields that are not listed. The status 0 comes from the first entry of
  // `msgStatus`, and `shown` is spread last, so a row could override the common values.
  expect(show(kind, code, body)).toMatchObject({ id: 'm-7', vernierId: '7', msgCode: code, status: 0, ...shown });
});

test('a message of which hardly anything is known shows without "undefined", and not as unread', () => {
  for (const kind of ['task', 'person', 'sys'] as const) {
    // Every code goes through all three formatters, also those of another kind: 13 codes make 39
    // items, and none may rely on an operator, a group or content being there.
    for (const code of [
      EventCode.invitation,
      EventCode.application,
      EventCode.applicationAnswered,
      EventCode.friendRequest,
      EventCode.cloneRequest,
      EventCode.cloneAnswered,
      EventCode.appraisalPublished,
      EventCode.mergeRequest,
      EventCode.mergeAnswered,
      EventCode.reviewAnswered,
      EventCode.taskPublished,
      50001,
      50002,
    ]) {
      // Without an entry in `msgStatus` the status is -1, which differs from the 0 of the messages
      // above.
      const item = show(kind, code, { operator: undefined, group: null }, { msgStatus: [] });
      expect(item.status).toBe(-1);
      // A missing title or text is allowed, hence the fallbacks; only the printed word is not.
      // `Invalid` catches a date that could not be read, which JavaScript prints as `Invalid
      // Date`.
      expect(`${item.title ?? ''}${item.content ?? ''}`).not.toMatch(/undefined|Invalid/);
    }
  }
});

// The words may come as JSON with blocks. Each block's text is followed by a line break, the last
// one too, so two blocks give two breaks. The item's `id` is the `msg_id`, and the record's own 8
// becomes `vernierId`.
test('an announcement shows its words, whichever editor wrote them', () => {
  const announced = (data: string) =>
    formatCourseMessage(
      readAs(
        AnnouncementRecord,
        { id: 8, msg_id: 'a-1', group_id: 'math', status: 1, content: { data } },
        'a test',
      ) as AnnouncementRecord,
    );
  expect(announced('{"blocks":[{"text":"第一段"},{"text":"第二段"}]}')).toMatchObject({
    id: 'a-1',
    vernierId: '8',
    msgCode: EventCode.announcement,
    status: 1,
    content: '第一段\n第二段\n',
    avatar: expect.stringMatching(/cloud\/group\/cover\/math$/),
  });
  // A lone space is not valid JSON; it must give an empty text instead of an error.
  expect(announced(' ').content).toBe('');
});
