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
  /** Tells one from the next of its kind, each of which starts anew; nothing while none is running. */
  idOf: (im: ImState) => string | undefined;
  Panel: ComponentType;
  /** may begin while something else covers the class, and shows once that has closed */
  waits?: boolean;
};

/** What the students of a class take part in or look at together, by the record of the store that tells of it. */
const activities: Partial<Record<keyof ImState, Activity>> = {
  rushContent: { idOf: ({ rushContent }) => rushContent.rush_id, Panel: StudentRushAnswer },
  rushTaskContent: { idOf: ({ rushTaskContent }) => rushTaskContent.rush_activity_id, Panel: StudentRushTask },
  pickPerson: { idOf: ({ pickPerson }) => pickPerson.id, Panel: StudentPicked, waits: true },
  randomNumScoreContent: {
    idOf: ({ randomNumScoreContent }) => (isEmpty(randomNumScoreContent) ? undefined : 'called up'),
    Panel: StudentCalledUp,
    waits: true,
  },
};

/** Shows students what is running in their class. */
export function RunningActivities() {
  const im = useSelector((state: RootState) => state.im);
  const { id: course_id, group_id } = useSelector(({ home }: RootState) => home.liveClass);
  useQuery(syncRush, course_id && group_id ? { group_id, course_id } : undefined);
  const isShowing = useIsFocused();
  // Behind the message that the class is over, nothing goes on.
  if (!course_id) return null;
  return Object.entries(activities).map(([record, { idOf, Panel, waits }]) => {
    const id = (isShowing || !waits) && idOf(im);
    return id && <Panel key={`${record} ${id}`} />;
  });
}
