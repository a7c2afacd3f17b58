import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshTablesCache } from '../../api/tables/tables';
import { needsTablePick } from '../../cart/orderTypes';
import { openShop } from '../../session/shop.fixture';
import { ALL_IN_FULL } from '../../shell/tablet/fitBar';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { FnbBarOrder } from '../FnbBarOrder';

const server = await startTillServer();

test('guests are asked for their table once there is one, also where nothing is sold without', async () => {
  const { shop } = await openShop(server);
  const { id } = shop.outlet;
  await saveCachedOutlets([shop.outlet]);
  await refreshTablesCache(id);
  renderInTill(<FnbBarOrder fit={ALL_IN_FULL} />);
  const asked = () => screen.queryByRole('button', { name: /^(Pilih meja|Makan di sini)/ }) !== null;
  expect(asked()).toBe(false);
  const cart = { orderType: 'dinein', table: null, orderId: null } as const;
  const first = { ...shop.outlet, table_first: true };
  await act(() => saveCachedOutlets([first]));
  expect([asked(), needsTablePick(first, cart)]).toEqual([false, false]);
  await shop.owner.post('/v1/tables', { outlet_id: id, code: '1' });
  await act(() => refreshTablesCache(id));
  expect([asked(), needsTablePick(first, cart)]).toEqual([true, true]);
});
