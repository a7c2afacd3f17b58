/*
 * Checks that the app starts on several devices and languages without scrolling sideways, and that
 * it also starts once its server is gone.
 */
import { expect } from 'vitest';
import { type Device, journey } from './harness';

const devices: Device[] = [
  { size: 'tablet', lang: 'ID' },
  { size: 'phone', lang: 'EN' },
  { size: 'phone', lang: '中' },
];

for (const device of devices) {
  journey(
    `opens on a ${device.size} in ${device.lang}`,
    async ({ page }) => {
      await page.getByText('Meradin').first().waitFor();
      const fits = await page.evaluate(() => document.documentElement.scrollWidth <= innerWidth);
      expect(fits).toBe(true);
    },
    device,
  );
}

journey('opens without a connection after a reload', async ({ page, server }) => {
  await page.getByText('Meradin').first().waitFor();
  // The service worker has to be active before the server stops, or the reload would have nothing
  // to answer it.
  await page.evaluate(() => navigator.serviceWorker.ready);
  await server.stop();
  await page.reload();
  await page.getByText('Meradin').first().waitFor();
});
