import { HomeActions } from '#/actions';
import { withPeople } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { CREATOR } from '#/domain/roles';
import { confirm } from '#/feedback/dialog';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { loads, takeEvery, takeLeading } from '../flow';
import { enqueue } from '../queue';
import { changeCourse } from './openedCourse';

const known = (group_id: string) => readState(groupsSelector).find(({ id }) => id === group_id);

const offerCourse = (item: Course) =>
  confirm(
    '提示',
    `课程《${item.name ?? ''}》（课程号：${item.key ?? ''}）已经创建成功，教师、助教可任意修改目录结构并选择目录上传课件进行备课、授课、布置作业、扫码添加成员等。是否进入课程？`,
    () => push('courseDetail', { item }),
    '确认',
  );

export function reloadLists() {
  const time_flag = readState(({ home }) => home.teamTimeFlag);
  dispatch(HomeActions.getTeamTeacherList({ time_flag }));
  dispatch(HomeActions.getTeamStudentList({ time_flag }));
}

/** Courses come and go. */
const comings = () => [
  // One at a time, however often the button is pressed.
  takeLeading(HomeActions.createGroup, {
    ask: ({ time_flag: _, ...course }) => HomeApi.addGroup(course),
    done: (created, { time_flag }, screen) => {
      // Before the question: however it is closed, the filled form may not stay to be sent again.
      screen.close();
      if (created) offerCourse({ ...created, role: CREATOR });
      dispatch(HomeActions.getTeamTeacherList({ time_flag }));
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
  takeEvery(HomeActions.deleteGroup, {
    ask: ({ group_id }) => HomeApi.deleteGroup({ group_id }),
    done: (deleted, { group_id }) => {
      toast_success(`《${(deleted?.at(-1) ?? known(group_id))?.name ?? ''}》课程删除成功`);
      dispatch(HomeActions.setOneTeachGroup({ id: group_id, method: 'delete' }));
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
  takeEvery(HomeActions.quitGroup, {
    ask: ({ group_id }) => HomeApi.quitGroup({ group_id }),
    done: (_, { group_id }) => {
      // Assistants and teachers leave courses, too.
      dispatch(HomeActions.setOneStudyGroup({ id: group_id, method: 'delete' }));
      dispatch(HomeActions.setOneTeachGroup({ id: group_id, method: 'delete' }));
      dispatch(HomeActions.getTeamCountNum());
      toast_success('退出成功');
    },
  }),
  takeEvery(HomeActions.applyJoinGroup, {
    ask: ({ group_id, class_id, role, join_type }) => {
      const joining = { group_id, class_id, role };
      if (join_type === 1) return HomeApi.joinGroup(joining);
      if (join_type === 2) return HomeApi.joinGroupNoVerify(joining);
    },
    done: (_, { join_type }) => {
      toast_success(join_type === 2 ? '已加入开放群组' : '加入申请已发送');
      if (join_type === 2) {
        dispatch(HomeActions.getTeamCountNum());
        dispatch(HomeActions.getTeamStudentList({ time_flag: readState(({ home }) => home.teamTimeFlag) }));
      }
    },
  }),
];

/** One course changes. */
const changes = () => [
  loads(HomeActions.getCourse, {
    held: (state, { group_id }) => [state.home.course, ...groupsSelector(state)].find(({ id }) => id === group_id),
    ask: ({ group_id }) => HomeApi.queryGroup({ group_id }),
    done: (now, { group_id }) => changeCourse(group_id, (course) => withPeople(now, course)),
  }),
  takeEvery(HomeActions.updateGroup, {
    // Each answer holds the whole course: the last one has to know of every change.
    ask: ({ group_id, updateInfo }) => enqueue(group_id, () => HomeApi.updateGroup({ group_id, updateInfo })),
    done: (changed, { group_id, hideToast }) => {
      if (!hideToast) toast_success('更新成功');
      if (changed) changeCourse(changed.id, (course) => withPeople(changed, course));
      else dispatch(HomeActions.getCourse({ group_id }));
    },
  }),
  takeEvery(HomeActions.updateGroupTheme, {
    ask: ({ group_id, custom_info }) => enqueue(group_id, () => HomeApi.updateGroupTheme({ group_id, custom_info })),
    done: (changed, { group_id, custom_info: wanted }) => {
      const { custom_info = wanted } = changed ?? {};
      toast_success('封面标题设置成功！');
      changeCourse(group_id, (course) => ({ ...course, custom_info }));
    },
  }),
  takeEvery(HomeActions.groupResourceAllPublic, {
    ask: ({ group_id, is_all_public }) => HomeApi.groupResourceAllPublic({ group_id, is_all_public }),
    done: (_, { group_id, is_all_public }) => {
      toast_success(is_all_public ? '设置全部公开成功' : '设置全部取消成功');
      dispatch(HomeActions.getGroupResources({ group_id }));
    },
  }),
  takeEvery(HomeActions.groupResourceAutoPublic, {
    ask: ({ group_id, is_resource_auto_public }) =>
      HomeApi.groupResourceAutoPublic({ group_id, is_resource_auto_public }),
    done: (changed, { group_id, is_resource_auto_public }) => {
      toast_success('设置成功');
      changeCourse(group_id, (course) => ({ ...course, is_resource_auto_public, ...changed }));
    },
  }),
];

/** Everything that the screens of a course need to know about it. */
const opening = takeEvery(HomeActions.initCourseData, {
  ask: ({ group_id }) => {
    const tree = dispatchAsync(HomeActions.getGroupResources({ group_id }));
    void dispatchAsync(HomeActions.querySubGroupSchemaList({ group_id }));
    void dispatchAsync(HomeActions.getGroupMembers({ group_id }));
    void dispatchAsync(HomeActions.getClassList({ group_id }));
    return tree;
  },
});

export const courseFlows = () => [...comings(), ...changes(), opening];
