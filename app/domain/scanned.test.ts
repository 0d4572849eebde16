/*
 * Checks how scanned text is split into query fields and what it leads to: a platform code, a
 * known kind of page, or something else.
 */
import { readScanned, resolveScanLink } from './scanned';

// Empty fields and those without '=' are dropped, and a repeated name keeps its last value, so `b`
// is 4. In the last row, whatever follows a second '=' or '?' is cut off.
test.each([
  ['https://a.example/x', {}],
  ['https://a.example/x?a=1&&b=2&c&=3&b=4', { a: '1', b: '4', '': '3' }],
  ['https://a.example/x?a=%31=2?b=3', { a: '%31' }],
])('the query of %s is not decoded', (link, fields) => {
  expect(resolveScanLink(link)).toEqual(fields);
});

const web = 'https://a.example/web/';
const signIn = { qrtype: 'SIGNIN', register_id: '7' };
// The JSON code holds the number 7, but the result must hold the text '7', the same as from a
// link.
test.each([
  ['  ', { kind: 'unreadable' }],
  ['{"qrtype":"SIGNIN","register_id":7}', { kind: 'code', code: signIn }],
  ['{"qrtype":"PAY"}', { kind: 'unreadable' }],
  ['[]', { kind: 'unreadable' }],
  [`${web}classroomSigninQRCode/?code=12&register_id=7&qrtype=SIGNIN`, { kind: 'code', code: signIn }],
  [
    `${web}joinGroupQrCode/?lock=2&join_type=1&group_id=math&qrtype=JOIN_GROUP`,
    { kind: 'code', code: { qrtype: 'JOIN_GROUP', group_id: 'math' } },
  ],
  [`${web}mobile/login?key=k&qrtype=LOGIN_BY_SCAN`, { kind: 'code', code: { qrtype: 'LOGIN_BY_SCAN', key: 'k' } }],
  [`${web}mobile/login`, { kind: 'unknownCode' }],
  [`${web}myresource/questionbank/myShared/1`, { kind: 'questionBank' }],
  [`${web}mycourse/math/resource/mynote/sharing/d1`, { kind: 'sharedDocument' }],
  [`${web}mycourse/math/resource/f/n`, { kind: 'courseResource' }],
  ['https://other.example/', { kind: 'other' }],
  ['690123456789', { kind: 'other' }],
])('%s leads to %j', (text, scanned) => {
  expect(readScanned(text)).toMatchObject(scanned);
});
