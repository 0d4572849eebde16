import { limitText } from './checks';
import { toast_cancel } from './toast';

afterAll(toast_cancel);

test.each([
  ['高等数学', 4, '高等数学'],
  ['高等数学A', 4, '高等数学'],
  ['数学😀', 3, '数学'],
])('%s, of at most %d', (text, max, kept) => {
  expect(limitText(text, max, '太长')).toBe(kept);
});
