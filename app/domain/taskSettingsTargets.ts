import type { Member, Subgroup, SubgroupSchema, TaskDetails } from './records';
import { STUDENT } from './roles';
import { isOfClasses } from './subgroups';
import { Distribution, Finish, type QuesTaskSettings } from './taskSettings';

/** How the open course is divided, as far as it has been loaded: a scheme may still lack its groups. */
export type Grouping = { schemas: SubgroupSchema[]; groups: { id: string; data: Subgroup[] }[] };

const groupsIn = ({ groups }: Grouping, schema: SubgroupSchema) => groups.find(({ id }) => id === schema.id)?.data;

/** The newest scheme, whatever it divides. */
export function getDefaultSubgroupSchemasId(grouping: Grouping) {
  const [newest] = grouping.schemas;
  return newest && groupsIn(grouping, newest) ? newest.id : '';
}

/** The schemes to choose from, and the groups of the chosen one. */
export function getTargetSubGroupList(grouping: Grouping, chosen: string) {
  const schemas = grouping.schemas.filter(({ schema_type }) => schema_type === 1);
  const schema = schemas.find(({ id }) => id === chosen);
  return {
    groupConfig: schemas.map(({ id, title = '' }) => ({ label: title, value: id })),
    groupList: (schema && groupsIn(grouping, schema)) ?? [],
  };
}

export const getTargetClassList = (grouping: Grouping) =>
  grouping.schemas.filter(isOfClasses).flatMap((schema) => groupsIn(grouping, schema) ?? []);

/** What a new task begins with when it is published from a live class: its classes have it. */
export function forClasses(grouping: Grouping, class_ids: string[] = []) {
  const schema = grouping.schemas.find(isOfClasses);
  const classes = schema && groupsIn(grouping, schema);
  return {
    taskDistributeType: Distribution.classes,
    finishType: Finish.alone,
    // What has yet to load may find out that some are no more: see `withScheme`.
    subgroupSchemasId: classes ? schema.id : '',
    selectGroups: classes ? classes.map(({ id }) => id).filter((id) => class_ids.includes(id)) : class_ids,
  };
}

/** Groups that are no more lose the task with the next change; one that is over stays with those who had it. */
type Kept = { isOver: boolean };

/**
 * The server tells only which groups have a task. Their scheme, and whether they are classes, show once the course's
 * groups have been loaded; until then no group is taken for one that is no more.
 */
export function withScheme<Settings extends Partial<QuesTaskSettings>>(
  settings: Settings,
  grouping: Grouping,
  { isOver }: Kept,
): Settings {
  const { subgroupSchemasId, selectGroups = [] } = settings;
  if (subgroupSchemasId || !selectGroups.length) return settings;
  const wanted = new Set(selectGroups);
  const found = grouping.schemas.flatMap((schema) =>
    (groupsIn(grouping, schema) ?? []).filter(({ id }) => wanted.has(id)).map(({ id }) => ({ id, schema })),
  );
  const known = found.map(({ id }) => id);
  const isLoaded = grouping.schemas.length > 0 && grouping.schemas.every((schema) => groupsIn(grouping, schema));
  const others = isLoaded && !isOver ? [] : selectGroups.filter((id) => !known.includes(id));
  const last = found.at(-1);
  return {
    ...settings,
    ...(last && isOfClasses(last.schema) && { taskDistributeType: Distribution.classes }),
    subgroupSchemasId: found[0]?.schema.id ?? '',
    selectGroups: [...known, ...others],
  };
}

/** Who has a published task. */
export function rebuildDistribution(
  { assign_to_type = Distribution.everybody, is_class_task, detail_tasks }: TaskDetails,
  { members, ...grouping }: Grouping & { members: Member[] },
  kept: Kept,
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
  return withScheme({ ...nobody, taskDistributeType, selectGroups: ids }, grouping, kept);
}
