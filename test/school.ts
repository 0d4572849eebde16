import type { Received, Trouble } from '../school/control';

export const SCHOOL = process.env.EXPO_PUBLIC_SCHOOL ?? '';

async function ask<T>(path: string, order?: object): Promise<T> {
  const response = await fetch(`${SCHOOL}/control/${path}`, order && { method: 'POST', body: JSON.stringify(order) });
  const answer = await response.json();
  if (!response.ok) throw new Error(answer.error);
  return answer;
}

/** Orders to the school of this test: what its office, other people and bad luck do. */
export const school = {
  reset: () => ask('reset', {}),
  /** The next requests to a path get this answer; `drop` cuts the line. */
  fail: (path: string, trouble: Omit<Trouble, 'path'>) => ask('fail', { path, ...trouble }),
  delay: (path: string, ms: number, times = 1) => ask('delay', { path, ms, times }),
  tokens: (account: string, state: 'expired' | 'revoked') => ask('tokens', { account, state }),
  change: (kind: string, id: string, fields: object) => ask('change', { kind, id, fields }),
  codes: (phone: string) => ask<string[]>(`codes?phone=${phone}`),
  requests: (path: string) => ask<Received[]>(`requests?path=${encodeURIComponent(path)}`),
};
