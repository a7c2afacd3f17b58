import { expect, test } from 'vitest';
import { orderItems, orders } from '../../server/src/bills/rows';
import { items } from '../../server/src/catalog/itemRows';
import { outlets } from '../../server/src/outlet/outlets';
import { shifts } from '../../server/src/shift/shiftRows';
import { aCartLine } from '../order/cartLine.fixture';
import { startTillServer } from '../testing/startTillServer';
import { openOrderTill } from './orderTill.fixture';

const server = await startTillServer();

/** Two croissants for 52.000 are on a bill, and the prices hold their taxes. */
async function openBill(pb1_rate: string) {
  const till = await openOrderTill(server, undefined, { pb1_rate });
  const { db } = till.shop;
  const item = db.insert(items, {
    kind: 'good',
    unit_price_minor: 26_000,
    is_sellable: true,
    is_inventory_tracked: false,
    name_localized: { 'id-ID': 'Croissant' },
  });
  const line = aCartLine({
    name: 'Croissant',
    price: 26_000,
    qty: 2,
    itemId: item.id,
    isOpenItem: undefined,
  });
  await till.readRules();
  till.swapCart({ order: [line] });
  await till.sendDrafts();
  const bill = db.first(orders, {})!;
  const setPb1 = (rate: string) => db.update(outlets, till.shop.outletId, { pb1_rate: rate });
  const owner = await till.shop.staff('owner');
  const setItem = (flags: object) => owner.patch(`/v1/items/${item.id}`, flags);
  const pay = async () => {
    const due = (await till.readDueBill())!;
    return till.submitSale({ ...due, tenders: [{ method: 'cash', amount: due.due }] });
  };
  /** What the bill says, and what its lines make. */
  const sold = () => {
    const { status, grand_total, subtotal, taxes_by_code } = db.get(orders, bill.id);
    const nets = db.list(orderItems, { order_id: bill.id }).map(({ line_subtotal }) => line_subtotal);
    return { status, grand_total, subtotal, taxes_by_code, nets };
  };
  return { ...till, line, bill, setPb1, setItem, pay, sold };
}

const WITH_TAX = { subtotal: 47_273, taxes_by_code: { PB1: 4_727 }, nets: [47_273] };
const WITHOUT = { subtotal: 52_000, nets: [52_000] };

test.each([
  ['a tax begins', '0', { pb1: '10' }, WITH_TAX],
  ['a tax ends', '10', { pb1: '0' }, WITHOUT],
  ['the item bears it no more', '10', { item: { apply_pb1: false } }, WITHOUT],
])(
  'when %s, guests who sit there pay by the taxes of today',
  async (_name, before, { pb1, item }: { pb1?: string; item?: object }, figures) => {
    const till = await openBill(before);
    if (pb1) till.setPb1(pb1);
    if (item) expect((await till.setItem(item)).status).toBeLessThan(300);
    await till.readRules();
    await till.pay();
    expect(till.sold()).toMatchObject({ status: 'closed', grand_total: 52_000, ...figures });
  },
);

test.each([
  ['0', '10'],
  ['10', '0'],
])(
  'a bill that was paid offline stays paid when PB1 goes from %s to %s before the payment is sent',
  async (before, after) => {
    const till = await openBill(before);
    till.setForcedOffline(true);
    await till.pay();
    till.setPb1(after);
    till.setForcedOffline(false);
    await till.drain({ sendWhileOffline: true });
    expect(till.sold()).toMatchObject({ grand_total: 52_000, ...(before === '10' ? WITH_TAX : WITHOUT) });
    expect(till.shop.booked()).toEqual([{ status: 'closed', paid: [52_000] }]);
  },
);

test('what another till added before that payment came is still to pay, whatever the taxes do', async () => {
  const till = await openBill('0');
  till.setForcedOffline(true);
  await till.pay();
  till.setPb1('10');
  const other = await till.shop.startSelling();
  await other.addRound(till.bill.id, till.shop.paid([aCartLine({ price: 4_000 })]));
  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  expect(till.shop.booked()).toEqual([{ status: 'partial_paid', paid: [52_000] }]);
});

test('where only PB1 is charged, no other tax appears, whatever is taken off', async () => {
  const till = await openOrderTill(server, undefined, { pb1_rate: '10' });
  const owner = await till.shop.staff('owner');
  for (let sale = 0; sale < 30; sale++) {
    const line = aCartLine({ price: 15_500 + sale, qty: 2, openTaxInclusive: true });
    till.swapCart({ order: [line], discount: { amount: 3_000 + 7 * sale, reason: 'Teman' } });
    const bill = (await till.readDueBill())!;
    await till.submitSale({ ...bill, tenders: [{ method: 'cash', amount: bill.due }] });
  }
  const pb1 = till.shop.db.list(orders).reduce((sum, { tax_total }) => sum + tax_total, 0);
  const { id } = till.shop.db.first(shifts, {})!;
  // Wherever the outlet's day begins.
  const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
  const report = await owner.get(`/v1/reports/sales?from=${day(-1)}&to=${day(1)}`);
  expect(report.body.taxes).toMatchObject({ pb1_total_minor: pb1, ppn_total_minor: 0 });
  expect((await owner.get(`/v1/shifts/${id}/x-report`)).body.tax_by_code).toEqual({ PB1: pb1 });
});
