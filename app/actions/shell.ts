/*
 * Defines the actions for the home page, course configuration, uploads, dialogs and toasts.
 * Uploads are set as a whole array, so the payload has to include those that did not change.
 */
import type { DialogRecord, ToastRecord, Upload } from '#/domain/dialog';
import type { CourseConfig, Space } from '#/domain/records';
import { action } from './action';

/**
 * Leaves out `visible`, because showing and hiding are separate actions and the hiding ones need
 * no payload.
 */
type Dialog = Omit<DialogRecord, 'visible'>;

/** The home page, and the dialogs and toasts above every screen. */
export const shellActions = {
  initHomeState: action('HOME_INIT_STATE'),
  setSelectSpace: action<Space>('HOME_SET_SELECT_SPACE'),
  stat: action('HOME_STAT'),
  setStat: action<unknown>('HOME_SET_STAT'),
  getCourseConfig: action('HOME_GET_COURSE_CONFIG'),
  setCourseConfig: action<CourseConfig>('HOME_SET_COURSE_CONFIG'),
  setRemindModalSetting: action<ToastRecord>('SET_REMIND_MODAL_SETTING'),
  setUploads: action<Upload[]>('HOME_SET_UPLOADS'),
  showAlertDialog: action<Dialog>('SHOW_ALERT_DIALOG_MODAL'),
  hideAlertDialog: action('HIDE_ALERT_DIALOG_MODAL'),
  showLearnDialog: action<Dialog>('SHOW_LEARN_DIALOG_MODAL'),
  hideLearnDialog: action('HIDE_LEARN_DIALOG_MODAL'),
};
