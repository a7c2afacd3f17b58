import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';

export const dishKey = (row: KitchenTicketRow): string =>
  [row.name, row.variant_name_localized ?? '', row.modifiers.join(','), row.note ?? ''].join('|');

/** A round's lines as they were ordered: what one guest pays separately counts with the rest again. */
export function wholeDishes(lines: readonly KitchenTicketRow[]): KitchenTicketRow[] {
  const whole: KitchenTicketRow[] = [];
  for (const row of lines) {
    const at = whole.findIndex((other) => other.order_id !== row.order_id && isSameDish(other, row));
    const other = whole[at];
    if (other) whole[at] = { ...other, quantity: sumOf(other.quantity, row.quantity) };
    else whole.push(row);
  }
  return whole;
}

const isSameDish = (a: KitchenTicketRow, b: KitchenTicketRow): boolean =>
  dishKey(a) === dishKey(b) &&
  a.allergy === b.allergy &&
  a.kitchen_station === b.kitchen_station &&
  a.parent_order_item_id === b.parent_order_item_id;

/** Weights have three decimals. */
const sumOf = (a: string, b: string): string => String(Math.round((Number(a) + Number(b)) * 1000) / 1000);
