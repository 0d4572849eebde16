import type { CourseChange, NewCourse } from '#/actions/course/courses';
import type { Course, CourseConfig, CourseNotice, CourseOutline, EndSetting, Role } from '#/domain/records';
import type { Announcement, CourseApplication } from '#/domain/study';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

type Paged = { page_num: number; page_size: number };
type Joining = { group_id: string; class_id?: string; role?: Role };

/** The home page, lists of courses, a course, its outline and announcements. */
export const courseApi = {
  homeStat: inner.get<undefined>('statistics/mobile/homeStat'),
  groupBySiteId: inner.get<{ site_id: string }, Course>('group/site_id/:site_id'),
  groupConfig: inner.get<undefined, CourseConfig>('config'),
  queryStudentGroups: inner.get<{ time_flag: number }, Course[]>('group/student/groups'),
  queryTeacherGroups: inner.get<{ time_flag: number }, Course[]>('group/teacher/groups'),
  groupVisits: inner.get<Paged, { groupInfos?: Course[] } | undefined>('group/myVisited'),
  queryGroup: inner.get<{ group_id: string }, Course>('group/queryGroup/:group_id'),
  queryGroupByKey: inner.get<{ key: string }, Course>('group/queryGroup'),
  deleteGroup: inner.post<{ group_id: string }, Pick<Course, 'name'>[]>('group/delGroup'),
  quitGroup: inner.post<{ group_id: string }>('group/quitGroup'),
  addGroup: inner.post<NewCourse, Course>('group/addGroup'),
  updateGroup: inner.post<{ group_id: string; updateInfo: CourseChange }, Course>('group/updateGroup'),
  updateGroupTheme: inner.post<{ group_id: string; custom_info: string }, Pick<Course, 'custom_info'>>(
    'group/customInfo',
  ),
  joinGroup: inner.post<Joining>('group/joinGroup'),
  joinGroupNoVerify: inner.post<Joining>('group/joinGroupNoVerify'),
  queryGroupCollects: inner.get<Paged, { groups?: Course[] } | undefined>('group/myCollect'),
  groupFiledSetting: inner.get<{ group_id: string }, { end_setting?: EndSetting } | undefined>('group/filed/setting'),
  groupEndSetting: inner.post<
    { group_id: string; can_watch_module: number[] },
    { end_setting?: EndSetting } | undefined
  >('group/end/setting'),
  groupApplication: inner.get<{ group_id: string }, CourseApplication[]>('group/application'),
  updateGroupApplication: inner.post<CourseApplication & { group_id: string }, CourseApplication>('group/application'),
  queryGroupAccessAuth: inner.get<{ group_id: string; role_type: number }, { access_group_token?: string } | undefined>(
    'group/access/authorization',
  ),
  groupResourceAutoPublic: inner.post<{ group_id: string; is_resource_auto_public: boolean }, Course>(
    'group/resource/auto_public',
  ),
  groupResourceAllPublic: inner.post<{ group_id: string; is_all_public: boolean }>('group/resource/all_public'),
  queryOutlineByGroup: inner.get<{ group_id: string }, CourseOutline[]>('courseOutline/queryByGroup'),
  courseOutlineUpdate: inner.post<{ group_id: string; course_outline_id: string; content: string }, CourseOutline>(
    'courseOutline/update',
  ),
  publishOutline: inner.post<{ group_id: string; course_outline_id: string }>('group/announcement'),
  queryAnnouncementList: inner.get<
    { group_id: string; page_index: number; page_size: number },
    { data: Announcement[]; count: number }
  >('group/announcement/list'),
  putAnnouncement: inner.put<{ group_id: string; id: string; content: string }>('group/announcement/:id'),
  deleteAnnouncement: inner.del<{ group_id: string; id: string }>('group/announcement/:id'),
  addAnnouncement: inner.post<{ group_id: string; content: string }>('group/announcement/v2'),
  queryNotices: inner.get('notice/queryNotices'),
  queryCourseTrends: inner.get<
    { group_id: string; page_index: number; page_size: number; msg_codes: string },
    { list: CourseNotice[] }
  >('group/trends'),
};
