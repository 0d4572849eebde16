import { accountFlows } from './auth/account';
import { signInFlows } from './auth/signIn';
import { applicationFlows } from './home/applications';
import { classFlows } from './home/classes';
import { classroomFlows } from './home/classroom';
import { clipboardFlows } from './home/clipboard';
import { courseListFlows } from './home/courseLists';
import { courseSettingFlows } from './home/courseSettings';
import { courseFlows } from './home/courses';
import { documentFlows } from './home/documents';
import { invitationFlows } from './home/invitations';
import { learningFlows } from './home/learning';
import { memberFlows } from './home/members';
import { resourceFlows } from './home/resources';
import { subgroupResourceFlows } from './home/subgroupResources';
import { subgroupFlows } from './home/subgroups';
import { taskFlows } from './home/tasks';
import { unreadFlows } from './message/unread';
import { profileFlows } from './mine/profile';
import { readingPasswordFlows } from './mine/readingPassword';
import { systemFlows } from './mine/system';

/** Everything that waits for actions, from the start of the app to its end. */
export const flows = () => [
  ...signInFlows(),
  ...accountFlows(),
  ...profileFlows(),
  ...readingPasswordFlows(),
  ...courseListFlows(),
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
  ...invitationFlows(),
  ...learningFlows(),
  ...systemFlows(),
  ...unreadFlows(),
];
