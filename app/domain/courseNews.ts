/*
 * Turns a course event into the one line of Chinese text that its reader sees. `transformMessage`
 * picks a sentence function by the event's code, and `newsOf` first reduces the message body to
 * ready-made parts, with the reader's own name already replaced by 您. The sentence functions only
 * join these parts, so missing names are dealt with mostly in one place. Nothing is kept between
 * calls: the result depends on the event and the reader's id alone.
 */
import { type CourseEvent, EventCode, type User } from './records';
import { getMemberRole } from './roles';
import { YES } from './yesNo';

/** How the reader is addressed. */
const YOU = '您';
/**
 * Compared strictly with `verify`; any other value, even a missing one, reads as a refusal.
 */
const ACCEPTED = 1;

type Body = CourseEvent['msgBody'];
/** The parts of an event that its sentence needs; missing ones are empty. */
type News = {
  operator: string;
  /** the one it was done to */
  target: string;
  /**
   * Already contains the word 课程 and the brackets, as in 课程《高数》, so sentences must not add them
   * again.
   */
  course: string;
  /**
   * The bare name, unlike `course`; sentences put 小组 before it themselves.
   */
  subgroup: string;
  /**
   * Brings its own leading dash, as in "- 班级《一班》", and is empty for a blank class name, so it can
   * be appended without a check.
   */
  inClass: string;
  content: NonNullable<Body['content']>;
  /**
   * For people other than operator and target, such as the author of an answered post.
   */
  isUser: (id?: string) => boolean;
};
type Sentence = (news: News) => string;

function newsOf({ operator, group, subgroup, content = {} }: Body, userId?: string): News {
  // Without the check for an empty id, an event without ids read by a user without one would
  // match, as undefined equals undefined, and address the reader as 您.
  const isUser = (id?: string) => Boolean(id) && id === userId;
  // Trimmed only to see whether it is blank; the name is shown with its spaces.
  const className = content.class_name ?? '';
  return {
    operator: isUser(operator?.id) ? YOU : (operator?.nickname ?? ''),
    target: isUser(content.id) || isUser(content.user_id) ? YOU : (content.nickname ?? ''),
    course: `课程《${group?.name ?? ''}》`,
    subgroup: subgroup?.name ?? '',
    inClass: className.trim() && `- 班级《${className}》`,
    content,
    isUser,
  };
}

const taskNews =
  (done: string): Sentence =>
  ({ operator, content }) =>
    `${operator}${done} - 《${content.name ?? ''}》`;

/** A teacher has pinned or commended a post, or undone that. */
const markNews =
  (mark: 'is_top' | 'is_best', set: string, unset: string): Sentence =>
  ({ operator, target, content }) =>
    `${operator}将${target || YOU}的帖子${content[mark] === YES ? set : unset}`;

/**
 * `liked` names what was liked, so posts and replies share the wording.
 */
const likeNews =
  (liked: string): Sentence =>
  ({ operator, target, content: { like } }) => {
    // 1 is a new like and -1 one taken back. Anything else gives an empty text, which
    // `transformMessage` passes on, since its `??` replaces only null and undefined.
    if (like === 1) return `${target} 的${liked}被${operator}点赞`;
    return like === -1 ? `${target} 的${liked}点赞被${operator}撤消` : '';
  };

/**
 * Keyed by event code. A code without an entry is shown as its number in brackets, so a new kind
 * of event needs a line here to be readable.
 */
const sentences: Record<number, Sentence> = {
  [EventCode.dialogue]: () => '对话--//暂未实现',
  [EventCode.courseDeleted]: ({ operator, course }) => `${course}已被${operator}删除`,
  // Names only the member; `memberRemoved` also says who did it.
  [EventCode.removedFromCourse]: ({ target, course }) => `${target}已被移出${course}`,
  [EventCode.invitation]: ({ operator, course }) => `${operator}邀请你加入${course}`,
  [EventCode.application]: ({ operator, course, inClass }) => `${operator}申请加入${course}${inClass}`,
  [EventCode.applicationAnswered]: ({ operator, course, inClass, content }) =>
    `${operator}已${content.verify === ACCEPTED ? '同意' : '拒绝'}你加入${course}${inClass}`,

  [EventCode.memberJoined]: ({ operator, course, inClass }) => `${operator}已加入${course}${inClass}`,
  [EventCode.memberLeft]: ({ operator, course }) => `${operator}已退出${course}`,
  [EventCode.memberRemoved]: ({ operator, target, course }) => `${operator}将${target}移出 - ${course}`,
  [EventCode.roleChanged]: ({ operator, target, content }) =>
    `${operator} 将 ${target} 设置为${getMemberRole(content.new_role)}`,
  [EventCode.taskPublished]: taskNews('发布新任务'),
  [EventCode.taskRevoked]: taskNews('撤销了任务'),
  [EventCode.taskChanged]: taskNews('修改了任务'),
  [EventCode.postPinned]: markNews('is_top', '置顶', '取消置顶'),
  [EventCode.postCommended]: markNews('is_best', '设置精华', '取消精华'),
  [EventCode.postDeleted]: ({ operator, content }) => `发帖 - 《${content.point_title ?? ''}》 已被${operator}删除`,
  [EventCode.courseTimesChanged]: ({ course }) => `${course}起止时间已改变`,
  [EventCode.postLiked]: likeNews('帖子'),
  [EventCode.replyLiked]: likeNews('回帖'),
  [EventCode.replyAnswered]: ({ operator, target }) => `${operator}回复了${target}的回帖`,
  // The author has a separate pair of fields, so `target` can't be used. For reader '9', creator
  // '5' named 李同学 appears by name, creator '9' as 您. A missing or empty nickname also becomes 您,
  // hence `||` and not `??`.
  [EventCode.postAnswered]: ({ operator, isUser, content }) => {
    const author = isUser(content.point_creator_user_id) ? YOU : content.point_creator_nickname || YOU;
    return `${operator}回复了${author}的帖子`;
  },

  [EventCode.subgroupJoined]: ({ operator, target, subgroup }) => `${target}已被${operator}添加到小组${subgroup}`,
  [EventCode.subgroupLeft]: ({ operator, target, subgroup }) => `${target}已被${operator}移出小组${subgroup}`,
  [EventCode.subgroupDeleted]: ({ operator, subgroup }) => `小组${subgroup}已被${operator}删除`,
  [EventCode.schemaDeleted]: ({ operator, content }) => `分组方案${content.schemas_name ?? ''}已被${operator}删除`,
  [EventCode.subgroupResourceAdded]: ({ operator, subgroup, content }) =>
    `${operator}在小组${subgroup}中添加了新资源${content.name ?? ''}`,
};

/** The text of an event in the course's feed, as this user reads it. */
export const transformMessage = ({ msgCode, msgBody }: CourseEvent, user: Partial<Pick<User, 'id'>>) =>
  sentences[msgCode]?.(newsOf(msgBody, user.id)) ?? `[${msgCode}]`;

/** For an application to a class that has been deleted since. */
export const getMemberInviteAlertMsg = (nickname: string, className?: string) =>
  `"${nickname}"申请的${className ? `《${className}》` : '班级'}已被删除，请邀请加入或通知学生重新加入。`;
