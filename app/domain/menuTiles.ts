/*
 * Defines the tiles of the home tab and of a course's menu. `item` joins a type's icon with a
 * route and with the parameters for its screen, so a tile can be opened from its own data. The
 * home tiles are made once, when the module loads; those of a course are made on each call because
 * some depend on the role. The MOOC list is filtered from the course list, so changes there reach
 * both.
 */
import { t } from '#/i18n/t';
import { WatchType } from './courses';
import type { Role } from './records';
import { STUDENT } from './roles';
import * as points from './trackingPoints';

/**
 * The paths are written out in full because a bundler finds assets by reading literal `require`
 * calls.
 */
const icons = {
  course: require('#/assets/img/course/func_course.svg') as number,
  document: require('#/assets/img/course/func_document.svg') as number,
  task: require('#/assets/img/course/func_task.svg') as number,
  discover: require('#/assets/img/course/func_discover.svg') as number,
  tool: require('#/assets/img/course/func_tool.svg') as number,
  group: require('#/assets/img/course/func_group.svg') as number,
  study: require('#/assets/img/course/func_study.svg') as number,
  board: require('#/assets/img/course/func_portrait.svg') as number,
  manager: require('#/assets/img/course/func_overview.svg') as number,
  notice: require('#/assets/img/course/func_notice.svg') as number,
};
/**
 * Taken from the keys above, so a tile whose type has no icon doesn't compile.
 */
type FuncType = keyof typeof icons;

/** A tile of the menu; `push(route, params)` opens its screen. */
const item = <Route extends string>(
  type: FuncType,
  title: string,
  route: Route,
  point?: points.TrackingPoint,
  /** its `WatchType`, if teachers can close it to students once the course is over */
  watch?: number,
) => ({ type, title, icon: icons[type], route, params: { title, point }, watch });

/**
 * The number after this prefix selects the title, so it has to stay with its tile when tiles are
 * reordered.
 */
const home = 'home:renderContent.TeachingSpace.renderContent.HomeFuncBar.funcItem';
/** The tiles of the home tab. */
export const homeFunctions = [
  item('course', t(`${home}.0`), 'course', points.course_point()),
  item('document', t(`${home}.1`), 'document', points.note_point()),
  item('task', t(`${home}.2`), 'courseTaskRemind', points.task_unstudy_point()),
  item('discover', t(`${home}.3`), 'courseDiscover'),
];

/** The tiles of a course. */
export function getCourseFuncItems(role?: Role) {
  // A missing role counts as staff here.
  const isStudent = role === STUDENT;
  // Used twice below, so that the tile and its tracking point carry the same name.
  const study = isStudent ? '我的学情' : '学生学情';
  const manager = item('manager', '课程管理', 'courseManager', points.course_manager_point(), WatchType.overview);
  return [
    item('task', '作业任务', 'courseTask', points.course_task_point(), WatchType.tasks),
    item('tool', '课程工具', 'courseTool', points.course_tool_point()),
    item('group', '分组', 'courseGroup', points.course_subgroup_point(), WatchType.groups),
    item('study', study, 'courseStudy', points.course_study_point(study), WatchType.study),
    item('board', '课程画像', 'coursePortrait', points.course_portrayal_point(), WatchType.portrait),
    isStudent ? { ...manager, title: '课程概况' } : manager,
    item('notice', '通知公告', 'courseNoticeAnno', points.course_notice_point()),
  ];
}

export type CourseFunction = ReturnType<typeof getCourseFuncItems>[number];

/** MOOC courses are not divided into groups. */
export const getCourseMoocFuncItems = (role?: Role) => getCourseFuncItems(role).filter(({ type }) => type !== 'group');
