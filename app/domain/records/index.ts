/**
 * Readers for the server's records. Only the fields that the app uses are named; all others are kept, too. The first
 * group of fields is required. Booleans are often sent as 2 (yes) and 1 (no).
 */

export { ImSignature, NoticeAttachment, SystemNotice, VersionInfo } from './app';
export {
  CheckIn,
  CheckInSettings,
  CheckInStatus,
  type CheckInStudent,
  CheckInStudents,
  ClassActivity,
  ClassUser,
  Courseware,
  type GivenStars,
  LiveClass,
  LiveClassChange,
  type PickedPerson,
  RaisedHand,
  RaiseHandActivity,
  RaiseHandSetting,
  RaiseHandStatus,
  type Rush,
  RushAnswer,
  RushTaker,
  type RushTask,
  RushTaskActivity,
  RushTheme,
} from './classroom';
export {
  type AdvanceManager,
  AiMenu,
  Announcement,
  Course,
  CourseApplication,
  CourseConfig,
  CourseCounts,
  CourseNotice,
  CourseOutline,
  CourseSite,
  EndSetting,
  TeachingClass,
} from './courses';
export {
  CHECK_IN_EVENTS,
  CourseEvent,
  EventCode,
  EventContent,
  PEOPLE_EVENTS,
  SUBGROUP_EVENTS,
  TASK_EVENTS,
} from './events';
export { FileAddress, MediaType, VideoPlay, WatchRecord } from './media';
export { AnnouncementRecord, MessageRecord } from './messageRecords';
export type { MessageCounts, MessageItem, MessageStatus } from './messages';
export {
  Account,
  Application,
  AuthStore,
  FileCapacity,
  FoundAccount,
  type LoginResult,
  Member,
  memberFields,
  RememberedLogin,
  type Role,
  SchoolMembership,
  Space,
  User,
  userFields,
} from './people';
export {
  type Clipboard,
  CollectedDocument,
  DocumentNode,
  DocumentTag,
  Knowledge,
  type NewNode,
  RecommendedResource,
  ResourceAccess,
  ResourceNode,
  ResourceTree,
  resourceBaseFields,
  resourceFields,
  SharedDocument,
  ViewedResource,
} from './resources';
export { SharedResource, Subgroup, SubgroupMember, SubgroupSchema } from './subgroups';
export { MoocTaskDetails, Task, TaskDetails, TaskFinish, type UnDealTasks } from './tasks';
