import { classroomEvents } from './classroom';
import { connectionFlows } from './connection';
import { screenEvents } from './listeners';
import { memberEvents } from './members';
import { messageEvents, settingEvents } from './messages';
import { subgroupEvents } from './subgroups';
import { taskEvents } from './tasks';

/** What the school tells by instant message, and what follows from it. Events of discussions change nothing here. */
export const channelFlows = () => [
  ...connectionFlows(),
  classroomEvents(),
  memberEvents(),
  taskEvents(),
  settingEvents(),
  subgroupEvents(),
  messageEvents(),
  screenEvents(),
];
