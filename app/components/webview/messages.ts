/**
 * Handlers for a page's calls. Each gets the data that the page sent, and may return a response or a promise of one.
 */
export type PageHandlers = Record<string, (data: never) => unknown>;

/**
 * Runs the handler that a page calls, and replies if the page waits for a response.
 * Pages may send anything: unknown messages are ignored, and a handler that throws sends no response.
 */
export async function webViewOnMessage(text: string, handlers: PageHandlers, reply: (text: string) => void) {
  let message: { handlerName?: unknown; data?: unknown; callbackId?: unknown } | null;
  try {
    message = JSON.parse(text);
  } catch {
    message = { handlerName: 'defaultStringHandle', data: text };
  }
  const { handlerName, data, callbackId } = message ?? {};
  if (typeof handlerName !== 'string' || !Object.hasOwn(handlers, handlerName)) return;
  try {
    const result = await handlers[handlerName]?.((data ?? {}) as never);
    if (callbackId) reply(JSON.stringify({ responseId: callbackId, responseData: JSON.stringify(result) }));
  } catch (error) {
    console.error('A page asked for', handlerName, error);
  }
}
