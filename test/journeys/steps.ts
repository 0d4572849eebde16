import type { Page } from '@playwright/test';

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
