import type { Course, LoginResult, ResourceNode, TeachingClass } from '#/domain/records';

/** `title` heads the screen, or names it in the analytics. */
type Params = { title?: string } & Record<string, unknown>;

/** Every screen that can be opened by name, and what it takes. */
export type Routes = {
  // Start and tabs
  init: { opened?: string } | undefined;
  root: undefined;
  /** every control of the kit; in development builds only */
  kit: undefined;

  // Sign-in and account
  signIn: undefined;
  signIdCard: Params | undefined;
  signIdAuth: Params | undefined;
  signUp: undefined;
  SetPassword: Params | undefined;
  ModifyPass: Params & { userInfo: Omit<LoginResult, 'access_token' | 'refresh_token'>; checked: boolean };
  identitySelect: (Params & { isLogin?: boolean }) | undefined;
  schoolSelect: Params | undefined;
  guide: (Params & { fromMine?: boolean }) | undefined;

  // Home, spaces and course list
  course: Params | undefined;
  courseDiscover: Params | undefined;
  courseSearch: Params | undefined;
  courseJoin: Params | undefined;
  courseCreate: (Params & { time_flag?: number }) | undefined;

  // Course home, resources and notices
  courseDetail: Params & { item: Course };
  courseFolder: Params | undefined;
  courseCreateDiscuss: Params | undefined;
  courseResourceMove: Params | undefined;
  courseNoticeAnno: Params | undefined;
  courseActive: Params | undefined;
  courseNotice: Params | undefined;
  courseNoticeDetail: Params | undefined;

  // Live classroom and courseware play
  courseStudentClass: Params | undefined;
  courseTeacherClass: Params | undefined;

  // Classroom activities
  courseStudentRaiseHand: Params | undefined;
  coursePickAns: Params | undefined;
  courseRandomPick: Params | undefined;
  courseAppointPick: Params | undefined;
  courseDrumFlower: Params | undefined;
  courseRandomNumber: Params | undefined;
  courseSign: Params | undefined;
  courseSignDetail: Params | undefined;
  courseSignRepair: Params | undefined;
  courseRushAns: Params | undefined;
  courseRaiseHand: Params | undefined;

  // Tasks and task settings
  courseTaskRemind: Params | undefined;
  courseTask: Params | undefined;
  courseCommonTaskSetting: Params & { item: ResourceNode };
  courseQuesTaskSetting: Params | undefined;
  courseQuesTaskMoreSetting: Params | undefined;
  courseTaskArchive: Params | undefined;
  courseResourceStudy: Params | undefined;
  courseResourceHistory: Params | undefined;
  courseTaskArchiveDetail: Params | undefined;

  // Teaching classes, groups and sub-groups
  courseClassOpen: Params | undefined;
  courseClass: Params | undefined;
  courseGroup: Params | undefined;
  courseGroupAdd: Params | undefined;
  courseGroupPortrait: Params | undefined;
  courseGroupDetail: Params | undefined;
  courseGroupMember: Params | undefined;
  courseGroupShare: Params | undefined;
  courseSubMemberAdd: Params | undefined;
  courseSubGroupPortrait: Params | undefined;
  courseSubFolder: Params | undefined;
  courseSubResourceMove: Params | undefined;

  // Course members and course settings
  courseManager: Params | undefined;
  courseMember: Params & { is_all?: boolean; item?: TeachingClass };
  courseMemberDetail: Params | undefined;
  courseMemberAdd: Params | undefined;
  courseSetting: Params | undefined;
  courseOutline: Params | undefined;
  courseDescription: Params | undefined;
  courseCardTheme: Params | undefined;
  courseQrcode: Params | undefined;
  courseTool: Params | undefined;

  // Course tools
  courseWrongBook: Params | undefined;
  courseIdea: Params | undefined;
  courseEvaluation: Params | undefined;
  courseEvaluationBuild: Params | undefined;
  courseEvaluationDetail: Params | undefined;
  courseTeacherAppraise: Params | undefined;
  courseStudentAppraise: Params | undefined;
  courseReflect: Params | undefined;
  courseReflectEdit: Params | undefined;
  courseStudy: Params | undefined;
  courseTeachSign: Params | undefined;
  courseStudySign: Params | undefined;
  coursePortrait: Params | undefined;
  coursePortraitDetail: Params | undefined;
  courseResRecom: Params | undefined;
  courseTimingTool: Params | undefined;

  // Course quality: supervision, review and visits
  courseVisitDetail: Params | undefined;
  courseReviewDetail: Params | undefined;
  courseReviewFolder: Params | undefined;
  courseSupervisionDetail: Params | undefined;
  courseSupervisionBuild: Params | undefined;
  courseSupervisionFolder: Params | undefined;
  courseSupervisionIdea: Params | undefined;
  courseSuperIdeaDetail: Params | undefined;
  courseVisitFolder: Params | undefined;
  courseReview: Params | undefined;
  reviewDetail: Params | undefined;
  reviewCourse: Params | undefined;

  // MOOC courses
  courseMoocDetail: Params | undefined;
  courseMoocTaskArchive: Params | undefined;
  courseMoocTask: Params | undefined;
  courseMoocFolder: Params | undefined;
  courseMoocCommonTaskSetting: Params & { item: ResourceNode };
  courseMoocQuesTaskSetting: Params | undefined;
  courseMoocClass: Params | undefined;
  courseMoocMember: Params | undefined;

  // Document cloud disk
  document: Params | undefined;
  documentFolder: Params | undefined;
  documentMove: Params | undefined;
  documentTagDetail: Params | undefined;
  shareDocumentFolder: Params | undefined;

  // Media players, scanning, web-view screens and AI assistant
  scan: Params | undefined;
  scanLogin: Params | undefined;
  audio: Params & { isCourse?: boolean };
  video: Params & { isCourse?: boolean };
  img: Params & { isCourse?: boolean };
  problem: Params | undefined;
  openWebview: Params & { source_url: string; needAuth?: boolean; hideNav?: boolean };
  courseQAWeb: Params & { isCourse?: boolean };
  courseQAShareWeb: Params | undefined;
  mindMapWeb: Params & { isCourse?: boolean };
  courseNoteWeb: Params & { isCourse?: boolean };
  officeWeb: Params & { isCourse?: boolean };
  discussWeb: Params & { isCourse?: boolean };
  teachDesignWeb: Params & { isCourse?: boolean };
  localWeb: Params | undefined;
  robotWeb: Params | undefined;
  aiGuidaWeb: Params | undefined;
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
  userEditSchool: Params | undefined;
  userApplySchool: Params | undefined;
  userReflect: Params | undefined;
  userLevelInfo: Params | undefined;

  // Messages
  msgDetail: Params | undefined;
  msgApnsDetail: Params & { item: { body?: string; subtitle?: string; ext?: unknown } };
  msgContent: Params | undefined;
};
