import type { User } from '#/domain/records';
import { realSchools, type SchoolPlace } from '#/domain/school';
import { mine_apply_school_point, mine_edit_school_point, mine_exit_school_point } from '#/domain/trackingPoints';
import { toast_success } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { AuthApi, QMApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { type LocalFile, postFile } from '#/net/upload';
import { currentScreen } from '#/session/navigation';

/**
 * Requests about people and schools that need more than a plain call of the endpoint. Each returns an `ApiResponse`, as
 * endpoints do.
 */

/** Shows a toast for success. */
async function toastOutcome<A>(request: Promise<ApiResponse<A>>, successText: string) {
  const answer = await request;
  if (answer?.success) toast_success(successText);
  return answer;
}

/* Schools */

type OfSchool = { schoolId: string };
export const getDomainList = ({ schoolId }: OfSchool) => QMApi.getDomainList({ status: 1 }, { schoolId });
/** The latest term comes first. */
export const getTermList = ({ schoolId }: OfSchool) =>
  mapData(QMApi.getTermList({ isVisual: 1 }, { schoolId }), (terms) =>
    [...terms].sort((a, b) => b.termSort - a.termSort),
  );

/** What the school calls its teaching platform; empty when it has no name of its own. */
export const getPlatformTitle = ({ schoolCertify }: { schoolCertify: string }) =>
  mapData(
    QMApi.gainSchoolId({ schoolCertify }),
    (titles) => titles.find((entry) => entry.schoolCertify === schoolCertify)?.projectTitle ?? '',
  );

/** Whether people of the school may sign in through an authentication of the school's own. */
export async function hasOwnAuthentication({
  schoolCertify,
}: {
  schoolCertify: string;
}): Promise<ApiResponse<boolean>> {
  const [schools, able] = await Promise.all([QMApi.getSchoolList(), QMApi.getWebCasSchoolList()]);
  if (!schools?.success) return schools;
  const school = schools.data.find((entry) => entry.schoolCertify === schoolCertify);
  if (!able?.success) return able;
  return { success: true, data: able.data.some(({ schoolId }) => school !== undefined && schoolId === school.id) };
}

/* The user */

/** The schools to which a user belongs. */
export const queryUserSchoolInfo = ({ userId }: { userId: string }) =>
  mapData(QMApi.queryUserSchoolInfo({ userId }), realSchools);

/** The schools to which a user can apply: those that they don't belong to yet. */
export async function getOtherSchools(user: { userId: string }) {
  const all = QMApi.getSchoolList();
  const places = await queryUserSchoolInfo(user);
  if (!places?.success) return places;
  const known = places.data.map(({ schoolId }) => schoolId);
  return mapData(all, (schools) => realSchools(schools).filter(({ id }) => !known.includes(id)));
}

export const queryOneUserDynamicMenuList = ({ userId = '', isRealStudent }: Partial<User>) =>
  QMApi.queryOneUserDynamicMenuList({ userId, type: isRealStudent ? 2 : 1, outInType: 2 });

/** Applies for a place at a school; the form closes when the application has arrived. */
export async function applyUserSchool(application: Parameters<typeof QMApi.applyUserSchool>[0]) {
  const form = currentScreen();
  const answer = await toastOutcome(QMApi.applyUserSchool(application), '申请成功，请等待管理员审核');
  if (answer?.success) {
    toBuriedPoint(mine_apply_school_point(application.schoolId));
    form.close();
  }
  return answer;
}

export async function updateUserSchoolInfo(place: SchoolPlace, departmentCode: string) {
  const { id, userId, schoolId, schoolName } = place;
  const screen = currentScreen();
  const answer = await toastOutcome(QMApi.updateUserSchool({ id, userId, schoolId, departmentCode }), '修改成功');
  if (answer?.success) {
    toBuriedPoint(mine_edit_school_point(schoolName, schoolId));
    screen.keepOpen();
  }
  return answer;
}

/**
 * Whether leaving this school would lock the user out: without a phone or e-mail, its login name may be their only one.
 */
export async function isLastWayIn({ id, userId = '' }: SchoolPlace): Promise<ApiResponse<boolean>> {
  const [account, places] = await Promise.all([AuthApi.logInfo(), queryUserSchoolInfo({ userId })]);
  if (!account?.success) return account;
  if (!places?.success) return places;
  const { mobile, email } = account.data.info;
  const numbers = places.data.filter((place) => place.id !== id).map(({ loginName }) => loginName);
  return { success: true, data: ![mobile, email, ...numbers].some((name) => name?.trim()) };
}

/** Takes the user out of a school, and closes the screen that shows their place there. */
export async function deleteUserSchool({ id = '', schoolId, schoolName }: SchoolPlace) {
  const screen = currentScreen();
  const answer = await toastOutcome(QMApi.deleteUserSchool([id]), '退出成功');
  if (answer?.success) {
    toBuriedPoint(mine_exit_school_point(schoolName, schoolId));
    screen.close();
  }
  return answer;
}

/* Codes that verify a new phone number or e-mail address. The password has to be encrypted already. */

export const getMobileValidCode = (fields: { mobile: string; passWord: string }) =>
  toastOutcome(QMApi.changeMobileValidate(fields), '获取验证码成功');
export const getEmailValidCode = (fields: { passWord: string }) =>
  toastOutcome(QMApi.changeEmailValidate(fields), '获取验证码成功');

export const setCourseCollect = (siteId: string, collected: boolean) =>
  toastOutcome(QMApi.groupCollect({ siteId, status: collected }), collected ? '收藏成功!' : '取消收藏成功!');

/* Feedback */

type Feedback = { title: string; content: string; phone: string; attachmentId: string };
export const submitUserFeedback = (feedback: Feedback, schoolId = '') =>
  toastOutcome(QMApi.sysFeedback(feedback, { schoolId }), '反馈成功!');

/** Stores a file that goes with the feedback. Gives the attachment's id, once the store has accepted the file. */
export async function uploadUserReflectFile(file: LocalFile) {
  const { name, type, size } = file;
  const format = (type ? type.split('/') : name.split('.')).at(-1) ?? '';
  const permit = await QMApi.generateSignUpload({ suffix: format });
  if (!permit?.success) return permit;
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
  if (!attachment?.success) return attachment;
  const fields = { key, OSSAccessKeyId: accessid, policy, signature, success_action_status: '200' };
  if (!(await postFile(host, fields, file))) return;
  toast_success('上传成功!');
  return attachment;
}
