import { mkdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import type { Browser, Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, test } from 'vitest';
import { openBrowser } from '../../../scripts/browser.mjs';
import { LANG_KEY } from '../api/storage/keys';
import type { AppLang } from '../i18n/lang';
import { type LocalServer, openServer } from './openServer';
import type { Past } from './servers';

const pictures = resolve(import.meta.dirname, '../../../.cache/journeys');

export const sizes = { tablet: { width: 1280, height: 800 }, phone: { width: 390, height: 844 } };

export interface Device {
  size?: keyof typeof sizes;
  lang?: AppLang;
}

export interface Setting extends Device {
  /** Another sample business than the café, by its name. */
  business?: string;
  /** What has happened there before. */
  past?: readonly Past[];
  /** It is a real one, whose guests pay codes of the Midtrans that answers here. */
  midtransAt?: string;
}

export interface Start {
  page: Page;
  server: LocalServer;
  /** One more device, with nothing stored on it yet. */
  openTill: (device: Device) => Promise<Page>;
}

let browser: Browser;
beforeAll(async () => {
  browser = await openBrowser();
  const page = await browser.newPage();
  lookBeforePressing(Object.getPrototypeOf(page.locator('body')));
  await page.close();
});
afterAll(() => browser.close());

/**
 * What a person does from the first page on, on a new device and with a server of its own. An error that nobody
 * caught in the page fails it too.
 */
export function journey(name: string, go: (start: Start) => Promise<void>, device: Setting = {}): void {
  test(name, async () => {
    const server = await openServer(undefined, device.business, device.past, device.midtransAt);
    const uncaught: Error[] = [];
    const openTill = async ({ size = 'tablet', lang = 'ID' }: Device) => {
      const page = await browser.newPage({
        baseURL: server.url,
        viewport: sizes[size],
        hasTouch: size === 'phone',
        locale: 'id-ID',
        timezoneId: 'Asia/Jakarta',
      });
      // A busy machine may take its time; what never comes still fails.
      page.setDefaultTimeout(60_000);
      page.on('pageerror', (error) => uncaught.push(error));
      await page.addInitScript(chooseLang, { key: LANG_KEY, lang });
      await page.addInitScript(limitIdleWork);
      await page.goto('/');
      return page;
    };
    try {
      await go({ page: await openTill(device), server, openTill });
      if (uncaught[0]) throw uncaught[0];
    } catch (error) {
      mkdirSync(pictures, { recursive: true });
      const pages = browser.contexts().flatMap((context) => context.pages());
      for (const [index, page] of pages.entries()) {
        const path = `${pictures}/${name.replace(/[^\p{L}\p{N}]+/gu, '-')}-${index + 1}.png`;
        await page.screenshot({ path }).catch(() => undefined);
        console.error(`What the page showed: ${path}`);
      }
      throw error;
    } finally {
      await Promise.all(browser.contexts().map((context) => context.close()));
      await server.stop();
    }
  });
}

/** What the till takes for the second press of a double one, with some time to spare. */
const TOO_QUICK_MS = 500;
const SAME_PLACE_PX = 30;

/**
 * People see what a press has done before they press the same place again; `dblclick` is for those who don't. Changes the
 * `click` of all locators.
 */
function lookBeforePressing(locators: Locator): void {
  const { click } = locators;
  let last = { x: 0, y: 0, at: 0 };
  locators.click = async function (this: Locator, options) {
    // A row further down is pressed where it comes into sight. One that is just drawn anew is in sight.
    await this.scrollIntoViewIfNeeded().catch(() => undefined);
    const { x, y, width, height } = (await this.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    const place = { x: x + width / 2, y: y + height / 2 };
    if (Math.hypot(place.x - last.x, place.y - last.y) < SAME_PLACE_PX) {
      await setTimeout(last.at + TOO_QUICK_MS - Date.now());
    }
    await click.call(this, options);
    last = { ...place, at: Date.now() };
  };
}

/** Runs in the page before the till does, whose secure storage then holds the choice already. */
function chooseLang({ key, lang }: { key: string; lang: AppLang }): void {
  // The guests' book stands in a frame, which may store nothing.
  if (globalThis.top !== globalThis.self) return;
  const opening = indexedDB.open('meradin-secure', 1);
  opening.onupgradeneeded = () => {
    const records = opening.result.createObjectStore('records');
    records.put(lang, key);
    // Nor does a phone have to say hello first.
    records.put('1', 'meradin.cashier.phone.onboardingSeen.v1');
  };
  opening.onsuccess = () => opening.result.close();
}

/**
 * Lists draw what lies below the fold in an idle moment of the browser. Playwright asks for each frame while it looks, so
 * that a busy machine has none.
 */
function limitIdleWork(): void {
  const { requestIdleCallback: whenIdle } = globalThis;
  globalThis.requestIdleCallback = (work, limit) => whenIdle(work, { timeout: 100, ...limit });
}
