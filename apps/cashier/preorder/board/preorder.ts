import { type PreorderPlace, preorderPlace } from '@meradin/domain/preorder/preorderPlace';
import { mayBeSameName } from '@meradin/domain/text/shortName';
import type { PreorderFields } from '@meradin/wire/preorder/preorderFacts';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf } from '../../api/outbox/queue/entry';
import { type Goods, isOpenGoods, paidFor } from '../../titipan/board/goods';

type Facts = Omit<PreorderFields, 'preorder' | 'goods_variant_id'>;

/** Something that a customer has ordered, as it will be once this till's writes have arrived. */
export interface Preorder extends Omit<Goods, keyof Facts>, Facts {
  /** By the clock of this moment: a till without a connection sees a day pass, too. */
  place: PreorderPlace;
  /** The shelf has it, and it is promised to nobody else. */
  isOnShelf: boolean;
  /** Only people know whether it has come: it is from outside the catalog, or nobody counts it. */
  isUncounted: boolean;
}

export type ReadyMark = EntryOf<'titipanLinesReady'>;

export function preordersOf(
  goods: readonly Goods[],
  marks: readonly ReadyMark[],
  { now, offsetMin }: { now: string; offsetMin: number },
): Preorder[] {
  const markOf = new Map(marks.map((mark) => [resolveOrderId(mark.orderId), mark]));
  return goods.map((row) => {
    const mark = markOf.get(row.order_id);
    const wanted = Number(row.goods_qty ?? row.lines[0]?.quantity ?? 0);
    const isOpen = row.status !== 'collected' && row.status !== 'cancelled';
    const marked = mark && isOpen ? Math.min(wanted, Number(mark.goodsReadyQty)) : null;
    const isReady = marked === null ? row.status === 'ready' : marked > 0 && marked === wanted;
    const known = {
      ...row,
      ...(isOpen && { status: isReady ? ('ready' as const) : ('received' as const) }),
      goods_qty: String(wanted),
      goods_ready_qty: marked === null ? (row.goods_ready_qty ?? '0') : String(marked),
      goods_ready_at: isReady ? (row.goods_ready_at ?? mark?.enqueuedAt ?? null) : null,
      unavailable_at: row.unavailable_at ?? null,
      dp_forfeit_days: row.dp_forfeit_days ?? null,
      dp_forfeit_cap_minor: row.dp_forfeit_cap_minor ?? null,
    };
    return {
      ...known,
      place: preorderPlace(known, now, offsetMin),
      isOnShelf: row.preorder?.stock_ready === true,
      isUncounted: row.preorder?.stock_uncounted === true || !row.lines[0]?.variant_id,
    };
  });
}

/** It was agreed on to pay so much ahead, and nobody has taken it yet. */
export function owedDeposit(each: Preorder): number {
  const { balance_minor, dp_agreed_minor = 0, rounding_step } = each;
  const paid = paidFor(each);
  if (!isOpenGoods(each) || each.unavailable_at) return 0;
  const owed = Math.max(0, Math.min(balance_minor, dp_agreed_minor - paid));
  // What no coin could pay waits for the day of the pickup.
  return paid > 0 && owed < rounding_step ? 0 : owed;
}

export const withPaid = <Row extends Pick<Preorder, 'paid_minor' | 'balance_minor'>>(
  row: Row,
  paid: number,
): Row => ({ ...row, paid_minor: row.paid_minor + paid, balance_minor: row.balance_minor - paid });

/** Ordered in one go, or by the same member. */
function isOfSame(each: Preorder, chosen: Preorder): boolean {
  const visit = chosen.preorder?.visit_id ?? null;
  return (
    (visit !== null && each.preorder?.visit_id === visit) ||
    rootOf(each) === rootOf(chosen) ||
    (chosen.customer_id !== null && each.customer_id === chosen.customer_id)
  );
}

/** A family or an office gives one number for all: what stands on another name may be somebody else's. */
export const isOnOtherName = (each: Preorder, chosen: Preorder): boolean =>
  !isOfSame(each, chosen) && !mayBeSameName(each.customer_name, chosen.customer_name);

/** All that the same customer has ordered and not fetched, what can be taken first; then that of others with their number. */
export function ordersOf(all: readonly Preorder[], chosen: Preorder): Preorder[] {
  const { order_id, customer_phone_e164: phone } = chosen;
  const isTheirs = (each: Preorder) =>
    isOfSame(each, chosen) || (phone !== null && each.customer_phone_e164 === phone);
  const isOpen = ({ status }: Preorder) => status !== 'collected' && status !== 'cancelled';
  return all
    .filter((each) => each.order_id === order_id || (isOpen(each) && isTheirs(each)))
    .sort(
      (a, b) =>
        Number(isOnOtherName(a, chosen)) - Number(isOnOtherName(b, chosen)) ||
        Number(b.status === 'ready') - Number(a.status === 'ready') ||
        byDay(a, b),
    );
}

/** The order that it was a part of. */
const rootOf = ({ order_id, preorder }: Preorder) => preorder?.split_root?.order_id ?? order_id;

/** What came before the rest of it, and is still ordered or was fetched. */
export const standingParts = ({ preorder }: Pick<Goods, 'preorder'>) =>
  (preorder?.split_parts ?? []).filter(({ status }) => status !== 'cancelled');

export const byDay = (a: Preorder, b: Preorder): number =>
  a.ready_at.localeCompare(b.ready_at) || a.nota_number.localeCompare(b.nota_number);
