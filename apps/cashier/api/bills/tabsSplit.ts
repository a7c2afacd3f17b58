import { addAmounts } from '@meradin/domain/money/amounts';
import { cutParts } from '@meradin/domain/money/cutParts';
import { largestRemainder } from '@meradin/domain/money/largestRemainder';
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { shareOfUnits } from '@meradin/domain/money/shareOfUnits';
import { splitEvenly } from '@meradin/domain/money/splitEvenly';
import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';

/** As the server does it: some units become a line of their own, which has no id until the server names it. */
export function splitLine(
  line: OrderLine,
  units: number,
  local_id: string,
): [rest: OrderLine, taken: OrderLine] {
  const quantity = Number(line.quantity);
  const { unit_price, line_discount_gross_minor: discount = 0, line_add_on_minor = 0 } = line;
  const ownShare = shareOfUnits(discount, units, quantity);
  const billShare = line.split_discount_share;
  const taken = billShare === undefined ? undefined : shareOfUnits(billShare, units, quantity);
  const rest = Number((quantity - units).toFixed(6));
  return [
    {
      ...line,
      quantity: `${rest}`,
      line_total: lineGrossMinor(unit_price, rest) + line_add_on_minor,
      line_discount_gross_minor: discount - ownShare,
      split_discount_share: taken === undefined ? undefined : billShare! - taken,
    },
    {
      ...line,
      id: '',
      local_id,
      quantity: `${units}`,
      line_total: lineGrossMinor(unit_price, units),
      line_add_on_minor: undefined,
      line_discount_gross_minor: ownShare,
      split_discount_share: taken,
    },
  ];
}

/** The bill without what a guest has paid of it. */
export function withGuestPaid(tab: ActiveOrder, split: SplitOff, amount: number): ActiveOrder {
  const { split_event_ids: known = [], split_paid_count: count = 0, split_paid_total_minor: paid = 0 } = tab;
  if (known.includes(split.client_event_id)) return tab;
  const gone = new Map(split.lines.map((line) => [line.order_item_id, line]));
  const whole = new Set<string>();
  const lines = tab.lines.flatMap((line) => {
    const taken = gone.get(line.id);
    if (!taken) return line;
    const left = leftOf(line, taken, split.client_event_id);
    if (left.length === 0) whole.add(line.id);
    return left;
  });
  const standing = lines.filter(({ parent_order_item_id: of }) => !of || !whole.has(of));
  return {
    ...tab,
    lines: standing,
    bill_check_total_minor: null,
    split_event_ids: [...known, split.client_event_id],
    split_paid_count: count + 1,
    split_paid_total_minor: paid + amount,
    ...(tab.split_locked && {
      manual_discount_gross_minor: addAmounts(
        standing.map((line) => (line.kitchen_state === 'cancelled' ? 0 : (line.split_discount_share ?? 0))),
      ),
    }),
  };
}

function leftOf(line: OrderLine, { units, cut_parts, parts = 1 }: SplitWireLine, event: string): OrderLine[] {
  const quantity = Number(line.quantity);
  if (!cut_parts) return units > 0 && units < quantity ? [splitLine(line, units, event)[0]] : [];
  const [rest, unit] = quantity > 1 ? splitLine(line, 1, event) : [undefined, { ...line, id: '' }];
  const pieces = cutParts(unit.line_total, unit.unit_price, cut_parts);
  const shares = largestRemainder(
    unit.split_discount_share ?? 0,
    pieces.map(({ money }) => money),
  );
  const own = splitEvenly(unit.line_discount_gross_minor ?? 0, cut_parts);
  const left = pieces.map(
    (piece, at): OrderLine => ({
      ...unit,
      local_id: `${event} ${line.id} ${at}`,
      quantity: piece.quantity,
      unit_price: piece.unitPrice,
      line_total: piece.money,
      cut_parts,
      line_add_on_minor: undefined,
      line_discount_gross_minor: own[at],
      split_discount_share: unit.split_discount_share === undefined ? undefined : shares[at],
    }),
  );
  return [...(rest ? [rest] : []), ...left.slice(parts)];
}
