import { orderItems, orderNotes, orders, payments, refunds } from '../../../../server/src/bills/rows';
import { slotOptions, slots } from '../../../../server/src/catalog/bundleRows';
import { availabilityPeriods, items } from '../../../../server/src/catalog/itemRows';
import { users } from '../../../../server/src/core/identity';
import { debts } from '../../../../server/src/customers/debts';
import { customers } from '../../../../server/src/customers/rows';
import { storedValueMoves } from '../../../../server/src/customers/storedValueRows';
import { vouchers } from '../../../../server/src/customers/vouchers';
import { expenses } from '../../../../server/src/shift/expenses';
import { shifts, tillMovements } from '../../../../server/src/shift/shiftRows';
import { areaOrders } from '../../../../server/src/tables/floorPlans';
import { anOpenShift } from '../bodies.fixture';
import type { Place, Writes } from './place.fixture';

const actor = ({ cashierId, managerId }: Place) => ({
  reason: 'Salah pesan',
  actorUserId: cashierId,
  managerOverrideUserId: managerId,
});

const aSlot = ({ db, bundleId }: Place) =>
  db.insert(slots, { item_id: bundleId, name: 'Teh', min_pick: 1, max_pick: 1, display_order: 0 }).id;
const anOption = (place: Place) => {
  const price = { upcharge_minor: 0, display_order: 0 };
  return place.db.insert(slotOptions, { slot_id: aSlot(place), item_variant_id: place.variantId, ...price })
    .id;
};

/** A write of each kind about bills, money, menu and people, and how often the server has done it. */
export const kindRows: Writes = {
  createCustomer: [
    () => ({ localCustomerId: 'cust-local-1', body: { name: 'Budi', phone: '0812345678' } }),
    ({ db }) => db.list(customers, { name: 'Budi' }).length,
  ],
  setTabGuestCount: [
    ({ billId }) => ({ orderId: billId, guestCount: 1 }),
    ({ db, billId }) => db.get(orders, billId).guest_count,
  ],
  setTabReductions: [
    ({ billId }) => ({
      orderId: billId,
      body: { discount: { amount: 5_000, reason: 'Tetangga' }, promotions: [] },
      shown: {},
    }),
    ({ db }) => db.list(orders).filter(({ declared }) => declared?.manual_discount_gross === 5_000).length,
  ],
  attachTabCustomer: [
    ({ billId, customerId }) => ({ orderId: billId, customerId, customerName: 'Ani' }),
    ({ db, customerId }) => db.list(orders, { customer_id: customerId }).length,
  ],
  createDebt: [
    ({ saleId, customerId, outletId, cashierId }) => ({
      sourceOrderId: saleId,
      customerId,
      outletId,
      amountMinor: 10_000,
      actorUserId: cashierId,
    }),
    ({ db }) => db.list(debts).length,
  ],
  topUp: [
    ({ customerId, outletId }) => ({
      customerId,
      customerName: 'Ani',
      body: { outlet_id: outletId, payment: { method: 'cash', amount: 100_000 } },
    }),
    ({ db }) => db.list(storedValueMoves, { amount_minor: 100_000 }).length,
  ],
  fireCourse: [
    ({ db, billId, lineId }) => {
      db.update(orderItems, lineId, { kitchen_state: 'held', course_no: 2 });
      return { localOrderId: billId, courseNo: 2 };
    },
    ({ db }) => db.list(orderItems, { course_no: 2 }).filter(({ called_at }) => called_at).length,
  ],
  kitchenState: [
    ({ db, lineId }) => {
      db.update(orderItems, lineId, { kitchen_state: 'preparing' });
      return { orderItemId: lineId, state: 'ready' };
    },
    ({ db }) => db.list(orderItems, { kitchen_state: 'ready' }).length,
  ],
  cancelSentLine: [
    ({ billId }) => ({
      orderId: billId,
      line: { item_id: '', open_name: 'round 0', quantity: 1, unit_price_minor: 10_000 },
    }),
    ({ db }) => db.list(orderItems, { kitchen_state: 'cancelled' }).length,
  ],
  splitCancel: [
    ({ lineId }) => ({ orderItemId: lineId, cancelQty: 0.25 }),
    ({ db }) => db.list(orderItems, { kitchen_state: 'cancelled', quantity: 0.25 }).length,
  ],
  voidOrder: [
    (place) => ({ orderId: place.saleId, ...actor(place) }),
    ({ db }) => db.list(payments, { amount: -10_000 }).length,
  ],
  refundOrder: [
    (place) => ({ orderId: place.saleId, amount: 4_000, ...actor(place) }),
    ({ db }) => db.list(refunds).length,
  ],
  moveTable: [
    ({ billId, tableId }) => ({ localOrderId: billId, newTableId: tableId }),
    ({ db, tableId }) => db.list(orders, { table_id: tableId }).length,
  ],
  orderAbsorb: [
    ({ billId, otherId }) => ({ sourceOrderId: otherId, targetOrderId: billId, actorUserId: '' }),
    ({ db, billId }) => db.list(orderItems, { order_id: billId }).length - 2,
  ],
  partialPayment: [
    ({ billId, cashierId }) => ({
      orderId: billId,
      amountMinor: 4_200,
      tenderedAmountMinor: 5_000,
      paymentMethod: 'cash',
      actorUserId: cashierId,
    }),
    ({ db }) => db.list(payments, { tendered_amount: 5_000, change_amount: 800 }).length,
  ],
  addOrderNote: [
    ({ billId }) => ({ orderId: billId, body: 'Tanpa gula', actorUserId: '' }),
    ({ db }) => db.list(orderNotes).length,
  ],
  redeemVoucher: [
    ({ db, saleId }) => {
      db.insert(vouchers, { code: 'PROMO-450', value_minor: 10_000, status: 'unused' });
      return { code: 'promo-450', orderId: saleId, redeemedAmountMinor: 10_000 };
    },
    ({ db, saleId }) => db.list(vouchers, { redeemed_order_id: saleId }).length,
  ],
  openShift: [
    ({ db, shiftId, outletId, deviceId, cashierId }) => {
      db.update(shifts, shiftId, { closed_at: new Date().toISOString() });
      const of = { outlet_id: outletId, device_id: deviceId, cashier_user_id: cashierId };
      return { localShiftId: 'shift-local-1', body: anOpenShift({ ...of, opening_float: 77_000 }) };
    },
    ({ db }) => db.list(shifts, { opening_float: 77_000 }).length,
  ],
  closeShift: [
    ({ shiftId, billId, otherId, cashierId, managerId }) => ({
      managerOverrideUserId: managerId,
      shiftId,
      countedCash: 10_000,
      closedByUserId: cashierId,
      forceCloseOpenTabs: true,
      voidTabIds: [otherId],
      carryTabIds: [billId, 'tab-local-1'],
    }),
    ({ db }) => db.list(shifts, { counted_cash: 10_000 }).length,
  ],
  tillMovement: [
    (place) => ({ shiftId: place.shiftId, movementType: 'pay_out', amountMinor: 5_000, ...actor(place) }),
    ({ db, managerId }) => db.list(tillMovements, { manager_override_user_id: managerId }).length,
  ],
  expense: [
    ({ outletId }) => ({
      outletId,
      category: 'bahan',
      amountMinor: 5_000,
      note: '',
      paymentSource: 'bank',
      actorUserId: '',
    }),
    ({ db }) => db.list(expenses).length,
  ],
  itemTempOut: [
    ({ itemId }) => ({ itemId, action: 'mark', reason: ' Habis ', until: '2031-01-01T00:00:00.000Z' }),
    ({ db }) => db.list(items, { temp_out_reason: 'Habis' }).length,
  ],
  setAvailabilitySchedule: [
    ({ itemId }) => ({ itemId, schedule: Array(7).fill(Array(8).fill(true)) }),
    ({ db, itemId }) => (db.get(items, itemId).availability_schedule?.length === 7 ? 1 : 0),
  ],
  createAvailabilityPeriod: [
    ({ itemId }) => ({
      itemId,
      body: { label: 'Lebaran', starts_at: '2026-03-20', ends_at: '2026-03-25' },
    }),
    ({ db }) => db.select('SELECT id FROM availability_periods').length,
  ],
  deleteAvailabilityPeriod: [
    ({ db, itemId }) => {
      const period = { label: 'Lebaran', starts_at: '2026-03-20', ends_at: '2026-03-25' };
      return { periodId: db.insert(availabilityPeriods, { item_id: itemId, ...period }).id };
    },
    ({ db }) => 1 + db.list(availabilityPeriods).length,
  ],
  areaOrder: [
    ({ outletId }) => ({ outletId, order: ['Teras', 'Dalam'] }),
    ({ db }) => db.list(areaOrders).length,
  ],
  patchBundleSlot: [
    (place) => ({ slotId: aSlot(place), body: { name: 'Kopi' } }),
    ({ db }) => db.list(slots, { name: 'Kopi' }).length,
  ],
  deleteBundleSlot: [(place) => ({ slotId: aSlot(place) }), ({ db }) => 1 + db.list(slots).length],
  createBundleSlotOption: [
    (place) => ({
      slotId: aSlot(place),
      localOptionId: 'bopt-local-1',
      body: { item_variant_id: place.variantId, upcharge_minor: 0 },
    }),
    ({ db }) => db.list(slotOptions).length,
  ],
  patchBundleSlotOption: [
    (place) => ({ optionId: anOption(place), body: { upcharge_minor: 3_000 } }),
    ({ db }) => db.list(slotOptions, { upcharge_minor: 3_000 }).length,
  ],
  deleteBundleSlotOption: [
    (place) => ({ optionId: anOption(place) }),
    ({ db }) => 1 + db.list(slotOptions).length,
  ],
  createBundleSlot: [
    ({ bundleId }) => ({
      itemId: bundleId,
      localSlotId: 'bslot-local-1',
      body: { name: 'Teh', min_pick: 1, max_pick: 1 },
    }),
    ({ db }) => db.select('SELECT id FROM bundle_slots').length,
  ],
  createStaff: [
    () => ({ localUserId: 'user-local-1', body: { displayName: 'Dimas', role: 'cashier', pin: '2580' } }),
    ({ db }) => db.list(users, { display_name: 'Dimas' }).length,
  ],
};
