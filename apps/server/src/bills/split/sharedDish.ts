import { refundRestocks } from '@meradin/domain/refund/refundReasons';
import type { Db } from '../../core/store/store.ts';
import { isStanding, standingLines } from '../lines.ts';
import { linesOfParty } from '../party.ts';
import { type OrderItemRow, type OrderRow, orderItems, orders, refunds } from '../rows.ts';

/**
 * Guests who share a dish have a line each. For the kitchen and the stock it stays one dish, which is made as long as
 * somebody wants a part of it: whoever cooks, prints, cancels, refunds or counts asks here.
 */
type Lines = readonly OrderItemRow[];

/** Less than anybody's part of a dish. */
const CRUMB = 1e-3;

const sharesOf = (db: Db, { dish_id, order_id }: OrderItemRow): OrderItemRow[] =>
  linesOfParty(db, db.get(orders, order_id)).filter((line) => line.dish_id === dish_id);

/** Whether somebody has their part of a shared dish still to come, or has had it. */
export function isWanted(db: Db, line: OrderItemRow): boolean {
  if (!line.dish_id) return true;
  if (!isStanding(line) || db.get(orders, line.order_id).status === 'voided') return false;
  const sold = line.parent_order_item_id ? db.get(orderItems, line.parent_order_item_id) : line;
  return sold.quantity - givenBack(db, sold) > CRUMB;
}

/** How many of a line were paid back. */
export const givenBack = (db: Db, { id, order_id }: OrderItemRow): number =>
  db
    .list(refunds, { order_id })
    .flatMap(({ lines }) => lines)
    .reduce((sum, { order_item_id, quantity }) => sum + (order_item_id === id ? Number(quantity) : 0), 0);

/** Somebody has given their part back spoilt: nobody puts the rest of it back on the shelf. */
export const isSpoilt = (db: Db, line: OrderItemRow): boolean =>
  line.dish_id !== undefined &&
  sharesOf(db, line).some(({ id, order_id, parent_order_item_id }) =>
    db
      .list(refunds, { order_id })
      .filter(({ reason_code }) => !refundRestocks(reason_code))
      .flatMap(({ lines }) => lines)
      .some(({ order_item_id }) => order_item_id === (parent_order_item_id ?? id)),
  );

/** One of the parts as the dish that the kitchen makes. */
const wholeOf = (line: OrderItemRow, shares: Lines): OrderItemRow => ({
  ...line,
  quantity: Number(shares.reduce((sum, { quantity }) => sum + quantity, 0).toFixed(3)),
  cut_parts: undefined,
  not_made: undefined,
});

/** Each dish once, whoever pays for it, and a shared one only while it is wanted. */
export function wholeDishes(db: Db, lines: Lines): OrderItemRow[] {
  const seen = new Set<string>();
  return lines.flatMap((line) => {
    const { dish_id } = line;
    if (!dish_id) return line;
    if (seen.has(dish_id)) return [];
    seen.add(dish_id);
    const shares = sharesOf(db, line);
    const wanted = shares.filter((share) => isWanted(db, share));
    // The kitchen goes on with the line that it knows, while that is there.
    const known = wanted.find(({ id }) => id === dish_id) ?? wanted[0];
    return known ? wholeOf(known, shares) : [];
  });
}

/** Before these are given up: the dishes that nobody wants any more then. */
export function endedWith(db: Db, lines: Lines): OrderItemRow[] {
  const given = new Set(lines.map(({ id }) => id));
  const isOthers = (share: OrderItemRow) => !given.has(share.id) && isWanted(db, share);
  return wholeDishes(db, lines).filter((dish) => !dish.dish_id || !sharesOf(db, dish).some(isOthers));
}

export interface RefundedLine {
  order_item_id: string;
  quantity: string;
}

/**
 * Before a refund is booked: the dishes that nobody pays for any more, with how much of each comes back. A package comes
 * back with its parts.
 */
export function paidBack(
  db: Db,
  { id }: OrderRow,
  refunded: readonly RefundedLine[],
): { dish: OrderItemRow; share: number; isGone: boolean }[] {
  const sold = standingLines(db, id);
  const back = refunded.flatMap(({ order_item_id, quantity }) => {
    const line = sold.find((each) => each.id === order_item_id);
    if (!line || Number(quantity) <= 0) return [];
    const share = Number(quantity) / line.quantity;
    const isGone = line.quantity - givenBack(db, line) - Number(quantity) < CRUMB;
    const dishes = [line, ...sold.filter((part) => part.parent_order_item_id === line.id)];
    return dishes.map((dish) => ({ dish, share, isGone }));
  });
  const shares = back.flatMap(({ dish, isGone }) => (dish.dish_id && isGone ? dish : []));
  return [
    ...back.filter(({ dish }) => !dish.dish_id),
    ...endedWith(db, shares).map((dish) => ({ dish, share: 1, isGone: true })),
  ];
}

/** Since then: each dish once, with the last who gave it up. */
export function endedDishes(db: Db, lines: Lines): OrderItemRow[] {
  const last = new Map(lines.map((line) => [line.dish_id ?? line.id, line]));
  return [...last.values()].filter(
    (line) => !line.dish_id || !sharesOf(db, line).some((share) => isWanted(db, share)),
  );
}

/** As many as the kitchen makes of it. */
export const quantityOfDish = (db: Db, line: OrderItemRow): number =>
  line.dish_id ? wholeOf(line, sharesOf(db, line)).quantity : line.quantity;

/** What the kitchen does with a dish, it does for all who share it. Answers the line. */
export function changeDish(
  db: Db,
  line: OrderItemRow,
  change: Partial<Omit<OrderItemRow, 'id'>>,
): OrderItemRow {
  const others = line.dish_id ? sharesOf(db, line).filter(isStanding) : [];
  for (const { id } of others) db.update(orderItems, id, change);
  return db.update(orderItems, line.id, change);
}
