import type { Courseware, LiveClass } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** A live class and its course. */
type InClass = { group_id: string; course_id: string };

/** Live classes and what is played in them. */
export const classroomApi = {
  openCourse: inner.post<
    { group_id: string; group_name: string; parent_id: string; is_sync_resource: boolean; class_ids: string[] },
    LiveClass
  >('course/openCourse'),
  closeCourse: inner.post<InClass>('course/closeCourse'),
  joinCourse: inner.post<InClass & { is_observers: boolean }>('course/joinCourse'),
  leaveCourse: inner.post<{ course_id: string }>('course/leaveCourse'),
  getOpenCourse: inner.get<{ group_id: string; is_in_course: number }, LiveClass | undefined>('course/getOpenCourse'),
  switchCourseSync: inner.post<InClass & { is_sync_resource: boolean }, LiveClass>('course/switch_course_sync'),
  switchCourseFolder: inner.post<InClass & { parent_id: string }, LiveClass>('course/switchFolder'),
  playCourseware: inner.post<Courseware, Courseware & { id: string }>('course/playCourseware'),
  updateCourseware: inner.post<InClass & { node_id: string; content: string }, Courseware>('course/updateCourseware'),
  queryCourseOnlineUsers: inner.get<{ course_id: string }>('course/queryCourseOnlineUsers'),
};
