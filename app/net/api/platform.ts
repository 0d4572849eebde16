import type { DiscoverPage } from '#/domain/discover';
import type { PlatformUser } from '#/domain/identity';
import type { AiMenu, CourseCounts } from '#/domain/records';
import type {
  Department,
  Domain,
  PlatformSchool,
  PlatformTitle,
  SchoolApplication,
  SchoolPlace,
  Term,
} from '#/domain/school';
import { type Fields, service } from '../endpoint';
import { getApiPrefix } from '../prefix';
import { withQuery } from '../request';

const qm = service('qmApi', 'qm');
const common = service('qmApi_common', 'qm');
const datacenter = service('qmApi_datacenter', 'qm');

type SchoolsPage = { pageNum: number; pageSize: number; schoolIds: string[] };

/** Where the object store takes a file, and the signature that opens it. */
export interface UploadPermit {
  host: string;
  dir: string;
  fileName: string;
  bucketName: string;
  accessid: string;
  policy: string;
  signature: string;
}

type JoinSchool = Record<
  'document' | 'picUrl' | 'schoolId' | 'userId' | 'roleCode' | 'loginName' | 'domainCode',
  string
>;

/** What every way of signing in is answered with. */
export interface LoginAnswer {
  id: string;
  authorId: string;
  realname: string;
  headImageUrl: string;
  token: string;
  refreshToken: string;
  /** a phone number is bound */
  phoneStatus?: boolean;
  weakPass?: boolean;
  passwordExpiredStatus?: boolean;
}

/** The course platform: accounts, schools, supervision, evaluation, course reviews. */
export const QMApi = {
  phoneEmailCheckLogin: qm.post<
    { weekNoLoginStatus: boolean; phone?: string; email?: string; password: string },
    LoginAnswer
  >('user/phoneEmailCheckLogin', { form: 'qmFull' }),
  /** needs the header `schoolId` */
  vordaLogin: qm.post<{ weekNoLoginStatus: boolean; loginName: string; password: string }, LoginAnswer>(
    'user/checkLogin',
    { form: 'qmFull' },
  ),
  /** needs the header `schoolCertify` */
  iAuthLogin: qm.post<{ weekNoLoginStatus: boolean; loginName: string; password: string }, LoginAnswer>(
    'user/unifiedCheckLogin',
    { form: 'qmFull' },
  ),
  getSchoolList: qm.post<undefined, PlatformSchool[]>('base/school/list'),
  getWebCasSchoolList: qm.get<undefined, PlatformSchool[]>('sysConfig/getWebCasUrl'),
  /** this one and the next need the header `schoolId` */
  getDomainList: qm.post<{ status: number }, Domain[]>('base/domain/list'),
  getTermList: qm.post<{ isVisual: number }, Term[]>('base/term/list'),
  getPhoneCheckCode: qm.get<{ action: string; phone: string }>('user/getPhoneCheckCode'),
  findBackPassword: qm.get<{ email: string }>('user/findBackPassword'),
  queryDesEncryptKey: qm.post<string[], string[]>('user/keyStr'),
  freeRegister: qm.post<{ phone: string; phoneCheckCode: string; password: string; email: string; agreement: boolean }>(
    'user/freeRegister',
  ),
  verifyPhoneCode: qm.get<{ code: string; phone: string }, string>('user/verifyPhoneCode'),
  modifyPassword: qm.post<{ authorId: string; newPassWord: string }>('user/modifyPasswordNoOld'),
  gainSchoolId: qm.get<{ schoolCertify: string }, PlatformTitle[]>('base/school/gainSchoolId'),
  getUserInfo: qm.get<undefined, PlatformUser>('user/currentUserInfo'),
  userUpdate: qm.post<{ nickname?: string; avatar?: string }, { nickname: string; avatar: string }>('user/update', {
    form: 'ov',
  }),
  changeMobile: qm.post<{ code: string; mobile: string }>('user/change/mobile', { form: 'ov' }),
  changeMobileValidate: qm.post<{ mobile: string; passWord: string }>('user/change/mobile/validate', { form: 'ov' }),
  changePassword: qm.post<{ old_password: string; new_password: string }>('user/change/password', { form: 'ov' }),
  changeEmail: qm.post<{ code: string; email: string }>('user/change/email', { form: 'ov' }),
  changeEmailValidate: qm.post<{ passWord: string }>('user/change/email/validate', { form: 'ov' }),
  verifyCode: qm.get<{ mobile: string; code: string; action: string }, { isOk: boolean }>('user/verify_code', {
    form: 'ov',
  }),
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
  currentUserBindPhone: qm.get<{ phone: string; code: string }>('user/currentUserBindPhone', { form: 'qmFull' }),
  scanLoginCodeConfirm: qm.get<{ indCode: string }>('user/scanLoginCodeConfirm'),
  scanLoginSendIndCode: qm.get<{ indCode: string; status: number }>('user/scanLoginSendIndCode'),
  /** May the number be bound or removed? `msg` gives the reason, or a notice to confirm first. */
  checkChangeMobile: qm.get<{ phone: string }, { status: boolean; msg?: string }>('user/checkChangeMobile'),
  dismissMobile: qm.post<{ passWord: string }>('user/dismissMobile'),
  /** needs the header `schoolId`, which may be empty */
  sysFeedback: qm.post<{ attachmentId: string; content: string; title: string; phone: string }>('sysFeedback/'),
  generateSignUpload: qm.post<{ suffix: string }, UploadPermit>('oss/generateSignUpload'),
  /** registers a file of the object store; the answer is the attachment's id */
  oss: qm.post<Fields, string>('oss/'),
  groupCollect: qm.get<{ siteId: string; status: boolean }>('ovSite/enshrine', { form: 'qm0' }),
  syncSiteMemberData: qm.get<{ siteId: string }>('ovSite/bc/sendSiteMemberData', { form: 'qm0' }),
  querySiteDynamicMenuList: qm.get<{ siteId: string; type: number }, AiMenu[] | undefined>(
    'siteDynamicMenu/queryOneSiteDynamicMenuList',
    { form: 'qmAny' },
  ),
  queryOneUserDynamicMenuList: qm.get<
    { userId: string; type: number; outInType: number },
    { menuCode: string; status: number }[]
  >('siteDynamicMenu/queryOneUserDynamicMenuList'),
  querySiteStuStatusList: qm.get<{ siteId: string }, AiMenu[] | undefined>('siteDynamicMenu/siteStuStatusList'),
  blindStuStatus: qm.post<Pick<AiMenu, 'menuId' | 'siteId' | 'stuStatus'>[]>('siteDynamicMenu/blindStuStatus'),
  idAuthSysConfig: qm.get('sysConfig/getWebCasUrl'),
  getDiscoverLikeList: common.post<SchoolsPage, DiscoverPage>('site/hkPage?pageNum=:pageNum&pageSize=:pageSize', {
    body: 'schoolIds',
  }),
  getDiscoverList: common.post<SchoolsPage, DiscoverPage>('site/courseCenterPage?pageNum=:pageNum&pageSize=:pageSize', {
    body: 'schoolIds',
  }),
  checkSiteEnshrineSite: common.get<{ siteId: string }>('ovSite/checkSiteEnshrineSite', { form: 'qmAny' }),
  getSiteCountNum: common.get<undefined, CourseCounts>('ovSite/mySiteCountNum', { form: 'qm0' }),
  getSupervisorSiteLive: qm.post('supervisor/awyVideo/getSupervisorSiteLive'),
  getSupervisorStatistics: qm.get<{ schoolId: string; supervisorUserId: string; termCode: string }>(
    'supervisor/statistics/course/num',
  ),
  getCurrentTerm: qm.get<{ schoolId: string }>('base/term/getCurrentTerm'),
  getSupervisorIdeaPage: qm.post('supervisor/course/supervisorResult/page'),
  getSiteGeneralData: datacenter.get<{ siteId: string }>('siteUseConstruct/site/generalData'),
  getResourceSiteGeneralData: datacenter.get<{ siteId: string }>('resource/site/generalData'),
  getSupervisorTemplateSystemBySiteId: qm.get<{ siteId: string }>(
    'supervisor/course/getSupervisorTemplateSystemBySiteId',
  ),
  deleteSupervisorResult: qm.post<string[]>('supervisor/course/supervisorResult/delete/batch'),
  supervisorResult: qm.post('supervisor/course/supervisorResult'),
  getSupervisorTemplateSystemBySystemId: qm.get<{ templateSystemId: string }>('supervisor/templateSystem/'),
  /** no request, but the address of a picture */
  ossSeeSignUrl: (url: string) => withQuery(`${getApiPrefix('qmApi_common') ?? ''}oss/seeSignUrl`, { url }),
  getCourseAssessBatchInfoListBySiteId: qm.get('courseAssessActivityManage/assessSpace/batchInfoListBySiteId'),
  getCourseAssessBatchSiteApplyBatchInfo: qm.get<{ siteId: string; batchId: string }>(
    'courseAssessActivityManage/assessSpace/siteApplyBatchInfo',
  ),
  getCourseAssessActivityDetail: qm.get<{ siteId: string; batchId: string }>(
    'courseAssessActivityResult/system/detailById',
  ),
  getCourseAssessActivitySubmitScore: qm.post('courseAssessActivityResult/submitScore'),
  getCourseAssessStatisticsData: qm.get<undefined>('courseAssessActivityManage/assessSpace/statisticsData'),
  getCourseAssessBatchInfoListByUserId: qm.get<{ status: string }>(
    'courseAssessActivityManage/assessSpace/batchInfoListByUserId',
  ),
  getCourseAssessPageSite: qm.post('courseAssessActivityManage/assessSpace/pageSite'),
  getCourseAssessList: qm.post('courseAssessActivity/list'),
  getCourseAssessBatchList: qm.get('courseAssessActivityBatch/batch/list'),
  getCourseAssessLevelList: qm.get('courseAssessActivity/level/list'),
  getCourseAssessResult: qm.get('courseAssessActivityManage/getAssessResult'),
  applyCourseAssess: qm.post('courseAssessActivityManage/apply'),
  getEvaluationActiveList: qm.get('evaluation/participation/activity/list'),
  saveEvaluationResult: qm.post('evaluation/saveParticipationEvaluationResult'),
  submitEvaluationResult: qm.post('evaluation/submitParticipationEvaluationResult'),
  getEvaluationTemplateSystem: qm.get('evaluation/templateSystem/'),
  getEvaluationResult: qm.post('evaluation/getParticipationEvaluationResult'),
  getBeEvaluationActiveList: qm.get('evaluation/evaluatedUserId/activity/list'),
};
