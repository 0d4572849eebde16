/*
 * Defines the actions of a live class: opening, joining and leaving it, checking in, showing
 * courseware and raising hands. `openCourse` and `getOpenCourse` may resolve with `undefined`, so
 * callers check for a class before they use its fields. `setLiveClass` takes a partial record, so
 * an update can name just the fields that changed. The two `ListChange` actions for raised hands
 * carry their own `method`, so one action covers loading, adding, changing and removing.
 */
import type { Courseware, LiveClass, RaisedHand, ResourceNode } from '#/domain/records';
import { action, type ListChange } from '../action';

/** Live classes. */
export const classroomActions = {
  /** resolves with the resources */
  initCourseData: action<{ group_id: string }, ResourceNode[]>('GROUP_INIT_CLASSROOM_DATA'),
  clearCourseData: action('GROUP_CLEAR_CLASSROOM_DATA'),
  openCourse: action<
    { group_id: string; group_name: string; parent_id: string; is_sync: boolean; class_ids: string[] },
    LiveClass | undefined
  >('TA_OPEN_COURSE'),
  closeCourse: action<{ group_id: string; course_id: string }>('TA_CLOSE_COURSE'),
  joinCourse: action<{ group_id: string; course_id: string }>('TA_JOIN_COURSE'),
  leaveCourse: action<string>('TA_LEAVE_COURSE'),
  setLiveClass: action<Partial<LiveClass>>('TA_SET_CURRENT_COURSE'),
  /** `is_in_course` is `INSIDE` or `OUTSIDE` */
  getOpenCourse: action<{ group_id: string; is_in_course: number; needJoin?: boolean }, LiveClass | undefined>(
    'TA_GET_OPEN_COURSE',
  ),
  /** Reloads the running class for a user who may have missed events. */
  returnToClass: action<{ group_id: string }>('TA_RETURN_TO_CLASS'),
  studentRushAnswer: action<{
    /**
     * Names the one rush that is answered; the course and its running class are named separately
     * by the two fields below, and all three are required.
     */
    rush_id: string;
    group_id: string;
    course_id: string;
  }>('TA_RUSH_ANSWER'),
  checkIn: action<{ register_id: string; code?: string }>('GROUP_START_SIGN'),
  checkInByCode: action<{ code: string }>('GROUP_START_SIGN_CODE'),
  switchSync: action<{ group_id: string; course_id: string; is_sync: boolean }>('TA_SWITCH_SYNC'),
  switchFolder: action<{ group_id: string; course_id: string; parent_id: string }>('TA_SWITCH_FOLDER'),
  playCourseware: action<Courseware & { msg_only?: boolean }>('TA_PLAY_COURSEWARE'),
  updateCourseware: action<{ group_id: string; course_id: string; node_id: string; content: { finish_teaching: 1 } }>(
    'TA_UPDATE_COURSEWARE',
  ),
  getRaiseHandList: action<{ group_id: string; raise_hand_id: string }>('GET_RAISE_HAND_LIST'),
  setRaiseHandUsers: action<ListChange<RaisedHand>>('SET_RAISE_HAND_USER'),
  setSelectedHandUsers: action<ListChange<RaisedHand>>('SET_SELECTED_HAND_USER'),
};
