import { nowAs } from '#/domain/dates';
import type { Role, Subgroup } from '#/domain/records';
import { ADMINISTRATOR, REVIEWER, SUPERVISOR, VISITOR } from '#/domain/roles';
import { byNumber } from '#/domain/subgroups';
import { toast_success } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import type { Answer } from './answer';
import { HomeApi, MessageApi } from './api';
import type { Endpoint } from './endpoint';

/**
 * What single screens ask for around a course. A refusal gives an empty list or record, since the user has seen the
 * reason; no answer gives nothing, so that a screen can keep what it shows. Who wants the whole answer calls the
 * endpoint itself.
 */

const dataOr =
  <F, A, Empty>(ask: Endpoint<F, A>, empty: () => Empty) =>
  async (fields: F): Promise<NonNullable<A> | Empty | undefined> => {
    const answer = await (ask as (fields: F) => Promise<Answer<A>>)(fields);
    return answer && ((answer.success ? answer.data : undefined) ?? empty());
  };
const list = <F, Entry>(ask: Endpoint<F, Entry[]>) => dataOr(ask, (): Entry[] => []);
const record = <F, A extends object | undefined>(ask: Endpoint<F, A>) =>
  dataOr(ask, (): Partial<NonNullable<A>> => ({}));
const nothing = () => undefined;

/* The course */

export const getOpenCourse = dataOr(HomeApi.getOpenCourse, nothing);
export const getGroupClassList = list(HomeApi.groupClassList);
/** The key to a course for people who visit, review or supervise it; `session.access_group_token` keeps it. */
export const queryGroupAccessAuth = record(HomeApi.queryGroupAccessAuth);
export const queryGroupApplication = list(HomeApi.groupApplication);
export const updateGroupApplication = record(HomeApi.updateGroupApplication);
export const queryMemberApplyInfo = list(HomeApi.queryMemberApplyInfo);

/* Resources */

export const queryResource = ({ node_id, is_scan_resource = false }: { node_id: string; is_scan_resource?: boolean }) =>
  HomeApi.classResourceInfo({ node_id, is_scan_resource });
export const querySubgroupResource = HomeApi.subgroupResourceInfo;
export const getResourceByQrcode = record(HomeApi.getResourceByQrcode);
export const recordResourceHistory = (fields: { group_id: string; resource_id: string }) =>
  void HomeApi.recordResourceHistory(fields);
export const getResourceRecordHistory = list(HomeApi.getResourceRecordHistory);
export const getResourceKnowledge = list(HomeApi.getResourceKnowledge);
export const getResourceBindTag = list(HomeApi.getResourceBindTag);

const recommended = list(HomeApi.resourceRecommend);
const FROM_OUTSIDE: Role[] = [SUPERVISOR, ADMINISTRATOR, VISITOR, REVIEWER];
/** Members are known to the server; the others say what they are. */
export const getResourceRecommend = ({ group_id, role }: { group_id: string; role: Role }) =>
  recommended(FROM_OUTSIDE.includes(role) ? { group_id, role } : { group_id });

/* Files and videos */

/** Where a stored file is to be had. Recordings come in the form that every phone can play. */
export async function queryResourceInfo(file: { quote_id: string }) {
  const answer = await HomeApi.sourceInfo(file);
  if (!answer?.success) return answer;
  const { url, audio_transcode_url } = answer.data;
  return { ...answer, data: { ...answer.data, url: audio_transcode_url || url } };
}
export const getVideoVod = record(HomeApi.video_vod);
export const getVideoRecordInfo = record(HomeApi.video_record);
const authorizeVideo = dataOr(HomeApi.video_auth_vod, nothing);
export const getAliyunUploadVod = ({ file_name, file_size = 0 }: { file_name: string; file_size?: number }) =>
  authorizeVideo({ title: `${nowAs('YYYY-MM-DD-HH-mm-ss')}_${file_name}`, file_name, file_size });

/* Tasks and question sets */

export const autocompleteVodTask = HomeApi.checkVodTaskStatus;
export const queryPaperInfo = record(HomeApi.queryPaper);
export const checkSurveyScore = record(HomeApi.checkSurveyScore);
export const querySharedAnswerRecords = list(HomeApi.querySharedAnswerRecords);
export const queryStudentFinishInfo = record(HomeApi.queryStudenFinishInfo);
export const queryTaskDetails = record(HomeApi.queryTaskDetails);

/* How people study and teach */

export const getGradeStudentTip = record(HomeApi.gradeStudentTip);
export const getGroupTeachingTip = record(HomeApi.groupTeachingTip);
export const queryResourceLearnLengthTotal = record(HomeApi.queryResourceLearnTotal);
export const queryResourceStudentLearnLength = record(HomeApi.queryResourceStudyLearn);
export const queryResourceEveryStudyLearnLength = list(HomeApi.queryResourceEveryStudy);

/* Announcements */

const courseNotices = record(MessageApi.queryCourseNotices);
export const getUnreadCourseNotice = ({ group_id }: { group_id: string }) =>
  courseNotices({ group_id, page_size: 1000, msg_status: 0 });
const announcements = record(HomeApi.queryAnnouncementList);
export const queryAnnouncementList = (page: { group_id: string; page_index: number; page_size?: number }) =>
  announcements({ page_size: 10, ...page });

/** Changes an announcement; once that is done, the screen of the change closes. */
const change =
  <F>(ask: Endpoint<F, unknown>, done: string) =>
  async (fields: F) => {
    const screen = currentScreen();
    const answer = await (ask as (fields: F) => Promise<Answer<unknown>>)(fields);
    if (!answer?.success) return;
    toast_success(done);
    screen.close();
  };
export const addAnnouncement = change(HomeApi.addAnnouncement, '发布公告成功');
export const updateAnnouncement = change(HomeApi.putAnnouncement, '更新公告成功');
export const delAnnouncement = change(HomeApi.deleteAnnouncement, '删除公告成功');

/* Sub-groups */

export const querySubgroupSharedResource = list(HomeApi.querySubgroupSharedResource);
export const sharedSubgroupResource = record(HomeApi.shareSubgroupResource);
export const queryMembersNotInSubgroupSchema = list(HomeApi.queryMembsersNotInSubgroupSchema);
export const querySubgroupMembers = list(HomeApi.querySubgroupMembers);
const schemeDetails = record(HomeApi.querySubgroupMemberDetail);
/** The sub-groups of a scheme with their members. */
export async function querySubgroupMemberDetails(fields: { group_id: string; subgroup_schemas_id: string }) {
  const details = await schemeDetails(fields);
  return details && byNumber(details.subgroups);
}
/** A sub-group that is made by hand has room for the whole course. */
export const addSubgroup = (subgroup: Omit<Subgroup, 'id' | 'member_counts'>) =>
  HomeApi.addSubgroup({ ...subgroup, member_counts: 5000 });
export const { moveSubgroupMember, removeSubgroupMember } = HomeApi;
