/*
 * Turns events about sub-groups and their schemas into reloads of the affected lists, and closes
 * the open sub-group when the user can't stay in it. The handlers first compare the event with the
 * user and with the sub-group in the store. What concerns the user's own membership reloads tasks,
 * resources and schemas; other changes refresh the members of the open sub-group or the page of
 * schemas. The reloads from `./refetch` are debounced, so several events in a row cause one
 * request per list and set of arguments.
 */
import { HomeActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { closeFrom, isShowing } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { closeWithDialog, type EventBody, eventFlow, isCurrentCourse, isMe, isSameId } from './events';
import {
  updateGroupResources,
  updateMembersInSubgroup,
  updateSubGroupList,
  updateSubGroupSchemaList,
  updateTaskNotices,
} from './refetch';

/**
 * Reads the store at each call, so a call after an `await` sees the sub-group that is open by
 * then.
 */
const openSubgroup = () => readState(({ home }) => home.currentSubGroup);
const isOpenSubgroup = ({ subgroup }: EventBody) => isSameId(subgroup?.id, openSubgroup().id);

/** The page of the schemas shows the number of members in each sub-group. */
function refreshSchema({ subgroup }: EventBody) {
  const { schemas_id, group_id } = subgroup ?? {};
  if (!schemas_id || !group_id || !isCurrentCourse(group_id) || !isShowing('courseGroup')) return;
  // Students see most schemas only after they were added to one of its sub-groups.
  if (readState(({ home }) => home.subgroupSchemaList).some(({ id }) => id === schemas_id))
    updateSubGroupList(group_id, schemas_id);
  else updateSubGroupSchemaList(group_id);
}
function refreshMembers({ subgroup }: EventBody) {
  if (subgroup?.id && subgroup.group_id) updateMembersInSubgroup(subgroup.group_id, subgroup.id);
}

/** Tasks, resources and visible schemas depend on the user's sub-group. */
function ownSubgroupChanged({ subgroup }: EventBody) {
  const { group_id } = subgroup ?? {};
  if (!group_id) return;
  // A user who is moved gets one event for leaving and one for joining. Both lead here with the
  // same `group_id`, so if they come close together, each list is reloaded once.
  updateGroupResources(group_id);
  updateTaskNotices(group_id);
  updateSubGroupSchemaList(group_id);
}

/** Closes all screens of the sub-group and their dialog, and tells the user why. */
function exitSubgroup(event: EventBody, text: string) {
  const { home } = readState((state) => state);
  // The open course comes first, then the loaded lists. If none matches, the toast still appears,
  // with an empty name between the brackets.
  const course = [home.course, ...readState(groupsSelector)].find(({ id }) => isSameId(id, event.subgroup?.group_id));
  closeWithDialog(() => closeFrom(({ name }) => name === 'courseGroupDetail'));
  toast_info(`${text} - 来自课程<${course?.name ?? ''}>`);
}

/** The event lacks the id of the deleted schema, so look whether the open sub-group's schema is still in the list. */
async function exitDeletedSchema(event: EventBody) {
  const { operator, group, content } = event;
  const answer = await HomeApi.querySubgroupSchema({ group_id: group?.id ?? '' });
  // Read only after the answer, since the user may have closed the sub-group or opened another one
  // during the request.
  const { id, group_id, subgroup_schemas_id } = openSubgroup();
  // Without a successful answer nothing proves that the schema is gone, so the screens stay open.
  if (!answer?.success || !id || answer.data.some((schema) => schema.id === subgroup_schemas_id)) return;
  const text = `分组方案${content?.schemas_name ?? ''}已被${operator?.nickname ?? ''}删除`;
  // `exitSubgroup` finds the course by `subgroup.group_id`, which is therefore filled in from the
  // open sub-group.
  exitSubgroup({ ...event, subgroup: { id, group_id } }, text);
}

/** Events of sub-groups and their schemas. */
export const subgroupEvents = () =>
  eventFlow({
    [EventCode.subgroupJoined]: (event) => {
      // Must come before the check of the operator: users who join by themselves are both, and
      // still need their new tasks and resources.
      if (isMe(event.content)) ownSubgroupChanged(event);
      if (isMe(event.operator)) return;
      if (isOpenSubgroup(event)) refreshMembers(event);
      else refreshSchema(event);
    },
    [EventCode.subgroupLeft]: (event) => {
      const { operator, subgroup, content } = event;
      if (isMe(content)) ownSubgroupChanged(event);
      // Users who leave by themselves stop here, so they aren't told that somebody removed them.
      if (isMe(operator)) return;
      if (!isOpenSubgroup(event)) return refreshSchema(event);
      // `syncOwnSubgroup` dispatches this event without an operator; the text then reads 你已被移出小组
      // and the name, which is still a full sentence.
      if (isMe(content)) exitSubgroup(event, `你已被${operator?.nickname ?? ''}移出小组${subgroup?.name ?? ''}`);
      else refreshMembers(event);
    },
    [EventCode.subgroupDeleted]: (event) => {
      const { operator, subgroup } = event;
      if (isOpenSubgroup(event)) exitSubgroup(event, `小组${subgroup?.name ?? ''}已被${operator?.nickname ?? ''}删除`);
      else refreshSchema(event);
    },
    [EventCode.schemaDeleted]: (event) => {
      const { group } = event;
      if (!group?.id || !isCurrentCourse(group.id)) return;
      updateSubGroupSchemaList(group.id);
      updateGroupResources(group.id);
      updateTaskNotices(group.id);
      // Not awaited: the reloads above don't depend on its request.
      if (openSubgroup().id) void exitDeletedSchema(event);
    },
    [EventCode.subgroupResourceAdded]: (event) => {
      // All three ids come from the store; the event only has to match the open sub-group.
      const { id, group_id, subgroup_schemas_id } = openSubgroup();
      if (isOpenSubgroup(event) && id && group_id && subgroup_schemas_id)
        dispatch(HomeActions.getResourceInSubgroup({ group_id, schema_id: subgroup_schemas_id, subgroup_id: id }));
    },
    [EventCode.subgroupTaskFinished]: (event) => {
      const { group_id } = event.subgroup ?? {};
      if (!isOpenSubgroup(event) || !group_id) return;
      updateGroupResources(group_id);
      updateTaskNotices(group_id);
    },
  });
