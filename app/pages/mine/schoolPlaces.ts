import { realSchools, type SchoolPlace } from '#/domain/school';
import { mine_apply_school_point, mine_edit_school_point, mine_exit_school_point } from '#/domain/trackingPoints';
import { toastSuccess } from '#/feedback/toast';
import { queryUserSchoolInfo } from '#/flows/schools';
import { toBuriedPoint } from '#/net/analytics';
import { AuthApi, QMApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { currentScreen } from '#/session/navigation';

/** The schools to which a user can apply: those that they don't belong to yet. */
export async function getOtherSchools(user: { userId: string }) {
  const all = QMApi.getSchoolList();
  const places = await queryUserSchoolInfo(user);
  if (!places?.success) return places;
  const known = places.data.map(({ schoolId }) => schoolId);
  return mapData(all, (schools) => realSchools(schools).filter(({ id }) => !known.includes(id)));
}

/** Applies for a place at a school; the form closes when the application has arrived. */
export async function applyUserSchool(application: Parameters<typeof QMApi.applyUserSchool>[0]) {
  const form = currentScreen();
  const answer = await toastSuccess(QMApi.applyUserSchool(application), '申请成功，请等待管理员审核');
  if (answer?.success) {
    toBuriedPoint(mine_apply_school_point(application.schoolId));
    form.close();
  }
  return answer;
}

export async function updateUserSchoolInfo(place: SchoolPlace, departmentCode: string) {
  const { id, userId, schoolId, schoolName } = place;
  const screen = currentScreen();
  const answer = await toastSuccess(QMApi.updateUserSchool({ id, userId, schoolId, departmentCode }), '修改成功');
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
  const answer = await toastSuccess(QMApi.deleteUserSchool([id]), '退出成功');
  if (answer?.success) {
    toBuriedPoint(mine_exit_school_point(schoolName, schoolId));
    screen.close();
  }
  return answer;
}
