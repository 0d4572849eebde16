import { list, record, text } from '#/domain/read';
import {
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
  getSchoolList: qm.post<undefined>('base/school/list').gives(list(PlatformSchool)),
  getWebCasSchoolList: qm.get<undefined>('sysConfig/getWebCasUrl').gives(list(PlatformSchool)),
  /** this one and the next need the header `schoolId` */
  getDomainList: qm.post<{ status: number }>('base/domain/list').gives(list(Domain)),
  getTermList: qm.post<{ isVisual: number }>('base/term/list').gives(list(Term)),
  getCurrentTerm: qm.get<{ schoolId: string }>('base/term/getCurrentTerm'),
  gainSchoolId: qm.get<{ schoolCertify: string }>('base/school/gainSchoolId').gives(list(PlatformTitle)),
  queryUserSchoolInfo: qm.get<{ userId: string }>('userSchool/queryUserSchoolInfo').gives(list(SchoolPlace)),
  deleteUserSchool: qm.post<string[]>('userSchool/deleteUserSchool'),
  applyUserSchool: qm.post<JoinSchool>('userSchool/applyUserSchool'),
  queryUserApplyIngSchool: qm
    .get<{ userId: string }>('userSchool/queryUserApplyIngSchool')
    .gives(list(SchoolApplication)),
  queryRoleStuAndTeaList: qm
    .get<undefined>('user/roleStuAndTeaList')
    .gives(list(record({ dicKey: text, dicValue: text }, {}))),
  getDepartmentList: qm.post<{ schoolId: string }>('base/department/list').gives(list(Department)),
  updateUserSchool:
    qm.post<Pick<SchoolPlace, 'id' | 'userId' | 'schoolId' | 'loginName' | 'departmentCode'>>(
      'userSchool/updateUserSchool',
    ),
};
