import { isUsedUp } from '@meradin/domain/membership/judgedMembership';
import { datesOfSale } from '@meradin/domain/membership/periods';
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

/** Whoever buys one for themselves is the customer. Of several, each may be for somebody else. */
export function lineWithoutOwner({ customer, order }: Cart, items: Items): CartLine | null {
  const sold = order.filter((line) => {
    const plan = planOfLine(line, items);
    return plan !== null && !plan.day_pass;
  });
  if (customer && sold.length < 2) return null;
  return sold.find(({ member }) => !member?.beneficiary) ?? null;
}

export interface MemberDates {
  startsOn: string;
  endsOn: string;
  renewal: boolean;
  /** The end of what it renews. */
  from: string | null;
  /** Days of what runs now that lie under it. */
  lapsing: number;
}

interface LineSale {
  itemId: string;
  plan: MemberPlan;
  saleDate: string;
  quantity: number;
  begins?: SoldMembership['begins'];
}

/** The days that a sale buys, as the server will work them out. */
export function tillMemberDates(
  rows: readonly MembershipRow[],
  { itemId, plan, saleDate, quantity, begins }: LineSale,
): MemberDates {
  const owned = rows.map((row) => ({ ...row, isUsedUp: isUsedUp(row, saleDate) }));
  const periods = Math.max(1, Math.floor(quantity));
  const { starts_on, ends_on, ...rest } = datesOfSale(owned, {
    plan_item_id: itemId,
    plan,
    saleDate,
    periods,
    begins,
  });
  return { ...rest, startsOn: starts_on, endsOn: ends_on };
}

export interface MembersKnown {
  items: Items;
  saleDate: string;
  rowsFor: (customerId: string | undefined) => readonly MembershipRow[];
}

/** Each membership of a cart with its days. What stands above it on the same bill counts as bought. */
export function datesOfLines(
  { customer, order }: Pick<Cart, 'customer' | 'order'>,
  { items, saleDate, rowsFor }: MembersKnown,
): ReadonlyMap<string, MemberDates> {
  const bought = new Map<string, MembershipRow[]>();
  const found = new Map<string, MemberDates>();
  for (const line of order) {
    const plan = planOfLine(line, items);
    if (!plan || plan.day_pass) continue;
    const owner = line.member?.beneficiary ?? customer;
    const above = (owner && bought.get(owner.id)) ?? [];
    const { begins } = line.member ?? {};
    const sale = { itemId: line.itemId!, plan, saleDate, quantity: line.qty, begins };
    const dates = tillMemberDates([...rowsFor(owner?.id), ...above], sale);
    found.set(line.id, dates);
    if (owner) bought.set(owner.id, [...above, periodOfLine(line, plan, dates)]);
  }
  return found;
}

const periodOfLine = (
  line: CartLine,
  plan: MemberPlan,
  { startsOn, endsOn }: MemberDates,
): MembershipRow => ({
  id: line.id,
  customer_id: null,
  customer_name: '',
  customer_phone: null,
  plan_item_id: line.itemId!,
  plan_name: line.name,
  plan,
  member_no: '',
  kind: 'purchase',
  periods: line.qty,
  outlet_id: '',
  order_id: null,
  starts_on: startsOn,
  ends_on: endsOn,
  freezes: [],
  cancelled: false,
  sold_at: '',
  visits_used: 0,
  cycle_start: startsOn,
  last_checkin_at: null,
  class_access: 'none',
  class_item_ids: [],
  seq: -1,
});

export interface MemberSale extends MembersKnown {
  nextNumber: () => Promise<string | null>;
}

/**
 * What each membership of a cart will be: its days and the number of whoever has none yet. A sale may go into the queue
 * at any moment, and its receipt says them.
 */
export async function prepareMemberLines(
  cart: Cart,
  { nextNumber, ...known }: MemberSale,
): Promise<ReadonlyMap<string, SoldMembership>> {
  const prepared = new Map<string, SoldMembership>();
  const given = new Map<string, string>();
  const dates = datesOfLines(cart, known);
  for (const { id, member } of cart.order) {
    const days = dates.get(id);
    if (!days) continue;
    const { beneficiary = null, begins } = member ?? {};
    const person = beneficiary ?? cart.customer;
    const hasNumber = known.rowsFor(person?.id).some(({ member_no }) => member_no !== '');
    // One person has one card, however many months they buy.
    const own = person && (given.get(person.id) ?? member?.memberNo);
    const memberNo = person && !hasNumber ? (own ?? (await nextNumber())) : null;
    if (person && memberNo) given.set(person.id, memberNo);
    const { startsOn, endsOn, renewal } = days;
    const claim = { startsOn, endsOn, renewal };
    prepared.set(id, { beneficiary, claim, memberNo, ...(begins && { begins }) });
  }
  return prepared;
}
