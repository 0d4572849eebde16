/*
 * Sends course requests to the test school and checks what comes back, signed in as the same user
 * before each test. The first test asks whether the server takes the requests at all. The others
 * check what the wrappers in courseCalls add: the order of a list, the choice of fields, the
 * closing of a form. Where a test needs a certain answer, it arranges this with `school.fail`
 * before the call, then looks at the result, the recorded requests or the top screen.
 */
import { toast_cancel } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { getRootState, push } from '#/session/navigation';
import { readState } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import * as calls from './courseCalls';

const math = { group_id: 'math' };
const node = { ...math, node_id: 'math-film' };
const resource = { ...math, resource_id: 'math-film' };
const scheme = { ...math, subgroup_schemas_id: 'assigned' };

beforeEach(() => startAs('13800000001'));

test('the server accepts the requests that screens send about a course', async () => {
  // These are functions, not promises, so that a request starts only when the loop reaches it.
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
    getAliyunUploadVod: () => calls.getAliyunUploadVod({ file_name: 'a.mp4' }),
    queryPaper: () => HomeApi.queryPaper({ paper_id: 'quote-math-quiz' }),
    checkSurveyScore: () => HomeApi.checkSurveyScore({ ...math, paper_id: 'quote-math-quiz' }),
    querySharedAnswerRecords: () => HomeApi.querySharedAnswerRecords(math),
    queryTaskDetails: () => HomeApi.queryTaskDetails({ ...math, task_id: 'task-math-film' }),
    gradeStudentTip: () => HomeApi.gradeStudentTip({ ...math, user_id: '1004' }),
    groupTeachingTip: () => HomeApi.groupTeachingTip({ ...math, user_id: '1001' }),
    queryResourceLearnTotal: () => HomeApi.queryResourceLearnTotal(resource),
    queryResourceStudyLearn: () => HomeApi.queryResourceStudyLearn(resource),
    queryResourceEveryStudy: () => HomeApi.queryResourceEveryStudy(resource),
    getUnreadCourseNotice: () => calls.getUnreadCourseNotice(math),
    queryAnnouncementList: () => HomeApi.queryAnnouncementList({ ...math, page_index: 1, page_size: 10 }),
    querySubgroupSharedResource: () => HomeApi.querySubgroupSharedResource(math),
    queryMembsersNotInSubgroupSchema: () => HomeApi.queryMembsersNotInSubgroupSchema(scheme),
    querySubgroupMembers: () => HomeApi.querySubgroupMembers({ ...math, subgroup_groups_id: 'assigned-1' }),
  };
  const refused: string[] = [];
  for (const [name, ask] of Object.entries(asked)) {
    const answer = await ask();
    const reason = readState(({ home }) => home.remindSetting.content);
    // A message in the state counts as a refusal even if the answer says success.
    if (!answer?.success || reason) refused.push(`${name}: ${reason}`);
    // Without this, the message of one refused request would also be counted against the next.
    toast_cancel();
  }
  // Comparing the whole list makes a failure show the name and message of each refused request.
  expect(refused).toEqual([]);
});

test('sub-groups come in the order of their numbers', async () => {
  // Sorted as text, these would come as 1, 10, 2. Sorted as numbers they are 1, 2, 10, which is
  // this list reversed.
  const subgroups = [10, 2, 1].map((group_number) => ({ id: String(group_number), group_number }));
  await school.fail('querySubgroupMemberDetail', { body: { success: true, data: { subgroups } } });
  expect(await calls.querySubgroupMemberDetails(scheme)).toMatchObject({
    success: true,
    data: [...subgroups].reverse(),
  });
  // Without a response the result is undefined, which callers can tell from a scheme that has no
  // sub-groups.
  await school.fail('querySubgroupMemberDetail', { drop: true, times: 2 });
  expect(await calls.querySubgroupMemberDetails(scheme)).toBeUndefined();
});

test('only users who are no members of the course send their role for recommendations', async () => {
  for (const role of [4, 8]) await calls.getResourceRecommend({ ...math, role });
  const queries = (await school.requests('resource/recommend')).map(({ query }) => query);
  // Role 4 is left out of the first query. Role 8 is sent, and reads '8' because query values are
  // text.
  expect(queries).toEqual([math, { ...math, role: '8' }]);
});

test('the form of an announcement closes once the server has accepted it', async () => {
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  // The call closes the screen that is current when it starts, so the form has to be on top first.
  push('courseNotice');
  const top = () => getRootState().routes?.at(-1)?.name;
  await waitUntil(() => top() === 'courseNotice');
  // This refusal is used up by the first call. The second, with the same fields, gets the school's
  // normal answer.
  await school.fail('announcement/v2', { body: { success: false, code: 50001 } });
  await calls.addAnnouncement({ ...math, content: '周五停课' });
  expect(top()).toBe('courseNotice');
  await calls.addAnnouncement({ ...math, content: '周五停课' });
  expect(readState(({ home }) => home.remindSetting.content)).toBe('发布公告成功');
  expect(top()).toBe('root');
});
