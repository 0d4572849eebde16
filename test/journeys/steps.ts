import type { Locator, Page } from '@playwright/test';

export async function chooseSchool(page: Page) {
  await page.getByRole('button', { name: '同意' }).click();
  await page.getByRole('button', { name: '示范大学' }).click();
}

/** The web page that is showing. */
export const inside = (page: Page) => page.frameLocator('iframe >> visible=true');

export async function signIn(page: Page, phone: string, password = 'Orvia2026') {
  await page.getByPlaceholder('请输入手机号/邮箱').fill(phone);
  await page.getByPlaceholder('请输入密码').fill(password);
  await page.getByRole('button', { name: '登录', exact: true }).click();
}

/** From the home tab to the resources of the course that the demo school knows most of. */
export async function enterCourse(page: Page) {
  // Students first see what was announced.
  const known = page.getByRole('button', { name: '我知道了' });
  await page.addLocatorHandler(known, () => known.click());
  await page.getByText('我的课程').click();
  await page.getByRole('button', { name: '高等数学' }).first().click();
}

/** Closes the menu of a live class, beside it. */
export const closeMenu = (page: Page) =>
  page
    .getByTestId('outside')
    .last()
    .click({ position: { x: 400, y: 300 } });

/**
 * From now on every answer of the school comes late. Each path in `lost` is lost once: the request on its way there, or the
 * answer to what the school has done. Named, not drawn by lot, so that a journey is the same each time.
 */
export async function badLine(page: Page, lost: Record<string, 'request' | 'answer'>) {
  const left = new Map(Object.entries(lost));
  let turn = 0;
  await page.context().route('**/api/**', async (route) => {
    const path = [...left.keys()].find((part) => route.request().url().includes(part));
    const loses = path && left.get(path);
    if (path) left.delete(path);
    turn++;
    await new Promise((resolve) => setTimeout(resolve, turn % 2 ? 500 : 1000));
    if (loses === 'answer') await route.fetch();
    await (loses ? route.abort('connectionreset') : route.continue());
  });
}

/** Types the letters of a word as an input method does, one by one. What it gives back chooses the word. */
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

/** Clicks where a button lies in the moment in which something else takes its place: the finger was on its way. */
export const clickLate = (button: Locator) =>
  button.evaluate(
    (element) =>
      new Promise<void>((resolve) => {
        const { x, y, width, height } = element.getBoundingClientRect();
        const words = element.textContent;
        const look = () => {
          if (element.isConnected && element.textContent === words) return requestAnimationFrame(look);
          const click = new MouseEvent('click', { bubbles: true, detail: 1 });
          document.elementFromPoint(x + width / 2, y + height / 2)?.dispatchEvent(click);
          resolve();
        };
        look();
      }),
  );

/** The buttons of that name on the screen that shows. */
export const named = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true });
/** Presses one after the other; of several the one on top. */
export async function press(page: Page, ...names: (string | RegExp)[]) {
  for (const name of names) await named(page, name).last().click();
}
/**
 * Does what the user is told of in passing. These words stand for a moment only: a busy machine looks for them too late,
 * unless it has begun before.
 */
export const told = (page: Page, text: string, act: () => Promise<unknown>) =>
  Promise.all([page.getByText(text).waitFor(), act()]);
