import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import { items } from '../../../../server/src/catalog/itemRows';
import { newRole, users } from '../../../../server/src/core/identity';
import { shifts } from '../../../../server/src/shift/shiftRows';
import { anOpenShift } from '../bodies.fixture';
import type { Shop } from '../shop.fixture';
import type { Place } from './place.fixture';

type Send = (path: string, body: object) => Promise<void>;

const paid = {
  subtotal: 20_000,
  grand_total: 20_000,
  tax_total: 0,
  discount_total: 0,
  service_charge_total: 0,
  tip_amount: 0,
  rounding_adjustment: 0,
  payment: { method: 'edc_card', amount: 20_000 },
};

/** What somebody does at the other till while one is away, and what that brings to the drawer. */
const meanwhile = {
  'nothing else happens': [async () => {}, 0],
  'the bill is paid': [({ billId }, send) => send(`orders/${billId}/close-and-pay`, paid), 0],
  'a part of the bill is paid': [
    ({ billId }, send) => send(`orders/${billId}/partial-pay`, { method: 'cash', amount: 3_000 }),
    3_000,
  ],
  'its guests join others': [
    ({ billId, otherId }, send) => send(`orders/${otherId}/absorb`, { source_order_id: billId }),
    0,
  ],
  'the bill is cancelled': [({ billId }, send) => send(`orders/${billId}/void`, { reason: 'Tamu pergi' }), 0],
  'the sale is taken back': [
    ({ saleId }, send) => send(`orders/${saleId}/void`, { reason: 'Salah catat' }),
    -10_000,
  ],
  'the goods are fetched': [
    ({ dropOffId }, send) =>
      send(`titipan/${dropOffId}/collect`, { payment: { method: 'edc_card', amount: 10_000 } }),
    0,
  ],
  'the goods are given up': [
    ({ dropOffId }, send) => send(`titipan/${dropOffId}/cancel`, { reason: 'Salah catat', fee_minor: 0 }),
    0,
  ],
  'prices change': [
    async ({ db, itemId }) =>
      void db.update(items, itemId, { unit_price_minor: 99_000, archived_at: new Date().toISOString() }),
    0,
  ],
} satisfies Record<string, [act: (place: Place, send: Send) => Promise<void>, cash: number]>;
export type Meanwhile = keyof typeof meanwhile;
export const MEANWHILE = Object.keys(meanwhile) as Meanwhile[];

/**
 * What becomes of the drawer: its shift goes on, or it was counted and the next one has begun, or hasn't yet; or each
 * till has opened one of its own that morning.
 */
export const DRAWERS = ['runs on', 'was counted', 'waits for tomorrow', 'is opened twice'] as const;

type Drawer = (typeof DRAWERS)[number];

/** In the morning, a till without a connection opens the drawer with a float of its own. */
export async function openOwn({
  till,
  db,
  shiftId,
  outletId,
  deviceId,
  cashierId,
}: Place): Promise<Place['shiftId']> {
  const now = new Date().toISOString();
  db.update(shifts, shiftId, { closed_at: now, counted_cash: FOUND, closed_by_user_id: cashierId });
  await aMoment();
  const at = new Date().toISOString();
  const localShiftId = 'shift-local-1';
  const of = { outlet_id: outletId, device_id: deviceId, cashier_user_id: cashierId };
  await till.enqueue({
    kind: 'openShift',
    clientEventId: randomUUID(),
    enqueuedAt: at,
    clientCreatedAt: at,
    authoredOffline: true,
    localShiftId,
    body: anOpenShift({ ...of, opening_float: OWN_FLOAT }),
  });
  return localShiftId;
}
const OWN_FLOAT = 50_000;
/** Of the sale that the shop has made. */
const FOUND = 10_000;

const aMoment = () => new Promise((done) => setTimeout(done, 2));

/**
 * The shop goes on without a till: something happens at the other one, and whoever worked or agreed has another role by
 * now or has left. Answers what lies in the drawer, to which the late write has brought `cash`, and opens the shift that
 * is missing.
 */
export async function goOn(
  shop: Shop,
  place: Place,
  { what, drawer, cash }: { what: Meanwhile; drawer: Drawer; cash: number },
): Promise<{ lies: number; openNext: () => void }> {
  const { db, shiftId, cashierId, managerId, outletId, deviceId } = place;
  const other = await shop.staff('owner');
  const open = (opening_float: number, device_id = deviceId) =>
    void db.insert(shifts, {
      outlet_id: outletId,
      device_id,
      cashier_user_id: other.user.id,
      opening_float,
      opened_at: new Date().toISOString(),
      cash_count_skipped: false,
      is_end_of_day: false,
    });
  await aMoment();
  let lies = FOUND + cash;
  if (drawer === 'is opened twice') {
    // Some writes need a server before, which has heard of the first drawer then.
    const isKnown = db.first(shifts, { closed_at: null }) !== undefined;
    lies += isKnown ? OWN_FLOAT - FOUND : OWN_FLOAT;
    if (!isKnown) open(FOUND, shop.device().deviceId);
  }
  const [act, brought] = meanwhile[what];
  await act(place, async (path, body) => {
    const answer = await other.post(`/v1/${path}`, { client_event_id: randomUUID(), ...body });
    expect(answer.status, `${path} ${JSON.stringify(answer.body)}`).toBeLessThan(300);
  });
  lies += brought;
  const now = new Date().toISOString();
  db.update(users, cashierId, newRole(db.get(users, cashierId), 'kitchen', now));
  db.update(users, managerId, { role: 'waiter', archived_at: now });
  if (drawer === 'runs on' || drawer === 'is opened twice') return { lies, openNext: () => {} };

  db.update(shifts, shiftId, { closed_at: now, counted_cash: lies, closed_by_user_id: managerId });
  await aMoment();
  const openNext = () => open(lies);
  if (drawer === 'waits for tomorrow') return { lies, openNext };
  openNext();
  return { lies, openNext: () => {} };
}
