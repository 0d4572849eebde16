/** Where each service of the school answers, below the school's own address. */
export const paths = {
  baseApi_IM: 'api/jx-message/',
  baseApi: 'api/jx-auth/',
  qmApi: 'api/jw-platform/',
  qmApi_datacenter: 'api/jw-datacenter/',
  qmApi_common: 'api/jw-common/',
  base_homepage: 'pages/web/',
  baseApi_inner: 'api/jx-iresource/',
  baseApi_out: 'api/jx-oresource/',
  statApi: 'api/jx-stat/',
  base_mobilepage: 'pages/mobile/',
  managerApi: 'api/jw-manager/',
  lrsApi: 'api/jx-lrs/',
  chatApi: 'pages/chat/',
};

/** What the configuration host tells an app that has chosen this school. */
export const prefixTable = (origin: string) =>
  Object.fromEntries(Object.entries(paths).map(([key, path]) => [key, `${origin}/${path}`]));
