import type { Browser } from 'playwright-core';
import { openBrowser } from '../../../scripts/browser.mjs';
import { type LocalServer, startServer } from './parts/startServer';

let server: LocalServer;
let browser: Browser;

async function setup() {
  [server, browser] = await Promise.all([startServer(), openBrowser()]);
}

async function teardown() {
  await browser.close();
  await server.stop();
}

/** Opens the till on a device that has never seen it and looks at the page once its first screen is there. */
async function firstOpening(look: () => number): Promise<number> {
  const context = await browser.newContext({ serviceWorkers: 'block' });
  const page = await context.newPage();
  await page.goto(server.url, { waitUntil: 'commit' });
  await page.waitForFunction(() => document.querySelector('#root')?.textContent);
  const seen = await page.evaluate(look);
  await context.close();
  return seen;
}

export const benches = [
  {
    name: 'first screen of a new device',
    limitMs: 1000,
    setup,
    teardown,
    run: () => firstOpening(() => performance.now()),
  },
  {
    name: 'download before the first screen',
    limitKb: 450,
    setup,
    teardown,
    run: () =>
      firstOpening(() =>
        performance
          .getEntriesByType('resource')
          .reduce((sum, entry) => sum + (entry as PerformanceResourceTiming).transferSize / 1000, 0),
      ),
  },
];
