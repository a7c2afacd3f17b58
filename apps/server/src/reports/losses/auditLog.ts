import { addAmounts } from '@meradin/domain/money/amounts';
import { rentalDayClockOf } from '@meradin/domain/rental/clock/businessDay';
import { rentalISODate } from '@meradin/domain/rental/clock/rentalClock';
import { rentalKuotaLastDay } from '@meradin/domain/rental/prepaid/expiry';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { AuditEvent, AuditPage, AuditQuery } from '@meradin/wire/reports/auditLog';
import type { AuditKind } from '@meradin/wire/transactions/orderAudit';
import { grossOf } from '../../bills/lines.ts';
import { orderItems, orders, refunds } from '../../bills/rows.ts';
import { auditEvents } from '../../core/audit.ts';
import { users } from '../../core/identity.ts';
import type { Db } from '../../core/store/store.ts';
import type { RowOf } from '../../core/store/table.ts';
import { customers } from '../../customers/rows.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { outlets } from '../../outlet/outlets.ts';
import { rentalConfigOf } from '../../rental/configStore.ts';
import { shifts } from '../../shift/shiftRows.ts';
import { PLACES, placesOf, type SalesSpan } from '../soldWithin.ts';
import { settingChanges } from './settingChanges.ts';

type Recorded = RowOf<typeof auditEvents>;

const PAGE = 50;

/** Where money may have gone that nobody would miss at once. Whatever nobody proves is as important. */
const SENSITIVE: readonly AuditKind[] = [
  'void',
  'refund',
  'pay_out',
  'discount_over_limit',
  'line_cancelled',
  'pin_reset',
  'payment_method_corrected',
  'payment_taken_back',
  'shift_close_with_variance',
  'float_corrected',
  'cash_corrected',
  'staff_payout_undone',
  'paid_twice',
  'overpayment_returned',
  'price_below_menu',
  'expense_voided',
  'rental_told_late',
  'cart_cleared',
  'visit_unpaid',
];

/**
 * By when the server got them: whoever sets a till's clock back hides nothing. Customers ask for prices all day, and each
 * leaves an emptied cart: those of one person, outlet and day are one line. What nobody proves has its own.
 */
const EVENTS = `WITH ${PLACES}, events AS (
  SELECT e.id, e.event_type, e.received_at, e.details ->> 'amount' AS amount,
    e.is_unproven OR e.event_type IN (SELECT value FROM json_each(:sensitive)) AS is_sensitive,
    COALESCE(IIF(:together AND e.event_type = 'cart_cleared' AND NOT e.is_unproven,
      e.actor_user_id || ' ' || e.outlet_id || ' ' || DATE(e.received_at, places.day), NULL), e.id) AS line
  FROM places CROSS JOIN audit_events e
    ON e.received_at >= places.from_at AND e.received_at < places.to_at
      AND (e.outlet_id = places.id OR e.outlet_id IS NULL AND places.id = :main)
)`;

export function auditPage(
  db: Db,
  span: SalesSpan,
  query: AuditQuery,
  /** Also what happened to the business as a whole. */
  seesAll: boolean,
): AuditPage {
  const { event_type, scope, line_of = '', cursor = '9999', limit = PAGE } = query;
  const values = {
    places: placesOf(span),
    main: seesAll ? (span.outlets[0]?.id ?? '') : '',
    sensitive: JSON.stringify(SENSITIVE),
    together: Number(query.together ?? false),
  };
  const isNarrow = !event_type && scope === 'sensitive';
  // Of a line, SQLite gives the id that belongs to the latest place.
  const found = db.select<{ id: string; place: string; times: number; amount: number }>(
    `${EVENTS} SELECT id, MAX(received_at || ' ' || id) AS place, COUNT(*) AS times, SUM(amount) AS amount FROM events
    WHERE (:wanted = '' OR event_type = :wanted) AND (NOT :narrow OR is_sensitive)
      AND COALESCE(line = (SELECT line FROM events WHERE id = :line_of), TRUE)
    GROUP BY IIF(:narrow, line, id) HAVING place < :cursor ORDER BY place DESC LIMIT :limit`,
    { ...values, cursor, limit: limit + 1, wanted: event_type ?? '', narrow: Number(isNarrow), line_of },
  );
  const counts = db.select<{ event_type: string; count: number; sensitive: number }>(
    `${EVENTS} SELECT event_type, COUNT(*) AS count,
        COUNT(DISTINCT IIF(is_sensitive, line, NULL)) AS sensitive
      FROM events GROUP BY 1 ORDER BY 2 DESC`,
    values,
  );
  const page = found.slice(0, limit);
  return {
    events: page.map(({ id, times, amount }) => ({
      ...viewOf(db, db.get(auditEvents, id), span.outlets[0]),
      ...(times > 1 && { times, amount_minor: amount, payload: {} }),
    })),
    ...(found.length > limit && { next_cursor: page.at(-1)!.place }),
    counts: counts.map(({ event_type, count }) => ({ event_type, count })),
    sensitive_count: counts.reduce((sum, { sensitive }) => sum + sensitive, 0),
  };
}

/** What happened to the business as a whole stands between the events of `main`, by the same clock. */
function viewOf(db: Db, event: Recorded, main: Outlet | undefined): AuditEvent {
  const nameOf = (id: string | null | undefined) => db.find(users, id)?.display_name || null;
  const outlet = db.find(outlets, event.outlet_id);
  const place = outlet ?? main;
  const order = db.find(orders, event.order_id);
  const shift = db.find(shifts, event.shift_id);
  const received_at = event.received_at ?? event.occurred_at;
  const amount = amountOf(db, event);
  const sender_name = nameOf(event.sender_user_id);
  const changes = settingChanges(event.event_type, event.details);
  const { customer_id, ...about } = event.details;
  const member = typeof customer_id === 'string' && db.find(customers, customer_id)?.name;
  return {
    id: event.id,
    event_type: event.event_type,
    client_created_at: event.occurred_at,
    server_received_at: received_at,
    received_on: businessDate(place, received_at),
    actor_name: nameOf(event.actor_user_id),
    outlet_name: outlet?.name ?? null,
    utc_offset_min: outletClock(place).utcOffsetMin,
    manager_override_name: nameOf(event.approver_user_id),
    ...(sender_name && { sender_name }),
    is_unproven: event.is_unproven,
    ...(amount !== undefined && { amount_minor: amount }),
    payload: {
      ...(member && { member }),
      ...simple(event.event_type === 'prepaid_time_extended' ? lastDaysOf(db, event) : about),
      ...(event.payload_summary && { reason: event.payload_summary }),
    },
    ...(changes.length > 0 && { changes }),
    ...(order && {
      order: {
        id: order.id,
        outlet_id: order.outlet_id,
        order_number: order.order_number,
        opened_at: order.opened_at,
      },
    }),
    // Past shifts don't have the one that still runs.
    ...(shift?.closed_at && outlet && { shift_on: businessDate(outlet, shift.opened_at) }),
  };
}

/** Prepaid hours are recorded with the second in which they end, which says nothing to people. */
function lastDaysOf(db: Db, { outlet_id, details }: Recorded): Recorded['details'] {
  const clock = rentalDayClockOf(rentalConfigOf(db).outlets.find(({ id }) => id === outlet_id));
  const dayOf = (end: unknown) => rentalISODate(rentalKuotaLastDay(clock, Number(end)));
  return { ends_before: dayOf(details.before), ends_after: dayOf(details.after) };
}

/** Lists and objects tell people nothing. */
const simple = (details: Recorded['details']): AuditEvent['payload'] =>
  Object.fromEntries(
    Object.entries(details).filter(([, value]) => ['string', 'number', 'boolean'].includes(typeof value)),
  ) as AuditEvent['payload'];

function amountOf(db: Db, event: Recorded): number | undefined {
  const { event_type, order_id, details } = event;
  const heard_at = event.received_at ?? event.occurred_at;
  if (typeof details.amount === 'number') return details.amount;
  const order = db.find(orders, order_id);
  if (!order) return undefined;
  if (event_type === 'void') return order.grand_total || cancelledOf(db, order.id) || undefined;
  if (event_type === 'refund') {
    const given = db
      .list(refunds, { order_id: order.id }, { order: '-received_at' })
      .find(({ received_at }) => (received_at ?? '') <= heard_at);
    // What was handed out, like the refunds of the sales report.
    return given && given.amount - (given.cash_rounding_minor ?? 0);
  }
  const line = typeof details.order_item_id === 'string' && db.find(orderItems, details.order_item_id);
  return line ? grossOf(line) : undefined;
}

/** Of a bill that was emptied dish by dish before it was given up. */
const cancelledOf = (db: Db, order_id: string): number =>
  addAmounts(
    db
      .list(orderItems, { order_id, kitchen_state: 'cancelled', parent_order_item_id: null })
      // Played time that was priced anew, and what something else stands for, nobody has cancelled.
      .filter(({ cancelled_by_user_id, cancel_approval }) => cancelled_by_user_id && !cancel_approval)
      .map(grossOf),
  );
