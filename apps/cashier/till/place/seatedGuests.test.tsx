import { randomUUID } from 'node:crypto';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { getCart, swapCart } from '../../cart/cartStore';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { TableSheet } from './TableSheet';

const server = await startTillServer();

test('the order at a table whose guests had reserved it is theirs, and nobody is asked', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await saveCachedOutlets([shop.outlet]);
  const { id: table_id } = (await shop.owner.post('/v1/tables', { outlet_id, code: '7' })).body;
  const { body } = await shop.owner.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id,
    table_id,
    contact_name: 'Bu Rina',
    contact_phone: '+628121110001',
    party_size: 4,
    reserved_for: new Date().toISOString(),
  });
  const { id } = body;
  await shop.owner.post(`/v1/reservations/${id}/status`, {
    client_event_id: randomUUID(),
    status: 'seated',
    seated_table_id: table_id,
  });
  await fetchActiveTabs(outlet_id);
  swapCart({});
  renderInTill(<TableSheet onChosen={() => {}} />);
  fireEvent.click(await screen.findByText('Sudah duduk'));
  expect(getCart()).toMatchObject({ table: { id: table_id }, customerName: 'Bu Rina', guests: 4 });
});
