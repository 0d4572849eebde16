import { HomeActions } from '#/actions';
import { FailedLine, useAnswer } from '#/components';
import type { Answer } from '#/net/answer';
import { ask, select } from '#/session/session';

/** Asks for whatever the home of the open course could not load of its people. */
export async function loadPeople({ group_id }: { group_id: string }): Promise<Answer<undefined>> {
  const { courseMembers, courseClassList, subgroupSchemaList } = select(({ home }) => home);
  const missing = [
    courseMembers.length === 0 && HomeActions.getGroupMembers({ group_id }),
    courseClassList.length === 0 && HomeActions.getClassList({ group_id }),
    subgroupSchemaList.length === 0 && HomeActions.querySubGroupSchemaList({ group_id }),
  ].filter((action) => action !== false);
  const answers = await Promise.all(missing.map((action) => ask(action)));
  return answers.every((answer) => answer?.success) ? { success: true, data: undefined } : undefined;
}

/** Stands where people, classes or groups are chosen: says so when they could not be had, or nobody would seem to be there. */
export function MissingPeople({ group_id }: { group_id: string }) {
  const { failed, retry } = useAnswer(loadPeople, { group_id });
  return failed && <FailedLine text="课程成员加载失败" onRetry={retry} />;
}
