import { MOOC, WatchType } from './courses';
import type { AdvanceManager, AiMenu, Course, CourseOutline } from './records';
import { translateRichText } from './richText';

const MAX_DESCRIPTION_LENGTH = 500;
export const isLongDescription = (text: string) => translateRichText(text).length > MAX_DESCRIPTION_LENGTH;

/** Sorts the chapters. Only the last of several first ones (position 0) is kept. */
export function sortOutline(entries: CourseOutline[]) {
  const head = entries.findLast(({ sort_position }) => sort_position === 0);
  return entries
    .filter((entry) => entry.sort_position !== 0 || entry === head)
    .sort((a, b) => (a.sort_position ?? 0) - (b.sort_position ?? 0));
}

/** Names of the assistants in the settings where teachers enable them for students. */
const robots: [code: string, name: string][] = [
  ['GN001', '开放式问答助手（对话式助手）'],
  ['GN002', '学习场景交互式问答助手（翻译助手/文本润色助手/文章摘要助手/语法解析助手/代码解析助手）'],
];
const helpers: [code: string, name: string][] = [
  ['GN003', '教学设计自动生成'],
  ['GN004', '知识结构自动生成（智能生成导图、课程内智能生成图谱、图谱库智能添加）'],
  ['GN005', '智能出题、答案解析、智能生成代码&用例'],
  ['GN006', '智能批改（主观题）'],
  ['GN007', '智能摘要（开启后学生只能看见内容，不能生成内容）'],
  ['GN008', '启发式答题'],
  ['GN009', '启发式知识点学习'],
  ['GN010', '智能答题解析（学生查看公布结果页面的智能解析功能）'],
];

/** The assistants in two groups; a group without any is left out. */
export function assistantsByKind(menus: AiMenu[]): AdvanceManager {
  const named = (names: typeof robots) =>
    names.flatMap(([code, menuName]) => {
      const menu = menus.find(({ menuCode }) => menuCode === code);
      return menu ? [{ ...menu, menuName }] : [];
    });
  const robot_helper = named(robots);
  const intelligent_helper = named(helpers);
  return { ...(robot_helper.length && { robot_helper }), ...(intelligent_helper.length && { intelligent_helper }) };
}

/** Applies the switches that were just saved. */
export function applySwitches(
  { robot_helper, intelligent_helper }: AdvanceManager,
  sent: Pick<AiMenu, 'menuId' | 'stuStatus'>[],
): AdvanceManager {
  const statuses = new Map(sent.map(({ menuId, stuStatus }) => [menuId, stuStatus]));
  const switched = (menus?: AiMenu[]) =>
    menus?.map((menu) => ({ ...menu, stuStatus: statuses.get(menu.menuId) ?? menu.stuStatus }));
  return { robot_helper: switched(robot_helper), intelligent_helper: switched(intelligent_helper) };
}

const areas: [code: number, name: string][] = [
  [WatchType.content, '课程内容'],
  [WatchType.tasks, '作业任务'],
  [WatchType.members, '成员'],
  [WatchType.groups, '分组'],
  [WatchType.portrait, '课程画像'],
  [WatchType.study, '个人学情'],
  [WatchType.overview, '课程设置'],
];
/** The areas that teachers may leave open to students once the course is over. MOOC courses have no groups. */
export const areasAfterEnd = ({ course_property }: Pick<Course, 'course_property'>) =>
  course_property === MOOC ? areas.filter(([code]) => code !== WatchType.groups) : areas;

export const withArea = (open: number[], area: number, isOpen: boolean) => [
  ...open.filter((code) => code !== area),
  ...(isOpen ? [area] : []),
];

/** Automatic recommendations and warnings of a course. `question` is the confirmation before one is enabled. */
export const smartApplications = [
  { type: 4, name: '个性化资源推荐', desc: '*启用后，根据学生的学习进度、答题情况推荐学习资源' },
  {
    type: 5,
    name: '学习过程预警',
    desc: '*启用后，系统将参照总评成绩设置，发现并提醒学生当前薄弱环节',
    question:
      '学习过程预警启用后，系统将参照总评成绩设置，发现并提醒学生当前薄弱环节，学生可在【我的学情-我的画像】中查看自己的预警情况，教师可在【课程画像-成员画像】中查看所有学生的预警情况',
  },
  {
    type: 6,
    name: '教学预警',
    desc: '*启用后，根据课程资源建设、教师备授课时长等给予提醒',
    question:
      '教学预警启用后，根据课程资源建设、教师备授课时长等给予提醒，教师可在【课程画像-成员画像】中查看教师的预警情况',
  },
];
