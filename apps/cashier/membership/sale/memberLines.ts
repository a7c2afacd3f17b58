import { memberRenewal } from '@meradin/domain/membership/memberRenewal';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { MemberPlan } from '@meradin/wire/membership/memberPlan';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import type { Cart } from '../../cart/cart';
import type { CartLine } from '../../order/cartLine';
import type { SoldMembership } from '../../order/serviceLine';

type Items = ReadonlyMap<string, CatalogItem>;

/** The terms of a membership that a line sells; null for everything else, and for the fee of a course. */
export function planOfLine({ itemId }: Pick<CartLine, 'itemId'>, items: Items): MemberPlan | null {
  const item = itemId ? items.get(itemId) : undefined;
  return item?.kind === 'member' && item.member && item.member.billing !== 'monthly_due' ? item.member : null;
}

/** The first membership of which nobody has said whose it is. Whoever buys one for themselves is the customer. */
export function lineWithoutOwner({ customer, order }: Cart, items: Items): CartLine | null {
  if (customer) return null;
  return (
    order.find((line) => {
      const plan = planOfLine(line, items);
      return !line.member && plan !== null && !plan.day_pass;
    }) ?? null
  );
}

export interface MemberDates {
  startsOn: string;
  endsOn: string;
  renewal: boolean;
  /** The end of what it renews. */
  from: string | null;
}

/** The days that a sale buys, as the server will work them out. */
export function tillMemberDates(
  rows: readonly MembershipRow[],
  sale: { itemId: string; plan: MemberPlan; saleDate: string; quantity: number },
): MemberDates {
  const { itemId, plan, saleDate, quantity } = sale;
  const plans = [itemId, ...(plan.renews_from ?? [])];
  const ends = rows
    .filter(({ cancelled, plan_item_id }) => !cancelled && plans.includes(plan_item_id))
    .map(({ ends_on }) => ends_on);
  const currentEnd = ends.sort().at(-1) ?? null;
  const { start, end, renew } = memberRenewal({
    currentEnd,
    saleDate,
    renewFrom: plan.renew_from ?? 'end',
    graceDays: plan.renew_grace_days ?? 0,
    unit: plan.duration_unit,
    value: plan.duration_value,
    periods: Math.max(1, Math.floor(quantity)),
  });
  return { startsOn: start, endsOn: end, renewal: renew, from: renew ? currentEnd : null };
}

export interface MemberSale {
  items: Items;
  saleDate: string;
  rowsFor: (customerId: string | undefined) => readonly MembershipRow[];
  nextNumber: () => Promise<string | null>;
}

/**
 * What each membership of a cart will be: its days and the number of whoever has none yet. A sale may go into the queue
 * at any moment, and its receipt says them.
 */
export async function prepareMemberLines(
  cart: Cart,
  { items, saleDate, rowsFor, nextNumber }: MemberSale,
): Promise<ReadonlyMap<string, SoldMembership>> {
  const prepared = new Map<string, SoldMembership>();
  for (const line of cart.order) {
    const plan = planOfLine(line, items);
    if (!plan || plan.day_pass) continue;
    const beneficiary = line.member?.beneficiary ?? null;
    const person = beneficiary ?? cart.customer;
    const rows = rowsFor(person?.id);
    const dates = tillMemberDates(rows, { itemId: line.itemId!, plan, saleDate, quantity: line.qty });
    const { startsOn, endsOn, renewal } = dates;
    const hasNumber = rows.some(({ member_no }) => member_no !== '');
    const memberNo = line.member?.memberNo ?? (person && !hasNumber ? await nextNumber() : null);
    prepared.set(line.id, { beneficiary, claim: { startsOn, endsOn, renewal }, memberNo });
  }
  return prepared;
}
