import type { Page } from '@playwright/test';

export async function chooseSchool(page: Page, name = '示范大学') {
  await page.getByRole('button', { name: '同意' }).click();
  await page.getByRole('button', { name }).click();
}

/** The web page that is showing. */
export const inside = (page: Page) => page.frameLocator('iframe >> visible=true');

export async function signIn(page: Page, phone: string, password = 'Orvia2026') {
  await page.getByPlaceholder('请输入手机号/邮箱').fill(phone);
  await page.getByPlaceholder('请输入密码').fill(password);
  await page.getByRole('button', { name: '登录', exact: true }).click();
}
