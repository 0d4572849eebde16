import type { Role, Task } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { push } from '#/session/navigation';
import { openNode } from '../resource/openNode';

type Opening = Omit<Parameters<typeof openNode>[1], 'isSub'>;

/** Opens the resource of a task. Tasks for sub-groups use resources of the course, too. */
export function openTask(task: Task & { subgroup_id?: string }, opening: Opening) {
  const { id: task_id, node_id = '' } = task;
  return openNode({ ...task, id: node_id, task_id, published: 1 }, opening);
}

type Place = { subgroup_id?: string; isMooc?: boolean };

/** Opens the progress of all students, which students themselves don't see. */
export function showTaskArchive(task: Task, role: Role, { subgroup_id, isMooc = false }: Place = {}) {
  if (role === STUDENT) return;
  const { id: task_id, name, group_id } = task;
  const item = { name, group_id, task_id };
  const title = `${name}-任务完成详情`;
  if (isMooc) push('courseMoocTaskArchive', { item, title });
  else push('courseTaskArchive', { item, subgroup_id, title });
}
