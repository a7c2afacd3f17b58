/*
 * Runs GuestOrders against a test server, with guests who order through a table's QR code.
 * openTable sets up the table, its code and one item, and returns orderTea, which orders as a
 * guest and gives back the newest round. No live stream is relied on: the tests emit the
 * guests_ordered signal themselves, and that makes the till look at once instead of at its next
 * interval.
 */
import { randomUUID } from 'node:crypto';
import type { TestBusiness } from '@meradin/server/testing';
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reservations } from '../../server/src/booking/rows';
import { aClose, aLine, openTill } from '../../server/src/testing/bills';
import { fetchGuestRounds } from '../api/guests/guestRounds';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { ToastHost } from '../kit/toast/ToastHost';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getNotifications } from '../shell/notices/notifications';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { GuestOrders } from './GuestOrders';

const server = await startTillServer();
/**
 * A fresh id for each request, so that no two of them count as the same event.
 */
const event = () => ({ client_event_id: randomUUID() });

async function openTable(shop: TestBusiness) {
  const outlet_id = shop.outlet.id;
  const table = await shop.owner.post('/v1/tables', { outlet_id, code: '6' });
  const code = { ...event(), outlet_id, mode: 'self_order', table_id: table.body.id };
  const { token } = (await shop.owner.post('/v1/qr-codes', code)).body.qr_code;
  const tea = { name_localized: { 'id-ID': 'Teh' }, kind: 'menu_item', unit_price_minor: 9_000 };
  const { item } = (await shop.owner.post('/v1/items', tea)).body;
  return {
    table_id: table.body.id as string,
    orderTea: async () => {
      const line = { item_id: item.id, size_id: item.variants[0].id, option_ids: [], quantity: 1 };
      await server.nobody.post(`/m/qr/${token}`, { ...event(), lines: [line] });
      // The last round in the list is taken to be the one just ordered. In a pay_first shop an
      // unpaid order isn't listed, so there this can be undefined.
      return (await fetchGuestRounds(outlet_id)).at(-1)!;
    },
  };
}

test('whoever orders at a table that is kept for the next hour may be its guest', async () => {
  const { shop, person } = await openShop(server, { pay_mode: 'order_first' });
  const outlet_id = shop.outlet.id;
  await openTill(shop);
  await signInWith(person, '1234');
  const { table_id, orderTea } = await openTable(shop);
  const sari = { contact_name: 'Sari', contact_phone: '+628121110001', party_size: 2 };
  // Fifteen minutes ahead, well within the hour in which the table counts as kept for Sari.
  const reserved_for = new Date(Date.now() + 15 * 60_000).toISOString();
  const { id } = (
    await shop.owner.post('/v1/reservations', { ...event(), outlet_id, table_id, reserved_for, ...sari })
  ).body;
  renderInTill(
    <>
      <GuestOrders />
      <ToastHost />
    </>,
  );
  // A till rings only for what comes after its first look.
  await vi.waitFor(async () => {
    // The first order may be found by the till's first look, which stays silent. Each new try
    // therefore orders again, so that there is a round the till hasn't heard of yet. Several tries
    // can leave several toasts, hence findAll here and the first button further down.
    await orderTea();
    act(() => emitStreamSignal(outlet_id, { kind: 'guests_ordered' }));
    await screen.findAllByText(/Apakah itu Sari/, {}, { timeout: 2_000 });
  });
  // However often a table orders on one bill, the bell has one row for it.
  const { ordered_at } = await orderTea();
  act(() => emitStreamSignal(outlet_id, { kind: 'guests_ordered' }));
  // The array must have exactly one entry, and its time must be that of the latest order: the
  // notice was replaced, not joined by another.
  await vi.waitFor(() => expect(getNotifications()).toMatchObject([{ createdAt: Date.parse(ordered_at) }]));
  fireEvent.click(screen.getAllByRole('button', { name: 'Ya, sudah datang' })[0]!);
  // Read from the server's own table, so the press is shown to have reached the reservation and
  // not just the screen.
  await vi.waitFor(() => expect(shop.db.get(reservations, id)).toMatchObject({ status: 'seated' }));
});

test('guests who pay hours after they ordered are no new order at a till that was started meanwhile', async () => {
  const { shop } = await openShop(server, { pay_mode: 'pay_first' });
  const outlet_id = shop.outlet.id;
  const till = await openTill(shop);
  const { orderTea } = await openTable(shop);
  const { order_id } = await orderTea();

  // Only Date is faked. Intervals and the polling of waitFor keep running in real time, while the
  // clock stands two hours on, past the one hour for which a round counts as news.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3_600_000 });
  renderInTill(<GuestOrders />);
  // The order isn't paid yet, so it must not be listed. Paying then brings it into the list as a
  // round the till has never seen, though it is two hours old.
  await vi.waitFor(async () => expect(await fetchGuestRounds(outlet_id)).toEqual([]));
  const paid = await till.post(`/v1/orders/${order_id}/close-and-pay`, {
    ...aClose([aLine({ unit_price_minor: 9_000 })]),
    ...event(),
  });
  expect(paid.status).toBe(200);
  const { order_id: next } = await orderTea();
  act(() => emitStreamSignal(outlet_id, { kind: 'guests_ordered' }));
  await vi.waitFor(() => expect(getNotifications()).not.toEqual([]));
  // The same look meets both rounds. The paid one is marked as heard without a notice, so only the
  // later order may appear.
  expect(getNotifications().map(({ action }) => action)).toEqual([{ type: 'resume_tab', orderId: next }]);
});
