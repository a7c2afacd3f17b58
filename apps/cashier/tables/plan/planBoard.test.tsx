/*
 * Runs the board against a till server, from an outlet without a plan to one with a plan. It first
 * sees that there is no switch to the map, then saves a plan, opens the map and taps a table,
 * which must end up in the cart.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { getCart, swapCart } from '../../cart/cartStore';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TablesView } from '../board/TablesView';

const server = await startTillServer();
// The cart is a store shared by the whole module, so it is emptied before a test. The fixed window
// size keeps the layout the same on every machine.
beforeEach(() => {
  swapCart({});
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});

test('a saved plan adds the map, on which a tap means the same as on a card', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const outlet_id = shop.outlet.id;
  const { id } = (await shop.owner.post('/v1/tables', { outlet_id, code: '1', area: 'Dalam', seats: 2 }))
    .body;
  // This table never gets a place in the plan below, which is what fills the "Belum di denah"
  // part.
  await shop.owner.post('/v1/tables', { outlet_id, code: '2', area: 'Dalam' });
  renderInTill(<TablesView />);
  await screen.findByTestId('table-card-1');
  expect(screen.queryByTestId('board-view-peta')).toBeNull();

  // Two by two cells, one cell in from the corner, tied to the first table by its id.
  const item = { id: 'a', kind: 'table', tableId: id, shape: 'round', x: 1, y: 1, w: 2, h: 2, rot: 0 };
  await shop.owner.put(`/v1/outlets/${outlet_id}/floor-plan`, {
    client_event_id: crypto.randomUUID(),
    base_updated_at: null,
    plan: { v: 2, rooms: { dalam: { w: 24, h: 12, items: [item] } } },
  });
  // The plan went straight to the server, past the view. This signal is the one on which
  // usePlanDoc fetches it again.
  act(() => emitStreamSignal(outlet_id, { kind: 'tables_changed' }));
  fireEvent.click(await screen.findByTestId('board-view-peta'));
  await screen.findByText('Belum di denah');
  // Taps the table without a place: it must be as usable as one on the map.
  fireEvent.click(screen.getByRole('button', { name: '2' }));
  await waitFor(() => expect(getCart().table).toMatchObject({ code: '2' }));
});
