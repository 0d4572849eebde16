import type { Page, Route, WebSocketRoute } from '@playwright/test';
import type { Dice } from './dice';

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/**
 * The line between a phone and its school. While it is bad, requests, answers and events come late, and some of them never.
 */
export async function lineOf(page: Page, dice: Dice) {
  let isBad = false;
  /** how many reasons there are for it to be cut */
  let cuts = 0;
  let underWay = 0;
  const open = new Set<WebSocketRoute>();

  const pass = async (route: Route) => {
    if (cuts) return route.abort('internetdisconnected');
    const fate = isBad ? dice.between(1, 100) : 100;
    if (fate <= 4) return route.abort('connectionreset');
    if (fate <= 8) return route.fulfill({ status: 503, body: '{}' });
    if (fate > 60) return route.continue();
    const late = dice.between(100, 1500);
    if (fate <= 30) {
      await wait(late);
      return route.continue();
    }
    // The school has answered, and goes on, long before the phone knows.
    const answer = await route.fetch();
    await wait(late);
    return fate <= 34 || cuts ? route.abort('connectionreset') : route.fulfill({ response: answer });
  };
  await page.route('**/api/**', async (route) => {
    underWay++;
    // A page that has closed wants no answer.
    await pass(route).catch(() => undefined);
    underWay--;
  });
  await page.routeWebSocket('**/im', (phone) => {
    if (cuts) return void phone.close();
    open.add(phone);
    const school = phone.connectToServer();
    let last = Promise.resolve();
    phone.onMessage((message) => {
      if (open.has(phone)) school.send(message);
    });
    school.onMessage((message) => {
      const late = isBad ? wait(dice.between(0, 800)) : undefined;
      last = last.then(async () => {
        await late;
        if (open.has(phone)) phone.send(message);
      });
    });
  });

  return {
    isQuiet: () => underWay === 0,
    become(quality: 'good' | 'bad') {
      isBad = quality === 'bad';
    },
    /** The phone is out of reach for a while. The line of its events breaks, or just falls silent. */
    async breakOff(time: number) {
      cuts++;
      const lost = [...open];
      open.clear();
      if (dice.chance(0.5)) for (const phone of lost) await phone.close();
      await page.context().setOffline(true);
      await wait(time);
      cuts--;
      if (!cuts) await page.context().setOffline(false);
    },
  };
}
export type Line = Awaited<ReturnType<typeof lineOf>>;
