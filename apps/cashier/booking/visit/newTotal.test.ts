import { aBooking } from '@meradin/domain/booking/day/day.fixture';
import { expect, test, vi } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { followCatalog } from '../../catalog/catalogStore';
import { getCatalog } from '../../catalog/useCatalog';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { newTotal } from './newTotal';
import { visitTotal } from './visitTotal';

const server = await startTillServer();

test('whoever booked before taxes changed hears of another total, if it is another', async () => {
  const { shop } = await openShop(server);
  const priced = (name: string, tax_inclusive_override: boolean) =>
    shop.db.insert(items, {
      kind: 'service',
      is_sellable: true,
      updated_at: new Date().toISOString(),
      tax_inclusive_override,
      name_localized: { 'id-ID': name },
      unit_price_minor: 50_000,
    }).id;
  const [inside, onTop] = [priced('Potong', true), priced('Semir', false)];
  const end = followCatalog();
  await vi.waitFor(() => expect(getCatalog().items).toHaveLength(2));
  const taxed = { ...shop.outlet, vertical: 'service' as const, tax_confirmed_at: new Date().toISOString() };
  const totalOf = (item_id: string, now: object) => {
    const booking = {
      ...aBooking('rina', [{ from: '10:00', to: '11:00', item_id }]),
      price_mode: 'at_booking',
      rates_seen: { ppn_rate: '0', service_charge_pct: '0' },
    };
    return newTotal(booking as ShownBooking, { ...taxed, default_service_charge_pct: '0', ...now });
  };
  expect(totalOf(inside, { ppn_rate: '11' })).toBeNull();
  expect(totalOf(onTop, { ppn_rate: '11' })).toEqual({ before: 50_000, now: 55_500 });
  expect(totalOf(onTop, { ppn_rate: '0' })).toBeNull();
  // Whoever books hears the same.
  const line = { id: 'cut', itemId: onTop, price: 50_000, qty: 1 };
  expect(visitTotal([line], { ...taxed, ppn_rate: '11', default_service_charge_pct: '0' })).toBe(55_500);
  end();
});
