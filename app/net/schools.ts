import { list, type Reader, readAs, record } from '#/domain/read';
import { ApiTable, SchoolEntry } from '#/domain/school';
import { settings } from '#/platform/settings';
import { request } from './request';
import type { ApiResponse } from './response';

/** The files of the configuration host are plain JSON; the time in their address bypasses caches. */
async function fetchConfig<T>(path: string, reader: Reader<T>) {
  const body = await request('GET', `${settings.school()}/static/${path}?${Math.floor(Date.now() / 1000)}`);
  return body && readAs(reader, body, path);
}

/** Addresses of a school's services. A response without them, such as a JSON error, counts as none. */
export async function getCurrentSchoolApi(code: string) {
  const table = await fetchConfig(`app-context/${encodeURIComponent(code)}`, ApiTable);
  return table?.baseApi ? table : undefined;
}

export async function getSchoolList(): Promise<ApiResponse<SchoolEntry[]>> {
  const table = await fetchConfig('app-college-list/all', record({ college: list(SchoolEntry) }, {}));
  return table && { success: true, data: table.college };
}
