/*
 * Works out on the till what a guest takes of an open bill and what stays on it. `withGuestPaid`
 * books the payment, and `takeOff` does the dividing: it spreads the bill's discount over the
 * lines, then handles the wanted lines in turn, each against what the ones before have left. Parts
 * of a package and adjustments of a game's time are divided along with their line.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { SplitOff, SplitWireLine } from '@meradin/wire/bills/billSplits';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import { arrivedBeside } from './arrivedByCode';
import { discountByLine, discountOf } from './billDiscount';
import { cutUnit, divideAlong, partOfAdjust, takeUnits } from './divideLine';

/** The bill without what a guest has paid of it. */
export function withGuestPaid(
  tab: ActiveOrder,
  split: SplitOff,
  amount: number,
  tenders: readonly Tender[] = [],
): ActiveOrder {
  const { split_event_ids: known = [], split_paid_count: count = 0, split_paid_total_minor: paid = 0 } = tab;
  // A split that is already counted returns the bill as it is, so its money and lines are not
  // booked twice.
  if (known.includes(split.client_event_id)) return tab;
  const { taken, left } = takeOff(tab, split.lines, split.client_event_id);
  return {
    ...left,
    paid_apart: [...(tab.paid_apart ?? []), ...taken],
    bill_check_total_minor: null,
    split_event_ids: [...known, split.client_event_id],
    split_paid_count: count + 1,
    split_paid_total_minor: paid + amount,
    qris_arrived_minor: arrivedBeside(tab, tenders),
  };
}

/** What a guest takes of a bill, and the bill without it. A discount of the whole bill is shared by all its lines. */
export function takeOff(
  tab: ActiveOrder,
  wanted: readonly SplitWireLine[],
  event: string,
): { taken: OrderLine[]; left: ActiveOrder } {
  const taken: OrderLine[] = [];
  // Shares are fixed once, on the full bill, so the order in which lines are taken does not shift
  // the discount.
  let lines = withShares(tab);
  for (const want of wanted) {
    const line = lines.find(({ id }) => id === want.order_item_id);
    if (!line) continue;
    // Summed before the line is divided, as the difference afterwards tells how much of the game's
    // time has gone.
    const before = timeBeside(lines, line);
    const parts = lines.filter(({ parent_order_item_id }) => parent_order_item_id === line.id);
    const [own, rest] = takeOfLine(line, want, event);
    const made = [...own, ...rest];
    // What belongs to a package goes with it.
    const along = parts.map((part) => divideAlong(part, line, made));
    // Puts each piece together with its shares of the parts. Taken pieces come first in `made`, so
    // `own.length` marks where the remaining ones begin.
    const withParts = made.map((each, at) => [each, ...along.map((shares) => shares[at]!)]);
    taken.push(...withParts.slice(0, own.length).flat());
    const left = withParts.slice(own.length).flat();
    // What is left takes the line's place. The old parts drop out, because their remaining shares
    // are already in `left`.
    lines = lines.flatMap((each) => (each === line ? left : parts.includes(each) ? [] : each));
    if (before === 0) continue;
    const after = timeBeside(lines, line);
    lines = lines.flatMap((each) => {
      if (each.line_kind !== 'time_adjust' || !isOfGame(each, line)) return each;
      // With 60,000 of time before and 40,000 after, the adjustment is divided by 20,000 gone and
      // 40,000 staying. Once no time is left, it goes undivided.
      const [gone, stays] = partOfAdjust(each, [before - after, after], `${event} ${each.id}`);
      taken.push(after === 0 ? each : gone);
      return after === 0 ? [] : stays;
    });
  }
  // If 10% came to 7,000 and the guest took 2,000 of it, the bill keeps a fixed 5,000 without the
  // rule.
  const reduced = addAmounts(taken.map(({ split_discount_share = 0 }) => split_discount_share));
  const { manual_discount_gross_minor: amount = 0, manual_discount_rule: rule } = tab;
  return {
    taken,
    left: {
      ...tab,
      lines: lines.map((line) => ({ ...line, split_discount_share: undefined })),
      split_locked: false,
      // A percentage stays one until somebody has paid with it.
      ...(reduced > 0 && {
        manual_discount_gross_minor: (rule ? discountOf(tab) : amount) - reduced,
        manual_discount_rule: undefined,
      }),
    },
  };
}

function withShares(tab: ActiveOrder): OrderLine[] {
  if (!tab.manual_discount_gross_minor) return tab.lines;
  // The shares are looked up by the line object itself, so this must run on the bill's own lines,
  // before they are copied.
  const shares = discountByLine(tab);
  return tab.lines.map((line) => ({ ...line, split_discount_share: shares.get(line) }));
}

function takeOfLine(
  line: OrderLine,
  { units, cut_parts, parts = 1 }: SplitWireLine,
  event: string,
): [taken: OrderLine[], left: OrderLine[]] {
  const quantity = Number(line.quantity);
  const name = `${event} ${line.id}`;
  if (!cut_parts) {
    // Zero units mean the whole line, as do as many units as it has or more.
    if (units <= 0 || units >= quantity) return [[line], []];
    const [taken, left] = takeUnits(line, units, name);
    return [[taken], [left]];
  }
  // Just one unit is cut. Of 3 units cut in 4 with 1 part wanted, the guest gets one piece; a line
  // of 2 and three pieces stay.
  const [unit, rest] = quantity > 1 ? takeUnits(line, 1, name) : [line, undefined];
  const pieces = cutUnit(unit, cut_parts, name);
  return [pieces.slice(0, parts), [...(rest ? [rest] : []), ...pieces.slice(parts)]];
}

/**
 * The tax rate has to match too, so time of one session at another rate is summed and adjusted
 * apart.
 */
const isOfGame = (line: OrderLine, { rental_session_id, tax_rate_fixed }: OrderLine): boolean =>
  line.kitchen_state !== 'cancelled' &&
  line.rental_session_id === rental_session_id &&
  line.tax_rate_fixed === tax_rate_fixed;

/** What the time of a game costs that a line belongs to, without what guests owe to a minimum; 0 for other lines. */
function timeBeside(lines: readonly OrderLine[], line: OrderLine): number {
  const isPlayed = (each: OrderLine) => each.line_kind === 'time' && !each.rental_detail?.['minimum'];
  if (!isPlayed(line)) return 0;
  return addAmounts(
    lines.filter((each) => isPlayed(each) && isOfGame(each, line)).map((each) => each.line_total),
  );
}
