/*
 * Round-trips each patch: it must carry just the new words and rebuild the text.
 */
import { applyPatch, createPatch } from './diff';

// 😁 and 😀 share their first surrogate, 🨀 and 😀 their second, yet the patch carries the whole
// emoji.
test.each([
  ['例：左极限', '例：极限', '左'],
  ['例：极限', '例：左极限', ''],
  ['例：右极限', '例：左极限', '右'],
  ['哈哈哈', '哈哈', '哈'],
  ['', '极限', ''],
  ['极限', '', '极限'],
  ['极限', '极限', ''],
  ['好😁。', '好😀。', '😁'],
  ['好🨀。', '好😀。', '🨀'],
])('the patch to "%s" from "%s" contains only what is new', (now, before, words) => {
  const patch = createPatch(now, before);
  expect(patch.words).toBe(words);
  expect(applyPatch(before, patch)).toBe(now);
});
