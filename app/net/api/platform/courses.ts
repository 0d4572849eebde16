import type { DiscoverPage } from '#/domain/discover';
import type { AiMenu, CourseCounts } from '#/domain/records';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');
const common = service('qmApi_common', 'qm');
const datacenter = service('qmApi_datacenter', 'qm');

type SchoolsPage = { pageNum: number; pageSize: number; schoolIds: string[] };

/** What the platform knows of courses, by their `siteId`. */
export const siteApi = {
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
  getDiscoverLikeList: common.post<SchoolsPage, DiscoverPage>('site/hkPage?pageNum=:pageNum&pageSize=:pageSize', {
    body: 'schoolIds',
  }),
  getDiscoverList: common.post<SchoolsPage, DiscoverPage>('site/courseCenterPage?pageNum=:pageNum&pageSize=:pageSize', {
    body: 'schoolIds',
  }),
  checkSiteEnshrineSite: common.get<{ siteId: string }>('ovSite/checkSiteEnshrineSite', { form: 'qmAny' }),
  getSiteCountNum: common.get<undefined, CourseCounts>('ovSite/mySiteCountNum', { form: 'qm0' }),
  getSiteGeneralData: datacenter.get<{ siteId: string }>('siteUseConstruct/site/generalData'),
  getResourceSiteGeneralData: datacenter.get<{ siteId: string }>('resource/site/generalData'),
};
