import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { catalogLists, refreshCatalogCache } from '../../catalog/catalogStore';
import { StarterMenuSheet } from '../../catalog/starterMenu/StarterMenuSheet';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TypeSwitchSheet } from './TypeSwitchSheet';

const server = await startTillServer();

test('a café that becomes a shop no longer offers its dishes, though the till has just read them', async () => {
  const { shop } = await openShop(server, { business_type: 'coffee_shop' });
  const tea = { kind: 'menu_item', name_localized: { 'id-ID': 'Es Teh' }, unit_price_minor: 20_000 };
  const { id } = (await shop.owner.post('/v1/items', tea)).body.item;
  await refreshCatalogCache();
  const onClose = vi.fn();
  renderInTill(<TypeSwitchSheet outlet={shop.outlet as Outlet} onClose={onClose} />);
  fireEvent.click(await screen.findByRole('radio', { name: 'Toko' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Minimarket' }));
  fireEvent.click(await screen.findByRole('button', { name: 'Ganti jenis usaha' }));
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  const dish = catalogLists.get()?.items.find((item) => item.id === id);
  expect(dish?.archived_at).toEqual(expect.any(String));
});

test('a caterer who takes orders for another day becomes a shop with pre-orders, and its dishes come along', async () => {
  const { shop } = await openShop(server, { business_type: 'catering' });
  const onClose = vi.fn();
  renderInTill(
    <TypeSwitchSheet inSetup toOrder="catering" outlet={shop.outlet as Outlet} onClose={onClose} />,
  );
  const change = await screen.findByRole('button', { name: 'Ganti jenis usaha' });
  await waitFor(() => expect(change.getAttribute('aria-disabled')).not.toBe('true'));
  fireEvent.click(change);
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  const outlet = shop.db.get(outlets, shop.outlet.id);
  expect(outlet).toMatchObject({ vertical: 'retail', modules: expect.arrayContaining(['pre_order']) });

  const onAdded = vi.fn();
  renderInTill(<StarterMenuSheet outlet={outlet as Outlet} onClose={onAdded} />);
  fireEvent.click(await screen.findByRole('button', { name: /^Tambah 8 / }));
  await waitFor(() => expect(onAdded).toHaveBeenCalledOnce());
  await refreshCatalogCache();
  const box = catalogLists.get()?.items.find((item) => item.name_localized['id-ID'] === 'Nasi Kotak Hemat');
  expect(box).toMatchObject({ kind: 'good' });
});
