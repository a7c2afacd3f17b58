/*
 * Opens a free table of a billiard hall on an Android device that is higher than wide, and follows
 * it until its sheet offers a start. The device, its folder and the server belong to this test
 * alone and are given up at its end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { LANG_KEY } from '../api/storage/keys';
import { startDevice } from './android/startDevice.mjs';
import { openServer } from './openServer';

const bundle = resolve(import.meta.dirname, '../../../.cache/android/index.android.bundle');

test('on an upright Android tablet, a guest’s hours begin in the sheet of a free table', async () => {
  const server = await openServer(undefined, 'Senja Biliar & Karaoke');
  const folder = mkdtempSync(join(tmpdir(), 'meradin-device-'));
  const screen = { width: 800, height: 1280 };
  const device = startDevice({ bundle, folder, server: server.url, screen, secrets: { [LANG_KEY]: 'ID' } });
  await device.type('Nomor HP atau email', server.owner.email);
  await device.type('Kata sandi', server.owner.password);
  await device.tap('Masuk');
  await device.tap('Tigor Siregar');
  for (const digit of server.pinOf('Tigor')) await device.tap(digit);
  await device.tap('Meja');
  // Until a hall's rates are there, its units stand on the board of a restaurant.
  await device.see(/ per jam$/);
  // Tapped only once a price per hour has shown, or the tap could land on the board that stands
  // there before.
  await device.tap(/ Kosong$/);
  await device.tap(/^Bebas/);
  await device.see(/^Mulai /);
  expect(device.errors).toEqual([]);

  await device.kill();
  await server.stop();
  rmSync(folder, { recursive: true });
});
