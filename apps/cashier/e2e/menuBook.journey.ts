import { expect } from 'vitest';
import { journey } from './harness';
import { button, comeIn } from './startWork';

journey(
  'a guest reads the menu, also without a connection, and only the staff gets back',
  async ({ page, server }) => {
    await comeIn(page, server, 'Hendra Wijaya');
    await button(page, 'Buku menu').click();
    await page.context().setOffline(true);
    await button(page, 'Buka buku menu').click();
    const book = page.frameLocator('iframe');
    await book.getByRole('button', { name: /Kafe Latte/ }).waitFor();
    await book.getByRole('button', { name: '中文' }).click();
    await book.getByRole('heading', { name: '咖啡' }).waitFor();

    const shop = book.getByRole('button', { name: 'Kopi Serambi' });
    await shop.click();
    await book.getByRole('status').getByText('Kopi Serambi').waitFor();
    expect(await page.locator('iframe').count()).toBe(1);
    await shop.hover();
    await page.mouse.down();
    await page.locator('iframe').waitFor({ state: 'detached' });
    await page.mouse.up();
    await button(page, /^Croissant Mentega/).click();
  },
);
