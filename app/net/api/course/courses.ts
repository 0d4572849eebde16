/*
 * Describes the requests about courses: finding and listing them, creating, changing and joining
 * them, and their settings, applications, outline and announcements. Each entry ties a path to the
 * fields it takes and, where the data is used, to a reader for it. Requests that return a course
 * share the `Course` reader, whether it comes alone or in a list. Some changes return only the
 * changed field, such as `custom_info` or `is_resource_auto_public`, and are read as small
 * records, so their data cannot replace a whole course.
 */
import type { CourseChange, NewCourse } from '#/actions/course/courses';
import { isEmpty } from '#/domain/json';
import { flag, list, listIn, listOrEmpty, number, record, text } from '#/domain/read';
import {
  Announcement,
  Course,
  CourseApplication,
  CourseConfig,
  CourseNotice,
  CourseOutline,
  CourseSite,
  EndSetting,
  type Role,
} from '#/domain/records';
import { service } from '../../endpoint';

/**
 * Several paths serve two requests that differ only in the verb: a GET of `group/application`
 * reads the applications and a POST changes one, and `group/announcement/:id` is changed by PUT
 * and removed by DELETE.
 */
const inner = service('baseApi_inner');

/**
 * For visited and collected courses only. Announcements and trends name the page `page_index`, so
 * this type does not fit them. The two lists also sit under different keys of the data,
 * `groupInfos` and `groups`.
 */
type Paged = { page_num: number; page_size: number };
/**
 * Shared by joining with and without verification, so a caller can send the same fields to either
 * path. Class and role may be left out, the course may not.
 */
type Joining = { group_id: string; class_id?: string; role?: Role };

/**
 * `queryAnnouncementList` puts `{ count: 0 }` in place of an empty value before it calls this
 * reader. That record has no `data`, which is why the list is read with `listOrEmpty` and not with
 * `list`.
 */
const announcementPage = record({ data: listOrEmpty(Announcement) }, { count: number });

/** The home page, lists of courses, a course, its outline and announcements. */
export const courseApi = {
  homeStat: inner.get<undefined>('statistics/mobile/homeStat'),
  groupBySiteId: inner.get<{ site_id: string }>('group/site_id/:site_id').gives(CourseSite),
  groupConfig: inner.get<undefined>('config').gives(CourseConfig),
  queryStudentGroups: inner.get<{ time_flag: number }>('group/student/groups').gives(list(Course)),
  queryTeacherGroups: inner.get<{ time_flag: number }>('group/teacher/groups').gives(list(Course)),
  groupVisits: inner.get<Paged>('group/myVisited').gives(listIn('groupInfos', Course)),
  queryGroup: inner.get<{ group_id: string }>('group/queryGroup/:group_id').gives(Course),
  queryGroupByKey: inner.get<{ key: string }>('group/queryGroup').mayGive(Course),
  deleteGroup: inner.post<{ group_id: string }>('group/delGroup').mayGive(list(record({}, { name: text }))),
  quitGroup: inner.post<{ group_id: string }>('group/quitGroup'),
  addGroup: inner.post<NewCourse>('group/addGroup').mayGive(Course),
  updateGroup: inner.post<{ group_id: string; updateInfo: CourseChange }>('group/updateGroup').mayGive(Course),
  updateGroupTheme: inner
    .post<{ group_id: string; custom_info: string }>('group/customInfo')
    .mayGive(record({}, { custom_info: text })),
  joinGroup: inner.post<Joining>('group/joinGroup'),
  joinGroupNoVerify: inner.post<Joining>('group/joinGroupNoVerify'),
  queryGroupCollects: inner.get<Paged>('group/myCollect').gives(listIn('groups', Course)),
  groupFiledSetting: inner
    .get<{ group_id: string }>('group/filed/setting')
    .mayGive(record({}, { end_setting: EndSetting })),
  groupEndSetting: inner
    .post<{ group_id: string; can_watch_module: number[] }>('group/end/setting')
    .mayGive(record({}, { end_setting: EndSetting })),
  groupApplication: inner.get<{ group_id: string }>('group/application').gives(listOrEmpty(CourseApplication)),
  updateGroupApplication: inner
    .post<CourseApplication & { group_id: string }>('group/application')
    .mayGive(CourseApplication),
  queryGroupAccessAuth: inner
    .get<{ group_id: string; role_type: number }>('group/access/authorization')
    .mayGive(record({}, { access_group_token: text })),
  groupResourceAutoPublic: inner
    .post<{ group_id: string; is_resource_auto_public: boolean }>('group/resource/auto_public')
    .mayGive(record({}, { is_resource_auto_public: flag })),
  groupResourceAllPublic: inner.post<{ group_id: string; is_all_public: boolean }>('group/resource/all_public'),
  queryOutlineByGroup: inner.get<{ group_id: string }>('courseOutline/queryByGroup').gives(list(CourseOutline)),
  courseOutlineUpdate: inner
    .post<{ group_id: string; course_outline_id: string; content: string }>('courseOutline/update')
    .mayGive(CourseOutline),
  publishOutline: inner.post<{ group_id: string; course_outline_id: string }>('group/announcement'),
  queryAnnouncementList: inner
    .get<{ group_id: string; page_index: number; page_size: number }>('group/announcement/list')
    .gives((value) => announcementPage(isEmpty(value) ? { count: 0 } : value)),
  putAnnouncement: inner.put<{ group_id: string; id: string; content: string }>('group/announcement/:id'),
  deleteAnnouncement: inner.del<{ group_id: string; id: string }>('group/announcement/:id'),
  addAnnouncement: inner.post<{ group_id: string; content: string }>('group/announcement/v2').mayGive(Announcement),
  queryNotices: inner.get('notice/queryNotices'),
  queryCourseTrends: inner
    .get<{ group_id: string; page_index: number; page_size: number; msg_codes: string }>('group/trends')
    .gives(record({ list: list(CourseNotice) }, {})),
};
