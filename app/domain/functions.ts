/*
 * Lists the entries of two grids, one for the home tab and one for a course. Home entries carry
 * the route they open, with its parameters, while course entries carry a `watch` value where they
 * can be closed and sometimes a second title under `student`. Titles and points of the home
 * entries are computed once, when the module loads, so every use shares the same values.
 */
import { t } from '#/i18n/t';
import { STUDENT, WatchType } from './courses';
import * as points from './points';
import type { Role } from './records';

/** An entry in a grid of functions. */
export interface FuncItem {
  /**
   * Tells entries apart within one list only: `task` occurs in both the home and the course list.
   */
  type: string;
  /**
   * The text of the entry itself. A home entry has another title in `params`, from a different
   * translation key, and the numbers of the two keys don't always agree: the task entry uses 2
   * here and 3 there, the discover entry 3 and 2.
   */
  title: string;
  /** a picture of the app's own */
  icon?: number;
}
/** Where an entry leads. `push(route, params)` opens it. */
type Door<Route extends string> = { route: Route; params: { title: string; point?: points.Point } };

/**
 * Made to be spread into an entry: its title sits inside `params`, so it doesn't overwrite the
 * entry's own. The type parameter keeps the route as a literal such as `course` instead of
 * widening it to any string.
 */
const door = <Route extends string>(route: Route, title: string, point?: points.Point): Door<Route> => ({
  route,
  params: { title, point },
});

/** What the home tab leads to. */
export const homeFunctions = [
  {
    type: 'course',
    title: t('home:renderContent.TeachingSpace.renderContent.HomeFuncBar.funcItem.0'),
    icon: require('#/assets/img/course/func_course.svg') as number,
    ...door('course', t('home:renderContent.TeachingSpace.onFuncClick.0'), points.course_point()),
  },
  {
    type: 'document',
    title: t('home:renderContent.TeachingSpace.renderContent.HomeFuncBar.funcItem.1'),
    icon: require('#/assets/img/course/func_document.svg') as number,
    ...door('document', t('home:renderContent.TeachingSpace.onFuncClick.1'), points.note_point()),
  },
  {
    type: 'task',
    title: t('home:renderContent.TeachingSpace.renderContent.HomeFuncBar.funcItem.2'),
    icon: require('#/assets/img/course/func_task.svg') as number,
    ...door('courseTaskRemind', t('home:renderContent.TeachingSpace.onFuncClick.3'), points.task_unstudy_point()),
  },
  {
    type: 'discover',
    title: t('home:renderContent.TeachingSpace.renderContent.HomeFuncBar.funcItem.3'),
    icon: require('#/assets/img/course/func_discover.svg') as number,
    ...door('courseDiscover', t('home:renderContent.TeachingSpace.onFuncClick.2')),
  },
] satisfies FuncItem[];

/** What a course leads to. `watch` is what its teachers may close to students once the course is over. */
const courseFunctions = [
  {
    type: 'task',
    title: '作业任务',
    icon: require('#/assets/img/course/func_task.svg') as number,
    watch: WatchType.tasks,
  },
  { type: 'tool', title: '课程工具', icon: require('#/assets/img/course/func_tool.svg') as number },
  {
    type: 'group',
    title: '分组',
    icon: require('#/assets/img/course/func_group.svg') as number,
    watch: WatchType.groups,
  },
  {
    type: 'study',
    title: '学生学情',
    student: '我的学情',
    icon: require('#/assets/img/course/func_study.svg') as number,
    watch: WatchType.study,
  },
  {
    type: 'board',
    title: '课程画像',
    icon: require('#/assets/img/course/func_portrait.svg') as number,
    watch: WatchType.portrait,
  },
  {
    type: 'manager',
    title: '课程管理',
    student: '课程概况',
    icon: require('#/assets/img/course/func_overview.svg') as number,
    watch: WatchType.overview,
  },
  { type: 'notice', title: '通知公告', icon: require('#/assets/img/course/func_notice.svg') as number },
];
