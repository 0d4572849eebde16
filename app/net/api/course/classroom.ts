/*
 * Describes the requests that open, join, leave and close a live class and play courseware in it.
 * Opening a class or asking for the open one is read as a `LiveClass`, and most later requests
 * need its `course_id` beside the `group_id`. Changes of folder or sync are read as partial
 * records, not as a whole class. Joining, leaving and the automatic update of courseware are sent
 * with `changes: false`, unlike the requests that a teacher's action starts.
 */
import { flag, listOrEmpty, record } from '#/domain/read';
import { ClassUser, Courseware, LiveClass, LiveClassChange } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** A live class and its course. */
type InClass = { group_id: string; course_id: string };

/** Live classes and what is played in them. */
export const classroomApi = {
  openCourse: inner
    .post<{ group_id: string; group_name: string; parent_id: string; is_sync_resource: boolean; class_ids: string[] }>(
      'course/openCourse',
    )
    .mayGive(LiveClass),
  closeCourse: inner.post<InClass>('course/closeCourse'),
  joinCourse: inner.post<InClass & { is_observers: boolean }>('course/joinCourse', { changes: false }),
  leaveCourse: inner.post<{ course_id: string }>('course/leaveCourse', { changes: false }),
  getOpenCourse: inner.get<{ group_id: string; is_in_course: number }>('course/getOpenCourse').mayGive(LiveClass),
  switchCourseSync: inner
    .post<InClass & { is_sync_resource: boolean }>('course/switch_course_sync')
    .mayGive(record({}, { is_sync_resource: flag })),
  switchCourseFolder: inner.post<InClass & { parent_id: string }>('course/switchFolder').mayGive(LiveClassChange),
  playCourseware: inner.post<Courseware>('course/playCourseware').mayGive(Courseware),
  /** sent automatically, a minute after something began to play */
  updateCourseware: inner
    .post<InClass & { node_id: string; content: string }>('course/updateCourseware', { changes: false })
    .mayGive(Courseware),
  queryCourseOnlineUsers: inner
    .get<{ course_id: string }>('course/queryCourseOnlineUsers')
    .gives(listOrEmpty(ClassUser)),
};
