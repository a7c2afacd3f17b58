/*
 * Drives the upgrade sheet against a started server through its two awkward endings: an answer
 * that gets lost, and a sheet that is removed while the change is being saved. Both tests switch
 * on the sample services and then count service items in the database, since that work comes after
 * the change itself.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { orders } from '../../../../server/src/bills/rows';
import { items } from '../../../../server/src/catalog/itemRows';
import { openShop } from '../../../session/shop.fixture';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { ServiceUpgradeSheet } from './ServiceUpgradeSheet';

const server = await startTillServer();
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

test('a café that has sold becomes a barber, also when the first answer gets lost', async () => {
  const { shop } = await openShop(server, { business_type: 'coffee_shop' });
  const { id } = shop.db.insert(orders, {
    outlet_id: shop.outlet.id,
    status: 'open',
    opened_at: new Date().toISOString(),
  } as never);
  const onClose = vi.fn();
  renderInTill(<ServiceUpgradeSheet outlet={shop.outlet as Outlet} type="barbershop" onClose={onClose} />);
  await screen.findByText(/^Masih ada 1 bon/);
  // The bill is closed behind the sheet's back, so the sheet learns of it by asking again.
  shop.db.update(orders, id, { status: 'closed' });
  await press('Periksa lagi');
  fireEvent.click(await screen.findByRole('switch', { name: /contoh layanan$/ }));

  // The change is made but its answer is dropped, once. The reload then reports a service already,
  // and the samples are still added because the toggle kept its value.
  server.fail(/service-upgrade/, { dropAnswer: true }, { times: 1 });
  await press('Jadikan usaha jasa');
  await press('Periksa lagi');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(shop.db.list(items, { kind: 'service' }).length).toBeGreaterThan(3);
  const { outlets } = (await shop.owner.get('/v1/outlets')).body;
  expect(outlets[0]).toMatchObject({ vertical: 'service', business_type: 'barbershop' });
});

test('what was asked for is done also when the settings are drawn anew for the new kind', async () => {
  const { shop } = await openShop(server, { business_type: 'coffee_shop' });
  const outlet = shop.outlet as Outlet;
  const { unmount } = renderInTill(<ServiceUpgradeSheet outlet={outlet} type="salon" onClose={vi.fn()} />);
  fireEvent.click(await screen.findByRole('switch', { name: /contoh layanan$/ }));
  // The delay leaves time to see the busy button and unmount before the answer arrives. The hook
  // then stops updating its state but still runs the callback.
  server.fail(/service-upgrade/, { delay: 200 }, { times: 1 });
  await press('Jadikan usaha jasa');
  await screen.findByRole('button', { name: 'Jadikan usaha jasa', busy: true });
  unmount();
  await waitFor(() => expect(shop.db.list(items, { kind: 'service' }).length).toBeGreaterThan(3));
});
