/*
 * Maps each route name to a function that returns the component of its screen. Nothing is required
 * while the table is built: a call asks the family for its module and picks one export. In
 * browsers the family accessor may suspend through React's `use`, so until the bundle has loaded
 * these functions can only be called while rendering. The type demands an entry for every route
 * but `kit`, which is there only in development builds.
 */
import type { ComponentType } from 'react';
import type { RouteName } from '#/session/navigation';
import { families } from './families';

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the parameters of its own route
type Screen = ComponentType<any>;

/**
 * Takes the accessors, not the pages, so no page module loads at this point. `document` is the
 * family here, not the browser's global.
 */
const {
  activity,
  auth,
  classroom,
  courses,
  course,
  document,
  home,
  subgroup,
  manage,
  media,
  member,
  message,
  mine,
  review,
  scan,
  supervision,
  task,
  tool,
  visit,
} = families;

/**
 * Every route and its screen. Start, sign-in and tabs are part of the browser's first bundle; the others load soon after
 * it.
 */
export const screens: Record<Exclude<RouteName, 'kit'>, () => Screen> & { kit?: () => Screen } = {
  ...(__DEV__ && { kit: () => (require('#/pages/kit/KitPage') as typeof import('#/pages/kit/KitPage')).default }),

  // Start and tabs
  init: () => (require('../StartupPage') as typeof import('../StartupPage')).default,
  // `saveScreens` in `reopen.ts` tells by the names `root` and `init` whether the stack is worth
  // saving: it ignores a stack that begins with `init` and saves one that begins with `root` while
  // the user is signed in.
  root: () => (require('./TabNavigator') as typeof import('./TabNavigator')).default,

  // Sign-in and account
  signIn: () => (require('#/pages/auth/SignIn') as typeof import('#/pages/auth/SignIn')).default,
  // Both of these routes open the same page. Unlike `signIn` they go through `auth()`, so in a
  // browser they may have to wait for the shared bundle.
  signIdCard: () => auth().SchoolSignIn,
  signIdAuth: () => auth().SchoolSignIn,
  signUp: () => auth().SignUp,
  // Route names are matched exactly, including the capital letter of this one and the next.
  SetPassword: () => auth().SetPassword,
  ModifyPass: () => auth().ModifyPass,
  identitySelect: () => auth().IdentitySelect,
  // Required directly, unlike its neighbours, so it opens without waiting for the `auth` family.
  schoolSelect: () => (require('#/pages/auth/SchoolSelect') as typeof import('#/pages/auth/SchoolSelect')).default,
  guide: () => auth().GuidePage,

  // Home, spaces and course list
  course: () => courses().coursePage(),
  // This page belongs to the `home` family, although the route is named after courses.
  courseDiscover: () => home().DiscoverPage,
  // `course()` and `courses()` are different families. Pages of `courses` come from functions that
  // must be called, as in `coursePage()`, while those of `course` are plain exports.
  courseSearch: () => course().CourseSearchPage,
  courseJoin: () => course().CourseJoinPage,
  courseCreate: () => course().CourseCreatePage,

  // Course home, resources and notices
  courseDetail: () => courses().courseDetailPage(),
  // The review, supervision, visit and MOOC folder routes further down open this same component,
  // so a change to it affects all five.
  courseFolder: () => course().CourseFolderPage,
  courseCreateDiscuss: () => course().CourseCreateDiscussPage,
  courseResourceMove: () => course().CourseResourceMovePage,
  courseNoticeAnno: () => course().CourseNoticeAnnoPage,
  courseActive: () => course().CourseActivePage,
  courseNotice: () => course().CourseNoticePage,
  courseNoticeDetail: () => course().CourseNoticeDetailPage,

  // Live classroom and courseware play
  courseStudentClass: () => classroom().CourseStudentClassPage,
  courseTeacherClass: () => classroom().CourseTeacherClassPage,

  // Classroom activities
  courseStudentRaiseHand: () => activity().StudentRaiseHandPage,
  coursePickAns: () => activity().PickMenuPage,
  // Four routes share `PickPage`. The table passes on nothing but the component, so the page has
  // to tell the kinds of pick apart by its route or parameters.
  courseRandomPick: () => activity().PickPage,
  courseAppointPick: () => activity().PickPage,
  courseDrumFlower: () => activity().PickPage,
  courseRandomNumber: () => activity().PickPage,
  // The routes say "sign" where the components say "check in". `reopen.ts` saves route names in
  // the browser tab and pushes them again, so a renamed route no longer matches what a tab has
  // saved, whereas a component can be renamed freely.
  courseSign: () => activity().CourseCheckInPage,
  courseSignDetail: () => activity().CourseCheckInDetailPage,
  courseSignRepair: () => activity().CourseCheckInRepairPage,
  courseRushAns: () => activity().CourseRushAnsPage,
  courseRaiseHand: () => activity().TeacherRaiseHandPage,

  // Tasks and task settings
  courseTaskRemind: () => task().TaskRemindPage,
  // Also the page of `courseMoocTask`.
  courseTask: () => task().CourseTaskPage,
  courseCommonTaskSetting: () => task().CommonTaskSettingPage,
  courseQuesTaskSetting: () => task().QuesTaskSettingPage,
  courseQuesTaskMoreSetting: () => task().QuesTaskMoreSettingPage,
  courseTaskArchive: () => task().CourseTaskArchivePage,
  courseResourceStudy: () => task().CourseResourceStudyPage,
  courseResourceHistory: () => task().CourseResourceHistoryPage,
  courseTaskArchiveDetail: () => task().CourseTaskArchiveDetailPage,

  // Teaching classes, groups and sub-groups
  courseClassOpen: () => classroom().CourseClassOpenPage,
  courseClass: () => member().CourseClassPage,
  courseGroup: () => subgroup().CourseSubgroupPage,
  courseGroupAdd: () => subgroup().CourseSubgroupAddPage,
  // Portraits of groups and sub-groups are web pages, hence the `media` family in the middle of
  // `subgroup`.
  courseGroupPortrait: () => media().WebPageScreen,
  courseGroupDetail: () => subgroup().CourseSubgroupDetailPage,
  courseGroupMember: () => subgroup().CourseSubgroupMemberPage,
  courseGroupShare: () => subgroup().CourseSubgroupSharePage,
  courseSubMemberAdd: () => subgroup().CourseSubMemberAddPage,
  courseSubGroupPortrait: () => media().WebPageScreen,
  courseSubFolder: () => subgroup().CourseSubResourceFolderPage,
  courseSubResourceMove: () => subgroup().CourseSubResourceMovePage,

  // Course members and course settings
  courseManager: () => manage().CourseManagerPage,
  courseMember: () => member().CourseMemberPage,
  courseMemberDetail: () => member().CourseMemberDetailPage,
  courseMemberAdd: () => member().CourseMemberAddPage,
  courseSetting: () => manage().CourseSettingPage,
  courseOutline: () => manage().CourseOutlinePage,
  courseDescription: () => manage().CourseDescriptionPage,
  courseCardTheme: () => manage().CourseCardThemePage,
  courseQrcode: () => manage().CourseQrcodePage,
  courseTool: () => manage().CourseToolPage,

  // Course tools
  courseWrongBook: () => media().WebPageScreen,
  courseIdea: () => tool().CourseIdeaPage,
  courseEvaluation: () => tool().CourseEvaluationPage,
  courseEvaluationBuild: () => tool().CourseEvaluationBuildPage,
  courseEvaluationDetail: () => tool().CourseEvaluationDetailPage,
  courseTeacherAppraise: () => tool().CourseTeacherAppraisePage,
  courseStudentAppraise: () => tool().CourseStudentAppraisePage,
  courseReflect: () => tool().CourseReflectPage,
  courseReflectEdit: () => tool().CourseReflectEditPage,
  courseStudy: () => tool().CourseStudyPage,
  courseTeachSign: () => tool().CourseTeachCheckInPage,
  courseStudySign: () => tool().CourseStudyCheckInPage,
  coursePortrait: () => tool().CoursePortraitPage,
  coursePortraitDetail: () => tool().CoursePortraitDetailPage,
  courseResRecom: () => tool().CourseResRecomPage,
  courseTimingTool: () => tool().CourseTimingToolPage,

  // Course quality: supervision, review and visits
  courseVisitDetail: () => visit().CourseVisitDetailPage,
  courseReviewDetail: () => review().CourseReviewDetailPage,
  courseReviewFolder: () => course().CourseFolderPage,
  courseSupervisionDetail: () => supervision().CourseSupervisionDetailPage,
  courseSupervisionBuild: () => supervision().CourseSupervisionBuildPage,
  courseSupervisionFolder: () => course().CourseFolderPage,
  courseSupervisionIdea: () => supervision().CourseSupervisionIdeaPage,
  courseSuperIdeaDetail: () => supervision().CourseSuperIdeaDetailPage,
  courseVisitFolder: () => course().CourseFolderPage,
  courseReview: () => review().CourseReviewPage,
  // Not to be confused with `courseReviewDetail`, which has a page of its own.
  reviewDetail: () => review().ReviewDetailPage,
  reviewCourse: () => review().ReviewCoursePage,

  // MOOC courses
  courseMoocDetail: () => course().CourseMoocDetailPage,
  courseMoocTaskArchive: () => task().CourseMoocTaskArchivePage,
  courseMoocTask: () => task().CourseTaskPage,
  courseMoocFolder: () => course().CourseFolderPage,
  courseMoocCommonTaskSetting: () => task().CommonTaskSettingPage,
  // Opens the page that ordinary courses reach as `courseQuesTaskMoreSetting`, not the one of
  // `courseQuesTaskSetting`.
  courseMoocQuesTaskSetting: () => task().QuesTaskMoreSettingPage,
  courseMoocClass: () => member().CourseClassPage,
  // Members have a separate page for MOOC courses, whereas `courseMoocClass` shares its page with
  // `courseClass`.
  courseMoocMember: () => member().CourseMoocMemberPage,

  // Document cloud disk
  document: () => document().DocumentPage,
  documentFolder: () => document().DocumentFolderPage,
  documentMove: () => document().DocumentMovePage,
  documentTagDetail: () => document().DocumentTagDetailPage,
  shareDocumentFolder: () => document().ShareDocumentFolderPage,

  // Media players, scanning, web-view screens and AI assistant
  scan: () => scan().ScanPage,
  // `savedScreens` cuts the stack at this route. If the saved screens are `courseDetail`,
  // `scanLogin` and `video`, and the address is that of `video`, only `courseDetail` is restored.
  scanLogin: () => scan().ScanLoginPage,
  audio: () => media().AudioPage,
  video: () => media().VideoPage,
  img: () => media().ImagePage,
  problem: () => media().ProblemPage,
  // From here to `aiGuidaWeb` one component serves every route, so what it shows depends on the
  // route and its parameters.
  openWebview: () => media().WebPageScreen,
  courseQAWeb: () => media().WebPageScreen,
  courseQAShareWeb: () => media().WebPageScreen,
  mindMapWeb: () => media().WebPageScreen,
  courseNoteWeb: () => media().WebPageScreen,
  officeWeb: () => media().WebPageScreen,
  discussWeb: () => media().WebPageScreen,
  teachDesignWeb: () => media().WebPageScreen,
  localWeb: () => media().WebPageScreen,
  robotWeb: () => media().WebPageScreen,
  aiGuidaWeb: () => media().WebPageScreen,
  // The one web route in this group with a component of its own.
  commonWeb: () => media().CommonWebViewScreen,
  // Required directly and not through `media()`, so it does not wait for the shared bundle.
  helper: () => (require('#/pages/media/HelperPage') as typeof import('#/pages/media/HelperPage')).default,

  // Profile
  mineAbout: () => mine().MineAboutPage,
  userPortrait: () => mine().MinePortraitBar,
  userEdit: () => mine().UserEditPage,
  userEditNickName: () => mine().UserEditNickNamePage,
  userEditAvatar: () => mine().UserEditAvatarPage,
  userEditPassword: () => mine().UserEditPasswordPage,
  userEditDocumentPassword: () => mine().UserEditDocumentPasswordPage,
  // A different component from that of the route above, and its name does not say that the route
  // is about the document password.
  userChangeDocumentPassword: () => mine().ChangePasswordPage,
  userEditEmail: () => mine().UserEditEmailPage,
  userEditMobile: () => mine().UserEditMobilePage,
  userBindPhone: () => mine().BindPhone,
  userChangePhone: () => mine().ChangePhone,
  userRemovePhone: () => mine().RemovePhone,
  userEditSchool: () => mine().UserEditSchoolPage,
  userApplySchool: () => mine().UserApplySchoolPage,
  userReflect: () => mine().UserReflectPage,
  userLevelInfo: () => mine().UserLevelInfoPage,

  // Messages
  msgDetail: () => message().MessageDetailPage,
  msgApnsDetail: () => message().MessageApnsDetailPage,
  msgContent: () => message().MessageContent,
};
