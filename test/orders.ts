import type { Received, Trouble } from '../school/control';

/** Controls the local school of a test: failures, changes of its records, messages. */
export function schoolControl(address: string) {
  async function send<T>(path: string, order?: object): Promise<T> {
    const response = await fetch(
      `${address}/control/${path}`,
      order && { method: 'POST', body: JSON.stringify(order) },
    );
    const answer = await response.json();
    if (!response.ok) throw new Error(answer.error);
    return answer;
  }
  return {
    address,
    reset: () => send('reset', {}),
    /** The next requests to a path get this response; `drop` closes the connection instead. */
    fail: (path: string, trouble: Omit<Trouble, 'path'>) => send('fail', { path, ...trouble }),
    delay: (path: string, ms: number, times = 1) => send('delay', { path, ms, times }),
    /** Delays only the response, which then contains old data; `delay` also delays the handling of the request. */
    delayResponse: (path: string, ms: number, times = 1) => send('delay', { path, answerMs: ms, times }),
    tokens: (account: string, state: 'expired' | 'revoked') => send('tokens', { account, state }),
    change: (kind: string, id: string, fields: object) => send('change', { kind, id, fields }),
    /** Accepts a user's application to a school. */
    admit: (account: string) => send('admit', { account }),
    /** Delivers an instant message. */
    push: (account: string, body: object) => send('push', { account, body }),
    /** `refuse` applies to the next `times` log-ins. */
    im: (account: string, event: 'kicked' | 'expired' | 'refuse' | 'drop', times = 1) =>
      send('im', { account, event, times }),
    codes: (phone: string) => send<string[]>(`codes?phone=${phone}`),
    requests: (path: string) => send<Received[]>(`requests?path=${encodeURIComponent(path)}`),
  };
}
