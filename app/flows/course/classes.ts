/*
 * Loads, changes and deletes the classes of a course, and keeps two copies of them in step: the
 * class list in the store and the sub-groups that tasks are assigned to. After a class is created,
 * renamed or deleted, the flow shows a toast, asks for the sub-groups again and adjusts the list
 * in place; it loads the whole list if the server sent no new class. Moving students changes their
 * member records instead.
 */
import { HomeActions } from '#/actions';
import type { TeachingClass } from '#/domain/records';
import { classSchemaId } from '#/domain/subgroups';
import {
  course_subclass_create_point,
  course_subclass_delete_point,
  course_subclass_update_point,
} from '#/domain/trackingPoints';
import { toast_success } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { loads, takeEvery } from '../flow';
import { currentCourse } from './currentCourse';
import { updateMember } from './members';

const report = (point: typeof course_subclass_create_point, group_id: string, class_id: string) =>
  toBuriedPoint(point(group_id, class_id), { group: { id: group_id } });

/** Tasks can be assigned to classes: for that, the server keeps a schema whose sub-groups are the classes. */
function reloadClassSubgroups() {
  const schema_id = classSchemaId(readState(({ home }) => home.subgroupSchemaList));
  // Without such a schema in the store there are no sub-groups to refresh, and nothing is
  // requested.
  if (schema_id) dispatch(HomeActions.querySubGroupList({ schema_id }));
}

/** Whether classes were added or deleted since the sub-groups for them were loaded. */
function differFromSubgroups(classes: TeachingClass[]) {
  const { subgroupSchemaList: schemas, subgroupList: groups } = readState(({ home }) => home);
  const classSubgroups = groups.find(({ id }) => id === classSchemaId(schemas))?.data;
  // Sub-groups that aren't in the store can't be out of date, so they are not fetched here.
  if (!classSubgroups) return false;
  const known = new Set(classSubgroups.map(({ id }) => id));
  // The size alone would miss a swap: with a and b known and a and c listed, both have 2, but c is
  // unknown. A rename keeps the ids and counts as no difference.
  return classes.length !== known.size || classes.some(({ class_id }) => !known.has(class_id));
}

const reloadClasses = ({ group_id }: { group_id: string }) => dispatch(HomeActions.getClassList({ group_id }));

/** Teaching classes of a course. */
export const classFlows = () => [
  loads(HomeActions.getClassList, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.courseClassList,
    request: ({ group_id }) => HomeApi.groupClassList({ group_id }),
    onSuccess: (data) => {
      dispatch(HomeActions.setClassList({ method: 'get', data }));
      if (differFromSubgroups(data)) reloadClassSubgroups();
    },
  }),
  takeEvery(HomeActions.createClass, {
    request: ({ group_id, class_name }) => HomeApi.groupClass({ group_id, class_name }),
    onSuccess: (data, { group_id }) => {
      toast_success('创建班级成功');
      reloadClassSubgroups();
      // Without the new class there is no id to add or report, so the whole list is loaded.
      if (!data) return reloadClasses({ group_id });
      // The user may have opened another course since, whose list must not get this class; the
      // report is sent all the same.
      if (currentCourse(group_id)) dispatch(HomeActions.setClassList({ method: 'add', data }));
      report(course_subclass_create_point, group_id, data.class_id);
    },
  }),
  takeEvery(HomeActions.updateClass, {
    request: ({ group_id, class_id, class_name }) => HomeApi.updateClass({ group_id, class_id, class_name }),
    onSuccess: (changed, { group_id, class_id, class_name }) => {
      toast_success('更新班级成功');
      reloadClassSubgroups();
      // Fields in the server's answer win over the requested ones; an answer without a class
      // leaves the requested name.
      const data = { class_id, class_name, ...changed };
      dispatch(HomeActions.setClassList({ id: class_id, method: 'put', data }));
      report(course_subclass_update_point, group_id, class_id);
    },
  }),
  takeEvery(HomeActions.deleteClass, {
    request: ({ group_id, class_id }) => HomeApi.deleteClass({ group_id, class_id }),
    onSuccess: (_, { group_id, class_id }) => {
      toast_success('删除班级成功');
      reloadClassSubgroups();
      dispatch(HomeActions.setClassList({ id: class_id, method: 'delete' }));
      report(course_subclass_delete_point, group_id, class_id);
    },
  }),
  loads(HomeActions.getClassMemberList, {
    courseScoped: true,
    request: ({ group_id, class_id }) => HomeApi.groupClassMember({ group_id, class_id }),
    onSuccess: (data, { class_id }) => dispatch(HomeActions.setClassMemberList({ id: class_id, data })),
  }),
  takeEvery(HomeActions.moveMemberToClass, {
    request: ({ group_id, to_class_id, user_ids }) => HomeApi.memberMoveToClass({ to_class_id, group_id, user_ids }),
    onSuccess: (_, { group_id, to_class_id: class_id, user_ids }) => {
      toast_success('设置成员成功');
      for (const id of user_ids) updateMember(group_id, id, { class_id });
    },
  }),
];
