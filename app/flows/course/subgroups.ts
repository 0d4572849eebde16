/*
 * Loads and changes the sub-groups of a course on three levels: schemas, their groups, and the
 * members of a group. Loading the schemas starts the loading of each visible schema's groups, and
 * members are requested on their own. Group and member lists are stored under the id of their
 * schema or sub-group, so several can be loaded side by side. Changes usually patch the stored
 * list from the answer or the request, and many also reload it, which brings in what others have
 * changed.
 */
import { HomeActions } from '#/actions';
import type { Keyed } from '#/actions/action';
import { latestFirst } from '#/domain/order';
import type { Subgroup } from '#/domain/records';
import { LOCKED, type SubgroupRef, sortByNumber, subgroupIds, UNLOCKED, visibleSchemas } from '#/domain/subgroups';
import { toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { courseIdSelector } from '#/state/selectors';
import { call, createCourseStaleCheck, loads, takeEvery, takeLeading } from '../flow';

/** The sub-groups of a schema with their members. */
export const querySubgroupMemberDetails = (fields: { group_id: string; subgroup_schemas_id: string }) =>
  mapData(HomeApi.querySubgroupMemberDetail(fields), (details) => sortByNumber(details?.subgroups));

/** A sub-group that a teacher adds has room for the whole course. */
export const addSubgroup = (subgroup: Omit<Subgroup, 'id' | 'member_counts'>) =>
  HomeApi.addSubgroup({ ...subgroup, member_counts: 5000 });

/** Codes for a schema that is locked, perhaps by a colleague. */
const lockRefusals = [50030, 50051];
/**
 * Other values have no entry, so that looking up a change that doesn't concern the lock gives
 * undefined and no toast.
 */
const lockTexts: Partial<Record<number, string>> = { [UNLOCKED]: '分组方案已解锁', [LOCKED]: '分组方案已锁定' };

/** Also reloads the sub-groups of all schemas, since a colleague may have changed them, too. */
const reloadSchemas = (group_id: string) => dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
const reloadSubgroups = (schema_id: string) => dispatch(HomeActions.querySubGroupList({ schema_id }));
/**
 * Undefined means that no list is stored under this id, which differs from a stored empty list.
 */
const entriesOf = <Entry>(lists: Keyed<Entry>[], id: string) => lists.find((list) => list.id === id)?.data;

/** Updates the stored list at once, and reloads it. */
function changeSubgroups(schema_id: string, change: (groups: Subgroup[]) => Subgroup[]) {
  const stored = entriesOf(
    readState(({ home }) => home.subgroupList),
    schema_id,
  );
  // Without a stored list there is nothing to patch, and the reload alone brings the groups.
  // Otherwise the new list is written first: the loading flow watches this entry, so an older
  // answer still under way can be told from a current one.
  if (stored) dispatch(HomeActions.setSubGroupList({ id: schema_id, data: change(stored) }));
  reloadSubgroups(schema_id);
}

/** Schemas: the ways in which a course is divided into sub-groups. */
const schemaFlows = () => [
  loads(HomeActions.querySubGroupSchemaList, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.subgroupSchemaList,
    request: ({ group_id }) => HomeApi.querySubgroupSchema({ group_id }),
    onSuccess: (all) => {
      const schemas = visibleSchemas(all);
      // Sorts a copy, because sort works in place and would otherwise reorder the array it is
      // given.
      dispatch(
        HomeActions.setSubgroupSchemaList({ method: 'get', data: [...schemas].sort(latestFirst('created_at')) }),
      );
      // Sends one request per visible schema, so four visible schemas cause four. Hidden schemas
      // get none.
      for (const { id } of schemas) reloadSubgroups(id);
    },
  }),
  takeLeading(HomeActions.addSubgroupSchema, {
    courseScoped: true,
    request: (schema) => HomeApi.addSubgroupSchema({ ...schema }),
    onSuccess: (made, { group_id }, screen) => {
      // The schema and its groups are stored together, so that both can be shown without another
      // request. An answer without the groups can't fill the second list, so everything is
      // reloaded.
      if (made?.subgroups) {
        dispatch(HomeActions.setSubgroupSchemaList({ method: 'add', id: made.id, data: made }));
        dispatch(HomeActions.setSubGroupList({ id: made.id, data: sortByNumber(made.subgroups) }));
      } else reloadSchemas(group_id);
      toast_success('创建成功');
      screen.close();
    },
  }),
  takeEvery(HomeActions.updateSubGroupSchema, {
    request: ({ group_id, schema_id, setter }) =>
      HomeApi.updateSubgroupSchema({ group_id, id: schema_id, content: JSON.stringify(setter) }),
    onSuccess: (changed, { group_id, setter }) => {
      // Uses the schema as the server returns it, since the setter holds only the fields that were
      // changed.
      if (changed) dispatch(HomeActions.setSubgroupSchemaList({ method: 'put', id: changed.id, data: changed }));
      else reloadSchemas(group_id);
      // Renaming sends no lock, so the lookup falls back to 0, for which there is no text.
      const text = lockTexts[setter.lock ?? 0];
      if (text) toast_info(text);
    },
    onRefused: ({ code }, { group_id, setter }) => {
      // Other refusals don't say that the stored schema is out of date, so this handler does
      // nothing about them.
      if (!lockRefusals.includes(code)) return;
      reloadSchemas(group_id);
      // Somebody who wanted to lock the schema has what they wanted, so it is reported like a
      // success. A refused unlocking or renaming only reloads the schemas here.
      if (setter.lock === LOCKED) toast_info('分组方案已锁定');
    },
  }),
  takeEvery(HomeActions.deleteSubGroupSchema, {
    request: ({ group_id, schema_id }) => HomeApi.delSubgroupSchema({ group_id, id: schema_id }),
    onSuccess: (_, { schema_id: id }) => {
      dispatch(HomeActions.setSubgroupSchemaList({ method: 'delete', id }));
      // Keeps an entry with an empty list under the id, so readers find no groups instead of the
      // old ones.
      dispatch(HomeActions.setSubGroupList({ id, data: [] }));
      toast_success('解散成功');
    },
  }),
];

const subgroupListFlows = () => [
  loads(HomeActions.querySubGroupList, {
    // The action names only the schema, so the course is taken from the store when the check is
    // made. Later checks compare against that course.
    createStaleCheck: () => createCourseStaleCheck({ group_id: readState(courseIdSelector) }),
    // Watches only the list of this schema. The lists of several schemas load at the same time,
    // and storing one must not make the others load again.
    refetchIfChanged: ({ home }, { schema_id }) => entriesOf(home.subgroupList, schema_id),
    request: ({ schema_id }) => HomeApi.querySubgroupGroup({ subgroup_schemas_id: schema_id }),
    onSuccess: (data, { schema_id: id }) => dispatch(HomeActions.setSubGroupList({ id, data })),
  }),
  takeLeading(HomeActions.addSubgroup, {
    // Without a schema id nothing is sent. Otherwise addSubgroup replaces any member_counts in the
    // action by its own.
    request: (subgroup) => (subgroup.subgroup_schemas_id ? addSubgroup(subgroup) : undefined),
    onSuccess: (made, { subgroup_schemas_id, group_name = '' }) => {
      // Removes a group with the same id before adding the new one, in case a reload has already
      // brought it. The new group stands last until the reload, and if the answer holds no group,
      // the list stays as it is until then.
      changeSubgroups(subgroup_schemas_id, (groups) =>
        made ? [...groups.filter(({ id }) => id !== made.id), made] : groups,
      );
      toast_success(`创建分组成功：${made?.group_name ?? group_name}`);
    },
  }),
  takeEvery(HomeActions.updateSubgroup, {
    request: ({ subgroup: { id, group_id, subgroup_schemas_id }, new_name }) => {
      const content = JSON.stringify({ group_name: new_name });
      return HomeApi.updateSubgroupGroup({ id, group_id, subgroup_schemas_id, content });
    },
    // Patches the list with the name that was sent, so the content of the answer isn't needed.
    onSuccess: (_, { subgroup: { id, subgroup_schemas_id }, new_name: group_name }) => {
      toast_success('修改分组成功');
      changeSubgroups(subgroup_schemas_id, (groups) =>
        groups.map((group) => (group.id === id ? { ...group, group_name } : group)),
      );
    },
  }),
  takeEvery(HomeActions.deleteSubgroup, {
    request: (subgroup) => HomeApi.delSubgroupGroup({ ...subgroup }),
    onSuccess: (deleted, subgroup) => {
      // The answer doesn't confirm the deletion, so the list has to show it.
      if (!deleted) return reloadSubgroups(subgroup.subgroup_schemas_id);
      // The schema comes from the answer, but the group to take out is the one that was asked for.
      changeSubgroups(deleted.subgroup_schemas_id, (groups) => groups.filter(({ id }) => id !== subgroup.id));
      toast_success('解散分组成功');
    },
  }),
];

const reloadMembers = ({ group_id, subgroup_id }: SubgroupRef) =>
  dispatch(HomeActions.getMembersInSubgroup({ group_id, subgroup_id }));

const subgroupMemberFlows = () => [
  loads(HomeActions.getMembersInSubgroup, {
    courseScoped: true,
    // Watches the members of this sub-group alone, so that another sub-group's list can arrive
    // meanwhile.
    refetchIfChanged: ({ home }, { subgroup_id }) => entriesOf(home.subgroupMembers, subgroup_id),
    request: ({ group_id, subgroup_id }) => HomeApi.querySubgroupMembers({ subgroup_groups_id: subgroup_id, group_id }),
    onSuccess: (data, { subgroup_id }) => dispatch(HomeActions.setMembersInSubgroup({ id: subgroup_id, data })),
  }),
  loads(HomeActions.getMembersNotInSubgroup, {
    courseScoped: true,
    request: ({ group_id, subgroup_schemas_id }) =>
      HomeApi.queryMembsersNotInSubgroupSchema({ group_id, subgroup_schemas_id }),
    onSuccess: (data, { subgroup_schemas_id }) =>
      dispatch(HomeActions.setMembersNotInSubgroup({ id: subgroup_schemas_id, data })),
  }),

  takeEvery(HomeActions.addMemberToSubgroup, function* ({ user_id, ...place }) {
    const { group_id, schema_id } = place;
    // Starts as a success and is replaced by each answer that isn't one, so the last failure is
    // what the flow returns. With 1004, stranger and 1005, where only stranger is refused, two
    // people join and the refusal is returned. An empty list of people counts as a success.
    let outcome: ApiResponse = { success: true, data: undefined };
    // Accepts one id or an array of ids: flat turns both into a plain list.
    for (const id of [user_id].flat()) {
      // Waits for each answer before sending the next person, and goes on after a refusal.
      const answer = yield* call(HomeApi.addSubgroupMember, { ...subgroupIds(place), user_id: id });
      if (answer?.success) reloadSubgroups(schema_id);
      else outcome = answer;
    }
    // Runs once after the loop, whatever the answers were, because some people may have joined
    // before or after a refusal.
    reloadMembers(place);
    dispatch(HomeActions.getMembersNotInSubgroup({ group_id, subgroup_schemas_id: schema_id }));
    return outcome;
  }),
  takeEvery(HomeActions.deleteMemberFromSubgroup, {
    request: ({ user_id, ...place }) => HomeApi.delSubgroupMember({ ...subgroupIds(place), user_id }),
    onSuccess: (_, { schema_id, subgroup_id, user_id }) => {
      // The members are read when the answer arrives, not when the request is sent. If 1004 and
      // 1005 are removed at nearly the same time, the second answer starts from the list without
      // 1004 and doesn't bring that person back.
      const all =
        entriesOf(
          readState(({ home }) => home.subgroupMembers),
          subgroup_id,
        ) ?? [];
      const data = all.filter((member) => member.user_id !== user_id);
      dispatch(HomeActions.setMembersInSubgroup({ id: subgroup_id, data }));
      // The stored groups are requested again as well, since the change concerns them and not just
      // the member list.
      reloadSubgroups(schema_id);
      toast_info('移除组员成功');
    },
  }),
];

/** Sub-groups of a course, from the schemas down to the members. */
export const subgroupFlows = () => [...schemaFlows(), ...subgroupListFlows(), ...subgroupMemberFlows()];
