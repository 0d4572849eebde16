import { useEffect } from 'react';
import { HomeActions } from '#/actions';
import { useNewest, useUnsaved } from '#/components';
import { isSame } from '#/domain/json';
import type { ResourceNode } from '#/domain/records';
import {
  droppedTargets,
  instant,
  judgeQuesAssignOriginHasCancel,
  type QuesTaskSettings,
  type SavedSettings,
  type Section,
  sectionOf,
} from '#/domain/taskSettings';
import type { Policy } from '#/domain/taskSettingsRules';
import { clash, joinSettings } from '#/domain/taskSettingsVersions';
import { type Opened, openPublished } from '#/domain/taskSettingsWire';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { toast_info } from '#/feedback/toast';
import { withOthers } from '#/flows/withOthers';
import { withData } from '#/net/answer';
import { currentScreen } from '#/session/navigation';
import { put } from '#/session/session';
import { aboutSetting } from './aboutSetting';
import { type Published, queryPublished, tellRevoked } from './publishedTask';
import { confirmLoss } from './useTaskActions';
import { courseNow, useTaskForm } from './useTaskForm';

type Found = {
  item: ResourceNode;
  settings: QuesTaskSettings;
  /** The school has all of it already. */
  isThere: boolean;
  /** Tells the form that the school has this now. */
  keep: (update: SavedSettings) => void;
};

/**
 * The form of a published task, which colleagues may change at the same time. It follows them while it is open, and looks
 * once more before it saves.
 */
export function usePublishedTask(task: Published, isMooc: boolean, policy: Policy) {
  const openedFrom = ({ item, details, paper }: Published): Opened => {
    const opened = openPublished(item, details, courseNow(), Date.now(), paper);
    return isMooc && paper ? { ...opened, saved: opened.settings } : opened;
  };
  const form = useTaskForm(() => openedFrom(task), policy);
  const fields = Object.keys(form.opened) as (keyof QuesTaskSettings)[];
  useUnsaved(fields.some((field) => !isSame(form.opened[field], form.settings[field])));
  const follow = useNewest(() => form.follow(openedFrom(task)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the school has told anew
  useEffect(follow, [task]);

  /**
   * What to send, of the whole task or of one section. Nothing where there is nothing to send yet: the teacher knows why.
   */
  async function toSend(section?: Section): Promise<Found | undefined> {
    const screen = currentScreen();
    const { opened, settings } = form;
    const mine = section ? { ...opened, ...sectionOf(section, settings) } : settings;
    let [item, now] = [task.item, openedFrom(task)];
    /** whom the teacher has agreed to take the task from */
    let given: string[] | undefined;
    const joined = await withOthers({
      opened,
      mine,
      tried: form.tried[section ?? 'all'],
      join: joinSettings,
      about: aboutSetting(courseNow()),
      look: () =>
        withData(queryPublished({ item, isMooc }), (found) => {
          if (!found) return;
          item = found.item;
          now = openedFrom(found);
          form.follow(now);
          return { ...opened, ...now.saved };
        }),
      gone() {
        tellRevoked();
        put(HomeActions.getGroupResources({ group_id: item.group_id }));
        screen.close();
      },
      allows(joint) {
        if (!now.isOver && !justQuesPublishSetting(joint, section ?? 'all')) return false;
        const problem = clash(joint, mine, now.settings);
        if (problem) toast_info(problem);
        if (problem) return false;
        if (section && section !== 'assign') return true;
        const saved = now.saved ?? {};
        const dropped = droppedTargets(saved, joint);
        const isAgreed = given && dropped.every((id) => given?.includes(id));
        if (isAgreed || !judgeQuesAssignOriginHasCancel(saved, joint)) return true;
        given = dropped;
        return confirmLoss();
      },
    });
    if (!joined) return;
    const { form: joint, isThere } = joined;
    const keep = (update: SavedSettings) => {
      const { endDate = now.settings.endDate } = update;
      const held = { ...now, saved: { ...now.saved, ...update }, isOver: endDate < instant(Date.now()) };
      form.tried[section ?? 'all'] = [];
      form.follow(held, section ? sectionOf(section, mine) : mine);
    };
    return { item, settings: joint, isThere, keep };
  }
  return { ...form, toSend };
}
