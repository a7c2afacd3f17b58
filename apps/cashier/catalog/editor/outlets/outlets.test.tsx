/*
 * Follows an item's visibility per outlet and channel from the switches to the stored rows, and
 * then to what a person sees who runs only one of two outlets. Most tests render a view against a
 * test server and read its database afterwards; the table at the end calls the history's text
 * function directly. Outlets are fetched into their cache by hand, since the switches and messages
 * are built from it.
 */
import type { TestBusiness } from '@meradin/server/testing';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { users } from '../../../../server/src/core/identity';
import { outlets } from '../../../../server/src/outlet/outlets';
import { promotions } from '../../../../server/src/promo/promotionRows';
import { clearAllCaches } from '../../../api/clearCaches';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { listStaff } from '../../../api/team/staff';
import { PromoView } from '../../../promo/manage/PromoView';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { enter, openMenuView, press, stored, type } from '../../menu/menuView.fixture';
import { QuickItemSheet } from '../../quickItem/QuickItemSheet';
import { historyText } from '../history/historyText';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('an item leaves the tills of an outlet with one switch, and the history says who did it', async () => {
  const shop = await openMenuView(server);
  await refreshOutletsCache();
  press(/^Bolu Pandan/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: shop.outlet.name }));
  await waitFor(async () => {
    const [item] = await stored(shop, 'Bolu Pandan');
    // One switch writes a row for each of the six channels, all of them off.
    expect(item!.outlet_channels?.map(({ is_active }) => is_active)).toEqual(Array(6).fill(false));
  });
  // With the outlet off, the switches for its other channels go as well.
  expect(screen.queryByRole('switch', { name: /^Juga di/ })).toBeNull();
  fireEvent.click(await screen.findByRole('button', { name: /^Diubah .*, baru saja/ }));
  await screen.findByText('Ya → Tidak');
});

test('what doesn’t travel leaves the web page, and stays on the menu of the tables', async () => {
  const shop = await openMenuView(server);
  await refreshOutletsCache();
  press(/^Bolu Pandan/);
  press('Jam & tempat');
  fireEvent.click(screen.getByRole('switch', { name: 'Juga di halaman web' }));
  await waitFor(async () => {
    const [item] = await stored(shop, 'Bolu Pandan');
    // Only the one channel has a row: the others, the tables among them, keep their default.
    expect(item!.outlet_channels).toMatchObject([{ channel: 'takeaway', is_active: false }]);
  });
});

/** A second outlet opens, where the person at the till doesn't work. */
async function openElsewhere({ db, outlet, owner }: TestBusiness) {
  // A copy of the first outlet, but without its id, so that the two stay distinct rows.
  const there = db.insert(outlets, { ...outlet, id: undefined, name: 'Depok' });
  // From here on the person at the till is bound to the first outlet. This has to come before the
  // refresh below, which brings both the new outlet and the new limits into the caches.
  db.update(users, owner.user.id, { outlet_ids: [outlet.id] });
  await act(() => Promise.all([refreshOutletsCache(), listStaff({ fresh: true })]));
  return there;
}

test('whoever runs one of two outlets takes a dish off the menu there, and the other one sells it on', async () => {
  const shop = await openMenuView(server);
  const there = await openElsewhere(shop);
  press(/^Bolu Pandan/);
  press('Rincian lainnya');
  press('Hapus item ini');
  fireEvent.click(await screen.findByRole('button', { name: 'Hanya di outlet ini' }));
  await screen.findByText(`Bolu Pandan tidak dijual lagi di ${shop.outlet.name}`);
  const [item] = await stored(shop, 'Bolu Pandan');
  // The item is only switched off at this outlet: it isn't archived, and no row is written for the
  // other one.
  expect(item!.archived_at ?? null).toBeNull();
  expect(new Set(item!.outlet_channels?.map(({ outlet_id }) => outlet_id))).toEqual(
    new Set([shop.outlet.id]),
  );

  fireEvent.click(await screen.findByRole('button', { name: /^Bolu Pandan.*Tidak dijual di sini/ }));
  press('Jam & tempat');
  // A locked switch stays in the document and says so by aria-disabled, so it can still be found
  // by its name.
  const isLocked = (name: string) =>
    screen.getByRole('switch', { name }).getAttribute('aria-disabled') === 'true';
  // Their own outlet can be switched on again, the other one only by the owner.
  expect([shop.outlet.name, there.name].map(isLocked)).toEqual([false, true]);
  screen.getByText('Diatur pemilik');
});

test('their dish begins with their outlet, and says who can sell it elsewhere', async () => {
  const shop = await openMenuView(server);
  await openElsewhere(shop);
  press('Tambah item');
  type('Nama', 'Es Durian');
  enter('Harga jual', '9', '000');
  // The button that opened the sheet has the same name as the one that saves; the latter comes
  // last.
  fireEvent.click(screen.getAllByRole('button', { name: 'Tambah item' }).at(-1)!);
  await screen.findByText(new RegExp(`^Baru dijual di ${shop.outlet.name}\\. .*minta pemilik`));
});

test('what they add in a hurry at the till says so, too', async () => {
  const shop = await openMenuView(server, <QuickItemSheet onClose={() => {}} />, 'Harga jual');
  await openElsewhere(shop);
  type('Nama', 'Es Durian');
  enter('Harga jual', '9', '000');
  press('Tambah');
  await screen.findByText(new RegExp(`^Baru dijual di ${shop.outlet.name}\\.`));
});

test('their offer begins with their outlet, and says so before it is saved', async () => {
  const shop = await openMenuView(server, <PromoView />, 'Buat promo');
  await openElsewhere(shop);
  press('Buat promo');
  fireEvent.click(screen.getByTestId('promo-kind-percent_off'));
  expect(screen.getByTestId('promo-times').textContent).toContain(`tanpa batas · ${shop.outlet.name}`);
  press(/^Berapa persen/);
  // The pad listens to the keyboard of the whole document, so the keys go to the body and not to a
  // field.
  for (const key of ['4', '0', 'Enter']) fireEvent.keyDown(document.body, { key });
  type('Nama di struk', 'Pembukaan');
  press('Simpan');
  await waitFor(() => expect(shop.db.list(promotions)).toHaveLength(1));
  // The offer is stored with the one outlet as a condition, though nobody chose it by hand.
  expect(shop.db.list(promotions)[0]!.conditions).toEqual({ outlet_ids: [shop.outlet.id] });
});

/**
 * Stands in for the translations: it gives back the key itself, with any parameters as JSON, so
 * the table can expect keys such as itemHistory.yes.
 */
const t = (key: string, params?: object) => key + (params ? JSON.stringify(params) : '');
// For archived_at the question is whether the item is on sale, so null reads as yes and a date as
// no. A price that was taken away shows as a dash, and an unknown field gives no text at all.
test.each([
  ['unit_price_minor', {}, 10_000, 12_000, 'Rp 10.000 → Rp 12.000'],
  ['channel_price', { channel: 'gofood' }, '12.5%', '+2000', '+12,5% → +2.000'],
  ['channel_price', { channel: 'gofood' }, '-5%', null, '-5% → —'],
  ['archived_at', {}, null, '2026-12-23T00:00:00.000Z', 'itemHistory.yes → itemHistory.no'],
  ['name_localized', {}, { 'id-ID': 'Teh' }, { 'id-ID': 'Es Teh' }, 'Teh → Es Teh'],
  ['unheard_of', {}, 1, 2, ''],
])('the history shows %s with %o', (field, about, from, to, change) => {
  const entry = { field, about: about as Record<string, string>, from, to, item_variant_id: null };
  // Amounts are formatted with a no-break space, which is made a plain one to match the table.
  expect(historyText(entry, t, []).change.replaceAll('\u00a0', ' ')).toBe(change);
});
