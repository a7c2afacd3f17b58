import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import { largestRemainder } from '../money/largestRemainder.ts';
import { mulDivHalfUp } from '../money/mulDiv.ts';
import { computeBxgyTakes } from '../promo/engine/bxgy.ts';
import type { RefundableLine, RefundedLine } from './refundableLine.ts';

/** "Buy some, get some" as it was when a bill was paid, with every line that counted for it. */
export interface SoldOffer {
  buy_qty: number;
  get_qty: number;
  get_discount_bp: number;
  select: string;
  lines: { order_item_id: string; quantity: number; unit_price: MoneyMinor }[];
}

/** One line of an offer, and what this refund makes of it. */
interface Member {
  line: RefundableLine;
  unitPrice: MoneyMinor;
  slice: RefundedLine;
}

const SUMS = ['net', 'tax', 'service'] as const;

/**
 * Whoever returns the cup that was paid for and keeps the free one pays for that one. What stays with the guest is
 * reckoned as if nothing else had been bought, and the refund is what they have paid beyond it. Once everything is
 * back, so is all the money, whatever came first.
 */
export function recountOffers(
  offers: readonly SoldOffer[],
  lines: readonly RefundableLine[],
  back: readonly RefundedLine[],
): { lines: RefundedLine[]; isRecounted: boolean } {
  const slices = new Map(back.map((slice) => [slice.orderItemId, slice]));
  const counted = new Set<string>();
  let isRecounted = false;
  for (const offer of offers) {
    const members = offer.lines.flatMap(({ order_item_id: id, unit_price: unitPrice }): Member[] => {
      const line = lines.find(({ orderItemId }) => orderItemId === id);
      if (!line || counted.has(id)) return [];
      counted.add(id);
      const none = { orderItemId: id, quantity: 0, net: 0, tax: 0, service: 0 };
      return [{ line, unitPrice, slice: slices.get(id) ?? none }];
    });
    if (!members.some(({ slice }) => slice.quantity > 0)) continue;
    const worthOf = (quantityOf: (member: Member) => number) => worth(offer, members, quantityOf);
    const sold = worthOf(({ line }) => line.soldQty);
    const kept = worthOf(({ line, slice }) => line.maxQty - slice.quantity);
    if (members.every(({ line }) => isRefundedPlainly(line)) && isInProportion(sold, kept)) continue;
    const before = priceOf(worthOf(({ line }) => line.maxQty));
    const back = addAmounts(members.map(({ slice, unitPrice }) => slice.quantity * unitPrice));
    isRecounted ||= kept.some(({ quantity }) => quantity > 0) && priceOf(kept) + back > before;
    for (const slice of recounted(members, sold, kept)) slices.set(slice.orderItemId, slice);
  }
  const given = [...slices.values()].filter(
    ({ quantity, net, tax, service }) => quantity > 0 || net + tax + service > 0,
  );
  return { lines: given, isRecounted };
}

interface Worth {
  quantity: number;
  price: MoneyMinor;
}

const priceOf = (units: readonly Worth[]): MoneyMinor => addAmounts(units.map(({ price }) => price));

/** What some units of each line cost under the offer. */
function worth(offer: SoldOffer, members: readonly Member[], quantityOf: (member: Member) => number) {
  const units = members.map((member) => ({
    id: member.line.orderItemId,
    itemId: '',
    qty: Math.ceil(quantityOf(member)),
    unitPrice: member.unitPrice,
    weighed: false,
  }));
  const rule = {
    buyQty: offer.buy_qty,
    getQty: offer.get_qty,
    getDiscountBp: offer.get_discount_bp,
    restricted: false,
    itemIds: [],
    select: offer.select,
  };
  const off = new Map(computeBxgyTakes(rule, units).takes.map(({ lineId, value }) => [lineId, value]));
  return units.map(
    ({ id, qty, unitPrice }): Worth => ({ quantity: qty, price: qty * unitPrice - (off.get(id) ?? 0) }),
  );
}

/** Each unit costs what it did on the whole bill, so that its plain share is right. */
const isInProportion = (sold: readonly Worth[], kept: readonly Worth[]): boolean =>
  sold.every(({ price, quantity }, at) => kept[at]!.price * quantity === price * kept[at]!.quantity);

/** What has come back of it gave as much as any part of it does, but for rounding. */
function isRefundedPlainly({ soldQty, maxQty, paid, refunded }: RefundableLine): boolean {
  const back = soldQty - maxQty;
  return SUMS.every((sum) => {
    const off = Math.abs(refunded[sum] - (paid[sum] * back) / soldQty);
    return maxQty === 0 ? off === 0 : off <= back;
  });
}

function recounted(
  members: readonly Member[],
  sold: readonly Worth[],
  kept: readonly Worth[],
): RefundedLine[] {
  const given = members.map(({ slice }) => ({ ...slice }));
  const owedBy = keptShares(members, sold, kept);
  for (const sum of SUMS) {
    const owed = owedBy.map((share) => share[sum]);
    const left = members.map(({ line }) => Math.max(0, line.paid[sum] - line.refunded[sum]));
    const due = Math.max(0, addAmounts(left) - addAmounts(owed));
    const plain = members.map(({ slice }) => slice[sum]);
    const parts = largestRemainder(Math.min(due, addAmounts(plain)), plain);
    let rest = due - addAmounts(parts);
    // The money for a free cup may lie on a line that came back before.
    const chosenFirst = [...members.keys()].sort(
      (a, b) => Number(given[b]!.quantity > 0) - Number(given[a]!.quantity > 0),
    );
    for (const at of chosenFirst) {
      const more = Math.min(rest, left[at]! - parts[at]!);
      rest -= more;
      given[at]![sum] = parts[at]! + more;
    }
  }
  return given;
}

/** What is paid for the units that stay. Rounded as one amount: its tax by itself would make it a rupiah more. */
function keptShares(members: readonly Member[], sold: readonly Worth[], kept: readonly Worth[]) {
  const soldPrice = addAmounts(sold.map(({ price }) => price));
  const all = SUMS.map((sum) => addAmounts(members.map(({ line }) => line.paid[sum])));
  return members.map(({ line }, at) => {
    const [now, then] = [kept[at]!.price, sold[at]!.price];
    // What was free has no taxes of its own to go by.
    const [paid, price] = then > 0 ? [SUMS.map((sum) => line.paid[sum]), then] : [all, soldPrice];
    const whole = price > 0 ? mulDivHalfUp(addAmounts(paid), now, price) : 0;
    const [net = 0, tax = 0, service = 0] = largestRemainder(whole, paid);
    return { net, tax, service };
  });
}
