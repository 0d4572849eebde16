/*
 * Builds the requests that publish, end or revoke a whole task, and the question asked before
 * assignees lose a published one. The requests all go through the one `submit` of the hook and so
 * share its `busy`. Both ways to revoke send the same cancel request and differ only in the dialog
 * before it.
 */
import { HomeActions } from '#/actions';
import { useSubmit } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { askChoice, cancelButton, confirm, confirmButton, showAlertDialog } from '#/feedback/dialog';
import type { ApiResponse } from '#/net/response';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';

const answersWarning = (action: string) =>
  `${action}将视为放弃这一次的发布，此操作将影响正在答题的用户。如果在取消发布后再次发布，已经提交的答题记录会全部清除，建议您谨慎操作`;
const recordsWarning = '取消发布将清除已完成任务学生的学习记录，建议您谨慎操作';

/** The actions on a whole task, one at a time. The page closes after a success. */
export function useTaskActions({ id, group_id = '', task_id = '', task_type = 0 }: ResourceNode, isMooc = false) {
  const { busy, submit } = useSubmit();
  const revoke = () => submit(() => dispatchAsync(HomeActions.cancelTasks({ group_id, activity_node_ids: id })));
  return {
    busy,
    publish: (send: () => Promise<ApiResponse<unknown>>) =>
      submit(async () => {
        // Read before the request, so that `close` acts on the screen that sent the task, even if
        // another one is on top by the time the answer arrives.
        const screen = currentScreen();
        // A failed or absent answer leaves the page open, with its form intact.
        if ((await send())?.success) screen.close();
      }),
    /** `is_changed` also publishes the results. */
    end: (is_changed?: boolean) =>
      submit(() => dispatchAsync(HomeActions.fastEndTask({ group_id, node_id: id, task_id, task_type, is_changed }))),
    revoke: () =>
      showAlertDialog('提示', isMooc ? answersWarning('取消发布') : recordsWarning, [
        cancelButton(undefined, '否'),
        confirmButton('是', revoke),
      ]),
    revokeQuestions: () => confirm('提示', answersWarning('撤回任务'), revoke),
  };
}

/** Asks before a published task is taken away from somebody. */
export const confirmUnassign = async () =>
  (await askChoice('提示：', '部分已经发布过任务的对象被取消，将在确认修改后撤销对其发布的本任务。', [
    [confirmButton('确认'), true],
    [cancelButton(), false],
  ])) === true;
