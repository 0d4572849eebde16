/*
 * Declares the requests about course sites: their menus, collecting a site, the discover pages and
 * the counts. Most entries tie a path and a parameter type to the reader for the answer. Two GETs
 * carry `changes: true` because they alter something, and so must not be retried. The index
 * spreads this object into `QMApi` after accounts, schools and files, so a key used there too
 * would silently replace the earlier call.
 */
import { DiscoverPage } from '#/domain/discover';
import { list, listOrEmpty, number, record, text } from '#/domain/read';
import { AiMenu, CourseCounts } from '#/domain/records';
import { SiteGeneralData, SiteResourceCount } from '#/domain/supervision';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');
/**
 * Paths under `ovSite/` occur with both services: `ovSite/enshrine` goes through `qm`,
 * `ovSite/checkSiteEnshrineSite` through this one. The path alone doesn't tell which constant an
 * entry needs.
 */
const common = service('qmApi_common', 'qm');
const datacenter = service('qmApi_datacenter', 'qm');

/**
 * The field names are tied to strings that the compiler may not check: `:pageNum` and `:pageSize`
 * in the two paths, and `body: 'schoolIds'`. Rename them together.
 */
type SchoolsPage = { pageNum: number; pageSize: number; schoolIds: string[] };

/** Courses at the course platform, by their `siteId`. */
export const siteApi = {
  groupCollect: qm.get<{ siteId: string; status: boolean }>('ovSite/enshrine', { envelope: 'qm0', changes: true }),
  syncSiteMemberData: qm.get<{ siteId: string }>('ovSite/bc/sendSiteMemberData', { envelope: 'qm0', changes: true }),
  querySiteDynamicMenuList: qm
    .get<{ siteId: string; type: number }>('siteDynamicMenu/queryOneSiteDynamicMenuList', {
      envelope: 'qmAny',
      isSilent: true,
    })
    .gives(listOrEmpty(AiMenu)),
  queryOneUserDynamicMenuList: qm
    .get<{ userId: string; type: number; outInType: number }>('siteDynamicMenu/queryOneUserDynamicMenuList', {
      isSilent: true,
    })
    .gives(list(record({ menuCode: text }, { status: number }))),
  querySiteStuStatusList: qm
    .get<{ siteId: string }>('siteDynamicMenu/siteStuStatusList', { isSilent: true })
    .gives(listOrEmpty(AiMenu)),
  blindStuStatus: qm.post<Pick<AiMenu, 'menuId' | 'siteId' | 'stuStatus'>[]>('siteDynamicMenu/blindStuStatus'),
  getDiscoverLikeList: common
    .post<SchoolsPage>('site/hkPage?pageNum=:pageNum&pageSize=:pageSize', {
      body: 'schoolIds',
      isQuery: true,
    })
    .gives(DiscoverPage),
  getDiscoverList: common
    .post<SchoolsPage>('site/courseCenterPage?pageNum=:pageNum&pageSize=:pageSize', {
      body: 'schoolIds',
      isQuery: true,
    })
    .gives(DiscoverPage),
  checkSiteEnshrineSite: common.get<{ siteId: string }>('ovSite/checkSiteEnshrineSite', {
    envelope: 'qmAny',
    isSilent: true,
  }),
  getSiteCountNum: common
    .get<undefined>('ovSite/mySiteCountNum', { envelope: 'qm0', isSilent: true })
    .gives(CourseCounts),
  getSiteGeneralData: datacenter.get<{ siteId: string }>('siteUseConstruct/site/generalData').mayGive(SiteGeneralData),
  getResourceSiteGeneralData: datacenter
    .get<{ siteId: string }>('resource/site/generalData')
    .gives(listOrEmpty(SiteResourceCount)),
};
