import { isWebAddress } from '#/domain/address';
import type { ApiTable, PrefixKey } from '#/domain/school';
import { settings } from '#/platform/settings';
import { session } from '#/session/session';

/** Paths of the services on a test deployment. */
const testPaths: Record<PrefixKey, string> = {
  baseApi_IM: 'api/jx-message/',
  baseApi: 'api/jx-auth/',
  qmApi: 'api/jw-tolkamooc/',
  qmApi_datacenter: 'api/jw-datacenter/',
  qmApi_common: 'api/jw-tolkamooc/',
  base_homepage: 'app/jx-web/',
  baseApi_inner: 'api/jx-iresource/',
  baseApi_out: 'api/jx-oresource/',
  statApi: 'api/jx-stat/',
  base_mobilepage: 'app/jx-mobile/',
  managerApi: 'api/jw-tolkamooc/',
  lrsApi: 'api/jx-lrs/',
  chatApi: 'app/jx-chat/',
};

export const isTest = () => Boolean(settings.testHost);

const table = (): ApiTable =>
  isTest()
    ? Object.fromEntries(Object.entries(testPaths).map(([key, path]) => [key, `${settings.testHost}/${path}`]))
    : session.school_api;

/** Base address of a service of the chosen school; nothing before a school is chosen. */
export const getApiPrefix = (key: PrefixKey) => table()[key];

/** Only addresses below one of the school's own prefixes are sent the user's tokens. */
export const isSchoolAddress = (address: string) =>
  Object.values(table()).some(
    (prefix) =>
      prefix && address.startsWith(prefix) && (prefix.endsWith('/') || /^[/?#]/.test(address.slice(prefix.length))),
  );

/** Origins of the school's own pages: only these get the user's tokens. */
export const schoolOrigins = () => [
  ...new Set(
    Object.values(table())
      .filter(isWebAddress)
      .map((prefix) => new URL(prefix).origin),
  ),
];

/** One of the school's own pages: these may also use what the user allows the app, such as the camera. */
export const isSchoolPage = (address: string) => schoolOrigins().some((origin) => address.startsWith(`${origin}/`));

/* Services of the app's maker, the same at every school */

export const getOpenApi = () => `${settings.aiService()}/api/v1/chat/completions`;
export const getAIGlobalConfig = () => `${settings.configService()}/api/v1/config/global`;
/** Says whether the phone is in a network where videos play from the school's own servers. */
export const getIpWhitelist = () => `${settings.configService()}/api/v1/config/isIpWhitelist`;
