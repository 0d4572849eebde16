/*
 * Handles the actions that create, delete, join, leave, load and change courses. A flow takes an
 * action, sends its request, and on success `onSuccess` brings the store up to date. Changes to an
 * existing course go through `changeCourse`, which covers the user's lists and the current course
 * alike, while creating, joining or leaving one edits or reloads the lists and asks for the counts
 * again. `courseFlows` gathers all of this together with `initCourse`, which starts the loading of
 * a course's data.
 */
import { HomeActions } from '#/actions';
import { JoinType, mergeCourseUpdate } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { CREATOR } from '#/domain/roles';
import { confirm } from '#/feedback/dialog';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { enqueue } from '#/net/queue';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { loads, takeEvery, takeLeading } from '../flow';
import { changeCourse } from './currentCourse';

/**
 * Gives undefined for a course that the selector doesn't return, so callers need a fallback.
 */
const findCourse = (group_id: string) => readState(groupsSelector).find(({ id }) => id === group_id);

const offerCourse = (item: Course) =>
  confirm(
    '提示',
    `课程《${item.name ?? ''}》（课程号：${item.key ?? ''}）已经创建成功，教师、助教可任意修改目录结构并选择目录上传课件进行备课、授课、布置作业、扫码添加成员等。是否进入课程？`,
    () => push('courseDetail', { item }),
    '确认',
  );

/**
 * Both requests carry the `teamTimeFlag` held in the store, so that a reload keeps the current
 * choice.
 */
export function reloadCourseLists() {
  const time_flag = readState(({ home }) => home.teamTimeFlag);
  dispatch(HomeActions.getTeamTeacherList({ time_flag }));
  dispatch(HomeActions.getTeamStudentList({ time_flag }));
}

/** Creating, deleting, joining and leaving courses. */
const joinAndLeaveFlows = () => [
  // `takeLeading`, so that a double tap creates one course.
  takeLeading(HomeActions.createGroup, {
    // `time_flag` stays out of the request: it only serves the reload of the list in `onSuccess`.
    request: ({ time_flag: _, ...course }) => HomeApi.addGroup(course),
    onSuccess: (created, { time_flag }, screen) => {
      // Before the dialog opens, so that the form can't be submitted again after it.
      screen.close();
      if (created) offerCourse({ ...created, role: CREATOR });
      dispatch(HomeActions.getTeamTeacherList({ time_flag }));
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
  takeEvery(HomeActions.deleteGroup, {
    request: ({ group_id }) => HomeApi.deleteGroup({ group_id }),
    onSuccess: (deleted, { group_id }) => {
      // The name has to be looked up before the next dispatch takes the course out of the list. It
      // comes from the last entry of the answer, else from the store, else it is left empty.
      toast_success(`《${(deleted?.at(-1) ?? findCourse(group_id))?.name ?? ''}》课程删除成功`);
      dispatch(HomeActions.setOneTeachGroup({ id: group_id, method: 'delete' }));
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
  takeEvery(HomeActions.quitGroup, {
    request: ({ group_id }) => HomeApi.quitGroup({ group_id }),
    onSuccess: (_, { group_id }) => {
      // Assistants and teachers leave courses, too.
      dispatch(HomeActions.setOneStudyGroup({ id: group_id, method: 'delete' }));
      // The request doesn't tell which role the user had, so the course is taken out of both
      // lists.
      dispatch(HomeActions.setOneTeachGroup({ id: group_id, method: 'delete' }));
      dispatch(HomeActions.getTeamCountNum());
      toast_success('退出成功');
    },
  }),
  takeEvery(HomeActions.applyJoinGroup, {
    request: ({ group_id, class_id, role, join_type }) => {
      const joining = { group_id, class_id, role };
      // With any other `join_type` nothing is sent, and the result is undefined.
      if (join_type === JoinType.verified) return HomeApi.joinGroup(joining);
      if (join_type === JoinType.open) return HomeApi.joinGroupNoVerify(joining);
    },
    onSuccess: (_, { join_type }) => {
      toast_success(join_type === JoinType.open ? '已加入开放群组' : '加入申请已发送');
      // Only an open course has the user as a member right away. For a verified one just an
      // application has been sent, so the list and the counts stay as they are.
      if (join_type === JoinType.open) {
        dispatch(HomeActions.getTeamCountNum());
        dispatch(HomeActions.getTeamStudentList({ time_flag: readState(({ home }) => home.teamTimeFlag) }));
      }
    },
  }),
];

const courseChangeFlows = () => [
  loads(HomeActions.getCourse, {
    // The current course is looked at first, since it may be in neither list; the lists serve for
    // a course that isn't open.
    refetchIfChanged: (state, { group_id }) =>
      [state.home.course, ...groupsSelector(state)].find(({ id }) => id === group_id),
    request: ({ group_id }) => HomeApi.queryGroup({ group_id }),
    onSuccess: (now, { group_id }) => changeCourse(group_id, (course) => mergeCourseUpdate(now, course)),
  }),
  takeEvery(HomeActions.updateGroup, {
    // Enqueued, because each answer contains the whole course, and the last one has to include every change.
    request: ({ group_id, updateInfo }) => enqueue(group_id, () => HomeApi.updateGroup({ group_id, updateInfo })),
    onSuccess: (changed, { group_id, hideToast }) => {
      if (!hideToast) toast_success('更新成功');
      // The answer holds the whole course and is merged as it is. Without one, the course is
      // loaded again, and `getCourse` does the merging.
      if (changed) changeCourse(changed.id, (course) => mergeCourseUpdate(changed, course));
      else dispatch(HomeActions.getCourse({ group_id }));
    },
  }),
  takeEvery(HomeActions.updateGroupTheme, {
    request: ({ group_id, custom_info }) =>
      enqueue(group_id, () => HomeApi.updateGroupTheme({ group_id, custom_info })),
    onSuccess: (changed, { group_id, custom_info: sent }) => {
      // What was sent stands in when the answer is empty or has no `custom_info`. A null in the
      // answer is kept, as the default only replaces undefined.
      const { custom_info = sent } = changed ?? {};
      toast_success('封面标题设置成功！');
      changeCourse(group_id, (course) => ({ ...course, custom_info }));
    },
  }),
  takeEvery(HomeActions.groupResourceAllPublic, {
    request: ({ group_id, is_all_public }) => HomeApi.groupResourceAllPublic({ group_id, is_all_public }),
    onSuccess: (_, { group_id, is_all_public }) => {
      toast_success(is_all_public ? '设置全部公开成功' : '设置全部取消成功');
      // The answer isn't used here: the resources are loaded again to show their new state.
      dispatch(HomeActions.getGroupResources({ group_id }));
    },
  }),
  takeEvery(HomeActions.groupResourceAutoPublic, {
    request: ({ group_id, is_resource_auto_public }) =>
      HomeApi.groupResourceAutoPublic({ group_id, is_resource_auto_public }),
    onSuccess: (changed, { group_id, is_resource_auto_public }) => {
      toast_success('设置成功');
      // The order of the spreads matters: the sent value replaces the old one, and the answer has
      // the last word. If 1 was sent and the answer says 0, the course gets 0. An empty answer
      // leaves the sent value.
      changeCourse(group_id, (course) => ({ ...course, is_resource_auto_public, ...changed }));
    },
  }),
];

/** Loads what the screens of a course need. Callers only wait for the resources. */
const initCourse = takeEvery(HomeActions.initCourseData, {
  request: ({ group_id }) => {
    // All four loads start at once. Only the promise of the resources is returned, so a slow
    // member or class list doesn't hold up whoever waits for this action.
    const tree = dispatchAsync(HomeActions.getGroupResources({ group_id }));
    void dispatchAsync(HomeActions.querySubGroupSchemaList({ group_id }));
    void dispatchAsync(HomeActions.getGroupMembers({ group_id }));
    void dispatchAsync(HomeActions.getClassList({ group_id }));
    return tree;
  },
});

export const courseFlows = () => [...joinAndLeaveFlows(), ...courseChangeFlows(), initCourse];
