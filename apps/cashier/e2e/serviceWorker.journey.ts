import { copyFile, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { openBrowser } from '../../../scripts/browser.mjs';
import { openServer } from './openServer';

test('a new build opens at the next start and leaves open pages alone', async () => {
  const webDir = await mkdtemp(join(tmpdir(), 'builds-'));
  await copyFile(resolve(import.meta.dirname, '../web/service-worker.js'), join(webDir, 'service-worker.js'));
  const publish = async (build: string) => {
    await writeFile(join(webDir, 'index.html'), `<title>${build}</title>`);
    await writeFile(join(webDir, `part-${build}.js`), `the part of ${build}`);
    await writeFile(join(webDir, 'shell.json'), JSON.stringify({ build, files: ['/', `/part-${build}.js`] }));
  };
  await publish('one');
  const server = await openServer(webDir);
  const browser = await openBrowser();
  const page = await browser.newPage();
  const partOf = (build: string) =>
    page.evaluate(async (file) => (await fetch(file)).text(), `/part-${build}.js`);

  try {
    await page.goto(server.url);
    await page.evaluate(async () => {
      const controlled = new Promise((done) => {
        navigator.serviceWorker.oncontrollerchange = done;
      });
      await navigator.serviceWorker.register('/service-worker.js');
      await controlled;
    });

    await publish('two');
    await rm(join(webDir, 'part-one.js'));
    expect([await page.title(), await partOf('one')]).toEqual(['one', 'the part of one']);

    await page.reload();
    expect([await page.title(), await partOf('two')]).toEqual(['two', 'the part of two']);

    for (const ofGuests of ['/pesan/1', '/m/qr/1', '/r/1', '/display']) {
      await page.goto(server.url + ofGuests);
      expect(await page.title(), ofGuests).not.toBe('two');
    }
    await page.goto(server.url);

    // A page that stays open has the next build brought before it offers it.
    await publish('zoo');
    const isHere = await page.evaluate(
      () =>
        new Promise((done) => {
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = ({ data }) => done(data);
          navigator.serviceWorker.controller?.postMessage('bring the newest build', [port2]);
        }),
    );
    expect([isHere, await page.title()]).toEqual([true, 'two']);

    await server.stop();
    await page.reload();
    expect([await page.title(), await partOf('zoo')]).toEqual(['zoo', 'the part of zoo']);
  } finally {
    await browser.close();
    await rm(webDir, { recursive: true });
  }
});
