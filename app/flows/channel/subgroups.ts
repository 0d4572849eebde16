import { HomeActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { closeFrom, isShowing } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { type EventBody, eventFlow, isMe, isOpen, isSameId, takeAway } from './events';
import {
  updateGroupResources,
  updateMembersInSubgroup,
  updateSubGroupList,
  updateSubGroupSchemaList,
  updateTaskNotices,
} from './refetch';

const openSubgroup = () => readState(({ home }) => home.currentSubGroup);
const isOpenSubgroup = ({ subgroup }: EventBody) => isSameId(subgroup?.id, openSubgroup().id);

/** The page of the schemes shows how many are in each sub-group. */
function refreshScheme({ subgroup }: EventBody) {
  const { schemas_id, group_id } = subgroup ?? {};
  if (!schemas_id || !group_id || !isOpen(group_id) || !isShowing('courseGroup')) return;
  // Students see most schemes only once they are in one of their sub-groups.
  if (readState(({ home }) => home.subgroupSchemaList).some(({ id }) => id === schemas_id))
    updateSubGroupList(group_id, schemas_id);
  else updateSubGroupSchemaList(group_id);
}
function refreshMembers({ subgroup }: EventBody) {
  if (subgroup?.id && subgroup.group_id) updateMembersInSubgroup(subgroup.group_id, subgroup.id);
}

/** The user has other tasks in another sub-group, and sees other schemes. */
function placeChanged({ subgroup }: EventBody) {
  const { group_id } = subgroup ?? {};
  if (!group_id) return;
  updateGroupResources(group_id);
  updateTaskNotices(group_id);
  updateSubGroupSchemaList(group_id);
}

/** Takes the user out of the sub-group, whatever was opened from it or asked there. */
function leave(event: EventBody, text: string) {
  const { home } = readState((state) => state);
  const course = [home.course, ...readState(groupsSelector)].find(({ id }) => isSameId(id, event.subgroup?.group_id));
  takeAway(() => closeFrom(({ name }) => name === 'courseGroupDetail'));
  toast_info(`${text} - 来自课程<${course?.name ?? ''}>`);
}

/** The event doesn't tell which scheme it was: the course's list does. */
async function leaveDeletedSchema(event: EventBody) {
  const { operator, group, content } = event;
  const answer = await HomeApi.querySubgroupSchema({ group_id: group?.id ?? '' });
  const { id, group_id, subgroup_schemas_id } = openSubgroup();
  if (!answer?.success || !id || answer.data.some((schema) => schema.id === subgroup_schemas_id)) return;
  const text = `分组方案${content?.schemas_name ?? ''}已被${operator?.nickname ?? ''}删除`;
  leave({ ...event, subgroup: { id, group_id } }, text);
}

/** Sub-groups of a course. Leaving one and posts in its discussions change nothing that shows. */
export const subgroupEvents = () =>
  eventFlow({
    [EventCode.subgroupJoined]: (event) => {
      if (isMe(event.content)) placeChanged(event);
      if (isMe(event.operator)) return;
      if (isOpenSubgroup(event)) refreshMembers(event);
      else refreshScheme(event);
    },
    [EventCode.subgroupLeft]: (event) => {
      const { operator, subgroup, content } = event;
      if (isMe(content)) placeChanged(event);
      if (isMe(operator)) return;
      if (!isOpenSubgroup(event)) return refreshScheme(event);
      if (isMe(content)) leave(event, `你已被${operator?.nickname ?? ''}移出小组${subgroup?.name ?? ''}`);
      else refreshMembers(event);
    },
    [EventCode.subgroupDeleted]: (event) => {
      const { operator, subgroup } = event;
      if (isOpenSubgroup(event)) leave(event, `小组${subgroup?.name ?? ''}已被${operator?.nickname ?? ''}删除`);
      else refreshScheme(event);
    },
    [EventCode.schemaDeleted]: (event) => {
      const { group } = event;
      if (!group?.id || !isOpen(group.id)) return;
      updateSubGroupSchemaList(group.id);
      updateGroupResources(group.id);
      updateTaskNotices(group.id);
      if (openSubgroup().id) void leaveDeletedSchema(event);
    },
    [EventCode.subgroupResourceAdded]: (event) => {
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
