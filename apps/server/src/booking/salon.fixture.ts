import { randomUUID } from 'node:crypto';
import type { BookingSettings } from '@meradin/wire/booking/bookingSettings';
import { items } from '../catalog/itemRows.ts';
import { serviceStaff } from '../service/serviceStaff.ts';
import { openTill } from '../testing/bills.ts';
import type { Client } from '../testing/client.ts';
import type { TestBusiness, TestServer } from '../testing/startTestServer.ts';
import { bookingSettings } from './rows.ts';

export type Salon = Awaited<ReturnType<typeof openSalon>>;

/** A barber with Andi and Budi, who are there every day: 65.000 for 45 minutes and ten to clean up, 350.000 for two hours. */
export async function openSalon(server: TestServer, rules: Partial<BookingSettings> = {}) {
  const shop = await server.business({
    name: 'Barber Uji',
    outlet: { vertical: 'service', modules: ['booking'], opens_at: '09:00', closes_at: '21:00' },
  });
  const outlet_id = shop.outlet.id;
  const service = { kind: 'service', is_sellable: true, updated_at: new Date().toISOString() } as const;
  const item = (name: string, unit_price_minor: number, duration_minutes: number, buffer_minutes = 0) =>
    shop.db.insert(items, {
      ...service,
      name_localized: { 'id-ID': name },
      unit_price_minor,
      duration_minutes,
      buffer_minutes,
    }).id;
  const person = (name: string) =>
    shop.db.insert(serviceStaff, {
      outlet_id,
      name,
      color: '1',
      serves: true,
      regular_days_off: [],
      days: [],
      client_updated_at: new Date().toISOString(),
    }).id;
  const [cut, smoothing] = [item('Potong + keramas', 65_000, 45, 10), item('Smoothing', 350_000, 120)];
  const [andi, budi] = [person('Andi'), person('Budi')];
  const till = await openTill(shop);
  if (Object.keys(rules).length > 0) await settle(shop, rules);

  /** By the outlet's clock: "2026-07-15 10:00". */
  const at = (clock: string) => new Date(`${clock.replace(' ', 'T')}:00+07:00`).toISOString();
  const bodyFor = (clock: string, more: object = {}, line: object = {}) => ({
    id: randomUUID(),
    client_event_id: randomUUID(),
    outlet_id,
    contact_name: 'Rina',
    contact_phone_e164: null,
    device_id: null,
    authored_offline: false,
    lines: [
      {
        id: randomUUID(),
        item_id: cut,
        staff_id: andi,
        guest_no: 1,
        starts_at: at(clock),
        duration_min: 45,
        ...line,
      },
    ],
    ...more,
  });
  const book = (clock: string, more: object = {}, line: object = {}, by: Client = till) =>
    by.post('/v1/bookings', bodyFor(clock, more, line));
  const act = (id: string, action: string, body: object = {}, by: Client = till) =>
    by.post(`/v1/bookings/${id}/${action}`, { client_event_id: randomUUID(), ...body });
  const drawer = async (): Promise<number> =>
    (await till.get(`/v1/shifts/${till.shiftId}/x-report`)).body.payment_breakdown.cash ?? 0;
  const setRules = (anew: Partial<BookingSettings>) => settle(shop, anew);
  return { shop, till, cut, smoothing, andi, budi, at, bodyFor, book, act, drawer, setRules };
}

async function settle(shop: TestBusiness, rules: Partial<BookingSettings>) {
  const path = `/v1/outlets/${shop.outlet.id}/booking-settings`;
  const owner = await shop.staff('owner');
  const { version } = (await owner.get(path)).body;
  await owner.patch(path, { ...rules, expected_version: version });
  if (!shop.db.find(bookingSettings, shop.outlet.id)) throw new Error('the rules were refused');
}
