import { type BrowserContext, test as base, expect, type Page } from '@playwright/test';
import { startSchool } from '../../school/server';
import { schoolControl } from '../orders';
import { chooseSchool, enterCourse, signIn, simulateBadNetwork, webPage } from './steps';

type Fixtures = {
  /** a school of this test's own, with the app */
  school: ReturnType<typeof schoolControl>;
  /** Opens the app for another user, up to the sign-in screen of the demo school. */
  newcomer: () => Promise<Page>;
  /** The same, signed in and on the home tab. */
  signedIn: (phone: string) => Promise<Page>;
};

export const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads a fixture's needs from this pattern
  school: async ({}, use) => {
    const { port, close } = await startSchool({ control: true, app: process.env.ORVIA_BUILD || 'dist/web' });
    await use(schoolControl(`http://localhost:${port}`));
    await close();
  },
  baseURL: async ({ school }, use) => use(school.address),
  newcomer: async ({ browser, contextOptions, baseURL }, use) => {
    const contexts: BrowserContext[] = [];
    const open = async () => {
      const context = await browser.newContext({ ...contextOptions, baseURL });
      contexts.push(context);
      const page = await context.newPage();
      await page.goto('/');
      await chooseSchool(page);
      return page;
    };
    await use(open);
    // Otherwise their apps would keep polling a closed server during the next journeys.
    for (const context of contexts) await context.close();
  },
  signedIn: async ({ newcomer }, use) => {
    await use(async (phone) => {
      const page = await newcomer();
      await signIn(page, phone);
      await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
      return page;
    });
  },
});
export { chooseSchool, enterCourse, expect, signIn, simulateBadNetwork, webPage };
