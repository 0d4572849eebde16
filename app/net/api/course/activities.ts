import { CheckInCount, CheckInRecord } from '#/domain/attendance';
import type { RatedFor } from '#/domain/classroomPick';
import { anything, flag, itemOrFirst, list, listOrEmpty, number, record, text } from '#/domain/read';
import {
  CheckIn,
  CheckInSettings,
  CheckInStatus,
  CheckInStudents,
  ClassActivity,
  RaisedHand,
  RaiseHandActivity,
  RaiseHandSetting,
  RaiseHandStatus,
  RushAnswer,
  RushTaker,
  RushTaskActivity,
  RushTheme,
} from '#/domain/records';
import { type Fields, service } from '../../endpoint';

const inner = service('baseApi_inner');
const stat = service('statApi');

/** A live class and its course. */
type InClass = { group_id: string; course_id: string };

/** A request that closes a card must not arrive after the next pick: it would close that one's card. */
const IN_ORDER = { queue: () => 'card' };
/** An older rating of the same person must not arrive last. Nothing else waits for ratings. */
const RATING = {
  queue: ({ activity_id, student_id }: Fields) => `stars ${activity_id} ${student_id}`,
  mayRetry: true,
};

/** The teacher who picks, by their name in the course. */
type Operator = { nickname: string };
/** Who was picked: a student by `user_id`, or a group. */
type Target = { assign_to_name: string; assign_to_id: string };
/** `choice_type`: 1 student, 2 group, 3 an item that the teacher wrote. */
const picking = {
  /** `pick_type`: 1 appointed, 2 at random, 3 by the drum */
  pickCourseStudent: inner
    .post<InClass & { pick_type: number; choice_type: number; operator: Operator; target: Target }>(
      'course/pickStudent',
      IN_ORDER,
    )
    .mayGive(ClassActivity),
  /** Passes the drum on, after the previous pick. */
  pickCoursePassing: inner
    .post<InClass & { activity_id: string; operator: Operator; target: Target }>('course/pickPassing', IN_ORDER)
    .mayGive(ClassActivity),
  pickRandomNumber: inner
    .post<
      InClass & {
        choice_type: number;
        random_numbers: {
          no: string;
          name: string;
          id?: string;
          stu_number?: string;
          class_id?: string;
          class_name?: string;
        }[];
      }
    >('course/pickRandomNumber', IN_ORDER)
    .mayGive(ClassActivity),
  closePickStudent: inner.post<InClass>('course/closePickStudent', { ...IN_ORDER, mayRetry: true }),
  updatePickEvaluate: inner.post<{
    activity_id: string;
    star: number;
    target: Target;
    class_name?: string;
    student_number?: string;
  }>('course/updatePickEvaluate', RATING),
  pickEvaluate: inner.get('/course/pickEvaluate'),
};

/** A whole class sends it at the same moment: a failure must not make all of them reload. */
const NO_RELOAD = { changes: false };

type OfCheckIn = InClass & { register_id: string };
const checkIn = {
  /** With an id the check-in is resumed, without one a new one begins. */
  registerOpen: inner.post<InClass & { register_id?: string; sign_in_type: 1 | 2 }>('register/open').mayGive(CheckIn),
  registerClose: inner.post<OfCheckIn>('register/close'),
  /** Missing fields stay unchanged. */
  registerSetting: inner
    .post<{ register_id: string; refresh_second?: string; is_allow_code?: number; sign_in_type?: number }>(
      'register/setting',
    )
    .mayGive(CheckInSettings),
  registerQRCode: inner.get<OfCheckIn>('register/QRCode').gives(record({ code: text }, {})),
  queryRegisterCode: inner.get<OfCheckIn>('register/code').gives(CheckInSettings),
  courseRegisterList: inner.get<InClass>('course/register/list').gives(listOrEmpty(CheckIn)),
  getCourseRegisterDetail: inner.get<{ group_id: string; id: string }>('course/getCourseRegisterDetail'),
  registerStatusChange: inner
    .post<OfCheckIn & { register_user_id: string; status: number }>('register/status/change')
    .mayGive(itemOrFirst(CheckInStatus)),
  /** A student may have none yet. */
  getRegisterStudentStatus: inner
    .get<{ group_id: string; register_id: string; user_id: string }>('register/student/status')
    .mayGive(record({}, { status: number })),
  getRegisterStudent: inner.post<OfCheckIn>('register/one/student', { isQuery: true }).gives(CheckInStudents),
  getRegisterStatusCount: inner.get<OfCheckIn>('register/status/count'),
  registerDetail: stat.get<{ group_id: string; class_id: string }>('register/detail').gives(listOrEmpty(CheckInCount)),
  registerEvent: stat.get<{ group_id: string }>('register/event').gives(listOrEmpty(anything)),
  registerStudent: inner.get<{ group_id: string }>('register/student').gives(listOrEmpty(CheckInRecord)),

  /** Those that are open for the student. */
  registerSigning: inner.get<InClass>('register/signing').gives(listOrEmpty(CheckIn)),
  registerSign: inner.post<{ register_id: string; code?: string; check_type: '1' }>('register/sign', NO_RELOAD),
  registerSignCode: inner.post<{ code: string; check_type: 3 }>('register/sign/code', NO_RELOAD),
  registerFast: inner.post<InClass & { check_type: 7 }>('register/one_click/check_in', NO_RELOAD),
};

type Rushed = { rush_type: 1; rush_id: string } | { rush_type: 2; rush_id: string; rush_activity_id: string };
/** The themes are required: without them it would look as if all were taken. */
const themes = record({ themes: list(RushTheme) }, {});
const rushing = {
  /** `count` places, `duration` in seconds */
  openRushAnswer: inner
    .post<InClass & { count: number; duration: number; theme_content: string | null }>('course/openRushAnswer')
    .mayGive(RushAnswer),
  stopRushAnswer: inner.post<{ group_id: string; rush_id: string }>('course/stopRushAnswer'),
  closeRushAnswer: inner.post<{ group_id: string; rush_id: string }>('course/closeRushAnswer'),
  getRushNormalHistory: inner
    .get<{ group_id: string }>('course/rush_answer/normal/opened/list')
    .gives(listOrEmpty(RushAnswer)),
  /** Who took a rush (by its own id) or a theme of a rush task. */
  getRushEvaluationList: inner
    .get<InClass & { rush_theme_id: string }>('course/rush_answer/theme/evaluation')
    .gives(listOrEmpty(RushTaker)),

  openRushThemeActivity: inner
    .post<
      InClass & {
        activity_time: number;
        theme_selected_number: number;
        user_theme_number: number;
        themes: { sequence: string; theme_content: string }[];
      }
    >('course/openRushThemeActivity')
    .mayGive(record({ rush_theme_activity: RushTaskActivity }, {})),
  stopRushThemeActivity: inner.post<{ group_id: string; rush_activity_id: string }>('course/stopRushThemeActivity'),
  closeRushThemeActivity: inner.post<{ group_id: string; rush_activity_id: string }>('course/closeRushThemeActivity'),
  restartRushTheme: inner.post<InClass & { rush_activity_id: string }>('course/rush_answer/theme/restart'),
  getRushThemeHistory: inner
    .get<{ group_id: string }>('course/rush_answer/theme/opened/list')
    .gives(listOrEmpty(RushTaskActivity)),
  getRushActiveTheme: inner.get<{ rush_activity_id: string }>('course/rush_answer/themes').gives(themes),

  /** A student takes a place in a rush, or a theme of a rush task. */
  studentRushAnswer: inner.post<InClass & Rushed>('course/studentRushAnswer', NO_RELOAD),
  cancelRushAnswer: inner.post<{ rush_theme_id: string }>('course/rush_answer/cancel'),
  getCourseRushAnswerDetail: inner.get('course/getCourseRushAnswerDetail'),
};

type OfRaiseHand = InClass & { raise_hand_id: string };
const raisingHands = {
  checkRaiseHandStart: inner.get<InClass>('course/raise_hand/one/ongoing').mayGive(RaiseHandStatus),
  openRaiseHand: inner.post<InClass>('course/raise_hand/start').mayGive(RaiseHandActivity),
  closeRaiseHand: inner.post<OfRaiseHand>('course/raise_hand/end'),
  /** `is_open` is the new state: 2 students may raise their hands, 1 they may not. */
  raiseHandChange: inner.post<OfRaiseHand & { is_open: number }>('course/raise_hand/change').mayGive(RaiseHandSetting),
  selectRaiseHand: inner
    .post<OfRaiseHand & { student_raise_hand_id: string }>('course/raise_hand/select')
    .mayGive(record({}, { user_id: text, is_selected: flag, hand_status: number })),
  raiseHandList: inner
    .get<{ group_id: string; raise_hand_id: string }>('course/raise_hand/list')
    .mayGive(record({ raising_hand_user: listOrEmpty(RaisedHand), selected_hand_user: listOrEmpty(RaisedHand) }, {})),
  studentStartRaiseHand: inner.post<OfRaiseHand>('course/student/start/raise_hand', NO_RELOAD),
  studentEndRaiseHand: inner.post<OfRaiseHand>('course/student/end/raise_hand', NO_RELOAD),
};

/** What happens in a live class: picking, check-in, rushes, raised hands, and the stars for all of them. */
export const activityApi = {
  ...picking,
  ...checkIn,
  ...rushing,
  ...raisingHands,
  courseEvaluate: inner
    .post<
      InClass & {
        student_id: string;
        student_name: string;
        star: number;
        activity_id: string;
        type: (typeof RatedFor)[keyof typeof RatedFor];
      }
    >('course/evaluate', RATING)
    .mayGive(record({}, { star: number })),
  updateCourseEvaluate: inner.post<{ id: string; star: number; type: number }>('course/updateEvaluate'),
  toolUse: inner.post<InClass & { tool_type: number }>('course/tool_use', { changes: false }),
};
