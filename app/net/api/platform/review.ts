/*
 * Declares the requests for course reviews, from both sides. Reviewers go from their batches to a
 * page of courses, then to the detail of one course, and submit scores. Applicants go from the
 * activities to the batches and levels of one, and apply with a course. `siteId` and `batchId`
 * together pick out a course's review, while `activityId` links batches, levels and results. POSTs
 * that just fetch data carry `isQuery`; the two that submit something don't.
 */
import {
  AssessActivity,
  type AssessApplication,
  AssessBatch,
  AssessBatchInfo,
  AssessLevel,
  AssessResult,
  AssessSitePage,
  AssessStatistics,
  AssessTemplateSystem,
  type ScoreSubmission,
  SiteApplyBatchInfo,
} from '#/domain/assessment';
import { listOrEmpty, text } from '#/domain/read';
import { service } from '../../endpoint';

/**
 * Every review call goes through this service, and `applyCourseAssess` alone names another
 * envelope. The meaning of a status depends on the call: "0" selects unreviewed courses in
 * `getCourseAssessPageSite`, but batches under way in `getCourseAssessBatchInfoListByUserId`.
 */
const qm = service('qmApi', 'qm');

/** Status "0" are the courses still to be reviewed, "1" the others; past batches have a status of their own. */
type SitesPage = { status?: string; batchHistoryStatus?: string; batchId?: string; pageSize: number };

/** Reviews of courses. */
export const reviewApi = {
  getCourseAssessBatchInfoListBySiteId: qm
    .get<{ siteId: string }>('courseAssessActivityManage/assessSpace/batchInfoListBySiteId')
    .gives(listOrEmpty(AssessBatchInfo)),
  getCourseAssessBatchSiteApplyBatchInfo: qm
    .get<{ siteId: string; batchId: string }>('courseAssessActivityManage/assessSpace/siteApplyBatchInfo')
    .gives(SiteApplyBatchInfo),
  getCourseAssessActivityDetail: qm
    .get<{ siteId: string; batchId: string }>('courseAssessActivityResult/system/detailById')
    .gives(AssessTemplateSystem),
  /** only `true` says that the scores were stored */
  getCourseAssessActivitySubmitScore: qm.post<ScoreSubmission>('courseAssessActivityResult/submitScore'),
  getCourseAssessStatisticsData: qm
    .get<undefined>('courseAssessActivityManage/assessSpace/statisticsData')
    .gives(AssessStatistics),
  /** status "0" are the batches that are under way, "1" those that are over */
  getCourseAssessBatchInfoListByUserId: qm
    .get<{ status: string }>('courseAssessActivityManage/assessSpace/batchInfoListByUserId')
    .gives(listOrEmpty(AssessBatchInfo)),
  getCourseAssessPageSite: qm
    .post<SitesPage>('courseAssessActivityManage/assessSpace/pageSite', { isQuery: true })
    .gives(AssessSitePage),
  getCourseAssessList: qm
    .post<{ schoolId?: string }>('courseAssessActivity/list', { isQuery: true })
    .gives(listOrEmpty(AssessActivity)),
  getCourseAssessBatchList: qm
    .get<{ activityId: string }>('courseAssessActivityBatch/batch/list')
    .gives(listOrEmpty(AssessBatch)),
  getCourseAssessLevelList: qm
    .get<{ activityId: string }>('courseAssessActivity/level/list')
    .gives(listOrEmpty(AssessLevel)),
  getCourseAssessResult: qm
    .get<{ activityId: string; siteId: string }>('courseAssessActivityManage/getAssessResult')
    .gives(listOrEmpty(AssessResult)),
  applyCourseAssess: qm
    .post<AssessApplication>('courseAssessActivityManage/apply', { envelope: 'qmMessage' })
    .mayGive(text),
};
