/*
 * Sums up prepaid hours in two ways at once: what was sold, used, expired or refunded within the
 * span, and what is still open at `now`, whatever the span. It loads the lots of the outlets,
 * joins each with what is left of it, and then sorts them into the sums by their dates. A lot may
 * stand in several sums, as when it was sold and refunded on the same day.
 */
import type { RentalPrepaidReport } from '@meradin/wire/reports/rentalReports';
import type { Db } from '../../core/store/store.ts';
import { customers } from '../../customers/rows.ts';
import { lotsOfMember } from '../../rental/prepaid/lots.ts';
import { prepaidLots, prepaidUses } from '../../rental/prepaid/rows.ts';
import { secondOf } from '../../rental/session.ts';
import type { SalesSpan } from '../soldWithin.ts';
import { secondsOf } from './staff.ts';

type Sum = RentalPrepaidReport['sold'];

const sumOf = (parts: readonly Sum[]): Sum => ({
  minutes: parts.reduce((sum, { minutes }) => sum + minutes, 0),
  value_minor: parts.reduce((sum, { value_minor }) => sum + value_minor, 0),
});

/** Hours that members have bought ahead: what became of them on these days, and what they can still play now. */
export function rentalPrepaidReport(db: Db, span: SalesSpan, now: number): RentalPrepaidReport {
  // Each outlet has its own bounds, and a lot is judged by those of the outlet it belongs to.
  const spans = new Map(span.outlets.map((outlet) => [outlet.id, secondsOf(span, outlet)]));
  // Not narrowed to the span: an old lot may expire in it or still be open.
  const rows = db.list(prepaidLots, { outlet_id: [...spans.keys()] }, { order: 'created_at' });
  const members = [...new Set(rows.map(({ customer_id }) => customer_id))];
  // Has to hold reversed and expired lots too, as every row looks itself up here below.
  const left = new Map(members.flatMap((id) => lotsOfMember(db, id)).map((lot) => [lot.lot_id, lot]));
  const lots = rows.map((row) => {
    const { from, to } = spans.get(row.outlet_id)!;
    const { minutes_left, value_left, last_day } = left.get(row.id)!;
    return {
      ...row,
      last_day,
      isWithin: (at: number | null) => at !== null && at >= from && at < to,
      whole: { minutes: row.minutes_total, value_minor: row.value_minor },
      rest: { minutes: minutes_left, value_minor: value_left },
    };
  });
  // `reversed_at` is converted to seconds, to be comparable with the bounds; null stays null and
  // is never within.
  const reversedAt = ({ reversed_at }: (typeof lots)[number]) => reversed_at && secondOf(reversed_at);
  const isOver = ({ expires_at }: (typeof lots)[number]) => expires_at !== null && expires_at <= now;
  // A lot that expires exactly at `now` is already over.
  const open = lots.filter((lot) => !reversedAt(lot) && !isOver(lot) && lot.rest.minutes > 0);
  const uses = lots.flatMap(({ id, isWithin }) =>
    db.list(prepaidUses, { lot_id: id }).filter(({ used_at }) => isWithin(used_at)),
  );
  // Sold counts the whole lot, expired and refunded only its rest: of 600 minutes with 400 left,
  // 600 were sold and 400 expire. A reversed lot doesn't count as expired as well.
  return {
    sold: sumOf(lots.filter((lot) => lot.isWithin(lot.created_at)).map(({ whole }) => whole)),
    used: sumOf(uses),
    expired: sumOf(
      lots
        .filter((lot) => !reversedAt(lot) && isOver(lot) && lot.isWithin(lot.expires_at))
        .map(({ rest }) => rest),
    ),
    refunded: sumOf(lots.filter((lot) => lot.isWithin(reversedAt(lot) || null)).map(({ rest }) => rest)),
    outstanding: sumOf(open.map(({ rest }) => rest)),
    lots: open.map(({ id, customer_id, product_name, rest, last_day }) => ({
      lot_id: id,
      customer_name: db.find(customers, customer_id)?.name ?? '',
      product: product_name,
      minutes_left: rest.minutes,
      value_left_minor: rest.value_minor,
      last_day,
    })),
  };
}
