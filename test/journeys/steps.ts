import type { Locator, Page } from '@playwright/test';

export async function chooseSchool(page: Page) {
  await page.getByRole('button', { name: '同意' }).click();
  await page.getByRole('button', { name: '示范大学' }).click();
}

/** The visible web page inside the app. */
export const webPage = (page: Page) => page.frameLocator('iframe >> visible=true');

export async function signIn(page: Page, phone: string, password = 'Orvia2026') {
  await page.getByPlaceholder('请输入手机号/邮箱').fill(phone);
  await page.getByPlaceholder('请输入密码').fill(password);
  await page.getByRole('button', { name: '登录', exact: true }).click();
}

/** From the home tab to the resources of the course with the most demo data. */
export async function enterCourse(page: Page) {
  // Closes the announcement that students see first.
  const known = page.getByRole('button', { name: '我知道了' });
  await page.addLocatorHandler(known, () => known.click());
  await page.getByText('我的课程').click();
  await page.getByRole('button', { name: '高等数学' }).first().click();
}

/** Closes the menu of a live class by a click beside it. */
export const closeMenu = (page: Page) =>
  page
    .getByTestId('outside')
    .last()
    .click({ position: { x: 400, y: 300 } });

/**
 * Simulates a bad network: every response comes late. For each path in `lost` one request gets lost on its way to the
 * server, or its response on the way back. The paths are fixed, not random, so that a journey is the same each time.
 */
export async function simulateBadNetwork(page: Page, lost: Record<string, 'request' | 'answer'>) {
  const remaining = new Map(Object.entries(lost));
  let requestCount = 0;
  await page.context().route('**/api/**', async (route) => {
    const path = [...remaining.keys()].find((part) => route.request().url().includes(part));
    const loss = path && remaining.get(path);
    if (path) remaining.delete(path);
    requestCount++;
    await new Promise((resolve) => setTimeout(resolve, requestCount % 2 ? 500 : 1000));
    if (loss === 'answer') await route.fetch();
    await (loss ? route.abort('connectionreset') : route.continue());
  });
}

/** Composes letters one by one as an input method does. Returns a function that ends the composition with a word. */
export async function compose(page: Page, letters: string) {
  const keys = await page.context().newCDPSession(page);
  for (let end = 1; end <= letters.length; end++)
    await keys.send('Input.imeSetComposition', {
      text: letters.slice(0, end),
      selectionStart: end,
      selectionEnd: end,
    });
  return (word: string) => keys.send('Input.insertText', { text: word });
}

/** Adds a picture to the text on the visible web page. */
export async function addPicture(page: Page) {
  const choosing = page.waitForEvent('filechooser');
  await webPage(page).getByRole('button', { name: '图片' }).click();
  await (await choosing).setFiles({ name: 'board.png', mimeType: 'image/png', buffer: Buffer.from('board') });
}

/** Clicks at the place of a button at the moment when something else appears there, like a finger that comes too late. */
export const clickLate = (button: Locator) =>
  button.evaluate(
    (element) =>
      new Promise<void>((resolve) => {
        const { x, y, width, height } = element.getBoundingClientRect();
        const text = element.textContent;
        const check = () => {
          if (element.isConnected && element.textContent === text) return requestAnimationFrame(check);
          const click = new MouseEvent('click', { bubbles: true, detail: 1 });
          document.elementFromPoint(x + width / 2, y + height / 2)?.dispatchEvent(click);
          resolve();
        };
        check();
      }),
  );

/** The visible buttons with this name. */
export const visibleButton = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
/** Presses buttons one after the other; of several with the same name the last one, which is on top. */
export async function press(page: Page, ...names: (string | RegExp)[]) {
  for (const name of names) await visibleButton(page, name).last().click();
}
/**
 * Runs an action that shows this toast. Waits for the toast from before the action: it shows only for a moment, and a
 * busy machine might miss it.
 */
export const expectToast = (page: Page, text: string, act: () => Promise<unknown>) =>
  Promise.all([page.getByText(text).waitFor(), act()]);
