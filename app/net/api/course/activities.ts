import { listOrNone, record } from '#/domain/read';
import { RaisedHand } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');
const stat = service('statApi');

/** A live class and its course. */
type InClass = { group_id: string; course_id: string };

/** What happens in a live class: picking, check-in, rush answers, raised hands. */
export const activityApi = {
  studentRushAnswer: inner.post<InClass & { rush_id?: string; rush_activity_id?: string; rush_type: number }>(
    'course/studentRushAnswer',
  ),
  cancelRushAnswer: inner.post<{ rush_theme_id: string }>('course/rush_answer/cancel'),
  registerSign: inner.post<{ register_id: string; code?: string; check_type: string }>('register/sign'),
  registerSignCode: inner.post<{ code: string; check_type: number }>('register/sign/code'),
  registerFast: inner.post<InClass & { check_type: number }>('register/one_click/check_in'),
  pickCourseStudent: inner.post('course/pickStudent'),
  pickCoursePassing: inner.post('course/pickPassing'),
  pickRandomNumber: inner.post('course/pickRandomNumber'),
  closePickStudent: inner.post<InClass>('course/closePickStudent'),
  updateCourseEvaluate: inner.post('course/updateEvaluate'),
  updatePickEvaluate: inner.post('course/updatePickEvaluate'),
  pickEvaluate: inner.get('/course/pickEvaluate'),
  registerOpen: inner.post('register/open'),
  registerClose: inner.post<InClass & { register_id: string }>('register/close'),
  registerSetting: inner.post('register/setting'),
  registerSigning: inner.get<InClass>('register/signing'),
  registerQRCode: inner.get<InClass & { register_id: string }, { code: string }>('register/QRCode'),
  queryRegisterCode: inner.get<
    InClass & { register_id: string },
    { code: string; refresh_second: number; is_allow_code: number }
  >('register/code'),
  courseRegisterList: inner.get<InClass>('course/register/list'),
  getCourseRegisterDetail: inner.get('course/getCourseRegisterDetail'),
  openRushAnswer: inner.post('course/openRushAnswer'),
  getRushNormalHistory: inner.get<{ group_id: string }>('course/rush_answer/normal/opened/list'),
  getRushEvaluationList: inner.get('course/rush_answer/theme/evaluation'),
  openRushThemeActivity: inner.post('course/openRushThemeActivity'),
  getRushThemeHistory: inner.get<{ group_id: string }>('course/rush_answer/theme/opened/list'),
  getRushActiveTheme: inner.get('course/rush_answer/themes'),
  getRushThemeEvaluation: inner.get('course/rush_answer/theme/evaluation'),
  restartRushTheme: inner.post<InClass & { rush_activity_id: string }>('course/rush_answer/theme/restart'),
  closeRushAnswer: inner.post<{ group_id: string; rush_id: string }>('course/closeRushAnswer'),
  stopRushAnswer: inner.post<{ group_id: string; rush_id: string }>('course/stopRushAnswer'),
  closeRushThemeActivity: inner.post<{ group_id: string; rush_activity_id: string }>('course/closeRushThemeActivity'),
  stopRushThemeActivity: inner.post<{ group_id: string; rush_activity_id: string }>('course/stopRushThemeActivity'),
  getRushStuThemeList: inner.get<{ rush_activity_id: string }>('course/rush_answer/themes'),
  getCourseRushAnswerDetail: inner.get('course/getCourseRushAnswerDetail'),
  registerStatusChange: inner.post('register/status/change'),
  getRegisterStudentStatus: inner.get('register/student/status'),
  getRegisterStudent: inner.post('register/one/student'),
  getRegisterStatusCount: inner.get('register/status/count'),
  registerDetail: stat.get('register/detail'),
  registerEvent: stat.get('register/event'),
  registerStudent: inner.get('register/student'),
  openRaiseHand: inner.post<InClass, { id: string; is_open: number }>('course/raise_hand/start'),
  closeRaiseHand: inner.post<InClass & { raise_hand_id: string }>('course/raise_hand/end'),
  selectRaiseHand: inner.post<
    InClass & { raise_hand_id: string; student_raise_hand_id: string },
    Pick<RaisedHand, 'user_id' | 'is_selected' | 'hand_status'>
  >('course/raise_hand/select'),
  raiseHandList: inner
    .get<{ group_id: string; raise_hand_id: string }>('course/raise_hand/list')
    .mayGive(record({ raising_hand_user: listOrNone(RaisedHand), selected_hand_user: listOrNone(RaisedHand) }, {})),
  courseEvaluate: inner.post('course/evaluate'),
  studentStartRaiseHand: inner.post<InClass & { raise_hand_id: string }>('course/student/start/raise_hand'),
  studentEndRaiseHand: inner.post<InClass & { raise_hand_id: string }>('course/student/end/raise_hand'),
  checkRaiseHandStart: inner.get<
    InClass,
    { is_raise_hand?: boolean; ongoing_raise_hand?: { id: string; is_open: number } }
  >('course/raise_hand/one/ongoing'),
  raiseHandChange: inner.post<InClass & { raise_hand_id: string; is_open: number }, { is_open: number }>(
    'course/raise_hand/change',
  ),
  toolUse: inner.post('course/tool_use'),
};
