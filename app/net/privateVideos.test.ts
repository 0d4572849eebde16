/*
 * Checks when a video plays from a private copy: it needs one whose client is the network that the
 * phone is in. Whatever goes wrong with the query for that network leads to the public video.
 */
import { startFlows } from '../../test/app';
import { school } from '../../test/school';
import { shortenTimeouts } from '../../test/timers';
import { getApiReferer, privateVideoUrl } from './privateVideos';

/**
 * The spaces around the address are there to be trimmed.
 */
const copy = { private_vod: [{ client_id: 'aitolkamooc', private_url: ' https://copy.example/film ' }] };
const inNetwork = (location: string) => ({ body: { code: 200, data: { location } } });

// The body 'sorry' is not JSON, so reading it throws, which has to end in public play as well.
test.each([
  ['with a copy for it uses that', copy, inNetwork('aitolkamooc'), 'https://copy.example/film'],
  ['without copies plays publicly', { private_vod: [] }, inNetwork('aitolkamooc'), ''],
  ['with a copy for another network plays publicly', copy, inNetwork('elsewhere'), ''],
  ['plays publicly when the network can not be queried', copy, { status: 500, body: 'sorry' }, ''],
  ['plays publicly when that query takes too long', copy, { ms: 3000, ...inNetwork('aitolkamooc') }, ''],
])('on a private network a video %s', async (_, video, answer, address) => {
  await startFlows();
  await school.fail('isIpWhitelist', answer);
  // With the limit cut from 10,000 to 500 ms, the response that takes 3000 ms comes too late.
  shortenTimeouts(10_000, 500);
  expect(await privateVideoUrl(video)).toBe(address);
  expect(getApiReferer()).toBe(school.address.replace('//', '//m.'));
});
