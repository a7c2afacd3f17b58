import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './harness';
import type { LocalServer } from './startServer';

async function signIn(page: Page, { owner }: LocalServer): Promise<void> {
  await page.getByLabel('Nomor HP atau email').fill(owner.email);
  await page.getByLabel('Kata sandi', { exact: true }).fill(owner.password);
  await page.getByRole('button', { name: 'Masuk', exact: true }).click();
}

async function enterPin(page: Page, pin: string): Promise<void> {
  for (const digit of pin) await page.getByRole('button', { name: digit, exact: true }).click();
}

const opensShift = (page: Page) => page.getByRole('heading', { name: 'Buka shift' });

journey('Rani opens the till with her PIN, and again without a connection', async ({ page, server }) => {
  await signIn(page, server);
  await page.getByRole('button', { name: 'Rani Puspita' }).click();
  await enterPin(page, '0000');
  await page.getByText('PIN salah. Coba lagi.').waitFor();
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();
  await page.reload();
  await opensShift(page).waitFor();

  await page.getByRole('button', { name: 'Kunci' }).click();
  await page.getByText('Siapa yang bertugas?').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready);
  await server.stop();
  await page.reload();
  await page.getByText('Tanpa internet').waitFor();
  expect(await page.getByRole('button', { name: 'Dimas Aryo' }).count()).toBe(0);
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();
});

journey(
  'Rani opens the till on a phone, with her face first',
  async ({ page, server }) => {
    await signIn(page, server);
    await page.getByRole('radio', { name: 'Rani Puspita' }).click();
    await enterPin(page, server.pinOf('Rani'));
    await page.getByText('Buka shift').first().waitFor();
  },
  { size: 'phone' },
);
