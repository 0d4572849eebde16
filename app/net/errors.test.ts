/*
 * Checks which text wins when a refusal carries a code, a message, both or neither. A known code
 * comes first, then a known message, then the message as it stands, and last a general text.
 */
import { getFriendlyMsg } from './errors';

// 99999 is a code without a text, which lets the message decide. 'constructor' is a name that
// every object inherits, so it would find something other than a text if the lookup did not ask
// for own keys.
test.each([
  ['a known code decides', 50005, 'group is lock', '课程不存在。'],
  ['a code may come as text', '50005', undefined, '课程不存在。'],
  ['a silent code wins over the message', 200, 'group is lock', '-'],
  ['with an unknown code the message decides', 99999, 'group is lock', '操作失败，课程已被锁定或删除'],
  ['messages are case-sensitive', 99999, 'Group is lock', 'Group is lock'],
  ['a message may contain quotes', undefined, '"check_score" must be a number', '必须是个有效数字'],
  ['an unknown message is shown as it is', 99999, 'constructor', 'constructor'],
  ['an object is no message', 99999, { name: ['required'] }, '未知错误:99999'],
  ['an unknown code is shown', 99999, '', '未知错误:99999'],
  ['without code and message there is still a text', undefined, undefined, '未知错误'],
])('%s', (_, code, message, text) => {
  expect(getFriendlyMsg(code, message)).toBe(text);
});
