/*
 * Plays a missed visit with two deposits through a real till server and decides twice what becomes
 * of the money. The manager first puts it by as credit and then gives it back, on the same open
 * part. The steps build on each other: shift and service, booking, second payment, no-show, and
 * only then the choices on the screen.
 */
import { randomUUID } from 'node:crypto';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { payments } from '../../../server/src/bills/rows';
import { items } from '../../../server/src/catalog/itemRows';
import { shifts } from '../../../server/src/shift/shiftRows';
import { fetchBookingSettings } from '../../api/booking/bookingSettings';
import { bookingWrite, createBookingOnline, fetchBookingDetail } from '../../api/booking/bookings';
import { markServiceBooking, payServiceBooking } from '../../api/booking/bookingWrites';
import { answerTo } from '../../api/write/answerTo.fixture';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SettlePart } from './SettlePart';

const server = await startTillServer();

test('a deposit that was put by for another visit can still go back, right after that was decided', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['booking'] });
  const { user } = await shop.staff('manager', { display_name: 'Dimas' });
  await signInWith({ id: user.id, userId: user.id, name: 'Dimas', outletId: shop.outlet.id }, '1234');
  const now = new Date().toISOString();
  // The shift has no closing time, so it is still open on this device when the cash is taken.
  shop.db.insert(shifts, {
    outlet_id: shop.outlet.id,
    device_id: shop.device().deviceId,
    cashier_user_id: user.id,
    opening_float: 0,
    opened_at: now,
    cash_count_skipped: false,
    is_end_of_day: false,
  });
  const item_id = shop.db.insert(items, {
    kind: 'service',
    is_sellable: true,
    updated_at: now,
    name_localized: { 'id-ID': 'Potong' },
    unit_price_minor: 100_000,
    duration_minutes: 30,
  }).id;
  const id = randomUUID();
  // One hour ago with a length of 30 minutes: the visit is already over when it is marked as
  // missed.
  const starts_at = new Date(Date.now() - 3_600_000).toISOString();
  await createBookingOnline(
    bookingWrite({
      id,
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      contact_name: 'Rina',
      authored_offline: false,
      payment: { method: 'cash', amount: 40_000 },
      lines: [{ id: randomUUID(), item_id, guest_no: 1, starts_at, duration_min: 30 }],
    }),
  );
  // A second deposit by another method, so that the refund has to deal with 40,000 in cash and
  // 60,000 by card separately.
  const payment = { method: 'edc_card', amount: 60_000 };
  await payServiceBooking({ id, outlet_id: shop.outlet.id }, { client_event_id: randomUUID(), payment });
  // The screen gets the booking as the server answers it after the no-show, not as it was written.
  const missed = await answerTo(markServiceBooking(id, randomUUID(), { to: 'no_show' }));
  // Somebody has settled it since: that is for whoever books from now on.
  const settings = { ...(await fetchBookingSettings(shop.outlet.id)), no_show_dp_action: 'refund' as const };

  const onDone = vi.fn();
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <SettlePart booking={missed} settings={settings} now={Date.now()} onDone={onDone} />
    </SessionContext>,
  );
  await screen.findByTestId('bk-choice-credit');
  // Checked after the credit button has appeared, since before that the rule's button would be
  // absent in any case. It stays away although the settings now hold a rule.
  expect(screen.queryByTestId('bk-choice-rule')).toBeNull();
  fireEvent.click(screen.getByTestId('bk-choice-credit'));
  // The first decision must be finished before the second press, or the refund wouldn't be tested
  // on money already put by.
  await waitFor(() => expect(onDone).toHaveBeenCalledTimes(1));
  fireEvent.click(screen.getByTestId('bk-choice-refund'));
  // The count runs on from the first decision, so 2 means one call for each.
  await waitFor(() => expect(onDone).toHaveBeenCalledTimes(2));
  // Read afresh from the server, which shows that the later decision replaced the credit.
  expect((await fetchBookingDetail(id)).booking.dp_outcome).toBe('refund');
  // Four rows in all, so the credit moved no money. The refund mirrors each deposit in its own
  // row, and the sum is back at 0.
  expect(shop.db.list(payments, {}).map(({ amount }) => amount)).toEqual([40_000, 60_000, -40_000, -60_000]);
  // Nobody but the shop gives back what was paid by card.
  await screen.findByText('Kembalikan ke Rina: Rp 40.000 tunai, dan Rp 60.000 lewat cara bayarnya.');
});
