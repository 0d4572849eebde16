import { classroomEvents } from './classroom';
import { connectionFlows } from './connection';
import { screenEvents } from './listeners';
import { memberEvents } from './members';
import { messageEvents, settingEvents } from './messages';
import { subgroupEvents } from './subgroups';
import { taskEvents } from './tasks';

/**
 * Receives events from the server as instant messages, and handles them. Events of discussions need no handling here.
 */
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
