/*
 * Sends requests through the API objects and checks how they are answered, with `startAs` run
 * before each test. The first test walks a table of named requests and treats two signs as
 * failure: an answer without success, and words left in `home.remindSetting.content` of the
 * session state. The second test follows one sign-in code through a confirmation, a status and
 * another confirmation, so its calls depend on their order.
 */
import { toast_cancel } from '#/feedback/toast';
import { readState } from '#/session/session';
import { startAs } from '../../../test/app';
import { HomeApi, MessageApi, QMApi } from '.';

/**
 * The other three spread this one, so a request built from any of them names the same course.
 */
const math = { group_id: 'math' };
const node = { ...math, node_id: 'math-film' };
const resource = { ...math, resource_id: 'math-film' };
const schema = { ...math, subgroup_schemas_id: 'assigned' };

beforeEach(() => startAs('13800000001'));

test('the server accepts the requests that screens send about a course', async () => {
  // Functions rather than promises: nothing is sent until the loop calls them, and each key
  // becomes the name in the failure list.
  const asked = {
    groupClassList: () => HomeApi.groupClassList(math),
    queryGroupAccessAuth: () => HomeApi.queryGroupAccessAuth({ group_id: 'site-art', role_type: 4 }),
    groupApplication: () => HomeApi.groupApplication(math),
    updateGroupApplication: () => HomeApi.updateGroupApplication({ ...math, application_type: 4, status: 1 }),
    queryMemberApplyInfo: () => HomeApi.queryMemberApplyInfo({ ...math, username: 's001' }),
    classResourceInfo: () => HomeApi.classResourceInfo({ ...node, is_scan_resource: false }),
    getResourceByQrcode: () => HomeApi.getResourceByQrcode(node),
    getResourceRecordHistory: () => HomeApi.getResourceRecordHistory(math),
    getResourceKnowledge: () => HomeApi.getResourceKnowledge({ ...math, activity_node_id: 'math-note' }),
    getResourceBindTag: () => HomeApi.getResourceBindTag({ ...math, activity_node_id: 'math-note' }),
    video_vod: () => HomeApi.video_vod({ quote_id: 'quote-math-film' }),
    video_record: () => HomeApi.video_record({ media_id: 'quote-math-film' }),
    video_auth_vod: () => HomeApi.video_auth_vod({ title: 'a', file_name: 'a.mp4', file_size: 0 }),
    queryPaper: () => HomeApi.queryPaper({ paper_id: 'quote-math-quiz' }),
    checkSurveyScore: () => HomeApi.checkSurveyScore({ ...math, paper_id: 'quote-math-quiz' }),
    querySharedAnswerRecords: () => HomeApi.querySharedAnswerRecords(math),
    queryTaskDetails: () => HomeApi.queryTaskDetails({ ...math, task_id: 'task-math-film' }),
    gradeStudentTip: () => HomeApi.gradeStudentTip({ ...math, user_id: '1004' }),
    groupTeachingTip: () => HomeApi.groupTeachingTip({ ...math, user_id: '1001' }),
    queryResourceLearnTotal: () => HomeApi.queryResourceLearnTotal(resource),
    queryResourceStudyLearn: () => HomeApi.queryResourceStudyLearn(resource),
    queryResourceEveryStudy: () => HomeApi.queryResourceEveryStudy(resource),
    queryCourseNotices: () => MessageApi.queryCourseNotices({ ...math, page_size: 1000, msg_status: 0 }),
    queryAnnouncementList: () => HomeApi.queryAnnouncementList({ ...math, page_index: 1, page_size: 10 }),
    querySubgroupSharedResource: () => HomeApi.querySubgroupSharedResource(math),
    queryMembsersNotInSubgroupSchema: () => HomeApi.queryMembsersNotInSubgroupSchema(schema),
    querySubgroupMembers: () => HomeApi.querySubgroupMembers({ ...math, subgroup_groups_id: 'assigned-1' }),
  };
  const refused: string[] = [];
  // One at a time, because all requests share one reminder in the session state. Side by side, its
  // words could not be matched to the request that caused them.
  for (const [name, ask] of Object.entries(asked)) {
    const answer = await ask();
    const reason = readState(({ home }) => home.remindSetting.content);
    // A lost answer is undefined and counts as a failure too. Words in the reminder count even
    // beside a success.
    if (!answer?.success || reason) refused.push(`${name}: ${reason}`);
    // The reminder is shared, so words still standing here would be reported against the next name
    // as well.
    toast_cancel();
  }
  // Comparing the whole list shows every failing request in one run instead of stopping at the
  // first.
  expect(refused).toEqual([]);
});

test('the code of a web sign-in can be scanned only once', async () => {
  const scanned = { indCode: 'web-1' };
  expect(await QMApi.scanLoginCodeConfirm(scanned)).toMatchObject({ success: true });
  // Must come between the two confirmations: the first one succeeds, and after this step the same
  // code is turned down.
  expect(await QMApi.scanLoginSendIndCode({ ...scanned, status: 1 })).toMatchObject({ success: true });
  expect(await QMApi.scanLoginCodeConfirm(scanned)).toMatchObject({ message: '二维码已失效，请刷新后重试' });
});
