import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './harness';
import { enterPin, signIn } from './startWork';

const opensShift = (page: Page) => page.getByRole('heading', { name: 'Buka shift' });

journey('Rani opens the till with her PIN, and again without a connection', async ({ page, server }) => {
  await signIn(page, server.owner);
  await page.getByRole('button', { name: 'Rani Puspita' }).click();
  await enterPin(page, '0000');
  await page.getByText('PIN salah. Coba lagi.').waitFor();
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();

  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.getByRole('button', { name: 'Kunci' }).click();
  await page.getByText('Siapa yang bertugas?').waitFor();
  await server.stop();
  await page.reload();
  await page.getByText('Tanpa internet', { exact: true }).waitFor();
  expect(await page.getByRole('button', { name: 'Dimas Aryo' }).count()).toBe(0);
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();
  await page.reload();
  await opensShift(page).waitFor();
});

journey(
  'Rani opens the till on a phone, with her face first',
  async ({ page, server }) => {
    await signIn(page, server.owner);
    await page.getByRole('radio', { name: 'Rani Puspita' }).click();
    await enterPin(page, server.pinOf('Rani'));
    await page.getByText('Buka shift').first().waitFor();
  },
  { size: 'phone' },
);
