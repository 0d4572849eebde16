import type { VideoPlay } from '#/domain/records';
import { getApiPrefix, getIpWhitelist, isTest } from './prefix';

/** Private networks for which videos may have a copy. */
const LOCATIONS = ['aitolkamooc'];
const LOCATION_TIMEOUT_MS = 10_000;

/** The one of these networks that the phone is in, if any. A failed query must not block the video. */
async function getPrivateVodClient() {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), LOCATION_TIMEOUT_MS);
  try {
    const response = await fetch(getIpWhitelist(), { signal: abort.signal });
    const answer = await response.json();
    const location = answer?.code === 200 ? answer.data?.location : undefined;
    return LOCATIONS.includes(location) ? location : undefined;
  } catch (error) {
    console.debug('plays publicly', error);
  } finally {
    clearTimeout(timer);
  }
}

/** The address of the copy for the phone's network; empty if the public one has to be used. */
export async function privateVideoUrl({ private_vod = [] }: VideoPlay) {
  if (isTest() || !private_vod.length) return '';
  const location = await getPrivateVodClient();
  return private_vod.find(({ client_id }) => client_id === location)?.private_url.trim() ?? '';
}

/** The Referer by which the servers of such copies recognise the app. */
export function getApiReferer() {
  const [, scheme, host] = /^(\w+):\/\/([^/]+)/.exec(getApiPrefix('base_mobilepage') ?? '') ?? [];
  return host ? `${scheme}://m.${host}` : '';
}
