import { readDate } from './dates';
import { latestFirst } from './order';
import type { Course, CourseConfig, CourseSite, EndSetting, Role } from './records';
import {
  ASSISTANT,
  CREATOR,
  judgeRoleHasCourseOperationWeight,
  judgeRoleIsPreviewWeight,
  STUDENT,
  SUPERVISOR,
  TEACHER,
  VISITOR,
} from './roles';

/** What the codes of a course mean; the server writes some of them as texts, others as numbers. */
export const MOOC = '2';
export const PRIVATE = '1';
export const LOCKED = 2;
export const UNLOCKED = 1;
/** `origin_type` of courses that a teacher opened, not the school. */
export const BY_TEACHER = '2';

type Code = string | number | undefined;

/* Visibility and joining */

const publicTypes: Record<string, { name: string; suffix: string; desc: string }> = {
  1: { name: '私有', suffix: '课程', desc: '*私有课程仅教师可以查看' },
  2: { name: '课内', suffix: '公开', desc: '*课程内的成员可以查看课程' },
  3: { name: '校内', suffix: '公开', desc: '*校内用户可以查看课程' },
  4: { name: '全网', suffix: '公开', desc: '*课程全网可见' },
};
export const getCoursePublicTypeDesc = (type: Code) => publicTypes[String(type)]?.desc ?? '';

/** "校内公开", or "校内" for short; undefined for a numeric code. */
export function getCoursePublicTypeName(type: Code, short = false) {
  const known = typeof type === 'string' ? publicTypes[type] : undefined;
  return known && (short ? known.name : known.name + known.suffix);
}

export const JoinType = { verified: 1, open: 2, forbidden: 3 } as const;
const joinTypes: Record<string, { name: string; desc: string }> = {
  1: { name: '验证加入', desc: '*用户需经过验证后加入课程' },
  2: { name: '自由加入', desc: '*用户可以自由加入课程' },
  3: { name: '禁止加入', desc: '*任何人禁止加入课程' },
};
export const getCourseJoinTypeDesc = (type: Code) => joinTypes[String(type)]?.desc ?? '';

/** As options of a form. */
const choices = (types: Record<string, { name: string }>) =>
  Object.entries(types).map(([value, { name }]) => ({ label: name, value: Number(value) }));
export const PUBLIC_TYPES = choices(publicTypes);
export const JOIN_TYPES = choices(joinTypes);

export const getCourseOriginTypeName = (type?: string) => (type === BY_TEACHER ? '自主开课' : '教务开课');

/* Its people */

/** Sort order of roles in a list: creators before teachers, teachers before assistants. */
export const roleSortMeta: Record<Role, number> = {
  [CREATOR]: 1,
  [TEACHER]: 2,
  [ASSISTANT]: 4,
  [SUPERVISOR]: 4,
  [STUDENT]: 5,
};
const LAST = 9;
const byRole = (a: { role: Role }, b: { role: Role }) =>
  (roleSortMeta[a.role] ?? LAST) - (roleSortMeta[b.role] ?? LAST);

/** The names of a course's teachers. */
export function getMainTeacherInfo(teachers?: Course['teachers']) {
  if (!Array.isArray(teachers)) return teachers ?? '';
  return [...teachers]
    .sort(byRole)
    .map(({ nickname }) => nickname ?? '')
    .join('、');
}

const TEACHING_ROLES: Role[] = [CREATOR, TEACHER];

/** A course for lists, with only its creator and teachers. */
export const asListed = (course: Course): Course =>
  Array.isArray(course.teachers)
    ? { ...course, teachers: course.teachers.filter(({ role }) => TEACHING_ROLES.includes(role)).sort(byRole) }
    : course;
/** Latest first. */
export const listedCourses = (courses: Course[]) => courses.map(asListed).sort(latestFirst('created_at'));

/** Merges an updated course into the listed one: the response may lack its people and the user's role. */
export const mergeCourseUpdate = (changed: Course, before: Course): Course =>
  asListed({
    ...changed,
    role: changed.role ?? before.role,
    teachers: changed.teachers ?? before.teachers,
    member_count: changed.member_count ?? before.member_count,
  });

/** Converts the course platform's record to a `Course`. */
export const courseFromSite = (
  site_id: string,
  { group_id, site_name, teacher_names, status, ...site }: CourseSite,
): Course => ({
  ...site,
  id: group_id,
  site_id,
  name: site_name,
  teachers: teacher_names,
  course_status: status,
});

/* Resources */

export const getCourseResourceRemind = (role?: Role) =>
  judgeRoleHasCourseOperationWeight(role)
    ? "内容为空\n\n点击'新增'按钮创建目录或添加课程资源吧，可以按章节或其他任何想要的方式组织资源哦"
    : '内容为空';

/** The member limit of a course, and whether it is exceeded. Never exceeded while the limit is loading. */
export function courseScale(
  { course_property, member_count = 0 }: Partial<Pick<Course, 'course_property' | 'member_count'>>,
  { group_member_number, mooc_group_member_number }: CourseConfig,
) {
  const limit = course_property === MOOC ? mooc_group_member_number : group_member_number;
  return { limit, isOver: limit !== undefined && member_count > limit };
}

/** Shown for a course with more members than the platform supports. */
export const getCourseScaleRemind = (role?: Role, limit = 2000) =>
  judgeRoleHasCourseOperationWeight(role)
    ? `本课程总人数已超限，仅支持拆课、成员管理等部分操作。若想使用其他功能，请前往web端进行课程拆分，使得每个课程成员总数不超过${limit}。`
    : '本课程总人数已超限，请提醒教师进行课程拆分。';

/** Placeholder for a course or folder without resources. */
export function getEmptyRemind(role: Role, { limit, isOver }: { limit?: number; isOver: boolean }) {
  if (isOver) return getCourseScaleRemind(role, limit);
  return judgeRoleIsPreviewWeight(role) ? '暂无数据' : getCourseResourceRemind(role);
}

/* Its time */

/** Running (also when no times are set), upcoming, over. Requests for lists use the state plus one. */
export const TimeState = { running: 0, upcoming: 1, over: 2 } as const;

export function getGroupTimeState({ start_time, end_time }: Pick<Course, 'start_time' | 'end_time'>, now: number) {
  if (!start_time || !end_time) return TimeState.running;
  const start = readDate(start_time).valueOf();
  if (now < start) return TimeState.upcoming;
  return now > start && now < readDate(end_time).valueOf() ? TimeState.running : TimeState.over;
}

/** `course_status` while a live class is running; without one it is null. */
export const RUNNING = 1;
/** Whether a live class is running; always false for visitors, who can't enter it. */
export const isRunning = ({ role, course_status }: Pick<Course, 'role' | 'course_status'>) =>
  role !== VISITOR && course_status === RUNNING;

/** `judgeGroupIsEnd` in `feedback/courses.ts` also shows a toast. */
export const hasEnded = ({ end_time }: Pick<Course, 'end_time'>, now: number) =>
  Boolean(end_time) && now > readDate(end_time ?? '').valueOf();

/** What students may still open of a course that is over, if its teachers allow it. */
export const WatchType = { content: 1, tasks: 2, members: 3, groups: 4, portrait: 5, study: 6, overview: 7 } as const;
const watched = ['课程内容', '任务', '成员', '分组', '课程画像', '我的学情', '课程概况'];
export const getCourseCanWatchByWatchType = (type: number): string | undefined => watched[type - 1];
/** May the user open this part of the course? Once it has ended, students see only what its teachers left open. */
export const mayWatch = (
  type: number,
  role: Role,
  course: Pick<Course, 'end_time'>,
  { can_watch_module }: EndSetting,
  now: number,
) => role !== STUDENT || !hasEnded(course, now) || can_watch_module?.includes(type) === true;
