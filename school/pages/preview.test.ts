/*
 * Checks what the preview makes of stored files, by type and content: escaped text, a link for a
 * PDF, or a mere notice.
 */
import { openSchool } from '../openSchool';
import { preview } from './preview';

// The bytes of the older program are invalid as UTF-8, so the second encoding gets its turn; the
// last row's ff is invalid in both. The PDF's address is expected on another host name than the
// origin passed in.
test.each([
  [
    'a text, none of which is taken for HTML',
    'text/plain',
    Buffer.from('第一行\n</pre><script>'),
    '<pre>第一行\n&lt;/pre&gt;&lt;script&gt;</pre>',
  ],
  ['a page as the text that it is', 'text/html', Buffer.from('<b>1</b>'), '<pre>&lt;b&gt;1&lt;/b&gt;</pre>'],
  ['a text of an older program', 'text/plain', Buffer.from('c4e3bac3', 'hex'), '<pre>你好</pre>'],
  [
    'a PDF in a window of its own',
    'application/pdf',
    Buffer.from('%PDF-1.4'),
    'http://127.0.0.1:8080/store/files/1#toolbar=0',
  ],
  ['nothing of other files, but that they have arrived', '', Buffer.from('504b0304ff80', 'hex'), '文件已上传'],
])('the preview shows %s', async (_, mimetype, bytes, shown) => {
  const school = openSchool();
  school.objects.set('files/1', { mimetype, bytes });
  expect(String(await preview(school, 'http://localhost:8080', '1'))).toContain(shown);
});
