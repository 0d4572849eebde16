import { HomeActions } from '#/actions';
import { FailedLine, useQuery } from '#/components';
import type { ApiResponse } from '#/net/response';
import { dispatchAsync, readState } from '#/session/session';
import { loadSchemas } from '../subgroup/loadSchemas';

/** Loads the members, classes and groups that the current course's home could not load. */
export async function loadMissingPeople({ group_id }: { group_id: string }): Promise<ApiResponse<undefined>> {
  const { courseMembers, courseClassList, subgroupSchemaList, subgroupList } = readState(({ home }) => home);
  const schemasWithGroups = new Set(subgroupList.map(({ id }) => id));
  const hasGroups = subgroupSchemaList.length > 0 && subgroupSchemaList.every(({ id }) => schemasWithGroups.has(id));
  const answers = await Promise.all([
    ...(courseMembers.length ? [] : [dispatchAsync(HomeActions.getGroupMembers({ group_id }))]),
    ...(courseClassList.length ? [] : [dispatchAsync(HomeActions.getClassList({ group_id }))]),
    ...(hasGroups ? [] : [loadSchemas({ group_id })]),
  ]);
  return answers.every((answer) => answer?.success) ? { success: true, data: undefined } : undefined;
}

/**
 * An error row for screens that select people, classes or groups: else a failed request would look like an empty
 * course.
 */
export function MissingPeople({ group_id }: { group_id: string }) {
  const { failed, retry } = useQuery(loadMissingPeople, { group_id });
  return failed && <FailedLine text="课程成员加载失败" onRetry={retry} />;
}
