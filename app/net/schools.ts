import type { ApiTable, SchoolEntry } from '#/domain/school';
import { settings } from '#/platform/settings';
import type { Answer } from './answer';
import { request } from './request';

/** The files of the configuration host are plain JSON; the time in their address gets past every cache. */
const configuration = (path: string) =>
  request('GET', `${settings.school()}/static/${path}?${Math.floor(Date.now() / 1000)}`);

/** Addresses of a school's services. An answer without them, such as an error in JSON, counts as none. */
export async function getCurrentSchoolApi(code: string) {
  const table = (await configuration(`app-context/${encodeURIComponent(code)}`)) as ApiTable | undefined;
  return table?.baseApi && typeof table.baseApi === 'string' ? table : undefined;
}

export async function getSchoolList(): Promise<Answer<SchoolEntry[]>> {
  const body = await configuration('app-college-list/all');
  return Array.isArray(body?.college) ? { success: true, data: body.college as SchoolEntry[] } : undefined;
}
