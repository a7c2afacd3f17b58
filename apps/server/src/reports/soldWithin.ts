import {
  addDays,
  businessDayShiftMs,
  businessDayStart,
  outletClock,
} from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Db } from '../core/store/store.ts';

/** Business days of some outlets, both ends included. */
export interface SalesSpan {
  outlets: readonly Outlet[];
  from: string;
  to: string;
  /** Leaves out whatever came later, such as to set an unfinished day beside the same hours of another. */
  until?: Date;
}

/** Before anybody sold anything with this program. */
export const EVER = '2000-01-01';

const seconds = (ms: number) => `${ms / 1000} seconds`;

export function placesOf({ outlets, from, to, until }: SalesSpan): string {
  const places = outlets.map((outlet) => {
    const clock = outletClock(outlet);
    const end = businessDayStart(addDays(to, 1), clock);
    return {
      id: outlet.id,
      from: businessDayStart(from, clock).toISOString(),
      to: (until && until < end ? until : end).toISOString(),
      day: seconds(businessDayShiftMs(clock)),
      wall: seconds(clock.utcOffsetMin * 60_000),
    };
  });
  return JSON.stringify(places);
}

/** Each outlet with the moments between which its days lie; asks for `placesOf` as `:places`. */
export const PLACES = `places AS (
  SELECT value ->> 'id' AS id, value ->> 'from' AS from_at, value ->> 'to' AS to_at,
    value ->> 'day' AS day, value ->> 'wall' AS wall
  FROM json_each(:places)
)`;

/** What guests paid for a bill. What its change was rounded by stayed here, too. */
export const PAID_TOTAL = '(o.grand_total + COALESCE(o.change_kept_minor, 0))';

/** What its guests have had back of a bill, by the name that the query gives it. */
export const givenBackOf = (bill: string) =>
  `COALESCE((SELECT SUM(r.amount - COALESCE(r.cash_rounding_minor, 0)) FROM refunds r WHERE r.order_id = ${bill}.id), 0)`;

/** What a refund gives back of a part of its bill: what its lines say, or else the same share as of the whole. */
interface Part {
  ofBill: string;
  ofLines: string;
  ofAmount?: string;
}
const refunded = ({
  ofBill,
  ofLines,
  ofAmount,
}: Part) => `CASE WHEN json_array_length(r.lines) > 0 OR r.tip_minor > 0 THEN ${ofLines}
  ELSE ${ofAmount ?? `COALESCE(ROUND(1.0 * r.amount * (${ofBill}) / NULLIF(o.grand_total, 0)), 0)`} END`;
const ofLines = (field: string) => `(SELECT COALESCE(SUM(value ->> '${field}'), 0) FROM json_each(r.lines))`;
const PARTS: Record<string, Part> = {
  /** Without taxes and charges. */
  pretax: { ofBill: 'o.subtotal - o.discount_total', ofLines: ofLines('amount_minor') },
  service: { ofBill: 'o.service_charge_total', ofLines: ofLines('service_refunded_minor') },
  delivery: { ofBill: 'COALESCE(o.delivery_fee_minor, 0)', ofLines: 'COALESCE(r.delivery_minor, 0)' },
  // The last that anybody asks back.
  tip: {
    ofBill: 'o.tip_amount',
    ofLines: 'COALESCE(r.tip_minor, 0)',
    ofAmount: 'MAX(0, r.amount - o.grand_total + o.tip_amount)',
  },
};
const REFUNDED = Object.entries(PARTS)
  .map(([name, part]) => `${refunded(part)} AS ${name}`)
  .join(', ');
/** Of a bill that is taken back: what refunds have left of it. */
const LEFT = Object.values(PARTS)
  .map(
    (part) => `${part.ofBill}
      - COALESCE((SELECT SUM(${refunded(part)}) FROM refunds r WHERE r.order_id = o.id), 0)`,
  )
  .join(', ');

export const VOIDED_AT = `(SELECT MAX(+occurred_at) FROM audit_events WHERE order_id = o.id AND event_type = 'void')`;

/**
 * A sale that was taken back on its own day has never been. One of an earlier day stays in the figures of that day,
 * whose report lies printed in a drawer, and goes off those of the day on which its money went back.
 */
export const COUNTS = `o.cashier_user_id IS NOT NULL AND o.kind IS NULL AND (o.status = 'closed'
  OR o.status = 'voided' AND DATE(o.closed_at, places.day) < DATE(${VOIDED_AT}, places.day))`;

const RETURNED =
  'o.id AS order_id, o.outlet_id, o.cashier_user_id, o.opened_by_user_id, o.opened_as, o.waiter_label';

/**
 * `sold` has the paid bills of the span, `returned` what was given back in it, whenever that was sold. Each row knows
 * its business day (`day`) and the hour on the outlet's wall (`hour`). `flows` has the money of both.
 */
const TABLES = `${PLACES}, sold AS (
  SELECT o.*, ${PAID_TOTAL} AS paid_total, DATE(o.closed_at, places.day) AS day,
    CAST(STRFTIME('%H', o.closed_at, places.wall) AS INTEGER) AS hour
  FROM places CROSS JOIN orders o
    ON o.outlet_id = places.id AND o.closed_at >= places.from_at AND o.closed_at < places.to_at
  WHERE ${COUNTS}
), returned AS (
  SELECT ${RETURNED}, r.id AS refund_id, r.received_at, r.lines, r.reason_code, 0 AS is_void,
    r.created_at AS returned_at, DATE(r.created_at, places.day) AS day,
    r.amount, COALESCE(r.cash_rounding_minor, 0) AS kept, ${REFUNDED}
  FROM places CROSS JOIN refunds r ON r.created_at >= places.from_at AND r.created_at < places.to_at
    JOIN orders o ON o.id = r.order_id AND o.outlet_id = places.id
  WHERE ${COUNTS}
  UNION ALL
  SELECT ${RETURNED}, NULL, e.received_at, '[]', NULL, 1, e.occurred_at, DATE(e.occurred_at, places.day),
    ${PAID_TOTAL} - ${givenBackOf('o')}, 0,
    ${LEFT}
  FROM places CROSS JOIN audit_events e
      ON e.event_type = 'void' AND e.occurred_at >= places.from_at AND e.occurred_at < places.to_at
    JOIN orders o ON o.id = e.order_id AND o.outlet_id = places.id
  WHERE o.status = 'voided' AND ${COUNTS}
), flows AS (
  SELECT outlet_id, cashier_user_id, opened_by_user_id, opened_as, waiter_label, day, hour, paid_total AS gross, 0 AS back, 1 AS tx
  FROM sold
  UNION ALL
  SELECT outlet_id, cashier_user_id, opened_by_user_id, opened_as, waiter_label, day, NULL, 0, amount - kept, 0 FROM returned
)`;

/** Asks about the sales of a span; `query` goes on after their tables, so more of them may come first. */
export const selectSold = <Row>(db: Db, span: SalesSpan, query: string): Row[] =>
  db.select<Row>(`WITH ${TABLES} ${query}`, { places: placesOf(span) }).map((row) => ({ ...row }));
