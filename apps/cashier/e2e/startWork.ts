import type { Page } from 'playwright-core';
import type { LocalServer } from './openServer';

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first();

export async function signIn(page: Page, { email, password }: LocalServer['owner']): Promise<void> {
  await page.getByLabel('Nomor HP atau email').fill(email);
  await page.getByLabel('Kata sandi', { exact: true }).fill(password);
  await button(page, 'Masuk').click();
}

export async function enterPin(page: Page, pin: string): Promise<void> {
  for (const digit of pin) await button(page, digit).click();
}

export async function comeIn(page: Page, { owner, pinOf }: LocalServer, name: string): Promise<void> {
  await signIn(page, owner);
  // On phones their faces are a choice of one.
  await button(page, name).or(page.getByRole('radio', { name })).first().click();
  await enterPin(page, pinOf(name));
}

/** From the first page to a till that sells, for somebody who counts the drawer first. */
export async function startWork(page: Page, server: LocalServer, name: string): Promise<void> {
  await comeIn(page, server, name);
  await page.getByText('200.000', { exact: true }).click();
  await button(page, 'Buka shift').click();
}
