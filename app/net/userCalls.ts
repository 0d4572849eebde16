import { mine_apply_school_point } from '#/domain/points';
import type { User } from '#/domain/records';
import { toast_fail, toast_success } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import { toBuriedPoint } from './analytics';
import type { Answer } from './answer';
import { HomeApi, QMApi } from './api';
import { type LocalFile, postFile } from './upload';

/**
 * What screens ask the course platform about people and schools, where a plain call of the endpoint doesn't do.
 * None of these fails: a list that can't be had is empty.
 */

const resultOr = async <A, F>(answer: Promise<Answer<A>>, fallback: F): Promise<A | F> => {
  const got = await answer;
  return got?.success && got.data ? got.data : fallback;
};

/** Whether something was done, and the sentence that tells it; nothing without an answer, which the user knows by then. */
const status = async (answer: Promise<Answer<unknown>>, done: string) => {
  const got = await answer;
  return got && { success: got.success, message: got.success ? done : got.message };
};

/** Tells the user how it went. */
async function told(answer: Promise<Answer<unknown>>, done?: string) {
  const got = await answer;
  if (got && !got.success) toast_fail(got.message);
  if (got?.success && done) toast_success(done);
  return got?.success ?? false;
}

/* Schools */

export const getSchoolList = () => resultOr(QMApi.getSchoolList(), []);
/** Schools where people may sign in through an authentication of the school's own. */
export const getWebCasSchoolList = () => resultOr(QMApi.getWebCasSchoolList(), []);
export const getDepartment = (schoolId: string) => resultOr(QMApi.getDepartmentList({ schoolId }), []);
export const getDomainList = (schoolId: string) => resultOr(QMApi.getDomainList({ status: 1 }, { schoolId }), []);
/** The latest term comes first. */
export async function getTermList(schoolId: string) {
  const terms = await resultOr(QMApi.getTermList({ isVisual: 1 }, { schoolId }), []);
  return [...terms].sort((a, b) => b.termSort - a.termSort);
}

/** What the school calls its teaching platform; empty when it has no name of its own. */
export async function getPlatformTitle(schoolCertify?: string) {
  if (!schoolCertify) return '';
  const titles = await resultOr(QMApi.gainSchoolId({ schoolCertify }), []);
  return titles.find((entry) => entry.schoolCertify === schoolCertify)?.projectTitle ?? '';
}

/* The user and the user's schools */

export const queryUserSchoolInfo = (userId: string) => resultOr(QMApi.queryUserSchoolInfo({ userId }), []);
export const queryUserApplyIngSchool = (userId: string) => resultOr(QMApi.queryUserApplyIngSchool({ userId }), []);
export const queryUserSchoolRoles = () => resultOr(QMApi.queryRoleStuAndTeaList(), []);
export const queryOneUserDynamicMenuList = ({ userId = '', isRealStudent }: Partial<User>) =>
  resultOr(QMApi.queryOneUserDynamicMenuList({ userId, type: isRealStudent ? 2 : 1, outInType: 2 }), []);

export const getEmailValidCode = (passWord: string) =>
  status(QMApi.changeEmailValidate({ passWord }), '获取验证码成功');
export const getMobileValidCode = (mobile: string, passWord: string) =>
  status(QMApi.changeMobileValidate({ mobile, passWord }), '获取验证码成功');

/** A sign-in on the web, by a code that this phone has scanned. */
export const scanLoginCodeConfirm = (indCode: string) => status(QMApi.scanLoginCodeConfirm({ indCode }), '扫描成功');
/** 0 lets the web sign in, anything else doesn't. */
export const scanLoginSendIndCode = (indCode: string, answer: number) =>
  status(QMApi.scanLoginSendIndCode({ indCode, status: answer }), answer === 0 ? '确认登录成功' : '取消登录成功');

/** Applies for a place at a school; the form closes when the application has arrived. */
export async function applyUserSchool(application: Parameters<typeof QMApi.applyUserSchool>[0]) {
  const form = currentScreen();
  if (!(await told(QMApi.applyUserSchool(application), '申请成功，请等待管理员审核'))) return;
  toBuriedPoint(mine_apply_school_point(application.schoolId));
  form.close();
}

/* Courses, by their id with the platform */

export const getGroupInfoBySiteId = (site_id: string) => resultOr(HomeApi.groupBySiteId({ site_id }), undefined);
export const getGroupCollectStatusBySiteId = (siteId: string) =>
  resultOr(QMApi.checkSiteEnshrineSite({ siteId }), undefined);
export const setCourseCollect = (siteId: string, collected: boolean) =>
  told(QMApi.groupCollect({ siteId, status: collected }));
export const syncSiteMemberData = (siteId: string) => status(QMApi.syncSiteMemberData({ siteId }), '课程成员同步成功');

/* Feedback */

type Feedback = { title: string; content: string; phone: string; attachmentId: string };
export const submitUserFeedback = (feedback: Feedback, schoolId = '') =>
  told(QMApi.sysFeedback(feedback, { schoolId }), '反馈成功!');

/** Stores a file that goes with the feedback. Gives the attachment's id, once the store has accepted the file. */
export async function uploadUserReflectFile(file: LocalFile) {
  const { name, type, size } = file;
  const format = (type ? type.split('/') : name.split('.')).at(-1) ?? '';
  const permit = await QMApi.generateSignUpload({ suffix: format });
  if (!permit?.success) return;
  const { fileName, bucketName, host, dir, accessid, policy, signature } = permit.data;
  const key = `${dir}/${fileName}`;
  const attachment = await QMApi.oss({
    bizType: '1',
    fileFormat: format,
    fileSize: size,
    filename: fileName,
    ismedia: type.includes('video') ? 1 : 0,
    mimetype: type,
    ossBucketName: bucketName,
    ossEndpoint: host,
    ossUrl: key,
  });
  if (!attachment?.success) return;
  const fields = { key, OSSAccessKeyId: accessid, policy, signature, success_action_status: '200' };
  if (!(await postFile(host, fields, file))) return;
  toast_success('上传成功!');
  return attachment.data;
}
