/*
 * Plays through a change of business kind on the real sheets against a started till server, from
 * the owner's taps to the rows that end up in the database or the till's catalog. Each test opens
 * its own shop, adds what it sells through the API, and then picks the new kind on the sheet or
 * has it preset. The closing of the sheet, or its last button, is the sign that the change is
 * through, so the results are read after that and not before.
 */
import { randomUUID } from 'node:crypto';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { items, outletChannels } from '../../../server/src/catalog/itemRows';
import { outlets } from '../../../server/src/outlet/outlets';
import { catalogLists, refreshCatalogCache } from '../../catalog/catalogStore';
import { StarterMenuSheet } from '../../catalog/starterMenu/StarterMenuSheet';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TypeSwitchSheet } from './TypeSwitchSheet';

const server = await startTillServer();

/** The button is off until the server has said what would become of the items. */
async function change() {
  // Finding the button isn't enough, as it is on the page while still disabled. A missing
  // aria-disabled attribute counts as enabled here.
  const button = await screen.findByRole('button', { name: 'Ganti jenis usaha' });
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  fireEvent.click(button);
}

test('a café that becomes a shop no longer offers its dishes, though the till has just read them', async () => {
  const { shop } = await openShop(server, { business_type: 'coffee_shop' });
  const tea = { kind: 'menu_item', name_localized: { 'id-ID': 'Es Teh' }, unit_price_minor: 20_000 };
  const { id } = (await shop.owner.post('/v1/items', tea)).body.item;
  // Puts the tea into the till's cache while it is still on offer. Without this the last check
  // couldn't tell an updated cache from one filled for the first time.
  await refreshCatalogCache();
  const onClose = vi.fn();
  renderInTill(<TypeSwitchSheet outlet={shop.outlet as Outlet} onClose={onClose} />);
  fireEvent.click(await screen.findByRole('radio', { name: 'Toko' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Minimarket' }));
  await change();
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  // No refresh comes before this read, so the archived date has to be in the cache by the time the
  // sheet closes.
  const dish = catalogLists.get()?.items.find((item) => item.id === id);
  expect(dish?.archived_at).toEqual(expect.any(String));
});

test('whoever opens a warung beside their shop is asked which of its goods are sold there', async () => {
  const { shop } = await openShop(server, { vertical: 'retail', business_type: 'warung_kelontong' });
  // The second outlet is written straight to the database as a copy of the shop with its own id
  // and name, so it is still retail when the sheet opens.
  const warung = shop.db.insert(outlets, { ...shop.outlet, id: randomUUID(), name: 'Depok' });
  // Both categories are made at once, each with one good of the same name. Promise.all keeps the
  // order of the names whatever the order of the answers, so the second id belongs to 'Rumah
  // Tangga'.
  const [, soap] = await Promise.all(
    ['Minuman', 'Rumah Tangga'].map(async (name) => {
      const names = { name_localized: { 'id-ID': name } };
      const category_id = (await shop.owner.post('/v1/categories', names)).body.id;
      const item = { kind: 'good', ...names, unit_price_minor: 9_000, category_id };
      return (await shop.owner.post('/v1/items', item)).body.item.id as string;
    }),
  );
  const onClose = vi.fn();
  renderInTill(<TypeSwitchSheet outlet={warung as Outlet} onClose={onClose} />);
  fireEvent.click(await screen.findByRole('radio', { name: 'Makan & minum' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Warung makan' }));
  // The category starts out pressed, which means sold at the warung, and this tap takes it out.
  fireEvent.click(await screen.findByRole('button', { name: 'Rumah Tangga', pressed: true }));
  await change();
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  // The soap alone may be inactive at the warung. If the drink were switched off too, the set
  // would hold two ids and the test would fail.
  const left = shop.db.list(outletChannels, { outlet_id: warung.id, is_active: false });
  expect(new Set(left.map(({ item_id }) => item_id))).toEqual(new Set([soap]));
});

test('a pet shop that also grooms becomes a service before its first sale, and keeps its goods', async () => {
  const { shop } = await openShop(server, { vertical: 'retail', business_type: 'pet_shop' });
  const food = { kind: 'good', name_localized: { 'id-ID': 'Makanan Kucing' }, unit_price_minor: 65_000 };
  const { id } = (await shop.owner.post('/v1/items', food)).body.item;
  renderInTill(<TypeSwitchSheet outlet={shop.outlet as Outlet} onClose={vi.fn()} />);
  fireEvent.click(await screen.findByRole('radio', { name: 'Jasa' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Grooming hewan' }));
  fireEvent.click(await screen.findByRole('button', { name: 'Tetap jual barangnya' }));
  // Waiting for this switch comes first, because the absence checked next would also hold on a
  // sheet that hasn't been drawn yet.
  await screen.findByRole('switch', { name: /contoh layanan$/ });
  expect(screen.queryByText(/^0 item/)).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Jadikan usaha jasa' }));
  await screen.findByRole('button', { name: 'Selesai' });
  expect(shop.db.get(outlets, shop.outlet.id)).toMatchObject({ vertical: 'service' });
  // The filter asks for goods that aren't archived, so a good that was put away would give an
  // empty list and fail. Its kind has to stay 'good' although the outlet is now a service.
  expect(shop.db.list(items, { id, archived_at: null })).toMatchObject([{ kind: 'good' }]);
});

test('a caterer who takes orders for another day becomes a shop with pre-orders, and its dishes come along', async () => {
  const { shop } = await openShop(server, { business_type: 'catering' });
  const onClose = vi.fn();
  // Nobody taps a kind here: with inSetup and toOrder given, the test goes straight to the button.
  renderInTill(
    <TypeSwitchSheet inSetup toOrder="catering" outlet={shop.outlet as Outlet} onClose={onClose} />,
  );
  await change();
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  const outlet = shop.db.get(outlets, shop.outlet.id);
  expect(outlet).toMatchObject({ vertical: 'retail', modules: expect.arrayContaining(['pre_order']) });

  const onAdded = vi.fn();
  // The starter menu gets the outlet as read after the change, so that it works from the retail
  // row with pre-orders.
  renderInTill(<StarterMenuSheet outlet={outlet as Outlet} onClose={onAdded} />);
  fireEvent.click(await screen.findByRole('button', { name: /^Tambah 8 / }));
  await waitFor(() => expect(onAdded).toHaveBeenCalledOnce());
  await refreshCatalogCache();
  // The boxed meal has to arrive as a 'good' and not as a 'menu_item', since the outlet is a shop
  // by now.
  const box = catalogLists.get()?.items.find((item) => item.name_localized['id-ID'] === 'Nasi Kotak Hemat');
  expect(box).toMatchObject({ kind: 'good' });
});
