import { useEffect } from 'react';
import { HomeActions } from '#/actions';
import { useLatestCallback } from '#/components';
import type { ResourceNode } from '#/domain/records';
import {
  droppedTargets,
  isPast,
  judgeQuesAssignOriginHasCancel,
  lastPhase,
  marksTooEarly,
  type QuesTaskSettings,
  type Section,
  sectionOf,
} from '#/domain/taskSettings';
import type { Policy } from '#/domain/taskSettingsRules';
import { type OpenedSettings, openPublished } from '#/domain/taskSettingsWire';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { toast_info } from '#/feedback/toast';
import { schoolNow } from '#/platform/clock';
import { currentScreen } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { type Published, queryPublished, toastRevoked } from './publishedTask';
import { confirmUnassign } from './useTaskActions';
import { readCourse, useTaskForm } from './useTaskForm';

/** The form of a published task. It merges what other teachers change while it is open. */
export function usePublishedTask(task: Published, isMooc: boolean, policy: Policy) {
  const settingsFrom = ({ item, details, paper }: Published): OpenedSettings => {
    const opened = openPublished(item, details, readCourse(), schoolNow(), paper);
    return isMooc && paper ? { ...opened, saved: opened.settings } : opened;
  };
  const form = useTaskForm(() => settingsFrom(task), policy);
  const { changes } = form;
  const rebase = useLatestCallback(() => form.rebase(settingsFrom(task)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the task has been loaded again
  useEffect(rebase, [task]);

  /**
   * Loads the current settings and merges the teacher's changes, or those of one section, since the server only takes
   * whole sections. Returns undefined, after a toast, if nothing can be sent. `confirmedIds` are the assignees whom the
   * teacher has already agreed to remove.
   */
  async function prepareSave(
    section?: Section,
    confirmedIds?: string[],
  ): Promise<{ item: ResourceNode; settings: QuesTaskSettings } | undefined> {
    const screen = currentScreen();
    const answer = await queryPublished({ item: task.item, isMooc });
    if (!answer?.success) return;
    if (!answer.data) {
      toastRevoked();
      dispatch(HomeActions.getGroupResources({ group_id: task.item.group_id }));
      return void screen.close();
    }
    const current = settingsFrom(answer.data);
    form.rebase(current);
    const settings = { ...form.base, ...current.saved, ...(section ? sectionOf(section, changes) : changes) };
    // The new times fit, but only one of them would be sent.
    if (marksTooEarly(settings) && !marksTooEarly(form.settings))
      return void toast_info(`请先保存${section === 'mark' ? '答题' : lastPhase(settings.markMode)}截止时间的修改`);
    if ((section || !isPast(current.saved ?? {}, schoolNow())) && !justQuesPublishSetting(settings, section ?? 'all'))
      return;
    const saved = current.saved ?? {};
    const dropped = droppedTargets(saved, settings);
    const isAgreed = confirmedIds && dropped.every((id) => confirmedIds.includes(id));
    if (isAgreed || !judgeQuesAssignOriginHasCancel(saved, settings)) return { item: answer.data.item, settings };
    // Others may change the task while the confirmation is open, so it is loaded again.
    return (await confirmUnassign()) ? prepareSave(section, dropped) : undefined;
  }
  return { ...form, prepareSave };
}
