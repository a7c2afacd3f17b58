/*
 * Groups customers by the month of their first purchase, and scores them from 1 to 5 for how
 * lately, how often and for how much they bought. Both reports read the sold rows through
 * selectSold and finish the work in memory. In rfm the arrays of scores run parallel to the bought
 * rows and are joined by index, so none of them may be sorted or filtered before that.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { CustomerCohorts, Rfm, RfmSegment } from '@meradin/wire/reports/customerReports';
import type { Db } from '../../core/store/store.ts';
import { customers } from '../../customers/rows.ts';
import { givenBackOf, selectSold } from '../soldWithin.ts';

const EVER = '2000-01-01';

/** The months since a day's, the first one counted. */
const monthsUntil = (month: string, last: string): number =>
  (Number(last.slice(0, 4)) - Number(month.slice(0, 4))) * 12 +
  Number(last.slice(5, 7)) -
  Number(month.slice(5, 7)) +
  1;

export function customerCohorts(
  db: Db,
  outlets: readonly Outlet[],
  today: string,
  months: number,
): CustomerCohorts {
  // The whole history is read even for a few months, because a shorter range would make an old
  // customer look new. Several purchases in one month leave one visit.
  const visits = selectSold<{ first: string; month: string; people: number }>(
    db,
    { outlets, from: EVER, to: today },
    `, visits AS MATERIALIZED (
      SELECT DISTINCT customer_id, SUBSTR(day, 1, 7) AS month FROM sold WHERE customer_id IS NOT NULL
    ), starts AS (SELECT customer_id, MIN(month) AS first FROM visits GROUP BY 1)
    SELECT first, month, COUNT(*) AS people FROM visits JOIN starts USING (customer_id) GROUP BY 1, 2 ORDER BY 1, 2`,
  );
  const isShown = (month: string) => monthsUntil(month, today) <= months;
  const firsts = [...new Set(visits.map(({ first }) => first))].filter(isShown);
  // The first cohort is the oldest, as the query sorts by it. Orders are counted from that month
  // on, or from the current month if no cohort is shown.
  const [since = today.slice(0, 7)] = firsts;
  const [orders] = selectSold<Pick<CustomerCohorts, 'identified_orders' | 'total_orders'>>(
    db,
    { outlets, from: `${since}-01`, to: today },
    'SELECT COUNT(customer_id) AS identified_orders, COUNT(*) AS total_orders FROM sold',
  );
  return {
    rows: firsts.map((cohort_month) => {
      // A cohort of October seen in December gets three places, and a month in which nobody
      // returned keeps its 0. The first place holds the whole cohort, since each member bought in
      // that month, and so gives its size.
      const active = Array.from({ length: monthsUntil(cohort_month, today) }, () => 0);
      for (const { first, month, people } of visits)
        if (first === cohort_month) active[monthsUntil(cohort_month, month) - 1] = people;
      return { cohort_month, size: active[0]!, active };
    }),
    ...orders!,
  };
}

const YEAR = 365;

/** By how lately they came, from the highest score down; in each, by how often. */
const SEGMENTS: readonly (readonly [often: RfmSegment, sometimes: RfmSegment, once: RfmSegment])[] = [
  ['at_risk', 'lost', 'lost'],
  ['at_risk', 'hibernating', 'hibernating'],
  ['loyal', 'needs_attention', 'about_to_sleep'],
  ['loyal', 'potential_loyalist', 'promising'],
  ['champions', 'potential_loyalist', 'new'],
];

/**
 * A score r of 1 to 5 picks the row; f of 4 or 5 picks the first column, 2 or 3 the second, and 1
 * the third. So r 3 with f 2 is needs_attention.
 */
export const segmentOf = (r: number, f: number): RfmSegment => SEGMENTS[r - 1]![f >= 4 ? 0 : f >= 2 ? 1 : 2];

/** Until so many days ago, by score from 5 down: among few customers, a share would call last week long ago. */
const LATELY = [14, 30, 60, 120] as const;

/**
 * Finds the first limit that the day lies within; ISO dates compare correctly as text. Twenty days
 * ago misses 14 but is within 30, at index 1, and scores 4. Beyond 120 days it is 1.
 */
export function latelyOf(lastOn: string, today: string): number {
  const longer = LATELY.findIndex((days) => lastOn > addDays(today, -days));
  return longer < 0 ? 1 : 5 - longer;
}

/** A fifth of all for each score; equals share the better one. */
export function scoresOf(values: readonly number[]): number[] {
  const sorted = [...values].sort((a, b) => b - a);
  const places = new Map<number, number>();
  for (const [place, value] of sorted.entries()) if (!places.has(value)) places.set(value, place);
  // The place is the number of larger values. For 9, 6, 6, 1 the places are 0, 1, 1, 3 and the
  // scores 5, 4, 4, 2. A place stays below the length, so no score falls under 1.
  return values.map((value) => 5 - Math.floor((5 * places.get(value)!) / values.length));
}

export function rfm(db: Db, outlets: readonly Outlet[], today: string): Rfm {
  // The range has 365 days with today as the last. Parts of a split bill count as one order,
  // voided ones are left out, and what was given back is taken off the amount.
  const bought = selectSold<{ customer_id: string; last_on: string; orders: number; spent_minor: number }>(
    db,
    { outlets, from: addDays(today, 1 - YEAR), to: today },
    `SELECT customer_id, MAX(day) AS last_on, COUNT(DISTINCT COALESCE(split_from, id)) AS orders,
      SUM(paid_total - ${givenBackOf('sold')}) AS spent_minor
    FROM sold WHERE customer_id IS NOT NULL AND status <> 'voided' GROUP BY 1`,
  );
  const shares = scoresOf(bought.map(({ orders }) => orders));
  // Where hardly anybody has come twice, once would be the best.
  const often = bought.map(({ orders }, at) => (orders === 1 ? 1 : shares[at]!));
  const much = scoresOf(bought.map(({ spent_minor }) => spent_minor));
  return {
    customers: bought
      .map((row, at) => {
        // A customer whose row is not found still gets a line, with an empty name and no phone.
        const { name = '', phone = null } = db.find(customers, row.customer_id) ?? {};
        const [r, f, m] = [latelyOf(row.last_on, today), often[at]!, much[at]!];
        return { ...row, name, phone, segment: segmentOf(r, f), r, f, m };
      })
      .sort((a, b) => b.spent_minor - a.spent_minor),
  };
}
