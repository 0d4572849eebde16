import type { Member, Subgroup, SubgroupSchema, TaskDetails } from './records';
import { STUDENT } from './roles';
import { isClassSchema, isOwnSchema } from './subgroups';
import type { QuesTaskSettings } from './taskSettings';
import { Distribution, Finish } from './tasks';

/** The schemas and groups of the current course. A schema may still lack its groups while they are loading. */
export type Grouping = { schemas: SubgroupSchema[]; groups: { id: string; data: Subgroup[] }[] };

const groupsIn = ({ groups }: Grouping, schema: SubgroupSchema) => groups.find(({ id }) => id === schema.id)?.data;

/** The newest schema, of any type; empty while its groups are loading. */
export function getDefaultSubgroupSchemasId(grouping: Grouping) {
  const [newest] = grouping.schemas;
  return newest && groupsIn(grouping, newest) ? newest.id : '';
}

/** The schemas to choose from, and the groups of the chosen one. */
export function getTargetSubGroupList(grouping: Grouping, chosen: string) {
  const schemas = grouping.schemas.filter(isOwnSchema);
  const schema = schemas.find(({ id }) => id === chosen);
  return {
    groupConfig: schemas.map(({ id, title = '' }) => ({ label: title, value: id })),
    groupList: (schema && groupsIn(grouping, schema)) ?? [],
  };
}

export const getTargetClassList = (grouping: Grouping) =>
  grouping.schemas.filter(isClassSchema).flatMap((schema) => groupsIn(grouping, schema) ?? []);

/** Recipients of a new task that is published from a live class: its teaching classes. */
export function classTargets(grouping: Grouping, class_ids: string[] = []) {
  const schema = grouping.schemas.find(isClassSchema);
  const classes = schema && groupsIn(grouping, schema);
  return {
    taskDistributeType: Distribution.classes,
    finishType: Finish.alone,
    // While the classes are loading, all ids are kept; `resolveSchema` drops deleted ones later.
    subgroupSchemasId: classes ? schema.id : '',
    selectGroups: classes ? classes.map(({ id }) => id).filter((id) => class_ids.includes(id)) : class_ids,
  };
}

/** Deleted groups are removed from a running task with its next change. A task that is over keeps them. */
type TaskPhase = { isOver: boolean };

/**
 * Finds the schema of the groups that have a task, and whether they are teaching classes: the server sends only their
 * ids. Until all groups have loaded, none counts as deleted.
 */
export function resolveSchema<Settings extends Partial<QuesTaskSettings>>(
  settings: Settings,
  grouping: Grouping,
  { isOver }: TaskPhase,
): Settings {
  const { subgroupSchemasId, selectGroups = [] } = settings;
  if (subgroupSchemasId || !selectGroups.length) return settings;
  const wantedIds = new Set(selectGroups);
  const found = grouping.schemas.flatMap((schema) =>
    (groupsIn(grouping, schema) ?? []).filter(({ id }) => wantedIds.has(id)).map(({ id }) => ({ id, schema })),
  );
  const known = found.map(({ id }) => id);
  const isLoaded = grouping.schemas.length > 0 && grouping.schemas.every((schema) => groupsIn(grouping, schema));
  const others = isLoaded && !isOver ? [] : selectGroups.filter((id) => !known.includes(id));
  const last = found.at(-1);
  return {
    ...settings,
    ...(last && isClassSchema(last.schema) && { taskDistributeType: Distribution.classes }),
    subgroupSchemasId: found[0]?.schema.id ?? '',
    selectGroups: [...known, ...others],
  };
}

/** The recipients of a published task. */
export function rebuildDistribution(
  { assign_to_type = Distribution.everybody, is_class_task, detail_tasks }: TaskDetails,
  { members, ...grouping }: Grouping & { members: Member[] },
  kept: TaskPhase,
) {
  const ids = detail_tasks.map(({ assign_to_id }) => assign_to_id);
  const nobody = { subgroupSchemasId: '', selectMembers: [] as string[], selectGroups: [] as string[] };
  if (assign_to_type === Distribution.persons) {
    const students = new Set(members.filter(({ role }) => role === STUDENT).map(({ user_id }) => user_id));
    const selectMembers = members.length && !kept.isOver ? ids.filter((id) => students.has(id)) : ids;
    return { ...nobody, taskDistributeType: assign_to_type, selectMembers };
  }
  if (assign_to_type !== Distribution.groups) return { ...nobody, taskDistributeType: assign_to_type };
  const taskDistributeType: number = is_class_task ? Distribution.classes : Distribution.groups;
  return resolveSchema({ ...nobody, taskDistributeType, selectGroups: ids }, grouping, kept);
}
