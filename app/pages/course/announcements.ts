import { UNREAD } from '#/domain/messages';
import { translateRichText } from '#/domain/richText';
import { askChoice, confirmButton } from '#/feedback/dialog';
import { toast_fail, toast_success } from '#/feedback/toast';
import { HomeApi, MessageApi } from '#/net/api';
import { findInPages } from '#/net/findInPages';
import { type ApiResponse, mapData } from '#/net/response';
import { currentScreen } from '#/session/navigation';

export const getUnreadCourseNotice = ({ group_id }: { group_id: string }) =>
  MessageApi.queryCourseNotices({ group_id, page_size: 1000, msg_status: UNREAD });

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
 * `opened` is the text before the user's edit, `unconfirmed` are those that were sent without a response. If a colleague
 * has published another one since, the user decides which one stays.
 */
export const updateAnnouncement = announcementChange(
  async ({ opened, unconfirmed, content, ...place }: AnnouncementChange) => {
    const now = await announcementNow(place.group_id, place.id);
    if (!now?.success) return;
    if (!now.data) return void toast_fail('该公告已被删除，无法修改');
    const theirs = now.data.content;
    // Each update notifies the whole course, so a text that a colleague has already published is not sent again.
    const replacesTheirs =
      theirs === opened ||
      (theirs !== content && (unconfirmed.includes(theirs) || (await confirmOverwrite(theirs, content))));
    if (replacesTheirs === undefined) return;
    return replacesTheirs ? HomeApi.putAnnouncement({ ...place, content }) : { success: true, data: undefined };
  },
  '更新公告成功',
);

export const delAnnouncement = announcementChange(HomeApi.deleteAnnouncement, '删除公告成功');
