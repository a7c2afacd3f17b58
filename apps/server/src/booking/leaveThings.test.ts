import { afterAll, expect, test } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { aLine, anOrder } from '../testing/bills.ts';
import { startTestServer } from '../testing/startTestServer.ts';
import { serviceBookings } from './rows.ts';
import { openSalon } from './salon.fixture.ts';

const server = await startTestServer();
afterAll(() => server.close());

test.each([
  ['their cat', true],
  ['a scooter that only needs a tyre', false],
])(
  'whoever came by appointment and leaves %s is served no longer, and pays when they fetch it',
  async (_, isBooked) => {
    const salon = await openSalon(server);
    const { till, bodyFor } = salon;
    const { db, outlet } = salon.shop;
    db.update(outlets, outlet.id, { modules: ['booking', 'titipan'] });
    const tomorrow = new Date(Date.now() + 86_400_000 + 7 * 3_600_000).toISOString().slice(0, 10);
    const booking = bodyFor(`${tomorrow} 10:00`);
    expect((await till.post('/v1/bookings', booking)).status).toBeLessThan(300);
    db.update(serviceBookings, booking.id, { status: 'arrived', arrived_at: new Date().toISOString() });
    const line = aLine({
      open_name: 'Titip kucing',
      unit_price_minor: 50_000,
      ...(isBooked ? { booking_line_id: booking.lines[0]!.id } : { open_revenue_class: 'goods' }),
    });
    const left = anOrder(outlet.id, {
      lines: [line],
      booking_id: booking.id,
      customer_name: 'Rina',
      titipan: {
        device_id: till.deviceId,
        nota_letter: 'A',
        nota_seq: 1,
        customer_name: 'Rina',
        bags: 1,
        ready_at: new Date(Date.now() + 3 * 86_400_000).toISOString(),
        pay_timing: 'pickup',
      },
    });
    expect((await till.post('/v1/orders', left)).body.titipan).toMatchObject({ balance_minor: 50_000 });
    expect(db.get(serviceBookings, booking.id)).toMatchObject({ status: 'done', paid_first: false });
  },
);
