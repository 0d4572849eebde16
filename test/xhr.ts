/*
 * Replaces the global `XMLHttpRequest` with one that posts a form through Node's `http`. `open`
 * keeps the address for `send`, and success, failure and abort each run their own handler before
 * `onloadend`.
 */
import { type ClientRequest, request } from 'node:http';

/** The part of `XMLHttpRequest` that file uploads need. */
class Upload {
  upload: { onprogress?: () => void } = {};
  status = 0;
  responseText = '';
  onload?: () => void;
  onerror?: () => void;
  onabort?: () => void;
  onloadend?: () => void;
  private address = '';
  private sent?: ClientRequest;
  private aborted = false;

  open(_method: 'POST', address: string) {
    this.address = address;
  }

  abort() {
    this.aborted = true;
    // Destroying with an error triggers the `error` listener, where the flag set above selects
    // `onabort`.
    this.sent?.destroy(new Error('aborted'));
  }

  private end(handler?: () => void) {
    handler?.();
    this.onloadend?.();
  }

  async send(form: FormData) {
    const body = new Response(form);
    const headers = { 'content-type': body.headers.get('content-type') ?? '' };
    const bytes = new Uint8Array(await body.arrayBuffer());
    const sent = request(this.address, { method: 'POST', headers }, async (answer) => {
      for await (const piece of answer) this.responseText += piece;
      this.status = answer.statusCode ?? 0;
      this.end(this.onload);
    });
    this.sent = sent;
    sent.on('error', () => this.end(this.aborted ? this.onabort : this.onerror));
    const CHUNK_BYTES = 64 * 1024;
    // Written in pieces so that progress is reported more than once: 150,000 bytes go out as
    // 65,536, 65,536 and 18,928.
    for (let offset = 0; offset < bytes.length; offset += CHUNK_BYTES)
      sent.write(bytes.subarray(offset, offset + CHUNK_BYTES), () => this.upload.onprogress?.());
    sent.end();
  }
}
Object.assign(globalThis, { XMLHttpRequest: Upload });
