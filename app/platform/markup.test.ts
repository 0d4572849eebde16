/*
 * Feeds the same HTML to both parsers and expects equal trees, even where tags are left unclosed.
 */
import { JSDOM } from 'jsdom';
import * as onPhones from './markup';
import * as inBrowsers from './markup.web';

test.each([
  '一 &amp; 二&nbsp;&copy;<!-- 三 --><br>四<IMG SRC=a.png>',
  '<ul><li>甲<li>乙</ul><p>丙<p style="color:red">丁',
  '<table><tbody><tr><td>1</td></tr></tbody></table>',
])('browsers and phones parse %s alike', (html) => {
  const { window } = new JSDOM();
  // `markup.web` looks these globals up only when it parses, so setting them after the import is
  // early enough.
  Object.assign(globalThis, { DOMParser: window.DOMParser, Node: window.Node });
  expect(inBrowsers.parseHtml(html)).toEqual(onPhones.parseHtml(html));
});
