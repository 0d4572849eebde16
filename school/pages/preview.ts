import { html } from 'hono/html';
import type { School } from '../school';
import { addressOf } from '../services/files';

/** The content of a text file. Older Chinese programs don't write UTF-8. */
function textIn(bytes: Uint8Array) {
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes);
    } catch {
      // It is no text, or one in the other encoding.
    }
  }
}

/** The preview of a file. Its content is untrusted, so it is never inserted as HTML. */
export function preview({ objects }: School, origin: string, id: string) {
  const stored = objects.get(`files/${id}`);
  if (!stored) return html`<p>这是示例文件，没有内容</p>`;
  // Browsers show no PDF in a sandbox such as the app's frame. Its reader may not be allowed to save it: hence no toolbar.
  if (stored.mimetype === 'application/pdf')
    return html`<p><a href="${addressOf(origin, id)}#toolbar=0" target="_blank">在新窗口中查看PDF</a></p>`;
  const text = textIn(stored.bytes);
  return text === undefined ? html`<p>文件已上传，但本地学校无法显示这种文件</p>` : html`<pre>${text}</pre>`;
}
