/*
 * Runs the client against a real WebSocket server on a free local port, with a heartbeat every 200
 * ms. Each test scripts the service through `respond` and ends with `close`, which logs out before
 * it terminates the sockets, so that their end isn't taken for a failure.
 */
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { TimSDK } from './im';
import { settings } from './settings';

/** A service that responds only by `respond`, and a client with a shorter heartbeat interval. */
async function connect(respond: (socket: WebSocket, message: { pulse?: true }) => void) {
  const service = new WebSocketServer({ port: 0 });
  service.on('connection', (socket) => socket.on('message', (data) => respond(socket, JSON.parse(String(data)))));
  await new Promise((resolve) => service.once('listening', resolve));
  jest.spyOn(settings, 'imService').mockReturnValue(`ws://localhost:${(service.address() as AddressInfo).port}`);
  // Kept from before the spy: the mock would otherwise call itself without end.
  const { setInterval } = globalThis;
  jest.spyOn(globalThis, 'setInterval').mockImplementation(((run: () => void) => setInterval(run, 200)) as never);
  const kit = TimSDK.create();
  const lost = new Promise<void>((resolve) => kit.on(TimSDK.EVENT.FAIL, () => resolve()));
  const close = async () => {
    await kit.logout();
    for (const socket of service.clients) socket.terminate();
    service.close();
  };
  return { kit, lost, close };
}
afterEach(() => jest.restoreAllMocks());

test('a log-in without a response fails', async () => {
  const { kit, close } = await connect(() => undefined);
  // The first heartbeat tick finds no message since the socket was created, so it fails the
  // connection, which rejects the log-in.
  await expect(kit.login('1004', 'x')).rejects.toThrow();
  await close();
});

test('a connection stays open as long as its heartbeats get a response', async () => {
  let beats = 0;
  const { kit, lost, close } = await connect((socket, { pulse }) => {
    if (!pulse) socket.send('{"event":"success"}');
    else if (++beats < 4) socket.send('{"event":"pulse"}');
  });
  await kit.login('1004', 'x');
  await lost;
  // Three heartbeats get a response and the fourth doesn't: the fifth tick finds no new message
  // and fails without sending.
  expect(beats).toBe(4);
  await close();
});
