/*
 * Checks what guests have picked against the present menu and prices it as a bill would be.
 * `priceBasket` turns each pick into a line, then stops at the first thing in the way: a pick that
 * doesn't fit the menu, too little left, no common hour, too small an order. Only a basket that
 * passes gets its taxes and totals, by `totalsOf`, which `addedToPrices` also uses to learn what a
 * bill adds to the menu. Lines and their sums are tied together by `local_id`.
 */
import { randomUUID } from 'node:crypto';
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { chosenSize } from '@meradin/domain/catalog/menuPrice';
import { minOrderShortfalls } from '@meradin/domain/catalog/minOrder';
import { addAmounts } from '@meradin/domain/money/amounts';
import {
  groupsFallingShort,
  selectedModifierIds,
  selectionFromIds,
  selectionPriceDelta,
} from '@meradin/domain/options/selection';
import type { BillLine } from '@meradin/wire/bills/bills';
import type { Modifier } from '@meradin/wire/catalog/items';
import type { GuestPick } from '@meradin/wire/guests/guestOrders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OrderItemRow } from '../bills/rows.ts';
import { priceBill, workOut } from '../bills/workedOut.ts';
import { plainLine } from '../core/plainLine.ts';
import type { Db } from '../core/store/store.ts';
import {
  type AboutMenu,
  type GuestChannel,
  type GuestDish,
  type GuestSize,
  guestDishes,
} from './guestMenu.ts';

export interface BasketLine {
  dish: GuestDish;
  size: GuestSize;
  options: Modifier[];
  bill: BillLine;
}

export type PricedBasket =
  | {
      kind: 'priced';
      lines: BasketLine[];
      totals: CartTotals;
      /** At which all of it can be had. */
      hours: Date[];
    }
  /** The page is older than the menu, or somebody has made up what it sends. */
  | { kind: 'menu_changed' }
  /** What is sold in the morning doesn't come with lunch. */
  | { kind: 'no_common_hour' }
  | { kind: 'sold_out' | 'too_few'; dish: GuestDish; count: number };

/** What guests want, by the menu and the prices of this moment. */
export function priceBasket(
  db: Db,
  outlet: Outlet,
  picks: readonly GuestPick[],
  now: Date,
  { channel = 'dine_in', hours = [now], ordered = [] }: Omit<AboutMenu, 'ids'> = {},
): PricedBasket {
  const ids = [...new Set(picks.map(({ item_id }) => item_id))];
  const dishes = new Map(
    guestDishes(db, outlet, now, { channel, ids, hours }).map((dish) => [dish.item.id, dish]),
  );
  const lines: BasketLine[] = [];
  for (const pick of picks) {
    const dish = dishes.get(pick.item_id);
    const size = dish?.sizes.find((each) => each.size.id === pick.size_id);
    // `most` holds for one pick; what several picks of a size take together is checked further
    // down.
    const isPossible = dish && !dish.isByStaff && size && pick.quantity <= size.most;
    const line = isPossible && lineOf(dish, size, pick);
    if (!line) return { kind: 'menu_changed' };
    lines.push(line);
  }
  // Picks of one size with different options are lines of their own but share what is left: two
  // lines of 3 with 5 left want 6, which gives 'sold_out' with a count of 5. Lines of the same
  // size hold the same object, so `===` will do.
  for (const { dish, size } of lines) {
    const same = lines.filter((line) => line.size === size);
    const wanted = same.reduce((sum, { bill }) => sum + bill.quantity, 0);
    if (wanted > size.left) return { kind: 'sold_out', dish, count: size.left };
  }
  // `includes` compares dates as objects. That works because `guestDishes` filters this very
  // array; hours copied on the way would match nothing.
  const common = hours.filter((hour) => lines.every(({ dish }) => dish.hours.includes(hour)));
  if (common.length === 0) return { kind: 'no_common_hour' };
  const wanted = picks.map(({ item_id, size_id, quantity }) => ({
    itemId: item_id,
    variantId: size_id,
    qty: quantity,
  }));
  // What stands on the bill is handed in together with the basket. `dishes` knows only the
  // basket's own dishes, so the lookup gives undefined for others, and the `!` below relies on
  // none of those coming back as short.
  const [short] = minOrderShortfalls([...ordered, ...wanted], (id) => dishes.get(id)?.item);
  if (short) return { kind: 'too_few', dish: dishes.get(short.itemId)!, count: short.minOrderQty };
  return { kind: 'priced', hours: common, ...withTaxes(db, outlet, lines, { now, channel }) };
}

/** Undefined when the options don't go with the dish. */
function lineOf(dish: GuestDish, size: GuestSize, pick: GuestPick): BasketLine | undefined {
  const groups = dish.item.modifier_groups ?? [];
  const chosen = selectionFromIds(groups, pick.option_ids);
  const ids = selectedModifierIds(groups, chosen);
  // Each id sent has to come back from the selection made of the dish's own groups; one that
  // doesn't turns the whole pick down.
  const isKnown = pick.option_ids.every((id) => ids.includes(id));
  const isTooMuch = groups.some(({ id, selection_max }) => (chosen[id]?.length ?? 0) > selection_max);
  if (!isKnown || isTooMuch || groupsFallingShort(groups, chosen).length > 0) return undefined;

  const { quantity } = pick;
  const options = groups.flatMap(({ modifiers }) => modifiers).filter(({ id }) => ids.includes(id));
  const sizeId = chosenSize(dish.item, size.size.id)?.id;
  const price = size.priceOf(quantity) + selectionPriceDelta(groups, chosen, undefined, sizeId);
  const bill = {
    ...pieces(dish, quantity, price),
    item_variant_id: size.size.id,
    ...(ids.length > 0 && {
      modifiers: options.map((option) => pickName(option, 'id-ID')),
      modifier_ids: ids,
    }),
    note: plainLine(pick.note ?? '') || undefined,
  };
  return { dish, size, options, bill };
}

/**
 * The sums stay 0 until `withTaxes` fills them in. The price can't fall below 0, even where
 * options take off more than the dish costs, and `local_id` is the key under which the line's sums
 * are found.
 */
const pieces = ({ item }: GuestDish, quantity: number, price: number) => ({
  item_id: item.id,
  quantity,
  // By the piece, whatever it is sold by later on.
  weight_unit_label: '',
  unit_price_minor: Math.max(0, price),
  line_subtotal: 0,
  line_discount: 0,
  line_total: 0,
  kitchen_name: pickName(item, 'id-ID'),
  local_id: randomUUID(),
});

/** What a bill adds to the prices of the menu. */
export function addedToPrices(
  db: Db,
  outlet: Outlet,
  dishes: readonly GuestDish[],
  about: { now: Date; channel: GuestChannel },
): { service: boolean; tax: boolean } {
  const bills = dishes.map((dish) => pieces(dish, 1, dish.price));
  const { serviceCharge, lineTaxById, taxIncludedByCode } = totalsOf(db, outlet, bills, about);
  // Prices that hold their tax go on doing so where a service charge has one, too.
  const tax = addAmounts([...lineTaxById.values()]) > addAmounts([...taxIncludedByCode.values()]);
  // Line taxes of 1,100 with 1,100 of them included add nothing, so `tax` is false; with 0
  // included it is true.
  return { service: serviceCharge > 0, tax };
}

function totalsOf(
  db: Db,
  outlet: Outlet,
  bills: readonly BillLine[],
  { now, channel }: { now: Date; channel: GuestChannel },
): CartTotals {
  // Makes rows as if the lines had been sent just now. What stands after the spread wins, so
  // `item_variant_id` is null even for a line with a size, whose price is already in
  // `unit_price_minor`. `id` has to be the `local_id`, or `withTaxes` wouldn't find its lines in
  // the totals.
  const rows = bills.map(
    (bill): OrderItemRow => ({
      ...bill,
      id: bill.local_id!,
      order_id: '',
      name: '',
      item_variant_id: null,
      parent_order_item_id: null,
      kitchen_state: 'pending',
      batch_id: '',
      batch_sent_at: now.toISOString(),
      cancelled_at: null,
      cancelled_by_user_id: null,
      cancel_approved_by_user_id: null,
      ready_at: null,
      state_changed_at: null,
      called_at: null,
    }),
  );
  const priced = priceBill(db, { outlet_id: outlet.id, fulfillment_type: channel }, rows);
  return workOut(priced, { discount_total: 0, tip_amount: 0 }).totals;
}

/** Bills keep their lines without taxes. */
function withTaxes(db: Db, outlet: Outlet, lines: BasketLine[], about: { now: Date; channel: GuestChannel }) {
  const bills = lines.map(({ bill }) => bill);
  const totals = totalsOf(db, outlet, bills, about);
  const taxed = lines.map((line) => {
    const id = line.bill.local_id!;
    const line_subtotal = totals.lineNetById.get(id)!;
    const line_tax_total = totals.lineTaxById.get(id) ?? 0;
    const line_taxes_by_code = Object.fromEntries(totals.lineTaxesById.get(id) ?? []);
    const sums = { line_subtotal, line_tax_total, line_taxes_by_code };
    // 20,000 net with 2,200 of tax makes a `line_total` of 22,200; `unit_price_minor` stays as it
    // was.
    return { ...line, bill: { ...line.bill, ...sums, line_total: line_subtotal + line_tax_total } };
  });
  return { lines: taxed, totals };
}
