import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { MICROS_PER_UNIT } from '../money/lineTotals.ts';
import { refundSlice } from '../money/refundLine.ts';
import { recountOffers, type SoldOffer } from './recountOffers.ts';
import type { RefundableLine, RefundedLine } from './refundableLine.ts';
import { type PaidShare, refundBillShares } from './refundBillShares.ts';

/** What a refund reads of a paid bill, as the server lists it. */
export interface RefundableOrder {
  subtotal: MoneyMinor;
  discount_total: MoneyMinor;
  tax_total: MoneyMinor;
  service_charge_total: MoneyMinor;
  rounding_adjustment: MoneyMinor;
  tip_amount: MoneyMinor;
  delivery_fee_minor?: MoneyMinor | undefined;
  payments: readonly { amount: MoneyMinor; refunded: MoneyMinor }[];
  /** Goods have left without so much of their money: it comes off that first. */
  left_unpaid_minor?: MoneyMinor | undefined;
  offers?: readonly SoldOffer[];
  lines: readonly {
    id: string;
    name: string;
    /** Decimal text. */
    quantity: string;
    line_subtotal: MoneyMinor;
    line_tax_total: MoneyMinor;
    line_discount_net_minor?: MoneyMinor;
    no_service?: boolean;
    cancelled: boolean;
    /** It was paid ahead: whoever returns it gets that session back. */
    uses_session?: boolean;
    /** Of played time, which can come back by the minute. */
    rental_minutes?: number;
    line_kind?: string;
    rental_session_id?: string;
    time_service_minor?: MoneyMinor;
  }[];
}

/** What an earlier refund took of the lines. */
export interface EarlierRefund {
  lines: readonly {
    order_item_id: string;
    quantity: string;
    amount_minor: MoneyMinor;
    tax_refunded_minor: MoneyMinor;
    service_refunded_minor: MoneyMinor;
  }[];
  tip_minor?: MoneyMinor | undefined;
}

/** What of the tip hasn't gone back yet. */
export const tipLeft = (
  { tip_amount }: Pick<RefundableOrder, 'tip_amount'>,
  refunds: readonly Pick<EarlierRefund, 'tip_minor'>[],
): MoneyMinor => Math.max(0, tip_amount - addAmounts(refunds.map(({ tip_minor = 0 }) => tip_minor)));

export interface RefundPreview {
  total: MoneyMinor;
  tax: MoneyMinor;
  /** The rounding of the bill, which goes back with its last line. */
  rounding: MoneyMinor;
  tip: MoneyMinor;
  /** What was asked for bringing it. */
  delivery: MoneyMinor;
  lines: RefundedLine[];
  /** The guest keeps something that was free, and costs its price without the rest of its offer. */
  isRecounted: boolean;
  /** Some of it cost nothing only because of a discount. */
  isDiscounted: boolean;
  /** Some of it was paid with a session. */
  returnsSession: boolean;
}

/** The lines of a bill that cost money or a session, also those that have come back in full. */
export function buildRefundableLines(
  order: RefundableOrder,
  refunds: readonly EarlierRefund[],
): RefundableLine[] {
  const sold = withTimeDiscounts(order.lines.filter(({ cancelled }) => !cancelled)).filter(
    (line) => line.line_subtotal > 0 || line.uses_session,
  );
  const shares = paidShares(order, sold);
  const earlier = refunds.flatMap(({ lines }) => lines);
  return sold.map(({ id, name, quantity, rental_minutes, uses_session }, at) => {
    const back = earlier.filter(({ order_item_id }) => order_item_id === id);
    const soldQty = rental_minutes || Number(quantity);
    const backMicros = back.reduce((sum, line) => sum + micros(Number(line.quantity)), 0);
    return {
      orderItemId: id,
      name,
      soldQty,
      maxQty: Math.max(0, micros(soldQty) - backMicros) / MICROS_PER_UNIT,
      paid: shares[at]!,
      ...(uses_session && { usesSession: true }),
      refunded: {
        net: addAmounts(back.map(({ amount_minor }) => amount_minor)),
        tax: addAmounts(back.map(({ tax_refunded_minor }) => tax_refunded_minor)),
        service: addAmounts(back.map(({ service_refunded_minor }) => service_refunded_minor)),
      },
    };
  });
}

/** Played time has a price of its own, with its tax and its service. What it leaves of the bill is that of the rest. */
function paidShares(order: RefundableOrder, sold: RefundableOrder['lines']): PaidShare[] {
  const isTime = ({ line_kind }: { line_kind?: string }) => line_kind === 'time';
  const ofTime = sold.filter(isTime).map(
    ({ line_subtotal: net, line_tax_total: tax, time_service_minor: service = 0 }): PaidShare => ({
      net,
      tax,
      service,
      discount: 0,
    }),
  );
  const without = (sum: MoneyMinor, of: keyof PaidShare) => sum - addAmounts(ofTime.map((time) => time[of]));
  const ofGoods = refundBillShares(
    {
      subtotal: without(order.subtotal, 'net'),
      discount: order.discount_total,
      tax: without(order.tax_total, 'tax'),
      service: without(order.service_charge_total, 'service'),
    },
    sold
      .filter((line) => !isTime(line))
      .map((line) => ({
        net: line.line_subtotal,
        tax: line.line_tax_total,
        discount: line.line_discount_net_minor ?? 0,
        noService: line.no_service === true,
      })),
  );
  return sold.map((line) => (isTime(line) ? ofTime.shift()! : ofGoods.shift()!));
}

/** What was taken off the time of a session lowers what was paid for that time, and for nothing else. */
function withTimeDiscounts(lines: RefundableOrder['lines']): RefundableOrder['lines'] {
  const off = lines.filter(({ line_kind }) => line_kind === 'time_adjust');
  return off.reduce((rest, adjust) => {
    const { rental_session_id: session, line_subtotal, line_tax_total, time_service_minor = 0 } = adjust;
    const time = rest.find((line) => line.line_kind === 'time' && line.rental_session_id === session);
    return rest.map((line) =>
      line === time
        ? {
            ...line,
            line_subtotal: line.line_subtotal + line_subtotal,
            line_tax_total: line.line_tax_total + line_tax_total,
            time_service_minor: (line.time_service_minor ?? 0) + time_service_minor,
          }
        : line,
    );
  }, lines);
}

/** What some units of a line give back; its last unit takes whatever rounding has left. */
export function previewLineRefund(line: RefundableLine, quantity: number): RefundedLine {
  const { orderItemId, soldQty, maxQty, paid, refunded } = line;
  const back = Math.min(quantity, maxQty);
  const { net, tax, service } = refundSlice({
    lineNet: paid.net,
    lineTax: paid.tax,
    lineService: paid.service,
    lineQtyMicro: micros(soldQty),
    alreadyQtyMicro: micros(soldQty) - micros(maxQty),
    refundQtyMicro: micros(back),
    priorNet: refunded.net,
    priorTax: refunded.tax,
    priorService: refunded.service,
  });
  return { orderItemId, quantity: back, net, tax, service };
}

/** What the chosen units give back; of the `order`, its tip is what is left of that. Refunds of a bill in any steps come to exactly what was paid for its lines. */
export function computeRefundPreview(
  order: RefundableOrder,
  lines: readonly RefundableLine[],
  quantities: ReadonlyMap<string, number>,
  { withTip = false, withDelivery = false } = {},
): RefundPreview {
  const chosen = lines.filter(
    ({ orderItemId, maxQty }) => maxQty > 0 && (quantities.get(orderItemId) ?? 0) > 0,
  );
  const { lines: back, isRecounted } = recountOffers(
    order.offers ?? [],
    lines,
    chosen.map((line) => previewLineRefund(line, quantities.get(line.orderItemId)!)),
  );
  const isLast = refundBringsEveryLineBack(lines, quantities);
  const rounding = isLast ? order.rounding_adjustment : 0;
  // Alone, where it never was one: the guest had only handed over a larger note.
  const tip = withTip && (isLast || chosen.length === 0) ? order.tip_amount : 0;
  const delivery = withDelivery && isLast ? (order.delivery_fee_minor ?? 0) : 0;
  const ofLines = addAmounts(back.map(({ net, tax, service }) => net + tax + service));
  const sum = ofLines + rounding + tip + delivery;
  const held = refundableOf(order);
  return {
    total: Math.min(Math.max(0, sum), Math.max(0, held)),
    tax: addAmounts(back.map((line) => line.tax)),
    rounding,
    tip,
    delivery,
    lines: back,
    isRecounted,
    isDiscounted: chosen.some(({ paid }) => paid.discount > 0),
    returnsSession: chosen.some(({ usesSession }) => usesSession),
  };
}

/** What can come back of a bill: its money, and what is still owed for it. */
export const refundableOf = ({
  payments,
  left_unpaid_minor = 0,
}: Pick<RefundableOrder, 'payments' | 'left_unpaid_minor'>): MoneyMinor =>
  addAmounts(payments.map(({ amount, refunded }) => amount - refunded)) + left_unpaid_minor;

/** Whether there is anything to refund: money, a session, or goods that a discount has paid for. */
export const refundPickable = ({
  lines,
  total,
  tip,
  isDiscounted,
  returnsSession,
}: RefundPreview): boolean =>
  lines.length > 0 ? total > 0 || isDiscounted || returnsSession : tip > 0 && total > 0;

export function refundBringsEveryLineBack(
  lines: readonly RefundableLine[],
  quantities: ReadonlyMap<string, number>,
): boolean {
  const left = lines.filter(({ maxQty }) => maxQty > 0);
  return (
    left.length > 0 &&
    left.every(({ orderItemId, maxQty }) => micros(quantities.get(orderItemId) ?? 0) >= micros(maxQty))
  );
}

const micros = (quantity: number): number => Math.round(quantity * MICROS_PER_UNIT);
