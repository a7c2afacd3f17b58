import fc from 'fast-check';
import { expect, test } from 'vitest';
import {
  buildRefundableLines,
  computeRefundPreview,
  type EarlierRefund,
  type RefundableOrder,
  refundPickable,
} from './refundPreview.ts';

type Line = RefundableOrder['lines'][number];

const aLine = (id: string, quantity: number, net: number, more: Partial<Line> = {}): Line => ({
  id,
  name: id,
  quantity: `${quantity}`,
  line_subtotal: net,
  line_tax_total: 0,
  cancelled: false,
  ...more,
});

/** Paid in full, with sums that agree. */
function anOrder(lines: Line[], more: Partial<RefundableOrder> = {}) {
  const sums = {
    subtotal: lines.reduce((sum, line) => sum + (line.cancelled ? 0 : line.line_subtotal), 0),
    tax_total: lines.reduce((sum, line) => sum + line.line_tax_total, 0),
    discount_total: 0,
    service_charge_total: 0,
    rounding_adjustment: 0,
    tip_amount: 0,
    ...more,
  };
  const paid =
    sums.subtotal -
    sums.discount_total +
    sums.tax_total +
    sums.service_charge_total +
    sums.rounding_adjustment +
    sums.tip_amount;
  return { lines, payments: [{ amount: paid, refunded: 0 }], ...sums, paid };
}

type Step = Record<string, number>;

/** Refunds one after the other, each knowing of those before it. */
function refundAll(order: ReturnType<typeof anOrder>, steps: readonly Step[], withTip = false) {
  const earlier: EarlierRefund[] = [];
  let refunded = 0;
  return steps.map((step) => {
    const present = { ...order, payments: [{ amount: order.paid, refunded }] };
    const lines = buildRefundableLines(present, earlier);
    const preview = computeRefundPreview(present, lines, new Map(Object.entries(step)), { withTip });
    refunded += preview.total;
    earlier.push({
      lines: preview.lines.map((line) => ({
        order_item_id: line.orderItemId,
        quantity: `${line.quantity}`,
        amount_minor: line.net,
        tax_refunded_minor: line.tax,
        service_refunded_minor: line.service,
      })),
    });
    return preview;
  });
}

const latte = aLine('latte', 2, 56_000, { line_tax_total: 5_600 });
const toast = aLine('toast', 1, 25_000, { line_tax_total: 2_500 });

test.each<[string, ReturnType<typeof anOrder>, Step[], number[]]>([
  [
    'unit by unit, the last one takes the rest',
    anOrder([aLine('tea', 3, 10_000, { line_tax_total: 1_100 })]),
    [{ tea: 1 }, { tea: 1 }, { tea: 1 }],
    [3_700, 3_700, 3_700],
  ],
  [
    'less a discount, with tax and service charge, and the rounding at the end',
    anOrder([latte, toast], {
      discount_total: 8_100,
      tax_total: 7_655,
      service_charge_total: 3_645,
      rounding_adjustment: 100,
    }),
    [{ latte: 1 }, { latte: 1, toast: 1 }],
    [29_106, 55_194],
  ],
  [
    'a discount of one line stays on it',
    anOrder([{ ...latte, line_discount_net_minor: 6_000 }, toast], { discount_total: 6_000 }),
    [{ toast: 1 }, { latte: 2 }],
    [27_500, 55_600],
  ],
  [
    'a weighed line in parts',
    anOrder([aLine('beans', 0.35, 43_750)]),
    [{ beans: 0.1 }, { beans: 0.25 }],
    [12_500, 31_250],
  ],
  ['no more than is left', anOrder([latte]), [{ latte: 1 }, { latte: 9 }], [30_800, 30_800]],
  [
    'nothing of a cancelled line',
    anOrder([toast, { ...latte, cancelled: true, line_tax_total: 0 }]),
    [{ latte: 1 }, { toast: 1 }],
    [0, 27_500],
  ],
])('%s', (_name, order, steps, totals) => {
  expect(refundAll(order, steps).map(({ total }) => total)).toEqual(totals);
});

test('the tip goes back only if wanted, and only with the last of the goods', () => {
  const order = anOrder([latte, toast], { tip_amount: 5_000 });
  const steps: Step[] = [{ toast: 1 }, { latte: 2 }];
  expect(refundAll(order, steps).map(({ total }) => total)).toEqual([27_500, 61_600]);
  expect(refundAll(order, steps, true).map(({ total, tip }) => [total, tip])).toEqual([
    [27_500, 0],
    [66_600, 5_000],
  ]);
});

test('goods that a discount has paid for can be returned, but not nothing', () => {
  const free = anOrder([{ ...toast, line_tax_total: 0, line_discount_net_minor: 25_000 }], {
    discount_total: 25_000,
  });
  const [back, nothing] = refundAll(free, [{ toast: 1 }, { toast: 1 }]);
  expect(back).toMatchObject({ total: 0, lines: [{ quantity: 1 }] });
  expect([back, nothing].map((preview) => refundPickable(preview!))).toEqual([true, false]);
});

test('a session comes back alone, and with what was bought beside it', () => {
  const session = { ...toast, id: 'pijat', line_subtotal: 0, line_tax_total: 0, uses_session: true };
  const [back] = refundAll(anOrder([session, latte]), [{ pijat: 1 }]);
  expect([back!.total, refundPickable(back!)]).toEqual([0, true]);
  const [all] = refundAll(anOrder([session, latte]), [{ pijat: 1, latte: 2 }]);
  expect(all!.total).toBe(61_600);
});

test('in whatever steps a bill comes back, the guest gets exactly what was paid', () => {
  const line = fc.record({
    quantity: fc.integer({ min: 1, max: 5 }),
    price: fc.integer({ min: 1_000, max: 90_000 }),
    ownDiscount: fc.integer({ min: 0, max: 30 }),
  });
  const percent = fc.integer({ min: 0, max: 20 });
  const order = fc.record({
    lines: fc.array(line, { minLength: 1, maxLength: 5 }),
    discount: percent,
    tax: percent,
    service: percent,
    rounding: fc.integer({ min: -499, max: 499 }),
    picks: fc.array(fc.integer({ min: 0, max: 4 }), { maxLength: 8 }),
  });
  fc.assert(
    fc.property(order, ({ lines, discount, tax, service, rounding, picks }) => {
      const sold = lines.map(({ quantity, price, ownDiscount }, at) => {
        const net = quantity * price;
        const own = Math.floor((net * ownDiscount) / 100);
        return aLine(`${at}`, quantity, net, {
          line_discount_net_minor: own,
          line_tax_total: Math.round(((net - own) * tax) / 100),
        });
      });
      const net = sold.reduce((sum, each) => sum + each.line_subtotal, 0);
      const own = sold.reduce((sum, each) => sum + each.line_discount_net_minor!, 0);
      const discount_total = own + Math.floor(((net - own) * discount) / 100);
      const bill = anOrder(sold, {
        discount_total,
        tax_total: Math.round(((net - discount_total) * tax) / 100),
        service_charge_total: Math.round(((net - discount_total) * service) / 100),
        rounding_adjustment: rounding,
      });
      const singly = picks.map((pick) => ({ [pick % sold.length]: 1 }));
      const rest = Object.fromEntries(sold.map(({ id }) => [id, 5]));
      const refunds = refundAll(bill, [...singly, rest]);
      expect(refunds.reduce((sum, { total }) => sum + total, 0)).toBe(bill.paid);
    }),
  );
});

/** Buy one, get one, on lines of one or more units. */
function anOffer(lines: Line[], discount: Record<string, number>, more: Partial<RefundableOrder> = {}) {
  const order = anOrder(
    lines.map((line) => ({ ...line, line_discount_net_minor: discount[line.id] ?? 0 })),
    { discount_total: Object.values(discount).reduce((sum, each) => sum + each, 0), ...more },
  );
  const counted = lines.map(({ id, quantity, line_subtotal }) => ({
    order_item_id: id,
    quantity: Number(quantity),
    unit_price: line_subtotal / Number(quantity),
  }));
  const offer = { buy_qty: 1, get_qty: 1, get_discount_bp: 10_000, select: 'cheapest', lines: counted };
  return { ...order, offers: [offer] };
}
const dear = aLine('dear', 1, 32_000, { line_tax_total: 3_200 });
const cheap = aLine('cheap', 1, 28_000);

test.each<[string, ReturnType<typeof anOffer>, Step[], number[]]>([
  [
    'the cup that was paid for, then the free one',
    anOffer([dear, cheap], { cheap: 28_000 }),
    [{ dear: 1 }, { cheap: 1 }],
    [4_400, 30_800],
  ],
  ['the free cup first', anOffer([dear, cheap], { cheap: 28_000 }), [{ cheap: 1 }, { dear: 1 }], [0, 35_200]],
  ['both at once', anOffer([dear, cheap], { cheap: 28_000 }), [{ dear: 1, cheap: 1 }], [35_200]],
  [
    'one of two on a line',
    anOffer([aLine('latte', 2, 56_000)], { latte: 28_000 }),
    [{ latte: 1 }, { latte: 1 }],
    [0, 28_000],
  ],
  [
    'a third cup that made no pair',
    anOffer([dear, cheap, aLine('water', 1, 5_000)], { cheap: 28_000 }),
    [{ water: 1 }, { dear: 1, cheap: 1 }],
    [5_000, 35_200],
  ],
])('of buy one, get one: %s', (_name, order, steps, totals) => {
  expect(refundAll(order, steps).map(({ total }) => total)).toEqual(totals);
});

test('one of three caps gives back its price to the rupiah, since one of the two others is still free', () => {
  const caps = aLine('caps', 3, 121_622, { line_tax_total: 8_919 });
  const [back] = refundAll(anOffer([caps], { caps: 40_541 }), [{ caps: 1 }]);
  expect(back).toMatchObject({ total: 45_000, isRecounted: false });
});

test('the guest hears of the free cup while they keep it, and no longer', () => {
  const order = anOffer([dear, cheap], { cheap: 28_000 });
  const steps = refundAll(order, [{ dear: 1 }, { cheap: 1 }]);
  expect(steps.map(({ isRecounted }) => isRecounted)).toEqual([true, false]);
});

test('of buy one, get one, everything comes back in any steps, and nobody keeps a cup unpaid', () => {
  const cup = fc.record({ quantity: fc.integer({ min: 1, max: 3 }), price: fc.integer({ min: 1, max: 40 }) });
  const cups = fc.array(cup, { minLength: 1, maxLength: 4 });
  const picks = fc.array(fc.nat({ max: 3 }), { maxLength: 8 });
  fc.assert(
    fc.property(cups, picks, fc.integer({ min: 0, max: 20 }), (drawn, order, tax) => {
      const units = drawn
        .flatMap(({ quantity, price }, at) => Array.from({ length: quantity }, () => ({ at, price })))
        .sort((a, b) => b.price - a.price);
      const discount: Record<string, number> = {};
      units.forEach(({ at, price }, place) => {
        if (place % 2 === 1) discount[at] = (discount[at] ?? 0) + price * 1_000;
      });
      const lines = drawn.map(({ quantity, price }, at) => {
        const net = quantity * price * 1_000;
        const line_tax_total = Math.round(((net - (discount[at] ?? 0)) * tax) / 100);
        return aLine(`${at}`, quantity, net, { line_tax_total });
      });
      const bill = anOffer(lines, discount);
      const steps = order.map((pick) => ({ [pick % drawn.length]: 1 }));
      const left = drawn.map(({ quantity }) => quantity);
      const refunds = refundAll(bill, [...steps, Object.fromEntries(lines.map(({ id }) => [id, 9]))]);
      let paid = bill.paid;
      refunds.forEach(({ lines: back, total }) => {
        paid -= total;
        for (const { orderItemId, quantity } of back) left[Number(orderItemId)]! -= quantity;
        const kept = drawn
          .flatMap(({ price }, at) => Array.from({ length: left[at]! }, () => price * 1_000))
          .sort((a, b) => b - a);
        const due = kept.reduce((sum, price, place) => sum + (place % 2 === 0 ? price : 0), 0);
        expect(paid).toBeGreaterThanOrEqual(due - drawn.length);
      });
      expect(paid).toBe(0);
    }),
  );
});

test('played time has a service charge and a tax of its own, and no discount of the bill', () => {
  const time = { line_kind: 'time', rental_session_id: 'M1', rental_minutes: 60 };
  const order = anOrder(
    [aLine('time', 1, 100_000, { ...time, line_tax_total: 10_000 }), aLine('latte', 2, 50_000)],
    { discount_total: 10_000, service_charge_total: 4_000 },
  );
  const totals = refundAll(order, [{ time: 60 }, { latte: 1 }, { latte: 1 }]).map(({ total }) => total);
  expect(totals).toEqual([110_000, 22_000, 22_000]);
});

test('played time comes back by the minute, without what was taken off it', () => {
  const time = { line_kind: 'time', rental_session_id: 'M1', rental_minutes: 120 };
  const order = anOrder([
    aLine('time', 1, 60_000, { ...time, line_tax_total: 6_000 }),
    aLine('off', 1, -6_000, { ...time, line_kind: 'time_adjust', line_tax_total: -600 }),
    aLine('latte', 1, 28_000),
  ]);
  const [half, rest, latte] = refundAll(order, [{ time: 60 }, { time: 60 }, { latte: 1 }]);
  expect([half!.total, rest!.total, latte!.total]).toEqual([29_700, 29_700, 28_000]);
});

test('the fee of an order that never came goes back with the last of its goods, where somebody says so', () => {
  const order = { ...anOrder([latte]), delivery_fee_minor: 15_000 };
  order.payments = [{ amount: 1_000_000, refunded: 0 }];
  const lines = buildRefundableLines(order, []);
  const all = new Map(lines.map(({ orderItemId, maxQty }) => [orderItemId, maxQty]));
  const back = (withDelivery: boolean) => computeRefundPreview(order, lines, all, { withDelivery }).total;
  expect(back(true) - back(false)).toBe(15_000);
  expect(computeRefundPreview(order, lines, new Map(), { withDelivery: true }).delivery).toBe(0);
});
