/*
 * Talks to the school server over HTTP as one account. deviceOf signs the account in once, and get
 * and send share that token through request, which returns the data of an answer and throws for
 * one without success.
 */
import type { Account } from '../school/records/accounts';
import { signIn } from '../school/school';
import type { startSchool } from '../school/server';

export type Server = Awaited<ReturnType<typeof startSchool>>;

/** A client for plain requests in the name of an account, without the app. */
export function deviceOf({ port, school }: Server, account: Account) {
  const authorization = `Bearer ${signIn(school, account).access_token}`;
  const headers = { authorization, 'content-type': 'application/json' };
  const request = async (path: string, options?: RequestInit) => {
    const answer = await (await fetch(`http://localhost:${port}/${path}`, { headers, ...options })).json();
    // Success is read from the body, so the HTTP status isn't looked at here.
    if (!answer.success) throw new Error(`${path}: ${answer.message}`);
    return answer.data;
  };
  return {
    get: (path: string, fields = {}) => request(`${path}?${new URLSearchParams(fields)}`),
    send: (method: 'POST' | 'PUT' | 'DELETE', path: string, fields: object) =>
      request(path, { method, body: JSON.stringify(fields) }),
  };
}
export type Device = ReturnType<typeof deviceOf>;
