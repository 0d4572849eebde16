import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { TimSDK } from './im';
import { settings } from './settings';

/** A service that answers only what `answer` says, and a client whose pulse beats faster than usual. */
async function connect(answer: (line: WebSocket, message: { pulse?: true }) => void) {
  const service = new WebSocketServer({ port: 0 });
  service.on('connection', (line) => line.on('message', (data) => answer(line, JSON.parse(String(data)))));
  await new Promise((resolve) => service.once('listening', resolve));
  jest.spyOn(settings, 'imService').mockReturnValue(`ws://localhost:${(service.address() as AddressInfo).port}`);
  const beat = globalThis.setInterval;
  jest.spyOn(globalThis, 'setInterval').mockImplementation(((run: () => void) => beat(run, 200)) as never);
  const kit = TimSDK.create();
  const lost = new Promise<void>((resolve) => kit.on(TimSDK.EVENT.FAIL, () => resolve()));
  const close = async () => {
    await kit.logout();
    for (const line of service.clients) line.terminate();
    service.close();
  };
  return { kit, lost, close };
}
afterEach(() => jest.restoreAllMocks());

test('a service that never answers a log-in has refused it', async () => {
  const { kit, close } = await connect(() => undefined);
  await expect(kit.login('1004', 'x')).rejects.toThrow();
  await close();
});

test('a line stands as long as its pulse is answered', async () => {
  let beats = 0;
  const { kit, lost, close } = await connect((line, { pulse }) => {
    if (!pulse) line.send('{"event":"success"}');
    else if (++beats < 4) line.send('{"event":"pulse"}');
  });
  await kit.login('1004', 'x');
  await lost;
  expect(beats).toBe(4);
  await close();
});
