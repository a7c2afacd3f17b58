/*
 * Drives the Android bundle through a change of cashiers while the network is off. Hendra signs in
 * and hands the till to Rani, who opens the shift, sells offline and hands it back, so Hendra is
 * at the till when the sale goes out. The token sent with that sale is then shown to the server,
 * which must name the same user as the sale's body does. One device and one folder last for the
 * whole test, so each step needs those before it.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test, vi } from 'vitest';
import { LANG_KEY } from '../api/storage/keys';
import { startDevice } from './android/startDevice.mjs';
import { openServer } from './openServer';

const bundle = resolve(import.meta.dirname, '../../../.cache/android/index.android.bundle');

test('what a cashier sold offline on Android arrives as theirs, though another one sends it', async () => {
  const server = await openServer();
  const folder = mkdtempSync(join(tmpdir(), 'meradin-device-'));
  const device = startDevice({ bundle, folder, server: server.url, secrets: { [LANG_KEY]: 'ID' } });
  const enter = async (name: string) => {
    await device.tap(name);
    for (const digit of server.pinOf(name)) await device.tap(digit);
  };
  await device.type('Nomor HP atau email', server.owner.email);
  await device.type('Kata sandi', server.owner.password);
  await device.tap('Masuk');
  await enter('Hendra Wijaya');
  await device.see('Bayar nanti');
  await device.tap('Hendra Wijaya');
  await device.tap('Ganti kasir');
  await enter('Rani Puspita');
  await device.tap('200.000');
  await device.tap('Buka shift');
  await device.see('Bayar nanti');

  device.setNetwork(false);
  await device.tap(/^Croissant Mentega, /);
  await device.tap(/^Bayar Rp/);
  await device.tap('Uang pas');
  await device.tap('Terima pembayaran');
  await device.see('Lunas');
  await device.tap('Rani Puspita');
  await device.tap('Ganti kasir');
  await enter('Hendra Wijaya');
  // Placed before the network returns, as the sale may be sent at once. The spy still lets each
  // call through.
  const sent = vi.spyOn(globalThis, 'fetch');
  device.setNetwork(true);
  await device.see('Semua terkirim');
  // Should a sale be sent more than once, the last attempt counts.
  const [, sale] = sent.mock.calls.findLast(([url]) => String(url).endsWith('/v1/sales'))!;
  const Authorization = `Bearer ${new Headers(sale?.headers).get('X-Queued-By')}`;
  const author = await (await fetch(`${server.url}/v1/me/access`, { headers: { Authorization } })).json();
  expect(author.user_id).toBe(JSON.parse(String(sale?.body)).cashier_user_id);
  expect(device.errors).toEqual([]);

  await device.kill();
  await server.stop();
  rmSync(folder, { recursive: true });
});
