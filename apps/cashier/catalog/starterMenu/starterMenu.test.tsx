/*
 * Plays the owner in the starter menu sheet against a till server, and compares what the screen
 * says with what the database holds. Each test opens a fresh coffee shop, whose empty menu makes
 * the sheet tick the six items of the first section by itself.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { users } from '../../../server/src/core/identity';
import { outlets } from '../../../server/src/outlet/outlets';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { listStaff } from '../../api/team/staff';
import { ToastHost } from '../../kit/toast/ToastHost';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { refreshCatalogCache } from '../catalogStore';
import { StarterMenuSheet } from './StarterMenuSheet';

const server = await startTillServer();
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

async function openLists() {
  const { shop } = await openShop(server, { business_type: 'coffee_shop' });
  await refreshCatalogCache();
  const onClose = vi.fn();
  // Can be called again after an unmount: the new sheet has forgotten its ticks and knows only the
  // catalog.
  const draw = () =>
    renderInTill(
      <>
        <StarterMenuSheet outlet={shop.outlet as Outlet} onClose={onClose} />
        <ToastHost />
      </>,
    );
  // Read from the server's own rows, not from the screen; undefined until the item has been added.
  const priceOfEspresso = () =>
    shop.db.list(items).find((item) => item.name_localized['id-ID'] === 'Espresso')?.unit_price_minor;
  // The price is typed digit by digit, so '20000' is five presses. Waiting until 'Simpan' is gone
  // keeps the next press from coming while the price is still being entered.
  const reprice = async (digits: string) => {
    await press(/^Harga Espresso/);
    for (const digit of digits) await press(digit);
    await press('Simpan');
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Simpan' })).toBeNull());
  };
  return { shop, draw, onClose, priceOfEspresso, reprice };
}

test('a price that is corrected after the menu was added is what the till sells for', async () => {
  const { draw, onClose, priceOfEspresso, reprice } = await openLists();
  const first = draw();
  await press('Tambah 6 menu');
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(priceOfEspresso()).toBe(18_000);
  first.unmount();
  // Espresso is on the menu by now, so changePrice writes to the item itself and nothing has to be
  // added again.
  draw();
  await reprice('20000');
  expect(priceOfEspresso()).toBe(20_000);
});

test('after a lost answer the second press counts with the prices that were typed since', async () => {
  const { draw, onClose, priceOfEspresso, reprice } = await openLists();
  draw();
  await screen.findByRole('button', { name: 'Tambah 6 menu' });
  // The server does add the items and only its answer is lost, as the 18,000 below shows. With
  // '/v1/items' failing as well, the sheet goes on counting all six as still to be added.
  const mend = [server.fail(/seed-menu/, { dropAnswer: true }), server.fail('/v1/items', { status: 500 })];
  await press('Tambah 6 menu');
  await screen.findByText(/ternet/);
  expect(priceOfEspresso()).toBe(18_000);
  await reprice('21000');
  for (const each of mend) each();
  // Now the server skips what it already has, and followPrices brings those items to the prices of
  // the pick.
  await press('Tambah 6 menu');
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(priceOfEspresso()).toBe(21_000);
});

test('whoever runs one of two outlets reads where what they have picked is sold so far', async () => {
  const { shop, draw } = await openLists();
  const { db, outlet, owner } = shop;
  db.insert(outlets, { ...outlet, id: undefined, name: 'Depok' });
  db.update(users, owner.user.id, { outlet_ids: [outlet.id] });
  // The rows were changed behind the till's back, so its caches of outlets and staff are read anew
  // before the owner enters.
  await Promise.all([refreshOutletsCache(), listStaff({ fresh: true })]);
  enterAsOwner(anAccount(shop));
  draw();
  await press('Tambah 6 menu');
  await screen.findByText(new RegExp(`^6 menu ditambahkan\\s+Baru dijual di ${outlet.name}\\.`));
});
