import { randomUUID } from 'node:crypto';
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { cutParts } from '@meradin/domain/money/cutParts';
import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { BusinessCall } from '../../core/call.ts';
import { refuse } from '../../core/refusal.ts';
import type { Db } from '../../core/store/store.ts';
import { changeOrder, LINES_CHANGED } from '../announce.ts';
import { grossOf, isStanding, standingLines } from '../lines.ts';
import { nextNumber } from '../newOrder.ts';
import { lineKnownAs } from '../openAgain.ts';
import { isOpen, orderOfGuests } from '../openOrder.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders } from '../rows.ts';
import { refuseCutOf, refuseFractionOf } from '../wholePieces.ts';
import { openTotals, priceBill, workOut } from '../workedOut.ts';
import { divideLine } from './divideLine.ts';
import { moveUnits, partsOf } from './moveUnits.ts';
import { joinDiscount, whileShared } from './splitShares.ts';
import { takeTime } from './takeTime.ts';

/** The bill of all before a guest took their part, and after: they pay what it fell by. */
export interface TakenPart {
  whole: CartTotals;
  rest: CartTotals;
  /** Another till had changed it since this one told the guest their sum. */
  isOther: boolean;
}

/**
 * Makes a bill of its own of what one guest pays, and takes exactly that off the one that stays open. Has the guest
 * paid already, what another till has taken off meanwhile is missing, and the payment counts all the same.
 */
export function splitOff(
  call: BusinessCall,
  id: string,
  split: SplitOff,
  body: CloseOrder,
): { bill: OrderRow; part?: TakenPart } {
  const isPaid = body.queued === true;
  const { db, now } = call;
  const before = db.find(orders, id) ?? db.first(orders, { client_event_id: split.client_event_id });
  if (before) return { bill: before };
  const parent = orderOfGuests(call, split.parent_id);
  // Somebody has paid all of it.
  if (parent.status === 'closed') return { bill: parent };
  if (!isOpen(parent)) refuse(409, 'order_not_open', { details: { status: parent.status } });

  // Tills of earlier versions price a guest's lines by themselves, with the shares that they have fixed.
  const isFall = split.bill_updated_at !== undefined;
  const whole = isFall ? totalsNow(db, parent) : undefined;
  const joined = isFall && parent.split_locked ? joinDiscount(db, parent) : {};
  const child = db.insert(orders, {
    ...parent,
    ...nextNumber(db, parent.outlet_id),
    id,
    client_event_id: split.client_event_id,
    status: 'open',
    split_from: parent.id,
    split_locked: undefined,
    declared: undefined,
    tip_amount: 0,
    guest_count: null,
    updated_at: now,
  });
  const reduced = whileShared(db, { ...parent, ...joined }, () => {
    for (const wanted of split.lines) {
      const line = lineKnownAs(db, parent.id, wanted.order_item_id);
      const isThere = line && isStanding(line) && wanted.units <= line.quantity;
      if (isThere) {
        refuseFractionOf(call, line, wanted.units);
        if (wanted.cut_parts) refuseCutOf(call, line);
        takeTime(db, line, child.id, () => takeOff(db, line, wanted, child.id));
      } else if (!isPaid) refuse(409, 'split_line_not_found');
    }
    return isPaid ? paidOff(db, child, body) : undefined;
  });
  const left = changeOrder(call, parent, { ...LINES_CHANGED, ...joined, ...reduced });
  if (!whole) return { bill: child };
  const rest = totalsNow(db, left);
  const isOther = split.bill_updated_at !== parent.updated_at;
  if (isOther && !isPaid && whole.totalRounded - rest.totalRounded !== body.grand_total)
    refuse(422, 'line_totals_mismatch');
  return { bill: child, part: { whole, rest, isOther } };
}

const totalsNow = (db: Db, order: OrderRow): CartTotals => openTotals(db, order, standingLines(db, order.id));

/** Of the discount of the whole bill, as it was typed: what its guest has paid less. */
function paidOff(
  db: Db,
  child: OrderRow,
  { promo_discount_amount: offers = 0, ...body }: CloseOrder,
): number {
  const lines = standingLines(db, child.id);
  const { discount_total, tax_total, ...rest } = body;
  const declared =
    offers > 0
      ? { ...rest, discount_total: discount_total - offers }
      : { ...rest, discount_total, tax_total };
  return workOut(priceBill(db, child, lines), declared).manualGross;
}

function takeOff(db: Db, line: OrderItemRow, { units, cut_parts, parts = 1 }: SplitWireLine, to: string) {
  if (!cut_parts) return moveUnits(db, line, units || line.quantity, to);
  const unit = moveUnits(db, line, Math.min(1, line.quantity), line.order_id);
  for (const part of cut(db, unit, cut_parts).slice(0, parts)) moveUnits(db, part, part.quantity, to);
}

/** Makes a line for each part of one unit. Price times quantity of each is what its guest pays. */
function cut(db: Db, unit: OrderItemRow, count: number): OrderItemRow[] {
  const pieces = cutParts(grossOf(unit), unit.unit_price_minor, count);
  const partsOfLine = (line: OrderItemRow) =>
    divideLine(
      line,
      pieces.map(() => 1),
    );
  const lines = partsOfLine(unit);
  const components = partsOf(db, unit).map(partsOfLine);
  return pieces.map((piece, at) => {
    const quantity = Number(piece.quantity);
    // It is one dish still. The last part has the id that the kitchen knows.
    const isLast = at === count - 1;
    const put = ({ id, ...part }: OrderItemRow) => {
      const share = { ...part, cut_parts: count, dish_id: id };
      return isLast
        ? db.update(orderItems, id, share)
        : db.insert(orderItems, { ...share, id: randomUUID() });
    };
    const line = put({ ...lines[at]!, quantity, unit_price_minor: piece.unitPrice });
    for (const component of components) {
      const part = component[at]!;
      put({ ...part, quantity: part.quantity * quantity, parent_order_item_id: line.id });
    }
    // It is in the price of the parts.
    return db.update(orderItems, line.id, { line_add_on_minor: null });
  });
}
