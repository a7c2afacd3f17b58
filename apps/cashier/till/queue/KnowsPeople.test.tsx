import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { openVisitBill } from '../../booking/visit/openVisitBill';
import { swapCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { setSellMode, useSellMode } from '../../service/queue/queueMode';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { KnowsPeople } from './KnowsPeople';

const server = await startTillServer();

test('whoever minds the queue sees each bill that comes up, and may lay the queue over it again', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['antrian', 'booking'] });
  const item_id = shop.db.insert(items, {
    kind: 'service',
    is_sellable: true,
    updated_at: new Date().toISOString(),
    name_localized: { 'id-ID': 'Cat Rambut' },
    unit_price_minor: 280_000,
  }).id;
  await refreshOutletsCache();
  await refreshCatalogCache();
  const lines = [{ id: 'colour', item_id, guest_no: 1, cancelled_at: null }];
  const about = { id: 'visit', outlet_id: shop.outlet.id, contact_name: 'Maya', dp_paid: 0 };
  const openBooked = () => void openVisitBill({ ...about, paid_guests: [], lines } as never);

  const { result: shown } = renderHook(useSellMode);
  const till = renderInTill(<KnowsPeople />);
  const whenMinding = (happens: () => void) => {
    act(() => setSellMode('queue'));
    act(happens);
    return shown.current;
  };
  expect(whenMinding(() => swapCart({}))).toBe('queue');
  expect(whenMinding(() => swapCart({ order: [aCartLine()] }))).toBe('sell');
  const nextCashier = () => {
    till.unmount();
    renderInTill(<KnowsPeople />);
  };
  expect(whenMinding(nextCashier)).toBe('queue');
  expect(whenMinding(openBooked)).toBe('sell');
  // It lies below the queue, and is asked for once more.
  expect(whenMinding(openBooked)).toBe('sell');
});
