import { QMApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';

/** Whether people of the school may sign in through an authentication of the school's own. */
export async function hasOwnAuthentication({
  schoolCertify,
}: {
  schoolCertify: string;
}): Promise<ApiResponse<boolean>> {
  const ableSchools = QMApi.getWebCasSchoolList();
  const schools = await QMApi.getSchoolList();
  if (!schools?.success) return schools;
  const school = schools.data.find((entry) => entry.schoolCertify === schoolCertify);
  return mapData(ableSchools, (able) => able.some(({ schoolId }) => school !== undefined && schoolId === school.id));
}
