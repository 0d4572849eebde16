import type { MessageKind } from '#/actions/message';
import type { BatchCourse } from '#/domain/assessment';
import type { DiscoverCourse } from '#/domain/discover';
import type { AnyDocument, MoveType } from '#/domain/documents';
import type { Evaluation, EvaluationTarget } from '#/domain/evaluation';
import type { SharedAnswers } from '#/domain/questions';
import type {
  Announcement,
  CheckIn,
  Course,
  CourseOutline,
  DocumentTag,
  LiveClass,
  LoginResult,
  Member,
  MessageItem,
  ResourceNode,
  Role,
  SharedDocument,
  Subgroup,
  SubgroupSchema,
  TeachingClass,
} from '#/domain/records';
import type { SchoolPlace } from '#/domain/school';
import type { SupervisedCourse, SupervisorResult } from '#/domain/supervision';
import type { ArchiveRow } from '#/domain/taskArchive';
import type { QuesTaskSettings } from '#/domain/taskSettings';
import type { TrackingPoint } from '#/domain/trackingPoints';

/** `title` is the screen's heading and its name in the analytics; `point` names there how it was opened. */
type Params = { title?: string; point?: TrackingPoint };

/** `notice` says why the user has to sign in again. */
type SignInForm = Params & { notice?: string };

/** A node of a course or sub-group, or a task on one. */
export type Resource = Pick<ResourceNode, 'id' | 'name' | 'type' | 'group_id'> &
  Partial<
    Pick<
      ResourceNode,
      | 'quote_id'
      | 'paper_id'
      | 'mimetype'
      | 'download'
      | 'published'
      | 'task_id'
      | 'task_type'
      | 'subgroup_id'
      | 'from_share'
    >
  >;
/** Parameters of every screen that shows a resource; a link also passes its `course`, which may not be the current one. */
export type OpenedResource = Params & { item: Resource; isCourse: true; isSub: boolean; course?: Course };
/** One of the user's documents, or one shared by others: `root_node_id` is then the document that was shared. */
export type OpenableDocument = AnyDocument & { from_shared?: boolean; root_node_id?: string };
type OpenedDocument = Params & { item: OpenableDocument; isDocument: true };
/** The user's role in the course, and whether a student had a task on the resource when it was opened. */
type Study = { loginRole: Role; showFinish: boolean };
/** A file that a web page has opened; `download` 2 lets the user save it. */
type FileOfPage = Params & {
  item: { name?: string; quote_id?: string; video_id?: string; url?: string; download: 2 };
  fromBridge: true;
};

type OfCourse = Params & { item: Course };
type OfNode = Params & { item: ResourceNode };
/** `subgroup_id` limits the progress of a task to one group. */
type OfArchive = Params & { item: Pick<ResourceNode, 'group_id' | 'task_id'>; subgroup_id?: string };
type OfSubgroupNode = OfNode & { subgroupInfo: Subgroup };
/** Whether a text is editable. */
type TextMode = 'edit' | 'preview';
/** Opened from the message centre, without a current course. */
type FromMessage = { fromMessage?: boolean };

/** The same for all these cases, as the screens read it: resources, documents and files. */
export type Opened = Params & {
  /** Documents and files have only some of a resource's fields, and a few of their own. */
  item: Partial<ResourceNode> & { url?: string; video_id?: string; is_copyable?: boolean; from_shared?: boolean };
  /** it belongs to a course or one of its sub-groups */
  isCourse?: boolean;
  /** that course, where it may be another than the current one */
  course?: Partial<Course>;
  isSub?: boolean;
  isDocument?: boolean;
  /** opened by a web page */
  fromBridge?: boolean;
  loginRole?: Role;
  /** whether a student had a task on it when it was opened; videos use the second one */
  showFinish?: boolean;
  needFinish?: boolean;
};

/** In a live class, a task is for the classes that take part. */
type OfTask = OfNode & { inClass?: boolean; class_ids?: string[] };
/** What the user has set on the other page for the same task, and the settings they began with. */
type FromOtherPage = { state?: QuesTaskSettings; base?: QuesTaskSettings };
/** An activity of a live class, with the teaching classes that take part. */
type OfClass = Params & { item: LiveClass; class_ids: string[] };
/** A check-in of a live class. */
type OfCheckIn = Params & { item: CheckIn & { group_id: string; course_id: string } };

/** Every route and its parameters. */
export type Routes = {
  // Start and tabs
  init: { opened?: string } | undefined;
  root: { covered?: boolean } | undefined;
  /** every control of the kit; in development builds only */
  kit: undefined;

  // Sign-in and account
  signIn: SignInForm | undefined;
  signIdCard: SignInForm | undefined;
  signIdAuth: SignInForm | undefined;
  signUp: undefined;
  SetPassword: Params | undefined;
  ModifyPass: Params & { userInfo: Omit<LoginResult, 'access_token' | 'refresh_token'>; checked: boolean };
  identitySelect: (Params & { isLogin?: boolean }) | undefined;
  /** `next` opens above the sign-in screen once a school is chosen. */
  schoolSelect: (Params & { next?: 'signUp' }) | undefined;
  guide: (Params & { fromMine?: boolean }) | undefined;

  // Home, spaces and course list
  course: Params | undefined;
  courseDiscover: Params | undefined;
  courseSearch: Params | undefined;
  courseJoin: Params | undefined;
  courseCreate: (Params & { time_flag?: number }) | undefined;

  // Course home, resources and notices
  courseDetail: Params & { item: Course };
  courseFolder: OfNode;
  courseCreateDiscuss: Params & { isSubGroup: boolean; parent_id: string; schema_id?: string; subgroup_id?: string };
  courseResourceMove: OfNode;
  courseNoticeAnno: OfCourse;
  courseActive: Params | undefined;
  courseNotice: Params | undefined;
  courseNoticeDetail: Params & { mode: 'add' | 'edit' | 'preview'; item?: Announcement; latest?: string };

  // Live classroom and courseware play
  courseStudentClass: OfCourse & { role: Role };
  courseTeacherClass: OfCourse & { role: Role; class_ids?: string[]; isPreview?: boolean };

  // Classroom activities
  courseStudentRaiseHand: Params & { item: LiveClass };
  coursePickAns: OfClass;
  courseRandomPick: OfClass;
  courseAppointPick: OfClass;
  courseDrumFlower: OfClass;
  courseRandomNumber: OfClass;
  courseSign: OfClass;
  courseSignDetail: OfCheckIn;
  /** `isNew`: the check-in has just begun; otherwise it was resumed */
  courseSignRepair: OfCheckIn & { isNew: boolean };
  courseRushAns: OfClass;
  courseRaiseHand: OfClass;

  // Tasks and task settings
  courseTaskRemind: Params | undefined;
  courseTask: OfCourse & FromMessage;
  courseCommonTaskSetting: OfTask;
  courseQuesTaskSetting: OfNode & FromOtherPage;
  courseQuesTaskMoreSetting: OfTask & FromOtherPage;
  /** With `subgroup_id` only the members of that sub-group are shown. */
  courseTaskArchive: OfArchive;
  courseResourceStudy: OfNode;
  courseResourceHistory: OfCourse;
  courseTaskArchiveDetail: OfArchive & { row: ArchiveRow };

  // Teaching classes, groups and sub-groups
  courseClassOpen: OfCourse;
  courseClass: Params | undefined;
  courseGroup: OfCourse;
  courseGroupAdd: OfCourse;
  courseGroupPortrait: Params & { item: SubgroupSchema };
  courseGroupDetail: Params & { item: Subgroup };
  courseGroupMember: Params & { item: SubgroupSchema };
  courseGroupShare: Params | undefined;
  courseSubMemberAdd: Params & { item: Subgroup };
  courseSubGroupPortrait: Params & { item: Subgroup };
  courseSubFolder: OfSubgroupNode;
  courseSubResourceMove: OfSubgroupNode;

  // Course members and course settings
  courseManager: OfCourse;
  courseMember: Params & { is_all?: boolean; item: Partial<TeachingClass> };
  courseMemberDetail: Params & { item: Member };
  /** for the whole course, or for one class of it */
  courseMemberAdd: Params & {
    item: { group_id: string; class_id?: string };
    is_all?: boolean;
    group?: Course;
  } & FromMessage;
  courseSetting: Params | undefined;
  courseOutline: Params & { item: CourseOutline; mode: TextMode };
  courseDescription: Params & { mode: TextMode };
  courseCardTheme: Params | undefined;
  courseQrcode: OfCourse;
  courseTool: OfCourse;

  // Course tools
  courseWrongBook: Params | undefined;
  courseIdea: OfCourse;
  courseEvaluation: OfCourse;
  /** `unStart` hides the results of the students. */
  courseEvaluationBuild: Params & { item: Evaluation; unStart: boolean };
  courseEvaluationDetail: Params & { item: EvaluationTarget; isPreview: boolean };
  courseTeacherAppraise: Params & { item?: Course };
  courseStudentAppraise: Params & { item?: Course; group_id?: string; activity_id?: string } & FromMessage;
  courseReflect: OfCourse;
  /** without an id it is a new one */
  courseReflectEdit: Params & { group_id: string; reflect_id?: string };
  courseStudy: OfCourse;
  courseTeachSign: Params | undefined;
  courseStudySign: Params | undefined;
  coursePortrait: OfCourse;
  /** of one member; without an id a list to choose from */
  coursePortraitDetail: Params & { user_id?: string };
  courseResRecom: Params | undefined;
  courseTimingTool: Params & { group_id: string; course_id: string };

  // Course quality: supervision, review and visits
  courseVisitDetail: Params & ({ item: Course } | { item: DiscoverCourse; isDiscover: true });
  courseReviewDetail: Params & { item: Pick<SupervisedCourse, 'siteId' | 'siteName'> };
  courseReviewFolder: OfNode;
  courseSupervisionDetail: Params & { item: SupervisedCourse };
  courseSupervisionBuild: Params & { item: SupervisedCourse };
  courseSupervisionFolder: OfNode;
  courseSupervisionIdea: Params | undefined;
  courseSuperIdeaDetail: Params & ({ type: 'add' } | { type: 'edit' | 'preview'; item: SupervisorResult });
  courseVisitFolder: OfNode;
  courseReview: OfCourse;
  reviewDetail: Params & BatchCourse & { activityName: string };
  reviewCourse: Params & BatchCourse;

  // MOOC courses
  courseMoocDetail: Params & { item: Course };
  courseMoocTaskArchive: Params & { item: Pick<ResourceNode, 'name' | 'group_id' | 'task_id'> };
  courseMoocTask: OfCourse & FromMessage;
  courseMoocFolder: OfNode;
  courseMoocCommonTaskSetting: OfNode;
  courseMoocQuesTaskSetting: OfNode;
  courseMoocClass: Params | undefined;
  courseMoocMember: Params & { is_all?: boolean; item: Partial<TeachingClass> };

  // Document cloud disk
  document: Params | undefined;
  /** `isShare` for folders that were opened among the user's shares. */
  documentFolder: Params & { item: AnyDocument; isShare?: boolean };
  documentMove: Params & { item: AnyDocument; type: MoveType };
  documentTagDetail: Params & { item: DocumentTag };
  /** `documents` are all that the share holds, at any depth. */
  shareDocumentFolder: Params & { item: OpenableDocument; root: OpenableDocument; documents: SharedDocument[] };

  // Media players, scanning, web-view screens and AI assistant
  scan: Params | undefined;
  /** the code from the web site's sign-in page */
  scanLogin: Params & { indCode: string };
  audio: (OpenedResource & Study) | OpenedDocument | FileOfPage;
  video: (OpenedResource & { loginRole: Role; needFinish: boolean }) | OpenedDocument | FileOfPage;
  img: (OpenedResource & Study) | OpenedDocument | FileOfPage;
  problem: Params & { item: Pick<ResourceNode, 'id'> & { name?: string } };
  openWebview: Params & { source_url: string; needAuth: boolean; hideNav: boolean; fromBridge: true };
  courseQAWeb: OpenedResource & { role: Role; isMooc: boolean };
  courseQAShareWeb: Params & { item: SharedAnswers };
  mindMapWeb: ((OpenedResource & Study) | OpenedDocument) & { source_url: string };
  courseNoteWeb: ((OpenedResource & Study) | OpenedDocument) & { source_url: string; path: string };
  officeWeb: (OpenedResource & Study) | OpenedDocument | FileOfPage;
  discussWeb: OpenedResource & { loginRole: Role; source_url: string };
  teachDesignWeb: ((OpenedResource & { loginRole: Role }) | OpenedDocument) & { source_url: string };
  localWeb: Params & { source_url: string };
  robotWeb: Params | undefined;
  aiGuidaWeb: Pick<Opened, 'title' | 'point' | 'course'> & { question?: string; ask_meta?: unknown };
  commonWeb: Params & { url: string };
  helper: Params | undefined;

  // Profile
  mineAbout: Params | undefined;
  userPortrait: Params | undefined;
  userEdit: Params | undefined;
  userEditNickName: Params | undefined;
  userEditAvatar: Params | undefined;
  userEditPassword: Params | undefined;
  userEditDocumentPassword: Params | undefined;
  userChangeDocumentPassword: Params | undefined;
  userEditEmail: Params | undefined;
  userEditMobile: Params | undefined;
  userBindPhone: Params | undefined;
  userChangePhone: Params | undefined;
  userRemovePhone: Params | undefined;
  userEditSchool: Params & { school: SchoolPlace };
  userApplySchool: Params | undefined;
  userReflect: Params | undefined;
  userLevelInfo: Params | undefined;

  // Messages
  /** `msg_status` is what the list shows from which it was opened: 0 unread messages, null all */
  msgDetail: Params & { item: MessageItem; noticeType: MessageKind; msg_status: number | null };
  msgApnsDetail: Params & { item: { body?: string; subtitle?: string; ext?: string } };
  msgContent: Params & { noticeType: MessageKind };
};
