/*
 * Checks which blocks `readHtml` makes of HTML. The table flattens each block to one string
 * through `texts`, while the other tests compare the block objects.
 */
import { readHtml } from './html';

const texts = (html: string) =>
  readHtml(html).map((block) =>
    block.kind === 'text' ? (block.marker ?? '') + block.runs.map(({ text }) => text).join('') : block.address,
  );

// The paragraph with only `&nbsp;` gives no block because `trim()` leaves nothing of it, while the
// wide spaces before 各位 stay, as only ASCII whitespace is collapsed. 再 has no number: the first
// paragraph of an entry uses up its marker.
test.each([
  ['停水通知', ['停水通知']],
  ['<p>一\n  二</p>\n<p>&nbsp;</p><div>三<br> 四</div>', ['一 二', '三\n四']],
  ['<p>　　各位老师</p>', ['　　各位老师']],
  ['<ol><li><p>甲</p><p>再</p></li><li>乙</li></ol><ul><li>丙</li></ul>', ['1.甲', '再', '2.乙', '•丙']],
  ['前<img src="https://a.cn/b.png">后', ['前', 'https://a.cn/b.png', '后']],
  ['<custom-tag>内容</custom-tag>', ['内容']],
])('%s reads as %j', (html, expected) => expect(texts(html)).toEqual(expected));

test('scripts, event handlers and unsafe URLs are dropped', () => {
  const html = `<script>alert(1)</script><style>p{}</style><iframe src="https://a.cn">x</iframe>
    <img src="javascript:alert(1)" onerror="alert(1)"><img src="data:text/html,x"><p onclick="alert(1)">安全</p>`;
  // Both picture addresses fail `PICTURE_URL`, so 安全 is the only block.
  expect(readHtml(html)).toEqual([{ kind: 'text', runs: [{ text: '安全' }], indent: 0 }]);
});

test('emphasis, colours and links are kept', () => {
  const [block] = readHtml(
    '<h2 style="text-align: center"><b>重要</b><a href=" //a.cn/b " style="color:red">详情</a></h2>',
  );
  expect(block).toMatchObject({
    heading: true,
    align: 'center',
    runs: [
      { text: '重要', bold: true },
      { text: '详情', href: 'https://a.cn/b', color: 'red' },
    ],
  });
});
