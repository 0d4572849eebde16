import { HomeActions } from '#/actions';
import type { Keyed } from '#/actions/action';
import { latestFirst } from '#/domain/order';
import type { Subgroup } from '#/domain/records';
import { byNumber, LOCKED, type Place, placeOf, visibleSchemas } from '#/domain/subgroups';
import { toast_info, toast_success } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { addSubgroup } from '../courseCalls';
import { call, leavingCourse, loads, takeEvery, takeLeading } from '../flow';

/** The scheme was locked meanwhile, perhaps by somebody else. */
const lockRefusals = [50030, 50051];
const lockTexts: Partial<Record<number, string>> = { 1: '分组方案已解锁', [LOCKED]: '分组方案已锁定' };

/** With their groups: where the school refuses, somebody else may have locked a scheme, or deleted what was in it. */
const reloadSchemas = (group_id: string) => dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
const reloadSubgroups = (schema_id: string) => dispatch(HomeActions.querySubGroupList({ schema_id }));
const entriesOf = <Entry>(lists: Keyed<Entry>[], id: string) => lists.find((list) => list.id === id)?.data;

/** What is known shows at once. */
function changeSubgroups(schema_id: string, change: (groups: Subgroup[]) => Subgroup[]) {
  const known = entriesOf(
    readState(({ home }) => home.subgroupList),
    schema_id,
  );
  if (known) dispatch(HomeActions.setSubGroupList({ id: schema_id, data: change(known) }));
  reloadSubgroups(schema_id);
}

/** Schemes: the ways in which a course is divided. Each change counts, also where the one before is still under way. */
const schemaFlows = () => [
  loads(HomeActions.querySubGroupSchemaList, {
    ofCourse: true,
    held: ({ home }) => home.subgroupSchemaList,
    ask: ({ group_id }) => HomeApi.querySubgroupSchema({ group_id }),
    done: (all) => {
      const schemas = visibleSchemas(all);
      dispatch(
        HomeActions.setSubgroupSchemaList({ method: 'get', data: [...schemas].sort(latestFirst('created_at')) }),
      );
      for (const { id } of schemas) reloadSubgroups(id);
    },
  }),
  takeLeading(HomeActions.addSubgroupSchema, {
    ofCourse: true,
    ask: (schema) => HomeApi.addSubgroupSchema({ ...schema }),
    done: (made, { group_id }, screen) => {
      if (made?.subgroups) {
        dispatch(HomeActions.setSubgroupSchemaList({ method: 'add', id: made.id, data: made }));
        dispatch(HomeActions.setSubGroupList({ id: made.id, data: byNumber(made.subgroups) }));
      } else reloadSchemas(group_id);
      toast_success('创建成功');
      screen.close();
    },
  }),
  takeEvery(HomeActions.updateSubGroupSchema, {
    ask: ({ group_id, schema_id, setter }) =>
      HomeApi.updateSubgroupSchema({ group_id, id: schema_id, content: JSON.stringify(setter) }),
    done: (changed, { group_id, setter }) => {
      if (changed) dispatch(HomeActions.setSubgroupSchemaList({ method: 'put', id: changed.id, data: changed }));
      else reloadSchemas(group_id);
      const text = lockTexts[setter.lock ?? 0];
      if (text) toast_info(text);
    },
    refused: ({ code }, { group_id, setter }) => {
      if (!lockRefusals.includes(code)) return;
      reloadSchemas(group_id);
      if (setter.lock === LOCKED) toast_info('分组方案已锁定');
    },
  }),
  takeEvery(HomeActions.deleteSubGroupSchema, {
    ask: ({ group_id, schema_id }) => HomeApi.delSubgroupSchema({ group_id, id: schema_id }),
    done: (_, { schema_id: id }) => {
      dispatch(HomeActions.setSubgroupSchemaList({ method: 'delete', id }));
      dispatch(HomeActions.setSubGroupList({ id, data: [] }));
      toast_success('解散成功');
    },
  }),
];

const subgroupListFlows = () => [
  loads(HomeActions.querySubGroupList, {
    leaving: () => leavingCourse({ group_id: readState(({ home }) => home.course.id) }),
    held: ({ home }, { schema_id }) => entriesOf(home.subgroupList, schema_id),
    ask: ({ schema_id }) => HomeApi.querySubgroupGroup({ subgroup_schemas_id: schema_id }),
    done: (data, { schema_id: id }) => dispatch(HomeActions.setSubGroupList({ id, data })),
  }),
  takeLeading(HomeActions.addSubgroup, {
    ask: (subgroup) => (subgroup.subgroup_schemas_id ? addSubgroup(subgroup) : undefined),
    done: (made, { subgroup_schemas_id, group_name = '' }) => {
      changeSubgroups(subgroup_schemas_id, (groups) =>
        made ? [...groups.filter(({ id }) => id !== made.id), made] : groups,
      );
      toast_success(`创建分组成功：${made?.group_name ?? group_name}`);
    },
  }),
  takeEvery(HomeActions.updateSubgroup, {
    ask: ({ subgroup: { id, group_id, subgroup_schemas_id }, new_name }) => {
      const content = JSON.stringify({ group_name: new_name });
      return HomeApi.updateSubgroupGroup({ id, group_id, subgroup_schemas_id, content });
    },
    done: (_, { subgroup: { id, subgroup_schemas_id }, new_name: group_name }) => {
      toast_success('修改分组成功');
      changeSubgroups(subgroup_schemas_id, (groups) =>
        groups.map((group) => (group.id === id ? { ...group, group_name } : group)),
      );
    },
  }),
  takeEvery(HomeActions.deleteSubgroup, {
    ask: (subgroup) => HomeApi.delSubgroupGroup({ ...subgroup }),
    done: (deleted, subgroup) => {
      // The school doesn't say that it is gone: the list will show.
      if (!deleted) return reloadSubgroups(subgroup.subgroup_schemas_id);
      changeSubgroups(deleted.subgroup_schemas_id, (groups) => groups.filter(({ id }) => id !== subgroup.id));
      toast_success('解散分组成功');
    },
  }),
];

const reloadMembers = ({ group_id, subgroup_id }: Place) =>
  dispatch(HomeActions.getMembersInSubgroup({ group_id, subgroup_id }));

const subgroupMemberFlows = () => [
  loads(HomeActions.getMembersInSubgroup, {
    ofCourse: true,
    held: ({ home }, { subgroup_id }) => entriesOf(home.subgroupMembers, subgroup_id),
    ask: ({ group_id, subgroup_id }) => HomeApi.querySubgroupMembers({ subgroup_groups_id: subgroup_id, group_id }),
    done: (data, { subgroup_id }) => dispatch(HomeActions.setMembersInSubgroup({ id: subgroup_id, data })),
  }),
  loads(HomeActions.getMembersNotInSubgroup, {
    ofCourse: true,
    ask: ({ group_id, subgroup_schemas_id }) =>
      HomeApi.queryMembsersNotInSubgroupSchema({ group_id, subgroup_schemas_id }),
    done: (data, { subgroup_schemas_id }) =>
      dispatch(HomeActions.setMembersNotInSubgroup({ id: subgroup_schemas_id, data })),
  }),

  takeEvery(HomeActions.addMemberToSubgroup, function* ({ user_id, ...place }) {
    const { group_id, schema_id } = place;
    let outcome: Answer = { success: true, data: undefined };
    for (const id of [user_id].flat()) {
      const answer = yield* call(HomeApi.addSubgroupMember, { ...placeOf(place), user_id: id });
      if (answer?.success) reloadSubgroups(schema_id);
      else outcome = answer;
    }
    reloadMembers(place);
    dispatch(HomeActions.getMembersNotInSubgroup({ group_id, subgroup_schemas_id: schema_id }));
    return outcome;
  }),
  takeEvery(HomeActions.deleteMemberFromSubgroup, {
    ask: ({ user_id, ...place }) => HomeApi.delSubgroupMember({ ...placeOf(place), user_id }),
    done: (_, { schema_id, subgroup_id, user_id }) => {
      const all =
        entriesOf(
          readState(({ home }) => home.subgroupMembers),
          subgroup_id,
        ) ?? [];
      const data = all.filter((member) => member.user_id !== user_id);
      dispatch(HomeActions.setMembersInSubgroup({ id: subgroup_id, data }));
      reloadSubgroups(schema_id);
      toast_info('移除组员成功');
    },
  }),
];

/** Sub-groups of a course, from the schemes down to the members. */
export const subgroupFlows = () => [...schemaFlows(), ...subgroupListFlows(), ...subgroupMemberFlows()];
