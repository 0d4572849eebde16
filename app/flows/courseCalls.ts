import { asListed, courseFromSite, MOOC } from '#/domain/courses';
import { formatNow } from '#/domain/dates';
import type { Member, Role, Subgroup } from '#/domain/records';
import { translateRichText } from '#/domain/richText';
import { ADMINISTRATOR, isVisitor, REVIEWER, SUPERVISOR, VISITOR } from '#/domain/roles';
import { sortByNumber } from '#/domain/subgroups';
import type { SupervisorResult } from '#/domain/supervision';
import { askChoice, confirmButton } from '#/feedback/dialog';
import { toastDeleted, toastForbidden } from '#/feedback/resources';
import { toast_fail, toast_success } from '#/feedback/toast';
import { HomeApi, MessageApi, QMApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { currentScreen } from '#/session/navigation';
import { readState } from '#/session/session';
import { changeCourse } from './course/currentCourse';
import { withUnsentReports } from './watchReports';

/**
 * Requests about courses that need more than a plain call of the endpoint. Each returns an `ApiResponse`, as endpoints do.
 */

/* Courses that may be in none of the user's lists */

/** Loads a course with the user's role in it, and updates the user's course lists with it. */
export const queryCourse = ({ group_id }: { group_id: string }) =>
  mapData(HomeApi.queryGroup({ group_id }), (found) => {
    const course = asListed({ ...found, name: found.site_name || found.name });
    if (!isVisitor(course.role)) changeCourse(course.id, (listed) => ({ ...listed, ...course }));
    return course;
  });

export const getGroupInfoBySiteId = ({ site_id }: { site_id: string }) =>
  mapData(HomeApi.groupBySiteId({ site_id }), (site) => courseFromSite(site_id, site));

/* Resources, files and videos */

const FROM_OUTSIDE: Role[] = [SUPERVISOR, ADMINISTRATOR, VISITOR, REVIEWER];
/** The server knows the role of members; all others have to send theirs. */
export const getResourceRecommend = ({ group_id, role }: { group_id: string; role: Role }) =>
  HomeApi.resourceRecommend(FROM_OUTSIDE.includes(role) ? { group_id, role } : { group_id });

/** The address of a stored file. Audio recordings come as the transcoded version that every phone can play. */
export const queryResourceInfo = (file: { quote_id: string }) =>
  mapData(HomeApi.sourceInfo(file), (stored) => ({ ...stored, url: stored.audio_transcode_url || stored.url }));

/** How far the user has come with a video or audio file: an empty record for a new one, undefined without an answer. */
export const getVideoRecordInfo = (media: { media_id: string }) =>
  withUnsentReports(
    media.media_id,
    HomeApi.video_record(media).then((answer) => (answer?.success ? (answer.data ?? {}) : undefined)),
  );

const NO_RIGHT = 50001;
/** Loads a document, which may be somebody else's. `reader` is the user's id if they follow a share link. */
export async function queryResourceAnywayInfo(node_id: string, reader?: string) {
  const answer = await HomeApi.queryNodeAnyway({ node_id, ...(reader && { from_type: 1, from_user_id: reader }) });
  if (answer && !answer.success) {
    if (answer.code === NO_RIGHT) toastForbidden();
    else toastDeleted();
  }
  return answer;
}

/** Requests permission to upload a video. */
export const getAliyunUploadVod = ({ file_name, file_size = 0 }: { file_name: string; file_size?: number }) =>
  HomeApi.video_auth_vod({ title: `${formatNow('YYYY-MM-DD-HH-mm-ss')}_${file_name}`, file_name, file_size });

const SEARCH_PAGE_SIZE = 50;
/** Searches a paged list, and stops once it has found `max` matches. */
async function findInPages<Entry>(
  request: (page: number, size: number) => Promise<ApiResponse<{ data: Entry[]; count?: number }>>,
  isMatch: (entry: Entry) => boolean,
  max = 1,
): Promise<ApiResponse<Entry[]>> {
  const found: Entry[] = [];
  // The server may return smaller pages than requested.
  for (let page = 1, received = 0; ; page++) {
    const answer = await request(page, SEARCH_PAGE_SIZE);
    if (!answer?.success) return answer;
    const { data, count } = answer.data;
    found.push(...data.filter(isMatch));
    received += data.length;
    if (found.length >= max || !data.length || received === count) return { success: true, data: found };
  }
}

/* People */

/**
 * Loads the current records of some members of the current course, without those who have left. MOOC courses list members
 * in pages.
 */
export function queryCurrentMembers(group_id: string, people: Pick<Member, 'user_id' | 'student_number'>[]) {
  const ids = new Set(people.map(({ user_id }) => user_id));
  const isWanted = ({ user_id }: Member) => ids.has(user_id);
  if (readState(({ home }) => home.course.course_property) !== MOOC)
    return mapData(HomeApi.queryMembers({ group_id, random: Date.now() }), (members) => members.filter(isWanted));
  const student_number = (people.length === 1 && people[0]?.student_number) || '';
  const among = { group_id, student_number, class_id: '', name: '', keyword: '', page_size: 200 };
  return findInPages((page) => HomeApi.queryMoocMembers({ ...among, page }), isWanted, ids.size);
}

/* Announcements */

export const getUnreadCourseNotice = ({ group_id }: { group_id: string }) =>
  MessageApi.queryCourseNotices({ group_id, page_size: 1000, msg_status: 0 });

/** Shows a toast and closes the form once the server has accepted the change. */
const announcementChange =
  <F>(request: (fields: F) => Promise<ApiResponse<unknown>>, successText: string) =>
  async (fields: F) => {
    const screen = currentScreen();
    const answer = await request(fields);
    if (answer?.success) {
      toast_success(successText);
      screen.close();
    }
    return answer;
  };
type NewAnnouncement = { group_id: string; content: string };
/**
 * `unconfirmed` are texts that were sent before without a response: if one of them is published, it is updated. `latest`
 * is the newest announcement that the user had seen then, since an older one may have the same text.
 */
export const addAnnouncement = announcementChange(
  async ({
    latest,
    unconfirmed = [],
    ...announcement
  }: NewAnnouncement & { latest?: string; unconfirmed?: string[] }) => {
    if (unconfirmed.length) {
      const { group_id, content } = announcement;
      const listed = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
      if (!listed?.success) return listed;
      const [newest] = listed.data.data;
      if (newest?.content && newest.id !== latest && unconfirmed.includes(newest.content))
        return newest.content === content
          ? { success: true, data: newest }
          : HomeApi.putAnnouncement({ group_id, id: newest.id, content });
    }
    return HomeApi.addAnnouncement(announcement);
  },
  '发布公告成功',
);

/** Asks whether the user's text should replace a colleague's. */
const confirmOverwrite = (theirs: string, mine: string) =>
  askChoice('其他人也修改了', `公告内容\n对方：${theirs}\n我的：${mine}`, [
    [{ text: '用对方的' }, false],
    [confirmButton('用我的'), true],
  ]);
/** The current text of an announcement, or undefined if it was deleted. Only the list contains it. */
const announcementNow = (group_id: string, id: string) =>
  mapData(
    findInPages(
      (page_index, page_size) => HomeApi.queryAnnouncementList({ group_id, page_index, page_size }),
      (listed) => listed.id === id,
    ),
    ([found]) => found && { content: translateRichText(found.content) },
  );
type AnnouncementChange = { group_id: string; id: string; opened: string; unconfirmed: string[]; content: string };
/**
 * `opened` is the text before the user's edit, `unconfirmed` are those that were sent without a response. If a colleague has
 * published another one since, the user decides which one stays.
 */
export const updateAnnouncement = announcementChange(
  async ({ opened, unconfirmed, content, ...place }: AnnouncementChange) => {
    const now = await announcementNow(place.group_id, place.id);
    if (!now?.success) return;
    if (!now.data) return void toast_fail('该公告已被删除，无法修改');
    const theirs = now.data.content;
    // Each update notifies the whole course, so a text that a colleague has already published is not sent again.
    const isMine =
      theirs === opened ||
      (theirs !== content && (unconfirmed.includes(theirs) || (await confirmOverwrite(theirs, content))));
    if (isMine === undefined) return;
    return isMine ? HomeApi.putAnnouncement({ ...place, content }) : { success: true, data: undefined };
  },
  '更新公告成功',
);
export const delAnnouncement = announcementChange(HomeApi.deleteAnnouncement, '删除公告成功');

/* Supervision */

/** The current version of a feedback, or undefined if it was deleted. Only the list contains it. */
export const feedbackNow = ({ id, siteId, supervisorUserId = '', schoolId }: SupervisorResult) =>
  mapData(
    findInPages(
      (pageNum, pageSize) =>
        mapData(
          QMApi.getSupervisorIdeaPage({ pageNum, pageSize, siteId, supervisorUserId, schoolId }),
          ({ records, total }) => ({ data: records, count: total }),
        ),
      (listed) => listed.id === id,
    ),
    ([found]) => found,
  );

/* Sub-groups */

/** The sub-groups of a scheme with their members. */
export const querySubgroupMemberDetails = (fields: { group_id: string; subgroup_schemas_id: string }) =>
  mapData(HomeApi.querySubgroupMemberDetail(fields), (details) => sortByNumber(details?.subgroups));

/** A sub-group that a teacher adds has room for the whole course. */
export const addSubgroup = (subgroup: Omit<Subgroup, 'id' | 'member_counts'>) =>
  HomeApi.addSubgroup({ ...subgroup, member_counts: 5000 });
