import { type BrowserContext, test as base, expect, type Page } from '@playwright/test';
import { startSchool } from '../../school/server';
import { ordersTo } from '../orders';
import { badLine, chooseSchool, enterCourse, inside, signIn } from './steps';

type Fixtures = {
  /** a school of this test's own, with the app */
  school: ReturnType<typeof ordersTo>;
  /** Opens the app for one more person, as far as the sign-in screen of the demo school. */
  newcomer: () => Promise<Page>;
  /** The same, signed in and on the home tab. */
  signedIn: (phone: string) => Promise<Page>;
};

export const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads a fixture's needs from this pattern
  school: async ({}, use) => {
    const { port, close } = await startSchool({ control: true, app: process.env.ORVIA_BUILD || 'dist/web' });
    await use(ordersTo(`http://localhost:${port}`));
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
    // Or their apps would go on looking for a school that is gone, beside all journeys that follow.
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
export { badLine, chooseSchool, enterCourse, expect, inside, signIn };
