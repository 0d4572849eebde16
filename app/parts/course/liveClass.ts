import { HomeActions } from '#/actions';
import { MAX_LIVE_CLASS_SIZE } from '#/domain/classes';
import { OUTSIDE } from '#/domain/classroom';
import { readDate } from '#/domain/dates';
import type { Course } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { class_enter_to_course_point } from '#/domain/trackingPoints';
import { rootOf } from '#/domain/tree';
import { toastNoClass } from '#/feedback/classroom';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_fail, toast_info, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { schoolNow } from '#/platform/clock';
import { currentScreen, push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';

/** The folder that a live class starts in: the root of the course's resources, which may not have loaded yet. */
async function loadRootId(group_id: string) {
  const root = rootOf(readState(({ home }) => home.courseResources));
  if (root) return root.id;
  const answer = await HomeApi.queryCourseResources({ group_id });
  return answer?.success ? rootOf(answer.data)?.id : undefined;
}

const isMe = (user_id: string) => user_id === readState(({ auth }) => auth.user.id);
const teacherName = (teacher: string) =>
  readState(({ home }) => home.courseMembers.find(({ user_id }) => user_id === teacher))?.nickname ?? '其他老师';

type Opening = { item: Course; class_ids: string[] };
let lastCall = 0;

/**
 * Starts a live class and opens its screen, unless the user has moved on meanwhile. Of several calls, only the last one
 * counts.
 */
export async function beginClass({ item, class_ids }: Opening, show = push) {
  const { id: group_id, name = '' } = item;
  const screen = currentScreen();
  lastCall++;
  const thisCall = lastCall;
  const parent_id = await loadRootId(group_id);
  if (!parent_id || thisCall !== lastCall || !screen.isOnTop()) return;
  const answer = await dispatchAsync(
    HomeActions.openCourse({ group_id, group_name: name, parent_id, is_sync: false, class_ids }),
  );
  if (!answer?.success || thisCall !== lastCall || !screen.isOnTop()) return;
  const params = {
    item,
    role: readState(userRoleSelector),
    title: `${name}-课堂`,
    point: class_enter_to_course_point(),
  };
  // If a colleague has started one first, the server returns theirs, which can only be watched.
  const creator = answer.data?.creator;
  const isPreview = creator !== undefined && !isMe(creator);
  show('courseTeacherClass', isPreview ? { ...params, isPreview } : { ...params, class_ids });
  if (isPreview) toast_info(`${teacherName(creator)}已经开启了课堂，您可以观看`, 3);
}

let isOpening = false;

/** "开始上课": starts a class at once if the course has a single one; else the teacher selects who takes part. */
export async function startClass(item: Course) {
  const { start_time, end_time, name = '' } = item;
  const now = schoolNow();
  if (start_time && readDate(start_time).isAfter(now)) return toast_fail('课程尚未开始，不能授课');
  if (end_time && readDate(end_time).isBefore(now)) return toast_fail('课程已结束，不能授课');

  const { courseClassList } = readState(({ home }) => home);
  const [only, another] = courseClassList;
  if (!only || another) return push('courseClassOpen', { item, title: `${name}-开始上课` });
  if ((only.member_count ?? 0) > MAX_LIVE_CLASS_SIZE) return toast_fail('课堂上限人数500，总人数超过上限');

  if (isOpening) return;
  isOpening = true;
  await withSpinner(() => beginClass({ item, class_ids: [only.class_id] })).finally(() => {
    isOpening = false;
  });
}

/**
 * "进入课堂": only its teacher and its students take part; everybody else watches. Supervisors and reviewers always watch,
 * even their own class.
 */
export async function enterClass(item: Course) {
  const screen = currentScreen();
  // The event about it may have been missed.
  const load = () => dispatchAsync(HomeActions.getOpenCourse({ group_id: item.id, is_in_course: OUTSIDE }));
  const isAnswered = readState(({ home }) => home.liveClass.id) || (await withSpinner(load));
  if (!screen.isOnTop()) return;
  const { liveClass } = readState(({ home }) => home);
  if (!liveClass.id) return isAnswered && toastNoClass();
  const role = readState(userRoleSelector);
  const { creator } = liveClass;
  const isTeacher = judgeRoleHasCourseOperationWeight(role) && creator !== undefined && isMe(creator);
  // Its teacher still has to end it.
  if (!isTeacher && judgeGroupIsEnd(item)) return;
  const params = { item, role, title: `${item.name}-课堂` };
  if (role === STUDENT) return push('courseStudentClass', params);
  push('courseTeacherClass', { ...params, isPreview: !isTeacher });
}
