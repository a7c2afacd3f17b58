/*
 * Checks that a write made at a till is booked by the settings which that till knew, whatever the
 * owner has changed since. Each run of bookedAfter opens a new shop, sets all settings to their
 * first values, lets the till author one write, changes some settings and then drains. A run
 * without changes gives the expected result, and runs with changes must equal it in queue,
 * refusals, audit notes and table rows. The writes come from the cases here and from two fixtures
 * of kinds.
 */
import { randomUUID } from 'node:crypto';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { orderItems, orders, payments } from '../../../../server/src/bills/rows';
import { auditEvents } from '../../../../server/src/core/audit';
import { debts } from '../../../../server/src/customers/debts';
import { pointMoves } from '../../../../server/src/customers/pointMoves';
import { storedValueMoves } from '../../../../server/src/customers/storedValueRows';
import { memberCheckins } from '../../../../server/src/membership/rows';
import { staffEarnings } from '../../../../server/src/service/commissionRows';
import { expenses } from '../../../../server/src/shift/expenses';
import { shifts, tillMovements } from '../../../../server/src/shift/shiftRows';
import { titipanStates } from '../../../../server/src/titipan/rows';
import { startTillServer } from '../../../testing/startTillServer';
import { anOpenShift } from '../bodies.fixture';
import { openShop, type Shop } from '../shop.fixture';
import { kindRows } from './kindRows.fixture';
import { furnish, type Place } from './place.fixture';
import { promiseRows } from './promiseRows.fixture';

const server = await startTillServer();

/** Whatever the writes below ask for. */
const RIGHTS: CapabilityKey[] = [
  'sales.order.create',
  'sales.payment.take',
  'sales.discount.manual',
  'sales.line.cancel',
  'sales.line.cancel_prepared',
  'sale.refund',
  'sale.void_closed',
  'cash.pay_out',
  'shift.close',
  'customer.stored_value.manage',
  'service.commission.pay',
];
const forCashiers = (mode: string) => ({
  changes: RIGHTS.map((capability) => ({ role: 'cashier', capability, mode })),
});

/**
 * The place in this list becomes display_order, from 0 to 2. The later setting leaves only
 * qris_static enabled, so cash payments written before it put the old list to the test.
 */
const METHODS = ['cash', 'qris_static', 'manual_edc'];

/**
 * The bodies sit at positions 1 and 2, which bookedAfter uses as an index; without a method the
 * request is a PATCH.
 */
type Setting = [path: (place: Place) => string, before: object, after: object, method?: 'put'];
const ofOutlet = ({ outletId }: Place) => `outlets/${outletId}`;

/** How the shop worked when its till lost the connection, and what its owner has made of it since. */
const settings: Record<string, Setting> = {
  'taxes and charges': [
    ofOutlet,
    { pb1_rate: '0', default_service_charge_pct: '0', rounding_strategy: 'none' },
    { pb1_rate: '10', default_service_charge_pct: '5', rounding_strategy: 'nearest_500' },
  ],
  'prices hold the taxes': [
    () => 'tenant',
    { item_tax_inclusive_default: true },
    { item_tax_inclusive_default: false, keeps_items: false },
  ],
  'limits of the drawer': [
    ofOutlet,
    { variance_threshold_minor: null, pay_out_pin_threshold_minor: 50_000 },
    { variance_threshold_minor: 1_000, pay_out_pin_threshold_minor: 0 },
  ],
  'no cash any more': [ofOutlet, { cash_drawer_mode: 'counted' }, { cash_drawer_mode: 'none' }],
  'limits of discounts and debts': [
    () => 'tenant',
    { manual_discount_limit_pct: null, member_debt_ceiling_minor: 0 },
    { manual_discount_limit_pct: 10, manual_discount_limit_all: true, member_debt_ceiling_minor: 1_000 },
  ],
  'no bonus any more': [
    () => 'stored-value/settings',
    {
      enabled: true,
      min_topup_minor: 10_000,
      max_balance_minor: 2_000_000,
      bonus_enabled: true,
      tiers: [{ from_minor: 50_000, percent: 10 }],
    },
    {
      enabled: false,
      min_topup_minor: 10_000,
      max_balance_minor: 2_000_000,
      bonus_enabled: false,
      tiers: [],
    },
    'put',
  ],
  'the fee of who cancels': [
    (place) => `${ofOutlet(place)}/titipan-settings`,
    { cancel_fee_kind: 'none' },
    { cancel_fee_kind: 'fixed', cancel_fee_value: 9_000 },
  ],
  'ways to pay': [
    (place) => `${ofOutlet(place)}/payment-methods`,
    { methods: METHODS.map((method, display_order) => ({ method, display_order, enabled: true })) },
    {
      methods: METHODS.map((method, display_order) => ({
        method,
        display_order,
        enabled: method === 'qris_static',
      })),
    },
  ],
  'what points are worth': [
    () => 'loyalty-programs',
    { per_idr: 1_000, idr_per_point: 100 },
    { per_idr: 50_000, idr_per_point: 1 },
    'put',
  ],
  'when a day ends': [
    ofOutlet,
    { day_end_cutoff_time: '00:00', timezone: 'Asia/Jakarta' },
    { day_end_cutoff_time: '05:00', timezone: 'Asia/Jayapura' },
  ],
  'rights of cashiers': [() => 'role-permissions', forCashiers('allow'), forCashiers('deny')],
};
const NAMES = Object.keys(settings);

/**
 * The sums must agree: 10,000 less 5,000 leaves 5,000, which the cash payment covers in full. Half
 * off is far above the later limit of 10 percent.
 */
const half = { subtotal: 10_000, discount_total: 5_000, grand_total: 5_000, lines_gross_minor: 10_000 };

/** What people at a till may decide by themselves as long as its settings allow it. */
const decided: Record<string, (place: Place, shop: Shop) => object> = {
  'a sale at half the price': (_, shop) => {
    const payment = { method: 'cash', amount: 5_000 };
    return shop.aSale({ ...half, payment, manual_discount_reason: 'Tetangga' });
  },
  'a sale on account': ({ customerId }, shop) => {
    const payment = { method: 'tab', amount: 10_000 };
    return shop.aSale({ payment, customer_id: customerId, bon: { customer_id: customerId } });
  },
  'ice, paid from the drawer': ({ shiftId, cashierId }) => ({
    kind: 'tillMovement',
    shiftId,
    movementType: 'pay_out',
    amountMinor: 20_000,
    reason: 'Es',
    actorUserId: cashierId,
    purpose: { kind: 'expense' },
  }),
  'gas, paid from the drawer': ({ outletId, cashierId }) => ({
    kind: 'expense',
    outletId,
    category: 'Gas',
    amountMinor: 20_000,
    note: '',
    paymentSource: 'drawer',
    actorUserId: cashierId,
  }),
  'a count that is short': ({ shiftId, cashierId, billId, otherId }) => ({
    kind: 'closeShift',
    shiftId,
    countedCash: 3_000,
    closedByUserId: cashierId,
    carryTabIds: [billId, otherId],
  }),
  'a drawer of its own': ({ db, shiftId, outletId, deviceId, cashierId }) => {
    // The furnished shift is closed straight in the database, so that it is no longer open when
    // the till opens its own.
    db.update(shifts, shiftId, { closed_at: new Date().toISOString() });
    const of = { outlet_id: outletId, device_id: deviceId, cashier_user_id: cashierId };
    return {
      kind: 'openShift',
      localShiftId: 'shift-local-1',
      body: anOpenShift({ ...of, opening_float: 77_000 }),
    };
  },
  'a nota that says 10.000': ({ deviceId }, shop) => {
    const entry = shop.aBill();
    const goods = {
      device_id: deviceId,
      nota_letter: 'A',
      nota_seq: 2,
      bags: 1,
      pay_timing: 'pickup' as const,
    };
    const titipan = { ...goods, customer_name: 'Bu Rina', ready_at: '2026-03-21T03:00:00.000Z' };
    // The total is fixed at 10,000 when the nota is written, so taxes and charges that come later
    // mustn't change it.
    return { ...entry, body: { ...entry.body, titipan, bill_total_minor: 10_000 } };
  },
};

/** Nobody waits for these: whoever holds the right by then may send them. */
const SET_UP = /^(item|area|set.*Schedule|.*Availability|.*Bundle|createStaff|resetStaff|serviceStaff)/;
/**
 * promiseRows wins where both fixtures have the same kind. A new kind whose name matches SET_UP
 * drops out of the test without notice, for example one that begins with item.
 */
const kinds = Object.entries({ ...kindRows, ...promiseRows }).filter(([kind]) => !SET_UP.test(kind));
/**
 * Each pair becomes the arguments of one test: its name and a function that makes the fields. From
 * a fixture row only the first element is used.
 */
const writes: [string, (place: Place, shop: Shop) => object | Promise<object>][] = [
  ...Object.entries(decided),
  ...kinds.map(
    ([kind, [write]]) =>
      [
        kind,
        async (place: Place, _: Shop) => ({ kind, ...(await (write as (place: Place) => object)(place)) }),
      ] as [string, (place: Place, shop: Shop) => Promise<object>],
  ),
];

/**
 * Only these tables are compared, so a kind that writes elsewhere needs its table added here.
 */
const TABLES = [
  pointMoves,
  memberCheckins,
  staffEarnings,

  orders,
  orderItems,
  payments,
  shifts,
  tillMovements,
  expenses,
  debts,
  storedValueMoves,
  titipanStates,
];

/** Ids and times are others in each shop, and what nobody has paid yet costs what it does today. */
const plain = (rows: unknown) =>
  JSON.parse(JSON.stringify(rows), (name, value) =>
    name === 'due_minor'
      ? 0
      : typeof value === 'string' && /^[\da-f]{8}-|^\d{4}-\d\d-\d\dT/.test(value)
        ? '…'
        : value,
  );

/** What the server makes of a write that its till sends after `since` was set anew. */
async function bookedAfter(write: (typeof writes)[number][1], since: readonly string[], isBefore: boolean) {
  // A new shop for each call keeps the bookings and settings of one run out of the next, though
  // the server is shared.
  const shop = await openShop(server);
  const place = await furnish(shop);
  const { till, db } = place;
  const owner = await shop.staff('owner');
  const set = async (names: readonly string[], which: 1 | 2) => {
    for (const name of names) {
      const setting = settings[name]!;
      const answer = await owner[setting[3] ?? 'patch'](`/v1/${setting[0](place)}`, setting[which]);
      // The name is part of the comparison so that a failure tells which setting the server
      // refused.
      expect([name, answer.status, answer.body]).toMatchObject([name, 200, {}]);
    }
  };
  await set(NAMES, 1);
  // ISO times count whole milliseconds, so without the pauses a setting and the write could carry
  // the same time and their order would be open.
  await new Promise((done) => setTimeout(done, 2));
  // So that the till has heard of it.
  await till.apiFetch('/v1/outlets');
  // Made before any later setting, so that its amounts come from what the till knew, also when the
  // change falls before the write's own time.
  const fields = await write(place, shop);
  await new Promise((done) => setTimeout(done, 2));
  // With isBefore the settings change before the time that the write will carry, though the test
  // doesn't let the till fetch them; otherwise they change after it is queued and before it is
  // sent.
  if (isBefore) await set(since, 2);
  const now = new Date().toISOString();
  const entry = { clientEventId: randomUUID(), deviceId: place.deviceId, ...fields };
  // Bodies get the time of this run, so that it falls on the intended side of the change.
  if ('body' in entry) Object.assign(entry.body as object, { client_created_at: now });
  await till.enqueue({ ...entry, enqueuedAt: now, clientCreatedAt: now, authoredOffline: true } as never);
  await new Promise((done) => setTimeout(done, 2));
  if (!isBefore) await set(since, 2);
  await till.drain({ sendWhileOffline: true });
  // Events that end in _changed and those with a tax_change are left out below, as they would
  // differ between runs with and without changed settings.
  const { queue, quarantine } = till.loadLists();
  // The owner hears once that a till has sold by earlier taxes.
  const notes = db
    .list(auditEvents)
    .filter(({ event_type, details }) => !event_type.endsWith('_changed') && !details['tax_change']);
  return {
    waits: queue.length,
    refused: quarantine.map(({ lastError }) => lastError),
    notes: plain(notes.map(({ event_type, is_unproven, details }) => ({ event_type, is_unproven, details }))),
    rows: plain(
      Object.fromEntries(
        TABLES.map((table) => [
          table.name,
          db.list(table as typeof orders).filter(({ status }) => status !== 'voided'),
        ]),
      ),
    ),
  };
}

test.each(writes)('%s is judged by the settings that its till knew', async (_, write) => {
  const asItWas = await bookedAfter(write, [], false);
  // Without this check, a write that is refused in every run would pass as unchanged.
  expect(asItWas).toMatchObject({ waits: 0, refused: [] });
  // fast-check takes the examples first and counts them as runs, so by default it tries all
  // settings changed at once, before and after the write. A higher LATE_RUNS adds random subsets,
  // and the fixed seed makes them repeat.
  await fc.assert(
    fc.asyncProperty(fc.subarray(NAMES, { minLength: 1 }), fc.boolean(), async (since, isBefore) => {
      expect(await bookedAfter(write, since, isBefore)).toEqual(asItWas);
    }),
    {
      seed: 99,
      numRuns: Number(process.env.LATE_RUNS ?? 2),
      examples: [
        [NAMES, true],
        [NAMES, false],
      ],
    },
  );
});
