/** What pages may ask of the app: each gets the fields that the page sent, and may give an answer, also later. */
export type PageHandlers = Record<string, (data: never) => unknown>;

/**
 * Runs what a page asks for and sends back the answer if the page waits for one.
 * Any page may send anything: what is not understood is ignored, and a handler that fails gives no answer.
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
