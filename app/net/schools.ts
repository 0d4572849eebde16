import { list, type Reader, readAs, record } from '#/domain/read';
import { ApiTable, SchoolEntry } from '#/domain/school';
import { settings } from '#/platform/settings';
import type { Answer } from './answer';
import { request } from './request';

/** The files of the configuration host are plain JSON; the time in their address gets past every cache. */
async function configuration<T>(path: string, reader: Reader<T>) {
  const body = await request('GET', `${settings.school()}/static/${path}?${Math.floor(Date.now() / 1000)}`);
  return body && readAs(reader, body, path);
}

/** Addresses of a school's services. An answer without them, such as an error in JSON, counts as none. */
export async function getCurrentSchoolApi(code: string) {
  const table = await configuration(`app-context/${encodeURIComponent(code)}`, ApiTable);
  return table?.baseApi ? table : undefined;
}

export async function getSchoolList(): Promise<Answer<SchoolEntry[]>> {
  const table = await configuration('app-college-list/all', record({ college: list(SchoolEntry) }, {}));
  return table && { success: true, data: table.college };
}
