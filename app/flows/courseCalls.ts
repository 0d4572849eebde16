import { asListed, courseOfSite, MOOC } from '#/domain/courses';
import { nowAs } from '#/domain/dates';
import type { Member, Role, Subgroup } from '#/domain/records';
import { translateRichText } from '#/domain/richText';
import { ADMINISTRATOR, isVisitor, REVIEWER, SUPERVISOR, VISITOR } from '#/domain/roles';
import { byNumber } from '#/domain/subgroups';
import { choose, proceed } from '#/feedback/dialog';
import { tellForbidden, tellGone } from '#/feedback/resources';
import { toast_fail, toast_success, toastIfNoResponse } from '#/feedback/toast';
import { type Answer, withData } from '#/net/answer';
import { HomeApi, MessageApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';
import { readState } from '#/session/session';
import { changeCourse } from './course/openedCourse';
import { withUnsent } from './watched';

/**
 * What screens ask for around a course, where a plain call of the endpoint doesn't do. Each of these gives an answer as
 * endpoints do: accepted, refused or, undefined, none.
 */

/* Courses that may be in none of the user's lists */

/** A course as it is now, with the role that the user has in it. Their own lists may be older: they learn it too. */
export const queryCourse = ({ group_id }: { group_id: string }) =>
  withData(HomeApi.queryGroup({ group_id }), (found) => {
    const course = asListed({ ...found, name: found.site_name || found.name });
    if (!isVisitor(course.role)) changeCourse(course.id, (listed) => ({ ...listed, ...course }));
    return course;
  });

export const getGroupInfoBySiteId = ({ site_id }: { site_id: string }) =>
  withData(HomeApi.groupBySiteId({ site_id }), (site) => courseOfSite(site_id, site));

/* Resources, files and videos */

const FROM_OUTSIDE: Role[] = [SUPERVISOR, ADMINISTRATOR, VISITOR, REVIEWER];
/** Members are known to the server; the others say what they are. */
export const getResourceRecommend = ({ group_id, role }: { group_id: string; role: Role }) =>
  HomeApi.resourceRecommend(FROM_OUTSIDE.includes(role) ? { group_id, role } : { group_id });

/** Where a stored file is to be had. Recordings come in the form that every phone can play. */
export const queryResourceInfo = (file: { quote_id: string }) =>
  withData(HomeApi.sourceInfo(file), (stored) => ({ ...stored, url: stored.audio_transcode_url || stored.url }));

/** How far the user has come with a film or sound: an empty record for a new one, nothing when that can't be had. */
export const getVideoRecordInfo = (media: { media_id: string }) =>
  withUnsent(
    media.media_id,
    HomeApi.video_record(media).then((answer) => (answer?.success ? (answer.data ?? {}) : undefined)),
  );

const NO_RIGHT = 50001;
/** A document, also one that somebody else shares; `reader` is who came to it by a share. */
export async function queryResourceAnywayInfo(node_id: string, reader?: string) {
  const answer = await HomeApi.queryNodeAnyway({ node_id, ...(reader && { from_type: 1, from_user_id: reader }) });
  if (answer && !answer.success) {
    if (answer.code === NO_RIGHT) tellForbidden();
    else tellGone();
  }
  return answer;
}

/** Leave to store a video. */
export const getAliyunUploadVod = ({ file_name, file_size = 0 }: { file_name: string; file_size?: number }) =>
  HomeApi.video_auth_vod({ title: `${nowAs('YYYY-MM-DD-HH-mm-ss')}_${file_name}`, file_name, file_size });

const PAGE = 50;
/** The entries of a long list that are meant, which are so many; without those that are no more. */
async function findInPages<Entry>(
  ask: (page: number, size: number) => Promise<Answer<{ data: Entry[]; count?: number }>>,
  isMeant: (entry: Entry) => boolean,
  most = 1,
): Promise<Answer<Entry[]>> {
  const found: Entry[] = [];
  // The school may give fewer at a time.
  for (let page = 1, seen = 0; ; page++) {
    const answer = await ask(page, PAGE);
    if (!answer?.success) return answer;
    const { data, count } = answer.data;
    found.push(...data.filter(isMeant));
    seen += data.length;
    if (found.length >= most || !data.length || seen === count) return { success: true, data: found };
  }
}

/* People */

/** Some members of the open course as they are by now, without those who have left. A MOOC course tells them in pages. */
export function membersNow(group_id: string, people: Pick<Member, 'user_id' | 'student_number'>[]) {
  const meant = new Set(people.map(({ user_id }) => user_id));
  const isMeant = ({ user_id }: Member) => meant.has(user_id);
  if (readState(({ home }) => home.course.course_property) !== MOOC)
    return withData(HomeApi.queryMembers({ group_id, random: Date.now() }), (members) => members.filter(isMeant));
  const student_number = (people.length === 1 && people[0]?.student_number) || '';
  const among = { group_id, student_number, class_id: '', name: '', keyword: '', page_size: 200 };
  return findInPages((page) => HomeApi.queryMoocMembers({ ...among, page }), isMeant, meant.size);
}

/* Announcements */

export const getUnreadCourseNotice = ({ group_id }: { group_id: string }) =>
  MessageApi.queryCourseNotices({ group_id, page_size: 1000, msg_status: 0 });

/** Changes an announcement; once that is done, the screen of the change closes. */
const change =
  <F>(ask: (fields: F) => Promise<Answer<unknown>>, done: string) =>
  async (fields: F) => {
    const screen = currentScreen();
    const answer = await ask(fields);
    if (answer?.success) {
      toast_success(done);
      screen.close();
    }
    return answer;
  };
type NewAnnouncement = { group_id: string; content: string };
/**
 * `isAgain` says that it was sent before and no answer came: the class may have read it. `takeLatest` is the newest one that the
 * user had seen by then, since the same words may have been announced before.
 */
export const addAnnouncement = change(
  async ({ latest, isAgain, ...announcement }: NewAnnouncement & { latest?: string; isAgain?: boolean }) => {
    if (isAgain) {
      const { group_id, content } = announcement;
      const listed = await toastIfNoResponse(HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 }));
      if (!listed?.success) return listed;
      const [newest] = listed.data.data;
      if (newest && newest.id !== latest && newest.content === content) return { success: true, data: newest };
    }
    return HomeApi.addAnnouncement(announcement);
  },
  '发布公告成功',
);

/** Whether the user's text takes the place of a colleague's. */
const askWhether = (theirs: string, mine: string) =>
  choose('其他人也修改了', `公告内容\n对方：${theirs}\n我的：${mine}`, [
    [{ text: '用对方的' }, false],
    [proceed('用我的'), true],
  ]);
/** An announcement as it reads by now, which only the list tells; nothing where it is no more. */
const announcementNow = (group_id: string, id: string) =>
  withData(
    findInPages(
      (page_index, page_size) => HomeApi.queryAnnouncementList({ group_id, page_index, page_size }),
      (listed) => listed.id === id,
    ),
    ([found]) => found && { content: translateRichText(found.content) },
  );
type AnnouncementChange = { group_id: string; id: string; opened: string; content: string };
/** `opened` is the text that the user began to change. Where a colleague has changed it since, the user is asked. */
export const updateAnnouncement = change(async ({ opened, content, ...place }: AnnouncementChange) => {
  const now = await toastIfNoResponse(announcementNow(place.group_id, place.id));
  if (!now?.success) return;
  if (!now.data) return void toast_fail('该公告已被删除，无法修改');
  const theirs = now.data.content;
  // Everybody is told of what is published, also if it says the same.
  const isMine = theirs === opened || (theirs !== content && (await askWhether(theirs, content)));
  if (isMine === undefined) return;
  return isMine ? HomeApi.putAnnouncement({ ...place, content }) : { success: true, data: undefined };
}, '更新公告成功');
export const delAnnouncement = change(HomeApi.deleteAnnouncement, '删除公告成功');

/* Sub-groups */

/** The sub-groups of a scheme with their members. */
export const querySubgroupMemberDetails = (fields: { group_id: string; subgroup_schemas_id: string }) =>
  withData(HomeApi.querySubgroupMemberDetail(fields), (details) => byNumber(details?.subgroups));

/** A sub-group that is made by hand has room for the whole course. */
export const addSubgroup = (subgroup: Omit<Subgroup, 'id' | 'member_counts'>) =>
  HomeApi.addSubgroup({ ...subgroup, member_counts: 5000 });
