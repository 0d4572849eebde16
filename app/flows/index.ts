import { accountFlows } from './auth/account';
import { signInFlows } from './auth/signIn';
import { channelFlows } from './channel';
import { clipboardFlows } from './clipboard';
import { activityFlows } from './course/activities';
import { applicationFlows } from './course/applications';
import { classFlows } from './course/classes';
import { classroomFlows } from './course/classroom';
import { courseListFlows } from './course/courseLists';
import { courseSettingFlows } from './course/courseSettings';
import { courseFlows } from './course/courses';
import { invitationFlows } from './course/invitations';
import { learningFlows } from './course/learning';
import { memberFlows } from './course/members';
import { resourceFlows } from './course/resources';
import { subgroupResourceFlows } from './course/subgroupResources';
import { subgroupFlows } from './course/subgroups';
import { taskFlows } from './course/tasks';
import { documentFlows } from './documents';
import { messageFlows } from './message/messages';
import { profileFlows } from './mine/profile';
import { readingPasswordFlows } from './mine/readingPassword';
import { systemFlows } from './mine/system';
import { draftFlows } from './texts/draftFlows';

/** The course lists are the first screen, so their flows start before all others. */
export const firstFlows = courseListFlows;

/** All other flows. Actions that were dispatched before they start are replayed to them. */
export const laterFlows = () => [
  ...signInFlows(),
  ...accountFlows(),
  ...profileFlows(),
  ...readingPasswordFlows(),
  ...courseFlows(),
  ...courseSettingFlows(),
  ...memberFlows(),
  ...applicationFlows(),
  ...classFlows(),
  ...taskFlows(),
  ...classroomFlows(),
  ...activityFlows(),
  ...subgroupFlows(),
  ...resourceFlows(),
  ...subgroupResourceFlows(),
  ...clipboardFlows(),
  ...documentFlows(),
  ...draftFlows(),
  ...invitationFlows(),
  ...learningFlows(),
  ...systemFlows(),
  ...messageFlows(),
  ...channelFlows(),
];
