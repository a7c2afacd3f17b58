import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from 'vitest';
import { LANG_KEY } from '../api/storage/keys';
import { startDevice } from './android/startDevice.mjs';
import { openServer } from './openServer';

const bundle = resolve(import.meta.dirname, '../../../.cache/android/index.android.bundle');

const WATER = '2000000000015';
const NOODLES = '2000000000022';
const UMBRELLA = '2000000000282';

/** Nobody brings the next goods sooner. */
const lookAtGoods = () => new Promise((done) => setTimeout(done, 600));

test.each([
  ['tablet', { width: 1280, height: 800 }],
  ['phone', { width: 390, height: 844 }],
])('a shop works by its scanner alone, on an Android %s', async (kind, screen) => {
  const isPhone = kind === 'phone';
  const server = await openServer(undefined, 'Toko Serambi');
  const folder = mkdtempSync(join(tmpdir(), 'meradin-scanner-'));
  const device = startDevice({
    bundle,
    folder,
    server: server.url,
    screen,
    // Older tablets are strict about what has the focus.
    apiLevel: 29,
    secrets: { [LANG_KEY]: 'ID', 'meradin.cashier.phone.onboardingSeen.v1': '1' },
  });
  const scan = async (...codes: string[]) => {
    for (const code of codes) {
      await lookAtGoods();
      await device.keys(code);
    }
  };
  const enter = async (name: string) => {
    await device.tap(name);
    for (const digit of server.pinOf(name)) await device.tap(digit);
  };
  const shows = (what: string) => expect.poll(() => device.texts().join(' | ')).toContain(what);

  await device.type('Nomor HP atau email', server.owner.email);
  await device.type('Kata sandi', server.owner.password);
  await device.tap('Masuk');
  await device.tap('Pasar Minggu');
  await device.tap('Lanjut');
  await enter('Dewi Anjani');
  await device.see('Scan atau cari barang');
  await scan(WATER);

  // The next cashier.
  if (isPhone) await device.tap('Lainnya');
  await device.tap(/^Dewi Anjani/);
  await device.tap('Ganti kasir');
  await enter('Dewi Anjani');
  if (isPhone) await device.tap('Kasir');
  await device.see('Scan atau cari barang');
  await lookAtGoods();
  // Some scanners send Enter twice.
  await device.keys(NOODLES, 2);
  await device.tap('Scan atau cari barang');
  await device.type('Scan atau cari barang', 'susu');
  await device.keys(UMBRELLA);
  await shows('3 barang');

  if (isPhone) await device.tap(/^Lihat belanjaan/);
  await scan(WATER);
  await shows('4 barang');
  await device.tap('Diskon');
  await scan(WATER);
  await device.see('Tutup yang terbuka dulu, lalu scan lagi');
  await device.tap('Tutup');
  if (isPhone) {
    await shows('4 barang');
    await device.tap('Tutup');
  }

  await device.tap(isPhone ? 'Stok' : 'Stok barang');
  await device.tap('Terima barang');
  await scan(WATER, NOODLES, WATER, UMBRELLA);
  if (isPhone) await device.tap('Selesai');
  await shows('Payung Lipat | 1 | pcs');
  await shows('Air Mineral 600 ml | 2 | pcs');

  await device.tap('Kembali');
  await device.tap('Opname');
  await device.tap(/^Semua barang/);
  await scan(WATER, NOODLES, UMBRELLA, NOODLES, WATER);
  if (isPhone) await device.tap('Tutup');
  await shows('3 dari');

  expect(device.errors).toEqual([]);
  await device.kill();
  await server.stop();
  rmSync(folder, { recursive: true });
});
