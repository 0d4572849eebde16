import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';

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
