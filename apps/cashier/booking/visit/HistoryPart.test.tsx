/*
 * Renders the history of one booking against a running till server and presses its link button.
 * showBooking opens a shop, signs in, adds a service and books it for next month. Both tests share
 * one server and its settings object, so each sets the address first and books afterwards. One
 * address can be opened from outside and leads to a chat message, the other leads to a warning.
 */
import { randomUUID } from 'node:crypto';
import { fireEvent, screen } from '@testing-library/react';
import { Linking } from 'react-native';
import { expect, test, vi } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { bookingWrite, createBookingOnline } from '../../api/booking/bookings';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { HistoryPart } from './HistoryPart';

/**
 * The server keeps this very object, so a test changes the address by writing to url.
 */
const settings = { url: '' };
const server = await startTillServer({ settings });

/** Next month at noon, as the cashier sees it, and the day of it as the customer reads it. */
async function showBooking() {
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['booking'] });
  await signInWith(person, '1234');
  const item_id = shop.db.insert(items, {
    kind: 'service',
    is_sellable: true,
    updated_at: new Date().toISOString(),
    name_localized: { 'id-ID': 'Foto Keluarga' },
    unit_price_minor: 350_000,
    duration_minutes: 60,
  }).id;
  const id = randomUUID();
  // 35 days are more than the longest month, so the start falls in another month whatever today
  // is.
  const start = new Date(Date.now() + 35 * 86_400_000);
  // Noon in Jakarta.
  start.setUTCHours(5, 0, 0, 0);
  await createBookingOnline(
    bookingWrite({
      id,
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      contact_name: 'Sari',
      contact_phone_e164: '+6281298765432',
      authored_offline: false,
      lines: [{ id: randomUUID(), item_id, guest_no: 1, starts_at: start.toISOString(), duration_min: 60 }],
    }),
  );
  renderInTill(<HistoryPart id={id} utcOffsetMin={420} mayShare version="1" />);
  // At 05:00 UTC it is 12:00 in Jakarta on the same date, so formatting in UTC gives the
  // customer's day too.
  return new Intl.DateTimeFormat('id-ID', { day: 'numeric', month: 'long', timeZone: 'UTC' }).format(start);
}

// In February and March 2027, Saturday is the 20th.
test('a customer who is sent their booking of next month reads in which month to come', async () => {
  settings.url = 'https://salon.example.com';
  const opened = vi.spyOn(Linking, 'openURL').mockResolvedValue(true);
  const day = await showBooking();
  fireEvent.click(await screen.findByTestId('bk-link'));
  await vi.waitFor(() => expect(opened).toHaveBeenCalledOnce());
  expect(new URL(opened.mock.calls[0]![0]).searchParams.get('text')).toContain(`${day}, 12.00: http`);
});

test('nobody is sent a link that opens only in the shop', async () => {
  settings.url = 'https://192.168.1.10';
  const opened = vi.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await showBooking();
  fireEvent.click(await screen.findByTestId('bk-link'));
  // Waiting for the warning first gives the check below its worth: before the press is worked
  // through, nothing would have been opened either way.
  await screen.findByText('Dari luar toko alamat ini belum bisa dibuka: server perlu domain.');
  expect(opened).not.toHaveBeenCalled();
});
