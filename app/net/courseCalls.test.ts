/*
 * Runs the course calls against the test school and checks both what they return and what the user
 * gets to see. `school.fail` sets the answer for a path, even a successful one, and
 * `school.requests` shows what was sent. Refusals are noticed through the toast text in the
 * session store, which all calls share, so calls must run one at a time.
 */
import { toast_cancel } from '#/feedback/toast';
import { getRootState, push } from '#/session/navigation';
import { select } from '#/session/session';
import { openApp, startAs, until } from '../../test/app';
import { school } from '../../test/school';
import * as calls from './courseCalls';

const math = { group_id: 'math' };
/**
 * The same film goes by `node_id` here and by `resource_id` in the next constant, since the calls
 * name it differently.
 */
const node = { ...math, node_id: 'math-film' };
const resource = { ...math, resource_id: 'math-film' };
const scheme = { ...math, subgroup_schemas_id: 'assigned' };

// Returns the result of `startAs`, so that the test runner waits if it is a promise.
beforeEach(() => startAs('13800000001'));

test('the school understands every one of them', async () => {
  // Functions, not promises: building the table sends nothing, and the loop below decides when
  // each call starts. The keys serve as names in the report.
  const asked = {
    getGroupClassList: () => calls.getGroupClassList(math),
    queryGroupAccessAuth: () => calls.queryGroupAccessAuth({ group_id: 'site-art', role_type: 4 }),
    queryGroupApplication: () => calls.queryGroupApplication(math),
    updateGroupApplication: () => calls.updateGroupApplication({ ...math, application_type: 4, status: 1 }),
    queryMemberApplyInfo: () => calls.queryMemberApplyInfo({ ...math, username: 's001' }),
    queryResource: () => calls.queryResource(node),
    getResourceByQrcode: () => calls.getResourceByQrcode(node),
    getResourceRecordHistory: () => calls.getResourceRecordHistory(math),
    getResourceKnowledge: () => calls.getResourceKnowledge({ ...math, activity_node_id: 'math-note' }),
    getResourceBindTag: () => calls.getResourceBindTag({ ...math, activity_node_id: 'math-note' }),
    getVideoVod: () => calls.getVideoVod({ quote_id: 'quote-math-film' }),
    getVideoRecordInfo: () => calls.getVideoRecordInfo({ media_id: 'quote-math-film' }),
    getAliyunUploadVod: () => calls.getAliyunUploadVod({ file_name: 'a.mp4' }),
    queryPaperInfo: () => calls.queryPaperInfo({ paper_id: 'quote-math-quiz' }),
    checkSurveyScore: () => calls.checkSurveyScore({ ...math, paper_id: 'quote-math-quiz' }),
    querySharedAnswerRecords: () => calls.querySharedAnswerRecords(math),
    queryTaskDetails: () => calls.queryTaskDetails({ ...math, task_id: 'task-math-film' }),
    getGradeStudentTip: () => calls.getGradeStudentTip({ ...math, user_id: '1004' }),
    getGroupTeachingTip: () => calls.getGroupTeachingTip({ ...math, user_id: '1001' }),
    queryResourceLearnLengthTotal: () => calls.queryResourceLearnLengthTotal(resource),
    queryResourceStudentLearnLength: () => calls.queryResourceStudentLearnLength(resource),
    queryResourceEveryStudyLearnLength: () => calls.queryResourceEveryStudyLearnLength(resource),
    getUnreadCourseNotice: () => calls.getUnreadCourseNotice(math),
    queryAnnouncementList: () => calls.queryAnnouncementList({ ...math, page_index: 1 }),
    querySubgroupSharedResource: () => calls.querySubgroupSharedResource(math),
    queryMembersNotInSubgroupSchema: () => calls.queryMembersNotInSubgroupSchema(scheme),
    querySubgroupMembers: () => calls.querySubgroupMembers({ ...math, subgroup_groups_id: 'assigned-1' }),
  };
  const refused: string[] = [];
  for (const [name, ask] of Object.entries(asked)) {
    const answer = await ask();
    const reason = select(({ home }) => home.remindSetting.content);
    // Both checks are needed. A refused call may still return `[]`, which is truthy, so just the
    // toast gives it away; a call without an answer returns `undefined`.
    if (!answer || reason) refused.push(`${name}: ${reason}`);
    // Clears the toast, or the reason for one refusal would be counted against the next call too.
    toast_cancel();
  }
  // Comparing the whole list at the end reports every refused call by name, not just the first.
  expect(refused).toEqual([]);
});

// Callers can tell three cases apart: a refusal gives `[]` for a list, a dropped request gives
// `undefined`, and a success with `null` data gives `{}` for an object.
test('a refusal gives something empty, no answer nothing', async () => {
  await school.fail('group/class/list', { body: { success: false, code: 50001 } });
  expect(await calls.getGroupClassList(math)).toEqual([]);
  await school.fail('group/class/list', { drop: true });
  expect(await calls.getGroupClassList(math)).toBeUndefined();
  await school.fail('queryTaskDetails', { body: { success: true, data: null } });
  expect(await calls.queryTaskDetails({ ...math, task_id: 'none' })).toEqual({});
});

test('sub-groups come in the order of their numbers', async () => {
  // 10 and 2 expose a sort by text, which would give 1, 10, 2.
  const subgroups = [{ group_number: 10 }, { group_number: 2 }, { group_number: 1 }];
  await school.fail('querySubgroupMemberDetail', { body: { success: true, data: { subgroups } } });
  const numbers = (await calls.querySubgroupMemberDetails(scheme))?.map(({ group_number }) => group_number);
  expect(numbers).toEqual([1, 2, 10]);
});

test('only people from outside say what they are to get recommendations', async () => {
  for (const role of [4, 8]) await calls.getResourceRecommend({ ...math, role });
  const queries = (await school.requests('resource/recommend')).map(({ query }) => query);
  // Role 4 is left out of the query altogether. Role 8 is sent, and comes back as the text '8'
  // because a query string has no numbers.
  expect(queries).toEqual([math, { ...math, role: '8' }]);
});

test('the form of an announcement closes once the school has taken it', async () => {
  const { screen } = await openApp();
  // Waits for the first screen before pushing, so that the form lies on top of `root`, where the
  // last check expects to land.
  await screen.findByLabelText('我的');
  push('courseNotice');
  // A function, because the route has to be read afresh at each check.
  const top = () => getRootState().routes?.at(-1)?.name;
  await until(() => top() === 'courseNotice');
  // This answer serves one request: the identical second call below succeeds without a reset. The
  // refused first call must leave the form open, so that the text isn't lost.
  await school.fail('group/announcement', { body: { success: false, code: 50001 } });
  await calls.addAnnouncement({ ...math, content: '周五停课' });
  expect(top()).toBe('courseNotice');
  await calls.addAnnouncement({ ...math, content: '周五停课' });
  expect(select(({ home }) => home.remindSetting.content)).toBe('发布公告成功');
  expect(top()).toBe('root');
});
