import { accountFlows } from './auth/account';
import { signInFlows } from './auth/signIn';
import { channelFlows } from './channel';
import { clipboardFlows } from './clipboard';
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
import { leftTextFlows } from './leftTextFlows';
import { messageFlows } from './message/messages';
import { profileFlows } from './mine/profile';
import { readingPasswordFlows } from './mine/readingPassword';
import { systemFlows } from './mine/system';

/** The lists of courses: who opens the app at them sees them before anything else is made ready. */
export const firstFlows = courseListFlows;

/** Everything else that waits for actions, to the end of the app. What was said before these begin reaches them, too. */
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
  ...subgroupFlows(),
  ...resourceFlows(),
  ...subgroupResourceFlows(),
  ...clipboardFlows(),
  ...documentFlows(),
  ...leftTextFlows(),
  ...invitationFlows(),
  ...learningFlows(),
  ...systemFlows(),
  ...messageFlows(),
  ...channelFlows(),
];
