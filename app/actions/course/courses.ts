/*
 * Defines the actions for course lists, single courses, outlines, notices and course settings.
 * Payloads show how a list is updated: the student and teacher lists travel as whole arrays,
 * visited and collected courses as a `Page`, and `setOneTeachGroup` and `setOneStudyGroup` as a
 * change to a list. Some strings differ from their keys, as with `setCourse` and
 * `GROUP_SET_CURRENT_TEAM_LIST`, so match on the creator's `type` instead of deriving the string
 * from the key.
 */
import type {
  AdvanceManager,
  AiMenu,
  Course,
  CourseCounts,
  CourseNotice,
  CourseOutline,
  EndSetting,
  Role,
} from '#/domain/records';
import { action, type ListChange, type Page } from '../action';

/** What a teacher may change about a course, under the names of its form. Times are in UTC. */
type CourseForm = {
  siteName: string;
  description: string;
  /**
   * In UTC, so a form that shows local time converts it first: 08:00 at UTC+8 is sent as 00:00 of
   * the same day.
   */
  startTime: string;
  /**
   * Needs the same conversion as `startTime`; converting only one of them would change the length
   * of the course.
   */
  endTime: string;
  schoolId: string;
  termCode: string;
  /** 2 locked */
  lock: number;
  joinType: number;
  publicType: number;
};
/**
 * Every form field is optional here and only the course is required, so `{ group_id, lock: 2 }` is
 * a complete change that locks the course. `updateGroup` asks for `group_id` twice, beside
 * `updateInfo` and inside it.
 */
export type CourseChange = Partial<CourseForm> & { group_id: string };
/**
 * Needs the whole form, since there is no stored course to supply a field that is left out, and
 * has no `group_id`. `createGroup` adds `time_flag` to it.
 */
export type NewCourse = CourseForm & {
  domainCode: string;
  /** 1 ordinary, 2 MOOC */
  courseProperty: string;
  /** these three are 2 in every new course */
  download: number;
  reourceTree: number;
  statistics: number;
};

/** Lists of courses, one course and its settings. */
export const courseActions = {
  getTeamStudentList: action<{ time_flag: number }>('GROUP_GET_TEAM_STUDENT_LIST'),
  setTeamStudentList: action<Course[]>('GROUP_SET_TEAM_STUDENT_LIST'),
  getTeamTeacherList: action<{ time_flag: number }>('GROUP_GET_TEAM_TEACHER_LIST'),
  setTeamTeacherList: action<Course[]>('GROUP_SET_TEAM_TEACHER_LIST'),
  setTeamTimeFlag: action<number>('GROUP_SET_TEAM_TIME_FLAG'),
  getTeamVisitList: action<{ pageNum?: number; pageSize?: number }>('GROUP_GET_TEAM_VISIT_LIST'),
  setTeamVisitList: action<Page<Course>>('GROUP_SET_TEAM_VISIT_LIST'),
  getTeamCollectList: action<{ pageNum?: number; pageSize?: number }>('GROUP_GET_TEAM_COLLECT_LIST'),
  setTeamCollectList: action<Page<Course>>('GROUP_SET_TEAM_COLLECT_LIST'),
  getCourse: action<{ group_id: string }, Course>('GROUP_GET_COURSE'),
  setCourse: action<Course>('GROUP_SET_CURRENT_TEAM_LIST'),
  deleteGroup: action<{ group_id: string }>('GROUP_DELETE_GROUP'),
  quitGroup: action<{ group_id: string }>('GROUP_QUIT_GROUP'),
  updateGroup: action<{ group_id: string; updateInfo: CourseChange; hideToast?: boolean }>('GROUP_UPDATE_GROUP'),
  createGroup: action<NewCourse & { time_flag: number }>('GROUP_CREATE_GROUP'),
  updateGroupTheme: action<{ group_id: string; custom_info: string }>('GROUP_UPDATE_GROUP_THEME'),
  setOneTeachGroup: action<ListChange<Course>>('GROUP_SET_ONE_TEACHE_COURSE'),
  setOneStudyGroup: action<ListChange<Course>>('GROUP_SET_ONE_STUDY_COURSE'),
  applyJoinGroup: action<{
    group_id: string;
    /**
     * Without it the application names the course but no class.
     */
    class_id?: string;
    /**
     * Optional, as is `join_type`: a handler cannot count on either being there.
     */
    role?: Role;
    join_type?: number;
  }>('GROUP_APPLY_JOIN_GROUP'),
  getCourseOutline: action<{ group_id: string }>('GROUP_GET_COURSE_OUTLINE'),
  setCourseOutline: action<ListChange<CourseOutline>>('GROUP_SET_COURSE_OUTLINE'),
  putCourseOutline: action<{ group_id: string; course_outline_id: string; content: string; hideToast?: boolean }>(
    'GROUP_PUT_COURSE_OUTLINE',
  ),
  publishOutline: action<{ group_id: string; course_outline_id: string }>('GROUP_PUBLISH_OUTLINE'),
  getCourseNotices: action<{ group_id: string; page_index?: number; page_size?: number }>('GROUP_GET_COURSE_NOTICES'),
  setCourseNotices: action<Page<CourseNotice>>('GROUP_SET_COURSE_NOTICES'),
  getTeamCountNum: action('GROUP_GET_TEAM_COUNT_NUM'),
  setTeamCountNum: action<CourseCounts>('GROUP_SET_TEAM_COUNT_NUM'),
  getTeamFiledSetting: action<{ group_id: string }>('GROUP_GET_TEAM_FILED_SETTING'),
  updateTeamFiledSetting: action<{ group_id: string; area: number; isOpen: boolean }>(
    'GROUP_UPDATE_TEAM_FILED_SETTING',
  ),
  setTeamFiledSetting: action<EndSetting>('GROUP_SET_TEAM_FILED_SETTING'),
  getTeamIntelligenceSet: action<{ group_id: string; site_id: string; role: Role }>(
    'GROUP_GET_TEAM_INTELLIGENCE_SETTING',
  ),
  setTeamIntelligenceSet: action<AiMenu[]>('GROUP_SET_TEAM_INTELLIGENCE_SETTING'),
  getTeamAdvanceManager: action<{ group_id: string; site_id: string }>('GROUP_GET_TEAM_ADVANCE_MANAGER'),
  updateTeamAdvanceManager: action<{ menus: Pick<AiMenu, 'menuId' | 'siteId' | 'stuStatus'>[] }>(
    'GROUP_UPDATE_TEAM_ADVANCE_MANAGER',
  ),
  setTeamAdvanceManager: action<AdvanceManager>('GROUP_SET_TEAM_ADVANCE_MANAGER'),
  groupResourceAutoPublic: action<{ group_id: string; is_resource_auto_public: boolean }>('GROUP_RESOURCE_AUTO_PUBLIC'),
  groupResourceAllPublic: action<{ group_id: string; is_all_public: boolean }>('GROUP_RESOURCE_ALL_PUBLIC'),
};
