import type { Page, Route, WebSocketRoute } from '@playwright/test';
import type { Dice } from './dice';

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * The network between a phone and its server. While it is bad, requests, responses and events are delayed, and some get
 * lost.
 */
export async function networkOf(page: Page, dice: Dice) {
  let isBad = false;
  /** how many calls of `disconnect` are running */
  let breaks = 0;
  let pendingCount = 0;
  const sockets = new Set<WebSocketRoute>();

  const pass = async (route: Route) => {
    if (breaks) return route.abort('internetdisconnected');
    const fate = isBad ? dice.between(1, 100) : 100;
    if (fate <= 4) return route.abort('connectionreset');
    if (fate <= 8) return route.fulfill({ status: 503, body: '{}' });
    if (fate > 60) return route.continue();
    const delay = dice.between(100, 1500);
    if (fate <= 30) {
      await wait(delay);
      return route.continue();
    }
    // The server responds at once, but the phone gets the response late or never.
    const answer = await route.fetch();
    await wait(delay);
    return fate <= 34 || breaks ? route.abort('connectionreset') : route.fulfill({ response: answer });
  };
  await page.route('**/api/**', async (route) => {
    pendingCount++;
    // Fails if the page has closed meanwhile.
    await pass(route).catch(() => undefined);
    pendingCount--;
  });
  await page.routeWebSocket('**/im', (phone) => {
    if (breaks) return void phone.close();
    sockets.add(phone);
    const school = phone.connectToServer();
    let last = Promise.resolve();
    phone.onMessage((message) => {
      if (sockets.has(phone)) school.send(message);
    });
    school.onMessage((message) => {
      const delay = isBad ? wait(dice.between(0, 800)) : undefined;
      last = last.then(async () => {
        await delay;
        if (sockets.has(phone)) phone.send(message);
      });
    });
  });

  return {
    isIdle: () => pendingCount === 0,
    setQuality(quality: 'good' | 'bad') {
      isBad = quality === 'bad';
    },
    /** Takes the phone offline for a while. Its WebSocket is closed, or just stays silent. */
    async disconnect(time: number) {
      breaks++;
      const lost = [...sockets];
      sockets.clear();
      if (dice.chance(0.5)) for (const phone of lost) await phone.close();
      await page.context().setOffline(true);
      await wait(time);
      breaks--;
      if (!breaks) await page.context().setOffline(false);
    },
  };
}
export type Network = Awaited<ReturnType<typeof networkOf>>;
