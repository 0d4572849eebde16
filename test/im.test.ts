/*
 * Tests the message channel with a bare WebSocket beside the app. Messages received are collected
 * in one list, and each step waits for the exact text it expects before the next one starts.
 */
import { WebSocket } from 'ws';
import { IMApi } from '#/net/api';
import { wait } from '#/platform/wait';
import { startAs } from './app';
import { school } from './school';

test('the message channel lets in who has a signature, and delivers to them alone', async () => {
  await startAs('13800000011');
  const answer = await IMApi.querySign();
  const line = new WebSocket(`${school.address.replace('http', 'ws')}/im`);
  const heard: string[] = [];
  line.on('message', (data) => heard.push(String(data)));
  const hears = async (message: object) => {
    // Compares the serialized text, so the order of keys counts. A message that doesn't come ends
    // in the test's timeout.
    while (!heard.includes(JSON.stringify(message))) await wait(5);
  };
  await new Promise((resolve) => line.once('open', resolve));

  line.send(JSON.stringify({ login: { userID: '1004', userSig: 'wrong' } }));
  await hears({ event: 'fail' });
  line.send(JSON.stringify({ login: answer?.success && answer.data }));
  await hears({ event: 'success' });
  await school.push('13800000011', { msgCode: 20007 });
  await hears({ event: 'text', body: '{"msgCode":20007}' });
  await school.im('13800000011', 'kicked');
  await hears({ event: 'kicked' });
  await expect(school.push('13800000012', {})).rejects.toThrow('not connected');
  line.close();
});
