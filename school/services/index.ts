/*
 * Gathers the services of the school into one list, the single value exported here. Each module
 * defines its own requests with their handlers and exports them as one or more services; this code
 * imports them and puts them side by side without changing them. Most come from this directory,
 * while `imService` and `objectStore` are defined one level up. Nothing is registered by the
 * import alone, so a new service needs both an import and an entry in the list.
 */
import { imService } from '../im';
import type { Service } from '../service';
import { objectStore } from '../store';
import { accountService, profileService } from './account';
import { announcementService } from './announcements';
import { answerService } from './answers';
import { applicationService } from './applications';
import { appraisalService } from './appraisals';
import { assessmentService } from './assessments';
import { attendanceService, attendanceStatService } from './attendance';
import { checkInService } from './checkIns';
import { classService } from './classes';
import { classroomService } from './classroom';
import { courseChangeService } from './courseChanges';
import { assistantService, courseSettingService } from './courseSettings';
import { courseCountService, courseService, siteService } from './courses';
import { coverPictures, discoverService } from './discover';
import { discussionService } from './discussions';
import { documentService } from './documents';
import { sharedDocumentService } from './documentsShared';
import { evaluationService } from './evaluations';
import { attachmentPermits, attachmentService, fileService } from './files';
import { learningService, learningStatService } from './learning';
import { memberService } from './members';
import { mergeService, messageService } from './messages';
import { pickService } from './picks';
import { raiseHandService } from './raiseHands';
import { ratingService } from './ratings';
import { recordService } from './records';
import { reflectionService } from './reflections';
import { resourceService } from './resources';
import { copyService } from './resourcesCopied';
import { subgroupResourceService } from './resourcesOfSubgroups';
import { reviewService } from './reviews';
import { rushService } from './rushes';
import { schoolsService } from './schools';
import { signInService, tokenService } from './signIn';
import { staticFiles } from './static';
import { subgroupService } from './subgroups';
import { courseFigures, signedPictures, supervisionService } from './supervision';
import { configService, noticeService, patchService, versionService } from './system';
import { taskReportService, taskService } from './tasks';
import { usageService } from './usage';

/**
 * One module can stand here several times, since a service is bound to one prefix: the files
 * module gives `fileService`, `attachmentPermits` and `attachmentService`, each under a different
 * one. The reverse occurs as well: `documentService` and `sharedDocumentService` share a prefix
 * and split its requests between them, so a request added to one must not repeat a method and path
 * of the other. The type `Service[]` lets the compiler reject an entry that is no service, but an
 * import left out of the list is no type error.
 */
export const services: Service[] = [
  staticFiles,
  imService,
  signInService,
  tokenService,
  accountService,
  profileService,
  schoolsService,
  courseService,
  courseChangeService,
  courseSettingService,
  courseCountService,
  siteService,
  discoverService,
  coverPictures,
  assistantService,
  announcementService,
  memberService,
  applicationService,
  messageService,
  mergeService,
  classService,
  versionService,
  noticeService,
  patchService,
  configService,
  objectStore,
  fileService,
  attachmentPermits,
  attachmentService,
  learningService,
  learningStatService,
  recordService,
  resourceService,
  subgroupResourceService,
  copyService,
  documentService,
  sharedDocumentService,
  taskReportService,
  taskService,
  answerService,
  discussionService,
  classroomService,
  rushService,
  checkInService,
  raiseHandService,
  ratingService,
  pickService,
  subgroupService,
  usageService,
  appraisalService,
  evaluationService,
  reflectionService,
  attendanceService,
  attendanceStatService,
  supervisionService,
  signedPictures,
  courseFigures,
  assessmentService,
  reviewService,
];
