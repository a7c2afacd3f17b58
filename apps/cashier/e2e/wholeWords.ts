/*
 * Signs in to the till at 360 by 640 pixels, walks through its tabs and rows, and fails if one of
 * the till's own texts is cut off or split inside a word. At a stop, look gathers the cut texts
 * from the browser and keeps those that ownWords finds in the language's text table. A text is
 * recorded when a second look still finds it cut, and one set holds the findings until the end, so
 * a single run reports them all. The order matters: sign-in, outlet, face and PIN, tabs, then the
 * rows that the last tab leaves on the screen.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import type { AppLang } from '../i18n/lang';
import { journey } from './harness';
import { button, enterPin } from './startWork';
import { textsIn } from './texts';

const SMALL = { width: 360, height: 640 };

/** All that ends in dots or at an edge, with the hints in empty fields, and words that go on in the next line. */
const cutTexts = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    // This callback runs in the browser, so its helpers have to live inside it. The canvas
    // measures placeholders, which have no text node in the page that a range could select.
    const pen = document.createElement('canvas').getContext('2d')!;
    const isInSight = (element: Element) => {
      const { left, right, top, bottom, width } = element.getBoundingClientRect();
      // An element that overlaps the window even partly counts; one wholly outside it, or without
      // width, is left out.
      return width > 0 && bottom > 0 && top < innerHeight && right > 0 && left < innerWidth;
    };
    const isBroken = (element: Element) => {
      const [node] = element.childNodes;
      if (!(node instanceof Text)) return false;
      const range = document.createRange();
      // A run of two or more Latin letters that yields more than one rectangle has been split over
      // two lines. Only a first child that is text is examined, and Chinese text gives no matches,
      // so its ordinary wrapping is not reported.
      return [...node.data.matchAll(/[a-z]{2,}/gi)].some(({ index, 0: word }) => {
        range.setStart(node, index);
        range.setEnd(node, index + word.length);
        return range.getClientRects().length > 1;
      });
    };
    const isCut = (element: Element) => {
      const style = getComputedStyle(element);
      if (element instanceof HTMLInputElement) {
        pen.font = `${style.fontWeight} ${style.fontSize} ${style.fontFamily}`;
        const room = element.clientWidth - parseFloat(style.paddingLeft) - parseFloat(style.paddingRight);
        // A filled field no longer shows its placeholder, so only empty ones are measured. The
        // extra pixel absorbs rounding.
        return element.value === '' && pen.measureText(element.placeholder).width > room + 1;
      }
      // The slack of 3 pixels keeps small differences in line height from counting as a cut line.
      // Extra height matters only together with hidden overflow, as text that may spill over stays
      // readable.
      const isTall = element.scrollHeight > element.clientHeight + 3;
      const isHidden =
        style.overflowX === 'hidden' && (isTall || element.scrollWidth > element.clientWidth + 1);
      return isHidden || isBroken(element);
    };
    const texts = [...document.querySelectorAll('input, [dir=auto]')].filter(isInSight).filter(isCut);
    return texts.map((each) => (each instanceof HTMLInputElement ? each.placeholder : each.textContent));
  });

/** Whether the till says it, alone or in a row of facts. Names that people have typed may be longer than any screen. */
function ownWords(texts: Record<string, string>): (text: string) => boolean {
  // Drops slots in braces as well as digits, dots, commas and percent signs, so a template and its
  // filled form meet: "Sisa {n}" and "Sisa 3" both become "Sisa".
  const plain = (text: string) => text.replace(/\{[^}]*\}|[\d.,%]+/g, '').trim();
  const own = new Set(Object.values(texts).map(plain));
  // Without this, a template that is nothing but a slot would make every bare number count as the
  // till's own words.
  own.delete('');
  return (text) => [text, ...text.split(/ · |, /)].some((part) => own.has(plain(part)));
}

/** Each tab and page of a business, with the settings that only it has. */
export function wholeWordsJourney(
  lang: AppLang,
  business: string,
  owner: string,
  ...settings: string[]
): void {
  journey(
    `a small phone shows each word of the till whole: ${business} in ${lang}`,
    async ({ page, server }) => {
      await page.setViewportSize(SMALL);
      const texts = textsIn(lang);
      const isOwn = ownWords(texts);
      const found = new Set<string>();
      const look = async (where: string) => {
        await page.waitForTimeout(300);
        const first = (await cutTexts(page)).filter(isOwn);
        if (first.length === 0) return;
        // Something may still have been moving.
        await page.waitForTimeout(1_000);
        const still = await cutTexts(page);
        // The location is part of the entry, so the same text cut on two pages is listed twice,
        // while a repeat on one page is listed once.
        for (const text of first) if (still.includes(text)) found.add(`${where}: ${text}`);
      };
      // Locators are resolved anew at each use, so this one serves both a page and a panel opened
      // from it.
      const back = () => page.getByRole('button', { name: texts['common.back']!, exact: true }).last();
      const row = (id: string) => page.getByTestId(`phone-more-row-${id}`).last();

      await page.getByLabel(texts['login.identifier']!).fill(server.owner.email);
      await page.getByLabel(texts['login.password']!, { exact: true }).fill(server.owner.password);
      await look('sign-in');
      await button(page, texts['login.submit']!).click();
      const face = page.getByRole('radio', { name: owner });
      const outlet = page.getByRole('heading', { name: texts['phone.auth.outlet.title']! });
      // Either screen may follow sign-in. If both match, first() keeps the wait from failing on
      // more than one element.
      await face.or(outlet).first().waitFor();
      if (await outlet.isVisible()) await button(page, texts['phone.onboarding.next']!).click();
      await face.click();
      await enterPin(page, server.pinOf(owner));
      const tabs = page.getByTestId(/^phone-tab-(?!badge)/);
      await tabs.first().waitFor();
      for (const tab of await tabs.all()) {
        await tab.click();
        await look((await tab.textContent())!);
      }
      const rows = page.getByTestId(/^phone-more-row-/);
      // The ids are read before the first click, since the list need not stay on the screen once a
      // row has been opened.
      const ids = await rows.evaluateAll((all) => all.map((one) => one.getAttribute('data-testid')!));
      for (const id of ids) {
        await page.getByTestId(id).click();
        await back().waitFor();
        await look(id);
        // Each settings panel is closed again before the next one opens; the back step after the
        // loop then leaves the settings page itself.
        if (id.endsWith('-pengaturan')) {
          for (const panel of settings) {
            await row(panel).click();
            await look(panel);
            await back().click();
          }
        }
        await back().click();
      }
      expect([...found]).toEqual([]);
    },
    { size: 'phone', lang, business },
  );
}
