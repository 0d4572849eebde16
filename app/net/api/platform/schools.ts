/*
 * Declares the requests for schools, their departments and terms, and a user's membership of them.
 * Membership runs from an application, through the list of pending ones, to the user's schools,
 * which can be updated or deleted. The school is passed in two ways: as a parameter for
 * departments and the current term, but in a header for domains and the term list.
 */
import { listOrEmpty, record, text } from '#/domain/read';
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

/**
 * `sysConfig/getWebCasUrl` is also asked for by `idAuthSysConfig` among the accounts, there
 * without a reader; here the answer is read as a list of schools.
 */
const qm = service('qmApi', 'qm');

/**
 * A `Record` over these keys makes all seven required strings, so the compiler rejects an
 * application that leaves one out.
 */
type JoinSchool = Record<
  'document' | 'picUrl' | 'schoolId' | 'userId' | 'roleCode' | 'loginName' | 'domainCode',
  string
>;

/** Schools, their departments and terms, and the schools of a user. */
export const schoolApi = {
  getSchoolList: qm.post<undefined>('base/school/list', { isQuery: true }).gives(listOrEmpty(PlatformSchool)),
  getWebCasSchoolList: qm.get<undefined>('sysConfig/getWebCasUrl').gives(listOrEmpty(PlatformSchool)),
  /** this one and the next need the header `schoolId` */
  getDomainList: qm.post<{ status: number }>('base/domain/list', { isQuery: true }).gives(listOrEmpty(Domain)),
  getTermList: qm.post<{ isVisual: number }>('base/term/list', { isQuery: true }).gives(listOrEmpty(Term)),
  getCurrentTerm: qm.get<{ schoolId: string }>('base/term/getCurrentTerm'),
  gainSchoolId: qm
    .get<{ schoolCertify: string }>('base/school/gainSchoolId', { isSilent: true })
    .gives(listOrEmpty(PlatformTitle)),
  queryUserSchoolInfo: qm.get<{ userId: string }>('userSchool/queryUserSchoolInfo').gives(listOrEmpty(SchoolPlace)),
  deleteUserSchool: qm.post<string[]>('userSchool/deleteUserSchool'),
  applyUserSchool: qm.post<JoinSchool>('userSchool/applyUserSchool'),
  queryUserApplyIngSchool: qm
    .get<{ userId: string }>('userSchool/queryUserApplyIngSchool')
    .gives(listOrEmpty(SchoolApplication)),
  queryRoleStuAndTeaList: qm
    .get<undefined>('user/roleStuAndTeaList')
    .gives(listOrEmpty(record({ dicKey: text, dicValue: text }, {}))),
  getDepartmentList: qm
    .post<{ schoolId: string }>('base/department/list', { isQuery: true })
    .gives(listOrEmpty(Department)),
  updateUserSchool:
    qm.post<Pick<SchoolPlace, 'id' | 'userId' | 'schoolId' | 'loginName' | 'departmentCode'>>(
      'userSchool/updateUserSchool',
    ),
};
