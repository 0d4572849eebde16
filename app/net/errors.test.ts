import { getFriendlyMsg } from './errors';

test.each([
  ['the code decides', 50005, 'group is lock', '课程不存在。'],
  ['also as text', '50005', undefined, '课程不存在。'],
  ['and when it asks for silence', 200, 'group is lock', '-'],
  ['then the message', 99999, 'group is lock', '操作失败，课程已被锁定或删除'],
  ['exactly as the server writes it', 99999, 'Group is lock', 'Group is lock'],
  ['with its quotes', undefined, '"check_score" must be a number', '必须是个有效数字'],
  ['an unknown message stands for itself', 99999, 'constructor', 'constructor'],
  ['a record is no text', 99999, { name: ['required'] }, '未知错误:99999'],
  ['an unknown code is named', 99999, '', '未知错误:99999'],
  ['nothing at all is still told', undefined, undefined, '未知错误'],
])('%s', (_, code, message, text) => {
  expect(getFriendlyMsg(code, message)).toBe(text);
});
