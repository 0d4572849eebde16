import type {
  Department,
  Domain,
  PlatformSchool,
  PlatformTitle,
  SchoolApplication,
  SchoolPlace,
  Term,
} from '#/domain/school';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

type JoinSchool = Record<
  'document' | 'picUrl' | 'schoolId' | 'userId' | 'roleCode' | 'loginName' | 'domainCode',
  string
>;

/** Schools, their parts and terms, and the places that people have there. */
export const schoolApi = {
  getSchoolList: qm.post<undefined, PlatformSchool[]>('base/school/list'),
  getWebCasSchoolList: qm.get<undefined, PlatformSchool[]>('sysConfig/getWebCasUrl'),
  /** this one and the next need the header `schoolId` */
  getDomainList: qm.post<{ status: number }, Domain[]>('base/domain/list'),
  getTermList: qm.post<{ isVisual: number }, Term[]>('base/term/list'),
  getCurrentTerm: qm.get<{ schoolId: string }>('base/term/getCurrentTerm'),
  gainSchoolId: qm.get<{ schoolCertify: string }, PlatformTitle[]>('base/school/gainSchoolId'),
  queryUserSchoolInfo: qm.get<{ userId: string }, SchoolPlace[]>('userSchool/queryUserSchoolInfo'),
  deleteUserSchool: qm.post<string[]>('userSchool/deleteUserSchool'),
  applyUserSchool: qm.post<JoinSchool>('userSchool/applyUserSchool'),
  queryUserApplyIngSchool: qm.get<{ userId: string }, SchoolApplication[]>('userSchool/queryUserApplyIngSchool'),
  queryRoleStuAndTeaList: qm.get<undefined, { dicKey: string; dicValue: string }[]>('user/roleStuAndTeaList'),
  getDepartmentList: qm.post<{ schoolId: string }, Department[]>('base/department/list'),
  updateUserSchool:
    qm.post<Pick<SchoolPlace, 'id' | 'userId' | 'schoolId' | 'loginName' | 'departmentCode'>>(
      'userSchool/updateUserSchool',
    ),
};
