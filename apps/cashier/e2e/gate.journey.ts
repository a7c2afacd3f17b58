/*
 * Follows cashiers from sign-in to the start of a shift, on a tablet and on phones. The first
 * journey goes on after the server has stopped, so its order matters: whatever needs the server
 * comes before that. The last one asks the browser which element lies at the edges of a key, to
 * learn whether a finger would reach it.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './harness';
import { button, enterPin, signIn } from './startWork';

const opensShift = (page: Page) => page.getByRole('heading', { name: 'Buka shift' });

journey('Rani opens the till with her PIN, and again without a connection', async ({ page, server }) => {
  await signIn(page, server.owner);
  await page.getByRole('button', { name: 'Rani Puspita' }).click();
  await enterPin(page, '0000');
  await page.getByText('PIN salah. Coba lagi.').waitFor();
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();

  // The reload after the server has stopped can only be answered by the service worker, so it has
  // to be ready by then.
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.getByRole('button', { name: 'Kunci' }).click();
  await page.getByText('Siapa yang bertugas?').waitFor();
  await server.stop();
  await page.reload();
  await page.getByText('Tanpa internet', { exact: true }).waitFor();
  // Counting doesn't wait, so the text above has to be there first. Rani's PIN is then entered
  // without choosing her name.
  expect(await page.getByRole('button', { name: 'Dimas Aryo' }).count()).toBe(0);
  await enterPin(page, server.pinOf('Rani'));
  await opensShift(page).waitFor();
  // This reload asks for no PIN: the shift page comes back by itself.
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

journey(
  'all keys of PIN and payment can be pressed on a low phone without scrolling',
  async ({ page, server }) => {
    await page.setViewportSize({ width: 360, height: 568 });
    // Looks 2 pixels inside the top and the bottom edge. On a screen 568 high, a key that ends at
    // 580 is probed at 578, where there is no element, so it fails; so does a key that something
    // else covers.
    const isInSight = (name: string) =>
      button(page, name).evaluate((key) => {
        const { left, top, bottom } = key.getBoundingClientRect();
        return [top + 2, bottom - 2].every((y) => key.contains(document.elementFromPoint(left + 20, y)));
      });
    await signIn(page, server.owner);
    await page.getByRole('radio', { name: 'Rani Puspita' }).click();
    await button(page, '0').waitFor();
    expect([await isInSight('1'), await isInSight('0')]).toEqual([true, true]);
    await enterPin(page, server.pinOf('Rani'));
    await page.getByText('200.000', { exact: true }).click();
    await button(page, 'Buka shift').click();
    await button(page, /^Croissant Mentega/).click();
    await page.getByText('Lihat pesanan').click();
    await page
      .getByRole('button', { name: /^Bayar/ })
      .last()
      .click();
    await button(page, '000').waitFor();
    expect([await isInSight('1'), await isInSight('000')]).toEqual([true, true]);
  },
  { size: 'phone' },
);
