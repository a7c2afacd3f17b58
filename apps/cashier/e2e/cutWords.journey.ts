import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { LANG_ORDER } from '../i18n/lang';
import { journey } from './harness';
import { button, enterPin } from './startWork';
import { textsIn } from './texts';

const SMALL = { width: 360, height: 640 };
const TABS = ['kasir', 'pesanan', 'dasbor', 'more'] as const;
const PANELS = [
  'outletSettings.panel',
  'settings.payments.panel',
  'settings.tax.panel',
  'receiptSettings.panel',
  'team.panel',
  'printerCard.panel',
  'account.panel',
] as const;

/** All that ends in dots or at an edge, with the hints in empty fields. */
const cutTexts = (page: Page) =>
  page.evaluate(() => {
    const pen = document.createElement('canvas').getContext('2d')!;
    const isCut = (element: Element) => {
      const { left, right, top, bottom, width } = element.getBoundingClientRect();
      if (width === 0 || bottom <= 0 || top >= innerHeight || right <= 0 || left >= innerWidth) return false;
      const style = getComputedStyle(element);
      if (element instanceof HTMLInputElement) {
        pen.font = `${style.fontWeight} ${style.fontSize} ${style.fontFamily}`;
        const room = element.clientWidth - parseFloat(style.paddingLeft) - parseFloat(style.paddingRight);
        return element.value === '' && pen.measureText(element.placeholder).width > room + 1;
      }
      const isTall = element.scrollHeight > element.clientHeight + 3;
      return style.overflowX === 'hidden' && (isTall || element.scrollWidth > element.clientWidth + 1);
    };
    const texts = [...document.querySelectorAll('input, [dir=auto]')].filter(isCut);
    return texts.map((each) => (each instanceof HTMLInputElement ? each.placeholder : each.textContent));
  });

for (const lang of LANG_ORDER) {
  journey(
    `a small phone shows each word of the till whole in ${lang}`,
    async ({ page, server }) => {
      await page.setViewportSize(SMALL);
      const texts = textsIn(lang);
      // Names that people have typed may be longer than any screen.
      const own = new Set(Object.values(texts));
      const found = new Set<string>();
      const look = async (where: string) => {
        await page.waitForTimeout(300);
        const first = (await cutTexts(page)).filter((text) => own.has(text));
        if (first.length === 0) return;
        // Something may still have been moving.
        await page.waitForTimeout(1_000);
        const still = await cutTexts(page);
        for (const text of first) if (still.includes(text)) found.add(`${where}: ${text}`);
      };
      const back = () => page.getByRole('button', { name: texts['common.back']!, exact: true }).last();

      await page.getByLabel(texts['login.identifier']!).fill(server.owner.email);
      await page.getByLabel(texts['login.password']!, { exact: true }).fill(server.owner.password);
      await look('sign-in');
      await button(page, texts['login.submit']!).click();
      await page.getByRole('radio', { name: 'Hendra Wijaya' }).click();
      await enterPin(page, server.pinOf('Hendra'));
      for (const tab of TABS) {
        await button(page, texts[`phone.tab.${tab}`]!).click();
        await look(tab);
      }
      const rows = page.locator('[data-testid^=phone-more-row-]');
      const ids = await rows.evaluateAll((all) => all.map((row) => row.getAttribute('data-testid')!));
      for (const id of ids) {
        await page.getByTestId(id).click();
        await back().waitFor();
        await look(id);
        if (id.endsWith('-pengaturan')) {
          for (const panel of PANELS) {
            await page.getByText(texts[panel]!, { exact: true }).last().click();
            await look(panel);
            await back().click();
          }
        }
        await back().click();
      }
      expect([...found]).toEqual([]);
    },
    { size: 'phone', lang },
  );
}
