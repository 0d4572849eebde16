/*
 * Defines the actions for the home page, watched media, study time, and the dialogs and toasts.
 * `getCloudFileUrl` and `getVideoInfo` hand their results to an optional `callback` in the payload
 * and declare no result type for `dispatchAsync`.
 */
import type { DialogRecord, ToastRecord } from '#/domain/dialog';
import type { CourseConfig, FileAddress, Space, VideoPlay, WatchRecord } from '#/domain/records';
import { action } from '../action';

/**
 * Callers cannot pass `visible`: whether a dialog shows follows from the choice between the show
 * and hide actions.
 */
type Dialog = Omit<DialogRecord, 'visible'>;

/** How long the user has watched since the last report; positions are in seconds. */
type WatchedTime = {
  media_id: string;
  /** 1 video, 2 audio */
  media_type: number;
  group_id: string;
  duration: number;
  played: number;
  /**
   * Counts from the last report, not from the start: someone who watches 30 and then 20 more is
   * reported as 30 and 20, not 30 and 50.
   */
  watched_duration: number;
  /** only for videos */
  video_id?: string;
  callback?: () => void;
};

/** The home page, statistics, watched media, and what lies above every screen. */
export const pageActions = {
  initHomeState: action('HOME_INIT_STATE'),
  setSelectSpace: action<Space>('HOME_SET_SELECT_SPACE'),
  stat: action('HOME_STAT'),
  setStat: action<unknown>('HOME_SET_STAT'),
  getCourseConfig: action('HOME_GET_COURSE_CONFIG'),
  setCourseConfig: action<CourseConfig>('HOME_SET_COURSE_CONFIG'),
  getCloudFileUrl: action<{ quote_id: string; callback?: (file: FileAddress) => void }>('GET_CLOUD_FILE_URL'),
  getVideoInfo: action<{
    video_id: string;
    media_id?: string;
    needRecord?: boolean;
    /**
     * `record` may be missing, so a callback has to handle a video without one.
     */
    callback?: (play: VideoPlay, record?: WatchRecord) => void;
  }>('GET_VIDEO_INFO'),
  uploadVideoDuration: action<WatchedTime>('UPLOAD_VIDEO_DURATION'),
  learningRecorder: action('GROUP_LEARNING_RECORDER'),
  groupVisitRecorder: action<{ group_id: string; role_type: string }>('GROUP_VISIT_RECORDER'),
  getStudyLearnLength: action<{ group_id: string; user_id: string }>('GET_STUDY_LENGTH_DATA'),
  setStudyLearnLength: action<{ duration: number }>('SET_STUDY_LENGTH_DATA'),
  setRemindModalSetting: action<ToastRecord>('SET_REMIND_MODAL_SETTING'),
  showAlertDialog: action<Dialog>('SHOW_ALERT_DIALOG_MODAL'),
  hideAlertDialog: action('HIDE_ALERT_DIALOG_MODAL'),
  showLearnDialog: action<Dialog>('SHOW_LEARN_DIALOG_MODAL'),
  hideLearnDialog: action('HIDE_LEARN_DIALOG_MODAL'),
};
