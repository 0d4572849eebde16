import { randomBytes } from 'node:crypto';
import { upgradeWebSocket } from '@hono/node-server';
import type { Hono } from 'hono';
import type { WSContext } from 'hono/ws';
import { paths } from './prefixes';
import { person, type School } from './school';
import { on, service } from './service';
import { json, readFields, text } from './shapes';

/** Signatures with which people log in to the message channel, by their id. */
const signatureOf = (school: School, id: string) => {
  const kept = school.signatures.get(id) ?? randomBytes(16).toString('hex');
  school.signatures.set(id, kept);
  return kept;
};

export const imService = service(paths.baseApi_IM, 'ov', {
  'GET message/tim/usersig': on({}, ({ school, me }) => ({
    userID: me.authorId,
    userSig: signatureOf(school, me.authorId),
    SDKAppID: 1400000001,
  })),
});

/**
 * The push channel of the instant-messaging service, as a WebSocket at /im. An app sends `{login: {userID, userSig}}`,
 * and `{pulse: true}` to check the connection. The channel sends `{event}`: "success" or "fail", "text" with a `body`
 * for each message, "kicked", "expired" or "pulse".
 */
export function imChannel(app: Hono, state: { school: School }) {
  /** how many of a person's next log-ins fail */
  const refusals = new Map<string, number>();
  const tell = (line: WSContext, message: object) => line.send(JSON.stringify(message));

  app.get(
    '/im',
    upgradeWebSocket(() => ({
      onMessage({ data }, line) {
        const { login, pulse } = json.read(data, true) ?? {};
        if (pulse) tell(line, { event: 'pulse' });
        if (!login) return;
        const { fields, wrong } = readFields({ userID: text, userSig: text }, { ...login }, () => false);
        const { userID, userSig } = fields;
        const { signatures, lines } = state.school;
        const refused = refusals.get(userID) ?? 0;
        if (refused) refusals.set(userID, refused - 1);
        if (wrong.length || signatures.get(userID) !== userSig || refused) return tell(line, { event: 'fail' });
        lines.set(userID, (lines.get(userID) ?? new Set()).add(line));
        tell(line, { event: 'success' });
      },
      onClose(_, line) {
        for (const devices of state.school.lines.values()) devices.delete(line);
      },
    })),
  );

  return {
    push({ account, body }: { account: string; body: object }) {
      const devices = state.school.lines.get(person(state.school, account).authorId);
      if (!devices?.size) throw new Error(`${account} is not connected`);
      for (const line of devices) tell(line, { event: 'text', body: JSON.stringify(body) });
    },
    im({
      account,
      event,
      times = 1,
    }: {
      account: string;
      event: 'kicked' | 'expired' | 'refuse' | 'drop';
      times?: number;
    }) {
      const { authorId } = person(state.school, account);
      const { lines, signatures } = state.school;
      const devices = [...(lines.get(authorId) ?? [])];
      if (event === 'refuse') refusals.set(authorId, times);
      else if (event === 'drop') for (const line of devices) line.close();
      else {
        if (event === 'expired') signatures.delete(authorId);
        for (const line of devices) tell(line, { event });
        lines.delete(authorId);
      }
    },
  };
}
