import type { VideoPlay } from '#/domain/records';
import { getApiPrefix, getIpWhitelist, isTest } from './prefix';

/** Networks for which videos may have a copy of their own. */
const LOCATIONS = ['aitolkamooc'];
const PATIENCE = 10_000;

/** In which of these networks the phone is, if in any. Not knowing it must not hold up a video. */
async function getPrivateVodClient() {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), PATIENCE);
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

/** The copy that plays where the phone is; empty when everybody's has to do. */
export async function privateAddress({ private_vod = [] }: VideoPlay) {
  if (isTest() || !private_vod.length) return '';
  const location = await getPrivateVodClient();
  return private_vod.find(({ client_id }) => client_id === location)?.private_url.trim() ?? '';
}

/** By this the servers of such copies know the app. */
export function getApiReferer() {
  const [, scheme, host] = /^(\w+):\/\/([^/]+)/.exec(getApiPrefix('base_mobilepage') ?? '') ?? [];
  return host ? `${scheme}://m.${host}` : '';
}
