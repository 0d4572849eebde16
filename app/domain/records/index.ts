/**
 * What the server sends, one reader a record. Only the fields that the app reads are named; all others travel along.
 * The first group of fields is needed: without them it is no such record. Yes and no are often 2 and 1.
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
  type Evaluation,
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
export { FileAddress, VideoPlay, WatchRecord } from './media';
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
  ofMember,
  ofUser,
  RememberedLogin,
  type Role,
  SchoolMembership,
  Space,
  User,
} from './people';
export {
  aResource,
  type Clipboard,
  CollectedDocument,
  DocumentNode,
  DocumentTag,
  Knowledge,
  type NewNode,
  ofResource,
  RecommendedResource,
  ResourceAccess,
  ResourceNode,
  SharedDocument,
  ViewedResource,
} from './resources';
export { SharedResource, Subgroup, SubgroupMember, SubgroupSchema } from './subgroups';
export { MoocTaskDetails, Task, TaskDetails, TaskFinish, type UnDealTasks } from './tasks';
