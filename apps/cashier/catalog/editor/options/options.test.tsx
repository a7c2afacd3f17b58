/*
 * Drives the sheet for options through the rendered menu against a test server, and reads the
 * result from what that server has stored. One group passes through its life: made despite a lost
 * answer, reordered, shortened and repriced, then offered by a second item. Caches and the staff
 * session are reset after each test, because they would outlive it.
 */
import type { TestBusiness } from '@meradin/server/testing';
import type { ModifierGroup } from '@meradin/wire/catalog/items';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { openMenuView, press, stored, type } from '../../menu/menuView.fixture';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

/** The options of an item, each group with what it adds to the price. */
async function offered(shop: TestBusiness, name: string) {
  const groups = (await stored(shop, name))[0]?.modifier_groups ?? [];
  return groups.map(({ name_localized, modifiers }: ModifierGroup) => [
    name_localized['id-ID'],
    ...modifiers.map((option) => `${option.name_localized['id-ID']} ${option.price_delta_minor}`),
  ]);
}

/** On the pad that lies over the sheet. */
function enter(field: string, ...keys: string[]): void {
  press(field);
  for (const key of keys) press(key);
  // The sheet underneath may have a button of the same name; that of the pad comes last in the
  // document.
  fireEvent.click(screen.getAllByRole('button', { name: 'Lanjut' }).at(-1)!);
}

test('options are made once though one write failed, changed in place, and taken by another item', async () => {
  const shop = await openMenuView(server);
  press(/^Bolu Pandan/);
  press('Pilihan');
  press('Tambah pilihan');
  press('Buat pilihan baru');
  type('Nama', 'Krim');
  type('Pilihan 1', 'Tanpa');
  press('Tambah isi');
  type('Pilihan 2', 'Ekstra');
  enter('Tambahan harga Ekstra', '3', '000');
  press('Tambah isi');
  type('Pilihan 3', 'Biasa');
  fireEvent.click(screen.getByRole('switch', { name: 'Wajib dipilih' }));

  // The answer to one request for a new option gets lost, so the first press ends in an alert. The
  // second press sends the same event ids again, and the stored list must still show each option
  // once.
  server.fail(/modifiers$/, { dropAnswer: true }, { times: 1 });
  press('Simpan');
  await screen.findByRole('alert');
  press('Simpan');
  const open = await screen.findByRole('button', { name: 'Krim' });
  expect(await offered(shop, 'Bolu Pandan')).toEqual([['Krim', 'Tanpa 0', 'Ekstra 3000', 'Biasa 0']]);

  fireEvent.click(open);
  // From Tanpa, Ekstra, Biasa this makes Tanpa, Biasa, Ekstra; without Tanpa, Biasa comes first.
  press('Naikkan Biasa');
  press('Hapus Tanpa');
  // The sign is pressed before the digits, which gives -500.
  enter('Tambahan harga Biasa', 'Ubah tanda plus atau minus', '5', '0', '0');
  press('Simpan');
  await waitFor(async () =>
    expect(await offered(shop, 'Bolu Pandan')).toEqual([['Krim', 'Biasa -500', 'Ekstra 3000']]),
  );

  press(/^Croissant/);
  press('Pilihan');
  press('Tambah pilihan');
  press('Krim');
  await waitFor(async () => expect((await offered(shop, 'Croissant Mentega')).flat()).toContain('Krim'));
});
