import { randomUUID } from 'node:crypto';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { openTill } from '../../../server/src/testing/bills';
import { bookingWrite, createBookingOnline, peekBooking } from '../../api/booking/bookings';
import { markServiceBooking } from '../../api/booking/bookingWrites';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { answerTo } from '../../api/write/answerTo.fixture';
import { openVisitBill } from '../../booking/visit/openVisitBill';
import { getCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { readDueBill } from './dueBill';

const server = await startTillServer();

test('whoever has paid for a visit isn’t asked again at the chair, though the stream tells nothing', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server, { vertical: 'service', modules: ['booking'] });
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  const item_id = shop.db.insert(items, {
    kind: 'service',
    is_sellable: true,
    updated_at: new Date().toISOString(),
    name_localized: { 'id-ID': 'Cat Rambut' },
    unit_price_minor: 250_000,
    duration_minutes: 120,
  }).id;
  await refreshCatalogCache();
  const id = randomUUID();
  const starts_at = new Date().toISOString();
  await createBookingOnline(
    bookingWrite({
      id,
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      contact_name: 'Maya',
      contact_phone_e164: '+6281234567890',
      authored_offline: false,
      lines: [{ id: randomUUID(), item_id, guest_no: 1, starts_at, duration_min: 120 }],
    }),
  );
  const visit = await answerTo(markServiceBooking(id, randomUUID(), { to: 'arrived' }));
  openVisitBill(visit);
  // Should she leave her things there instead.
  expect(getCart().leftDropOff?.phone).toBe('081234567890');
  openSheet({ kind: 'pay', bill: (await readDueBill())! });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <TillSheets />
    </SessionContext>,
  );
  const press = async (name: string) =>
    fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(peekBooking(shop.outlet.id, id)?.status).toBe('done'));
});
