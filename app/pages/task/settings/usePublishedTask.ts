import { useEffect } from 'react';
import { HomeActions } from '#/actions';
import { useLatestCallback, useUnsaved } from '#/components';
import { isEmpty } from '#/domain/json';
import type { ResourceNode } from '#/domain/records';
import {
  changedSettings,
  droppedTargets,
  judgeQuesAssignOriginHasCancel,
  type QuesTaskSettings,
  type Section,
  sectionOf,
} from '#/domain/taskSettings';
import type { Policy } from '#/domain/taskSettingsRules';
import { type Opened, openPublished } from '#/domain/taskSettingsWire';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { toastIfNoResponse } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { type Published, queryPublished, tellRevoked } from './publishedTask';
import { confirmLoss } from './useTaskActions';
import { courseNow, useTaskForm } from './useTaskForm';

/** The form of a published task. It follows what colleagues change while it is open. */
export function usePublishedTask(task: Published, isMooc: boolean, policy: Policy) {
  const openedFrom = ({ item, details, paper }: Published): Opened => {
    const opened = openPublished(item, details, courseNow(), Date.now(), paper);
    return isMooc && paper ? { ...opened, saved: opened.settings } : opened;
  };
  const form = useTaskForm(() => openedFrom(task), policy);
  const changes = changedSettings(form.opened, form.settings);
  useUnsaved(!isEmpty(changes));
  const follow = useLatestCallback(() => form.follow(openedFrom(task)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the school has told anew
  useEffect(follow, [task]);

  /**
   * What to send, of the whole task or of one section, which the school takes only whole: what it has by now, with the
   * teacher's changes. Nothing where there is nothing to send yet: the teacher knows why. `given` are those whom they have
   * agreed to take the task from.
   */
  async function toSend(
    section?: Section,
    given?: string[],
  ): Promise<{ item: ResourceNode; settings: QuesTaskSettings } | undefined> {
    const screen = currentScreen();
    const answer = await toastIfNoResponse(queryPublished({ item: task.item, isMooc }));
    if (!answer?.success) return;
    if (!answer.data) {
      tellRevoked();
      dispatch(HomeActions.getGroupResources({ group_id: task.item.group_id }));
      return void screen.close();
    }
    const now = openedFrom(answer.data);
    form.follow(now);
    const settings = { ...form.opened, ...now.saved, ...(section ? sectionOf(section, changes) : changes) };
    if (!now.isOver && !justQuesPublishSetting(settings, section ?? 'all')) return;
    const saved = now.saved ?? {};
    const dropped = droppedTargets(saved, settings);
    const isAgreed = given && dropped.every((id) => given.includes(id));
    if (isAgreed || !judgeQuesAssignOriginHasCancel(saved, settings)) return { item: answer.data.item, settings };
    // Colleagues go on while the question stands.
    return (await confirmLoss()) ? toSend(section, dropped) : undefined;
  }
  return { ...form, toSend };
}
