import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** Reviews of courses. */
export const reviewApi = {
  getCourseAssessBatchInfoListBySiteId: qm.get('courseAssessActivityManage/assessSpace/batchInfoListBySiteId'),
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
  getCourseAssessList: qm.post('courseAssessActivity/list'),
  getCourseAssessBatchList: qm.get('courseAssessActivityBatch/batch/list'),
  getCourseAssessLevelList: qm.get('courseAssessActivity/level/list'),
  getCourseAssessResult: qm.get('courseAssessActivityManage/getAssessResult'),
  applyCourseAssess: qm.post('courseAssessActivityManage/apply'),
};
