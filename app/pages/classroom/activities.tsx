import { useIsFocused } from '@react-navigation/native';
import type { ComponentType } from 'react';
import { useSelector } from 'react-redux';
import { useQuery } from '#/components';
import { isEmpty } from '#/domain/json';
import { syncRush } from '#/flows/channel/missedRush';
import type { RootState } from '#/state';
import type { ImState } from '#/state/im';
import { StudentCalledUp, StudentPicked } from './StudentPicked';
import { StudentRushAnswer } from './StudentRushAnswer';
import { StudentRushTask } from './StudentRushTask';

type Activity = {
  /** Identifies one activity, so that the next of its kind mounts anew; undefined while none is running. */
  idOf: (im: ImState) => string | undefined;
  Panel: ComponentType;
  /** waits while another screen covers the class */
  waitsForFocus?: boolean;
};

/** The activities that students take part in or watch, by their key in the store. */
const activities: Partial<Record<keyof ImState, Activity>> = {
  rushContent: { idOf: ({ rushContent }) => rushContent.rush_id, Panel: StudentRushAnswer },
  rushTaskContent: { idOf: ({ rushTaskContent }) => rushTaskContent.rush_activity_id, Panel: StudentRushTask },
  pickPerson: { idOf: ({ pickPerson }) => pickPerson.id, Panel: StudentPicked, waitsForFocus: true },
  randomNumScoreContent: {
    idOf: ({ randomNumScoreContent }) => (isEmpty(randomNumScoreContent) ? undefined : 'called up'),
    Panel: StudentCalledUp,
    waitsForFocus: true,
  },
};

export const hasRunningActivity = (im: ImState) => Object.values(activities).some(({ idOf }) => idOf(im));

/** Shows students the running activities of their class. */
export function RunningActivities() {
  const im = useSelector((state: RootState) => state.im);
  const { id: course_id, group_id } = useSelector(({ home }: RootState) => home.liveClass);
  useQuery(syncRush, course_id && group_id ? { group_id, course_id } : undefined);
  const isShowing = useIsFocused();
  // Nothing shows behind the message that the class is over.
  if (!course_id) return null;
  return Object.entries(activities).map(([storeKey, { idOf, Panel, waitsForFocus }]) => {
    const id = (isShowing || !waitsForFocus) && idOf(im);
    return id && <Panel key={`${storeKey} ${id}`} />;
  });
}
