import { isFixedCartLine, lineGross } from '@meradin/domain/bill/billLine';
import { discountShares } from '@meradin/domain/bill/discountShares';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderedLine } from '@meradin/domain/promo/bill/promotionsOfBill';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';

export const standingOn = ({ lines }: Pick<ActiveOrder, 'lines'>): OrderLine[] =>
  lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled');

/** What the sums of a bill read of a line. */
export const factsOf = (line: OrderLine): OrderedLine => ({
  id: line.id || line.local_id || line.batch_id,
  itemId: line.item_id,
  orderedAt: line.ordered_at ?? line.batch_sent_at,
  isOpenItem: line.is_open_item,
  qty: line.cut_parts ? 1 : Number(line.quantity),
  price: line.cut_parts ? line.line_total : line.unit_price,
  lineAddOn: line.line_add_on_minor,
  lineDiscount: line.line_discount_gross_minor,
  lineKind: line.line_kind,
  rentalFine: line.rental_fine,
  ...(line.weight_unit_label && { qtyUnitLabel: line.weight_unit_label }),
  ...(line.parent_order_item_id && { parentServerLineId: line.parent_order_item_id }),
});

/** What each standing line bears of a discount of the whole bill. */
export function discountByLine(tab: ActiveOrder): Map<OrderLine, number> {
  const { manual_discount_gross_minor: amount = 0, manual_discount_rule: rule } = tab;
  const standing = standingOn(tab);
  const shares = discountShares(standing.map(factsOf), { amount, rule });
  return new Map(standing.map((line, at) => [line, shares[at]!]));
}

/** What a discount of the whole bill comes to now. */
export const discountOf = (tab: ActiveOrder): number =>
  tab.manual_discount_gross_minor ? addAmounts([...discountByLine(tab).values()]) : 0;

/** What a discount may be taken from. */
export const discountableOf = (tab: ActiveOrder): number =>
  addAmounts(
    standingOn(tab)
      .map(factsOf)
      .map((line) => (isFixedCartLine(line) ? 0 : lineGross(line))),
  );
