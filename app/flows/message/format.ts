/*
 * Turns the message records of the server into the rows that the message lists show. `format`
 * builds the formatters for task, person and system messages from two parts: a table of text
 * functions by event code, and a function for the fields that a list's rows share. At run time a
 * record is unpacked into one set of fields, the shared fields are laid down first, and the entry
 * for the event code may then overwrite them. A code without an entry still gives a row, just
 * without those texts. Announcements have another shape and skip the tables.
 */
import { type AnnouncementRecord, EventCode, type MessageItem, type MessageRecord } from '#/domain/records';
import { translateRichText } from '#/domain/richText';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { getApiPrefix } from '#/net/prefix';

/**
 * Stands for a yes in `check_status`, `verify` and the `apply_status` of a merger. The
 * `apply_status` of a course review has its own value, the string '2'.
 */
const ACCEPTED = 1;
const CLASS_GONE = 1;
const DEFAULT_USER: number = require('#/assets/img/user/default.svg');
const DEFAULT_COURSE: number = require('#/assets/img/course/cover.svg');

/**
 * The prefix is looked up at each call, not once when the module loads. Without a prefix the bare
 * path remains.
 */
const file = (path: string) => `${getApiPrefix('baseApi_out') ?? ''}${path}`;
const coverOf = (course = '') => file(`cloud/group/cover/${course}`);
const portraitOf = (user = '') => file(`cloud/file/avatar/${user}`);
/** Stored pictures come as a path on the server, with or without a leading slash. */
const pictureUrl = (path?: string) => {
  // A missing or blank path gives the bundled picture, which is a number and not a URL, so an
  // avatar can be of either type.
  if (!path?.trim()) return DEFAULT_USER;
  // Full http(s) addresses pass unchanged. Otherwise one leading slash goes, so '/a/b.png' and
  // 'a/b.png' give the same URL.
  return /^https?:/.test(path) ? path : file(path.replace(/^\//, ''));
};

type Body = NonNullable<NonNullable<MessageRecord['body']>['msgBody']>;
type Content = NonNullable<Body['content']>;
type MessageFields = { operator: string; course: string; body: Body; content: Content };
/**
 * An entry returns just the fields it wants to set. A key that is present with the value undefined
 * counts as set, too, and hides the shared field.
 */
type TextsByCode = Record<number, (fields: MessageFields) => Partial<MessageItem>>;

const CLONED: Record<string, string> = {
  is_clone_res: '备授课内容',
  is_clone_setting: '课程设置',
  is_clone_grade: '总评成绩设置',
  is_clone_group_desc: '课程简介',
  is_clone_application: '课程应用',
};
/**
 * Number() lets 1, '1' and true count as chosen. For example, { is_clone_res: '1', is_clone_grade:
 * 0, is_clone_application: 1 } gives '备授课内容、课程应用'. Names missing from `CLONED` are left out, the
 * order is that of the options, and null gives an empty text.
 */
const clonedParts = (options: unknown) =>
  Object.entries(options ?? {})
    .flatMap(([name, chosen]) => (Number(chosen) === 1 ? (CLONED[name] ?? []) : []))
    .join('、');

/** The text for something that a teacher has done with a task. */
const taskNews =
  (done: string) =>
  ({ operator, content }: MessageFields) => ({ content: `${operator} ${done} ${content.name ?? ''}` });

/** Messages about tasks, and requests that the user has to answer. */
const taskTexts: TextsByCode = {
  [EventCode.invitation]: ({ operator, body, content }) => {
    // The role goes into the row as well as the text, so both agree when the record has none and
    // `STUDENT` is assumed.
    const be_join_role = content.be_join_role ?? STUDENT;
    return {
      content: `${operator} 邀请您参加课程 - 角色（${getMemberRole(be_join_role)}）`,
      avatar: body.group?.cover_img || coverOf(body.group?.id),
      be_join_role,
    };
  },
  [EventCode.application]: ({ operator, body, content }) => {
    // Students apply to a class, others for a role, so the text names the class or the role
    // accordingly.
    const { role = STUDENT } = body.operator ?? {};
    const place = role === STUDENT ? `班级《${content.class_name ?? ''}》` : `角色（${getMemberRole(role)}）`;
    return { content: `${operator} 申请加入课程 - ${place}`, class_id: content.class_id };
  },
  [EventCode.answersReturned]: ({ content }) => ({
    content: `答题记录被发回，请返回重新作答${content.node_name ?? ''}`,
  }),
  [EventCode.taskPublished]: taskNews('发布了任务'),
  [EventCode.taskRevoked]: taskNews('撤销了任务'),
  [EventCode.taskChanged]: taskNews('修改了任务'),
  [EventCode.peerMarkingFailed]: ({ content }) => ({
    content: `由于互评任务《${content.node_name ?? ''}》的实际提交人数小于两人，无法正常分配互评答卷。\n修改方式：（1）修改评阅截止时间让任务处于未完成状态；（2）修改完成后，再修改评阅方式。`,
  }),
  // The picture of the applicant replaces the course cover that the task list would show.
  [EventCode.cloneRequest]: ({ content: { applayer, fromGroup, applayParams, applayId } }) => ({
    title: '申请克隆课程',
    content: `【${applayer?.schoolShortName ?? ''}】-【${applayer?.nickname ?? ''}】申请克隆您的课程《${fromGroup?.name ?? ''}》,克隆内容包含${clonedParts(applayParams)}`,
    avatar: pictureUrl(applayer?.avatar),
    applyId: applayId,
  }),
  // The explicit undefined for `group_id` matters: spread after the shared fields, it removes the
  // course from the row. Leaving the key out would keep it.
  [EventCode.friendRequest]: ({ operator, body }) => ({
    title: `${operator}的好友申请`,
    content: `${operator}想要加您为好友`,
    avatar: portraitOf(body.operator?.id),
    group_id: undefined,
  }),
  // Both course ids travel with the row. `beMergedSiteId` is the user's own course, the one that
  // the text says will be deleted, and `mainSiteId` the course that takes over its members.
  [EventCode.mergeRequest]: ({ operator, body, content }) => ({
    title: '课程合并申请',
    content: `【${body.operator?.school_name ?? ''}】-【${operator}】申请合并您的课程《${content.be_merge_site_name ?? ''}》的课程成员，合并完成后您的课程将会被删除`,
    avatar: portraitOf(body.operator?.id),
    mainSiteId: content.merge_site_id ?? '',
    beMergedSiteId: content.be_merge_site_id ?? '',
    remind: '提示：请谨慎审核申请信息，建议不要随意允许陌生人合并自己的课程。',
  }),
};

/**
 * Serves system messages on its own and is also spread into `personTexts`, so a change here shows
 * in both lists.
 */
const schoolTexts: TextsByCode = {
  [EventCode.schoolAnswered]: ({ content: { check_status, apply_time, school_name } }) => {
    const accepted = check_status === ACCEPTED;
    return {
      title: `申请加入学校${accepted ? '成功' : '失败'}`,
      content: `你在${apply_time ?? ''}发起的加入${school_name ?? ''}的申请${accepted ? '被通过，已经加入该学校。' : '被拒绝，无法加入该学校。'}`,
    };
  },
};

/** Answers to the user's own requests. */
const personTexts: TextsByCode = {
  ...schoolTexts,
  [EventCode.applicationAnswered]: ({ course, content: { is_refuse, refuse_type } }) => {
    if (!is_refuse)
      return { title: '申请加入课程成功', content: `你发起的加入${course}的申请被通过，已经加入该课程。` };
    // Each ending follows the course name directly, so it has to continue the sentence begun in
    // the return below.
    const reason =
      refuse_type === CLASS_GONE
        ? '课程申请，由于目标班级已被解散，请重新申请加入课程'
        : '的申请被拒绝，无法加入该课程。';
    return { title: '申请加入课程失败', content: `你发起的加入${course}${reason}` };
  },
  [EventCode.feedbackAnswered]: ({ operator, content }) => ({
    title: `反馈回复：“${content.feedback_title ?? ''}”`,
    content: `管理员${operator}回复了您的反馈：${content.reply_content ?? ''}。`,
  }),
  [EventCode.cloneAnswered]: ({ content: { verify, fromGroup, verifier } }) => {
    const accepted = verify === ACCEPTED;
    const outcome = accepted
      ? '课程克隆申请已通过，系统已经开始进行课程克隆，克隆结果请在"克隆记录"中查看。'
      : '课程克隆申请被拒绝了，建议线下沟通后重新发起。';
    return {
      title: `课程克隆${accepted ? '成功' : '失败'}`,
      content: `您提交的《${fromGroup?.name ?? ''}》${outcome}`,
      avatar: pictureUrl(verifier?.avatar),
    };
  },
  [EventCode.appraisalPublished]: ({ operator, content: { activity_id, activity_name = '' } }) => ({
    title: activity_name,
    content: `${operator}发布了评价活动《${activity_name}》`,
    activity_id,
  }),
  [EventCode.mergeAnswered]: ({ body, content: { apply_status, be_merge_site_name = '（未知课程）' } }) => {
    const accepted = apply_status === ACCEPTED;
    const outcome = accepted
      ? '课程合并申请已通过，系统已经开始进行课程合并，合并结果请在“合并记录”中查看。'
      : '课程合并申请被拒绝了，建议线下沟通后重新发起。';
    return {
      title: `课程合并${accepted ? '成功' : '失败'}`,
      content: `您提交的《${be_merge_site_name}》${outcome}`,
      avatar: portraitOf(body.operator?.id),
    };
  },
  [EventCode.reviewAnswered]: ({
    body,
    content: { apply_status, be_review_site_name = '（未知课程）', level = '' },
  }) => {
    // The review service sends this status as a string.
    const passed = apply_status === '2';
    const outcome = passed
      ? '等级申请已通过，评审流程与结果可在课程空间"课程管理-金课评审"中查看。'
      : '等级申请已被拒绝，建议线下沟通后重新发起申请。';
    return {
      title: `金课评审申请${passed ? '通过' : '拒绝'}`,
      content: `您提交的《${be_review_site_name}》课程金课评审【${level}】${outcome}`,
      avatar: portraitOf(body.operator?.id),
    };
  },
};

/**
 * Converts a server record into a list item. `texts` has the texts for each event code, `base` the fields that all
 * share.
 */
const format =
  (texts: TextsByCode, base: (body: Body) => Partial<MessageItem>) =>
  ({ id, createdAt = '', msgStatus, body }: MessageRecord): MessageItem => {
    // A record without a body still gives a row, with `msgCode` 0 and an empty id.
    const { msgCode = 0, msgId = '', msgBody = {} } = body ?? {};
    const { operator, group, content = {} } = msgBody;
    const fields = { operator: operator?.nickname ?? '', course: group?.name ?? '', body: msgBody, content };
    // Order decides here: the entry for the code wins over `base`, which wins over the fields
    // above it. `id` names the message, while `vernierId` is the id of the record, which serves as
    // `last_msg_id` when the next page is requested. Without a status the row gets -1.
    return {
      id: msgId,
      vernierId: id,
      msgCode,
      operator_id: operator?.id,
      operator_name: operator?.nickname,
      createAt: createdAt,
      status: msgStatus?.[0]?.status ?? -1,
      ...base(msgBody),
      ...(Object.hasOwn(texts, msgCode) && texts[msgCode]?.(fields)),
    };
  };

/**
 * `base` gets the body as it came, before `content` is defaulted, hence the optional access to
 * `node_id`.
 */
export const formatTaskMessage = format(taskTexts, ({ group, content }) => ({
  group_id: group?.id,
  avatar: coverOf(group?.id),
  title: group?.name,
  node_id: content?.node_id,
}));
export const formatPersonMessage = format(personTexts, ({ group }) => ({
  group_id: group?.id,
  avatar: group?.cover_img?.trim() ? group.cover_img : DEFAULT_USER,
}));
/**
 * Differs from personal messages in its fallback picture, and sets no `group_id`.
 */
export const formatSysMessage = format(schoolTexts, ({ group }) => ({
  avatar: group?.cover_img?.trim() ? group.cover_img : DEFAULT_COURSE,
}));

/**
 * Here the status is a plain field of the record, not the first entry of a list, and the content
 * is rich text that has to be translated.
 */
export const formatCourseMessage = (message: AnnouncementRecord): MessageItem => ({
  id: message.msg_id ?? '',
  vernierId: message.id,
  msgCode: EventCode.announcement,
  group_id: message.group_id,
  title: message.group_name,
  avatar: message.body?.msgBody?.group?.cover_img || coverOf(message.group_id),
  content: translateRichText(message.content?.data),
  createAt: message.createdAt ?? '',
  status: message.status ?? -1,
});
