import {
  AssessActivity,
  type AssessApplication,
  AssessBatch,
  AssessBatchInfo,
  AssessLevel,
  AssessResult,
} from '#/domain/assessment';
import { listOrNone, textOrNone } from '#/domain/read';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** Reviews of courses. */
export const reviewApi = {
  getCourseAssessBatchInfoListBySiteId: qm
    .get<{ siteId: string }>('courseAssessActivityManage/assessSpace/batchInfoListBySiteId')
    .gives(listOrNone(AssessBatchInfo)),
  getCourseAssessBatchSiteApplyBatchInfo: qm.get<{ siteId: string; batchId: string }>(
    'courseAssessActivityManage/assessSpace/siteApplyBatchInfo',
  ),
  getCourseAssessActivityDetail: qm.get<{ siteId: string; batchId: string }>(
    'courseAssessActivityResult/system/detailById',
  ),
  getCourseAssessActivitySubmitScore: qm.post('courseAssessActivityResult/submitScore'),
  getCourseAssessStatisticsData: qm.get<undefined>('courseAssessActivityManage/assessSpace/statisticsData'),
  getCourseAssessBatchInfoListByUserId: qm.get<{ status: string }>(
    'courseAssessActivityManage/assessSpace/batchInfoListByUserId',
  ),
  getCourseAssessPageSite: qm.post('courseAssessActivityManage/assessSpace/pageSite'),
  getCourseAssessList: qm.post<{ schoolId?: string }>('courseAssessActivity/list').gives(listOrNone(AssessActivity)),
  getCourseAssessBatchList: qm
    .get<{ activityId: string }>('courseAssessActivityBatch/batch/list')
    .gives(listOrNone(AssessBatch)),
  getCourseAssessLevelList: qm
    .get<{ activityId: string }>('courseAssessActivity/level/list')
    .gives(listOrNone(AssessLevel)),
  getCourseAssessResult: qm
    .get<{ activityId: string; siteId: string }>('courseAssessActivityManage/getAssessResult')
    .gives(listOrNone(AssessResult)),
  applyCourseAssess: qm
    .post<AssessApplication>('courseAssessActivityManage/apply', { form: 'qmWords' })
    .gives(textOrNone),
};
