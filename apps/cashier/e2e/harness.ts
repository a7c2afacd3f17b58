import { mkdirSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { test } from 'vitest';
import { openBrowser } from '../../../scripts/browser.mjs';
import { LANG_KEY } from '../api/storage/keys';
import type { AppLang } from '../i18n/lang';
import { type LocalServer, startServer } from './startServer';

const pictures = resolve(import.meta.dirname, '../../../.cache/journeys');

const sizes = { tablet: { width: 1280, height: 800 }, phone: { width: 390, height: 844 } };

export interface Device {
  size?: keyof typeof sizes;
  lang?: AppLang;
}

/**
 * What a person does from the first page on, in a browser of its own against a server of its own. An error that
 * nobody caught in the page fails it too.
 */
export function journey(
  name: string,
  go: (start: { page: Page; server: LocalServer }) => Promise<void>,
  { size = 'tablet', lang = 'ID' }: Device = {},
): void {
  test(name, async () => {
    const [server, browser] = await Promise.all([startServer(), openBrowser()]);
    const page = await browser.newPage({
      baseURL: server.url,
      viewport: sizes[size],
      hasTouch: size === 'phone',
      locale: 'id-ID',
      timezoneId: 'Asia/Jakarta',
    });
    page.setDefaultTimeout(10_000);
    const uncaught: Error[] = [];
    page.on('pageerror', (error) => uncaught.push(error));
    await page.addInitScript(chooseLang, { key: LANG_KEY, lang });
    try {
      await page.goto('/');
      await go({ page, server });
      if (uncaught[0]) throw uncaught[0];
    } catch (error) {
      mkdirSync(pictures, { recursive: true });
      const path = `${pictures}/${name.replace(/[^\p{L}\p{N}]+/gu, '-')}.png`;
      await page.screenshot({ path }).catch(() => undefined);
      console.error(`What the page showed: ${path}`);
      throw error;
    } finally {
      await browser.close();
      await server.stop();
    }
  });
}

/** Runs in the page before the till does, whose secure storage then holds the choice already. */
function chooseLang({ key, lang }: { key: string; lang: AppLang }): void {
  const opening = indexedDB.open('meradin-secure', 1);
  opening.onupgradeneeded = () => opening.result.createObjectStore('records').put(lang, key);
  opening.onsuccess = () => opening.result.close();
}
