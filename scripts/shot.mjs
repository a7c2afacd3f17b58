// Takes a picture of a screen of a running Meradin:
//   node scripts/shot.mjs / --size 390x844 --out phone.png
//   node scripts/shot.mjs steps.ts --address http://localhost:4200
// where steps.ts has `export default async (page: Page) => { await page.getByText('Masuk').click(); }`.
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { openBrowser } from './browser.mjs';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    address: { type: 'string', default: 'http://localhost:4100' },
    size: { type: 'string', default: '1280x800' },
    out: { type: 'string', default: 'shot.png' },
    dark: { type: 'boolean', default: false },
  },
});
const [what = '/'] = positionals;
const isPath = what.startsWith('/') && !/\.[mt]?[jt]s$/.test(what);
const [width, height] = values.size.split('x').map(Number);

const browser = await openBrowser();
try {
  const page = await browser.newPage({
    baseURL: values.address,
    viewport: { width, height },
    colorScheme: values.dark ? 'dark' : 'light',
  });
  page.on('pageerror', (error) => console.error(error));
  await page.goto(isPath ? what : '/');
  // A screen waits for its language; the frame around it is there before.
  await page.waitForFunction(() => document.getElementById('root').textContent.trim() !== '');
  if (!isPath) {
    await import('tsx');
    const { default: steps } = await import(pathToFileURL(resolve(what)));
    // Outside the project a file counts as CommonJS, whose exports lie one deeper.
    await (steps.default ?? steps)(page);
  }
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: values.out, animations: 'disabled' });
  console.log(values.out);
} finally {
  await browser.close();
}
