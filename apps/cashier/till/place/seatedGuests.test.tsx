import { randomUUID } from 'node:crypto';
import { cleanup, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { createWaitlistEntry, peekCachedWaitlist, seatWaitlistGuests } from '../../api/booking/waitlist';
import { saveCachedCustomers } from '../../api/customers/customersCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { resumeTab } from '../../bills/resumeTab';
import { getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SeatedMember } from './SeatedMember';
import { TableSheet } from './TableSheet';

const server = await startTillServer();

test('guests who had reserved a table get their order there, asked about only as they come', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await saveCachedOutlets([shop.outlet]);
  const { id: table_id } = (await shop.owner.post('/v1/tables', { outlet_id, code: '7' })).body;
  await shop.owner.post('/v1/reservations', {
    client_event_id: randomUUID(),
    outlet_id,
    table_id,
    contact_name: 'Bu Rina',
    contact_phone: '+628121110001',
    party_size: 4,
    reserved_for: new Date().toISOString(),
  });
  await fetchActiveTabs(outlet_id);
  swapCart({});
  renderInTill(<TableSheet onChosen={() => {}} />);
  const theirs = { table: { id: table_id }, customerName: 'Bu Rina', guests: 4 };
  fireEvent.click(await screen.findByText('Reservasi'));
  fireEvent.click(await screen.findByRole('button', { name: 'Tamunya sudah datang' }));
  expect(getCart()).toMatchObject(theirs);
  cleanup();

  swapCart({});
  renderInTill(<TableSheet onChosen={() => {}} />);
  fireEvent.click(await screen.findByText('Sudah duduk'));
  expect(getCart()).toMatchObject(theirs);
});

test('guests who had waited for a table leave it free when they take another one before they order', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await saveCachedOutlets([shop.outlet]);
  const { body: seven } = await shop.owner.post('/v1/tables', { outlet_id, code: '7' });
  const { body: ten } = await shop.owner.post('/v1/tables', { outlet_id, code: '10' });
  const party = { client_event_id: randomUUID(), outlet_id, contact_name: 'Pak Tono', party_size: 2 };
  const tono = await createWaitlistEntry(party);
  await seatWaitlistGuests(tono, seven.id);
  await fetchActiveTabs(outlet_id);
  swapCart({ table: seven, party: { id: tono.id, name: 'Pak Tono' }, customerName: 'Pak Tono' });
  renderInTill(<TableSheet moves onChosen={() => {}} />);
  fireEvent.click(await screen.findByRole('button', { name: /10/ }));
  await waitFor(() => expect(peekCachedWaitlist(outlet_id)).toMatchObject([{ seated_table_id: ten.id }]));
});

test.each([
  ['nothing is ordered, and others sit there', [], 'Bukan, tamu lain', null],
  ['nothing is ordered, and the first tap was wrong', [], 'Ya, pindah', 'Ayu'],
  ['something is ordered: the same guests move', [aCartLine({ name: 'Donat' })], null, 'Ayu'],
])('another table is chosen for a member: %s', async (_, order, answer, name) => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await saveCachedOutlets([shop.outlet]);
  await shop.owner.post('/v1/tables', { outlet_id, code: '10' });
  await fetchActiveTabs(outlet_id);
  const table = { id: randomUUID(), code: '7' };
  swapCart({ order, table, guests: 2, customer: { id: randomUUID(), name: 'Ayu' } });
  renderInTill(<TableSheet onChosen={() => {}} />);
  fireEvent.click(await screen.findByRole('button', { name: /10/ }));
  if (answer) fireEvent.click(await screen.findByRole('button', { name: answer }));
  expect([getCart().table?.code, getCart().customer?.name ?? null]).toEqual(['10', name]);
});

test.each([
  ['a table that was kept', '/v1/reservations'],
  ['the waiting list', '/v1/waitlist'],
])('a bill that began without a member offers the one who was seated there, from %s', async (_, path) => {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  const outlet_id = shop.outlet.id;
  const { body: table } = await shop.owner.post('/v1/tables', { outlet_id, code: '7' });
  const rudi = (await shop.owner.post('/v1/customers', { name: 'Rudi Hartono', phone: '+628121110002' }))
    .body;
  await saveCachedCustomers([rudi]);
  const event = () => ({ client_event_id: randomUUID() });
  const guests = { ...event(), outlet_id, contact_name: 'Rudi', customer_id: rudi.id, party_size: 2 };
  const isKept = path === '/v1/reservations';
  const kept = isKept && { table_id: table.id, reserved_for: new Date().toISOString() };
  const { id } = (await shop.owner.post(path, { ...guests, ...kept })).body;
  const come = { ...event(), status: 'seated', seated_table_id: table.id };
  await (isKept ? till.post(`${path}/${id}/status`, come) : till.patch(`${path}/${id}/status`, come));
  const { order_id } = (await till.post('/v1/orders', anOrder(outlet_id, { table_id: table.id }))).body;
  const [bill] = (await fetchActiveTabs(outlet_id))!;
  resumeTab(bill!);
  renderInTill(<SeatedMember />);
  fireEvent.click(await screen.findByRole('button', { name: 'Pilih member Rudi Hartono' }));
  await waitFor(() => expect(shop.db.get(orders, order_id).customer_id).toBe(rudi.id));
  expect(screen.queryByRole('button')).toBeNull();
});
