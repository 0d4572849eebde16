import type { Received, Trouble } from '../school/control';

/** Orders to the school of a test: what its office, other people and bad luck do. */
export function ordersTo(address: string) {
  async function ask<T>(path: string, order?: object): Promise<T> {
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
    reset: () => ask('reset', {}),
    /** The next requests to a path get this answer; `drop` cuts the line. */
    fail: (path: string, trouble: Omit<Trouble, 'path'>) => ask('fail', { path, ...trouble }),
    delay: (path: string, ms: number, times = 1) => ask('delay', { path, ms, times }),
    /** The answer comes late, and tells of the school as it was before. */
    holdBack: (path: string, ms: number, times = 1) => ask('delay', { path, answerMs: ms, times }),
    tokens: (account: string, state: 'expired' | 'revoked') => ask('tokens', { account, state }),
    change: (kind: string, id: string, fields: object) => ask('change', { kind, id, fields }),
    /** Lets somebody in who has applied to a school. */
    admit: (account: string) => ask('admit', { account }),
    /** Delivers an instant message. */
    push: (account: string, body: object) => ask('push', { account, body }),
    /** `refuse` holds for the next `times` log-ins. */
    im: (account: string, event: 'kicked' | 'expired' | 'refuse' | 'drop', times = 1) =>
      ask('im', { account, event, times }),
    codes: (phone: string) => ask<string[]>(`codes?phone=${phone}`),
    requests: (path: string) => ask<Received[]>(`requests?path=${encodeURIComponent(path)}`),
  };
}
