import { startFlows } from '../../test/app';
import { school } from '../../test/school';
import { shortenTimeouts } from '../../test/timers';
import { getApiReferer, privateAddress } from './privateVideos';

const copy = { private_vod: [{ client_id: 'aitolkamooc', private_url: ' https://copy.example/film ' }] };
const inNetwork = (location: string) => ({ body: { code: 200, data: { location } } });

test.each([
  ['has a copy for it', copy, inNetwork('aitolkamooc'), 'https://copy.example/film'],
  ['has none', { private_vod: [] }, inNetwork('aitolkamooc'), ''],
  ['has one for another', copy, inNetwork('elsewhere'), ''],
  ['is asked for in vain', copy, { status: 500, body: 'sorry' }, ''],
  ['is asked for without end', copy, { ms: 3000, ...inNetwork('aitolkamooc') }, ''],
])('in a network of its own a film that %s', async (_, video, answer, address) => {
  await startFlows();
  await school.fail('isIpWhitelist', answer);
  shortenTimeouts(10_000, 500);
  expect(await privateAddress(video)).toBe(address);
  expect(getApiReferer()).toBe(school.address.replace('//', '//m.'));
});
