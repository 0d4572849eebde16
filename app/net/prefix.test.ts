/*
 * Checks which addresses count as the school's own, and that a test host replaces the addresses of
 * the chosen school.
 */
import { settings } from '#/platform/settings';
import { session } from '#/session/session';
import { getApiPrefix, isSchoolAddress } from './prefix';

beforeEach(() => {
  session.school_api = { baseApi: 'https://demo.edu/api/auth/', chatApi: 'https://chat.demo.edu', lrsApi: '' };
});

test.each([
  ['https://demo.edu/api/auth/oauth2/info', true],
  ['https://chat.demo.edu/a', true],
  ['https://chat.demo.edu?robotId=8', true],
  ['https://demo.edu/files/a', false],
  ['https://chat.demo.edu.thief.com/a', false],
  ['https://thief.com/?https://demo.edu/api/auth/', false],
])('%s belongs to the school: %s', (address, ours) => expect(isSchoolAddress(address)).toBe(ours));

test('a build for a test deployment uses its services, whatever school is chosen', () => {
  // The settings are shared, so the former host is put back at the end for whatever runs later.
  const before = settings.testHost;
  settings.testHost = 'https://test.demo.edu';
  expect(getApiPrefix('baseApi')).toBe('https://test.demo.edu/api/jx-auth/');
  // The same address belongs to the school in the table above; here only addresses below the test
  // host do.
  expect(isSchoolAddress('https://demo.edu/api/auth/oauth2/info')).toBe(false);
  settings.testHost = before;
});
