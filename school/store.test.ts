/*
 * Checks that a stored text is sent with a charset only if its bytes are valid UTF-8.
 */
import { openSchool } from './openSchool';
import { objectStore } from './store';
import { requestsTo } from './testRequests';

// In the second case, c4 must be followed by a continuation byte, which e3 isn't.
test.each([
  ['in UTF-8', '极限', 'text/plain; charset=utf-8'],
  ['of an older program', Buffer.from('c4e3bac3', 'hex'), 'text/plain'],
])('a text %s is sent with its encoding, if known', (_, content, type) => {
  const school = openSchool();
  school.objects.set('files/1', { mimetype: 'text/plain', bytes: Buffer.from(content) });
  const sent = requestsTo([objectStore])(school, '1001', 'GET :folder/:name', { folder: 'files', name: '1' });
  expect((sent as Response).headers.get('content-type')).toBe(type);
});
