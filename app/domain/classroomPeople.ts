import { compare } from './order';
import type { RaisedHand, TeachingClass } from './records';

type Person = { user_id: string };
type Online = Person & { class_id?: string; status?: string };

/** The teaching classes that take part, by name. */
export const getCourseClassNames = (class_ids: string[] = [], classList: TeachingClass[] = []) =>
  class_ids.flatMap((id) => classList.find(({ class_id }) => class_id === id)?.class_name ?? []).join('、');

/**
 * The users of the given classes, who can be picked. Records that the page already holds are preferred, since they have
 * more fields, such as the stars.
 */
export function getActiveMembers<User extends Online, Known extends Person>(
  onlineUsers: User[] = [],
  knownUsers: Known[] = [],
  class_ids: string[] = [],
  onlyOnline = false,
): (User | Known)[] {
  const known = new Map(knownUsers.map((user) => [user.user_id, user]));
  return onlineUsers
    .filter(({ class_id = '', status }) => class_ids.includes(class_id) && (!onlyOnline || status === 'Online'))
    .map((user) => known.get(user.user_id) ?? user);
}

/**
 * Merges the server's list of raised hands with the events that arrived during the request: `before` is the state when
 * it was sent, `now` the present one.
 */
export function mergeRaisedHands(listed: RaisedHand[], before: RaisedHand[], now: RaisedHand[]) {
  const isIn = (hands: RaisedHand[]) => (hand: RaisedHand) => hands.some(({ user_id }) => user_id === hand.user_id);
  const isDown = (hand: RaisedHand) => isIn(before)(hand) && !isIn(now)(hand);
  const isNew = (hand: RaisedHand) => !isIn(before)(hand) && !isIn(listed)(hand);
  return [...listed.filter((hand) => !isDown(hand)), ...now.filter(isNew)];
}

/** The groups of a schema; undefined until they have loaded. */
export const getSubGroups = <Group>(schema: { id?: string }, schemaList: { id: string; data?: Group[] }[] = []) =>
  schemaList.find(({ id }) => id === schema.id)?.data;

/** Shuffles items and numbers them from 1. */
export const randomNumberForData = <Item extends object>(items: Item[] = [], random = Math.random) => {
  const left = items.map((_, index) => index + 1);
  const draw = () => left.splice(Math.floor(random() * left.length), 1)[0] ?? 0;
  return items.map((item) => ({ ...item, no: draw() })).sort((a, b) => compare(a.no, b.no));
};

/** Help texts for each way to pick, by tab. */
const pickReminds: Record<number, ((names: string) => string)[]> = {
  1: [
    (names) => `从${names}中指定选择一位学生并评星。`,
    () => '选择分组方案后会展示该分组方案下的所有小组，老师可以指定选择其中的一个小组并评星。',
  ],
  2: [
    (names) => `点击开始随机选人后，将从${names}随机选一位学生并评星。`,
    () => '选择分组方案后，点击开始随机选组将从所选分组方案中随机选择一个小组并评星。',
  ],
  3: [
    (names) =>
      `点击开始击鼓传花后，将在${names}中按照游戏规则随机选择一位学生。击鼓传花停止时，会继续向后移动0~3步再选中目标，继续击鼓传花后，已被选中过的学生不会被重复选择。`,
    () =>
      '选择分组方案后，将按照游戏规则随机选择分组方案中的一个小组。击鼓传花停止时，会继续向后移动0~3步再选中目标，继续击鼓传花后，已被选中过的学生不会被重复选择。',
  ],
  4: [
    (names) => `随机排位将对${names}中所有学生随机排序后列出，每一个学生都会有一个顺序号码。`,
    () => '选择分组方案后，随机排位将对所选分组方案中所有小组随机排序后列出，每一个小组都会有一个顺序号码。',
    () => '完成自定义排序项编辑后，将对这些自定义项进行随机排序后列出，每一个自定义项都会有一个顺序号码。',
  ],
};
/** `kind`: 1 appointed, 2 at random, 3 drum game, 4 random order. `tab`: students, groups, own items. */
export function getPickerRemind(kind: number, tab: number, classNames: string) {
  const texts = pickReminds[kind];
  return (texts?.[tab] ?? texts?.at(-1))?.(classNames);
}

export const getRushRemind = (tab: number) =>
  tab === 0
    ? '教师可以发起有时效的有主题或无主题的抢答活动，学生参与抢答，最多支持10名成功抢答的名额。'
    : '教师可以发起无时效或有时效的一个或多个主题的抢任务活动，学生参与抢任务活动。';
