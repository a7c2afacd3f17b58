import { addAmounts } from '@meradin/domain/money/amounts';
import type { RentalSummary } from '@meradin/wire/shift/shiftSections';
import type { OrderRow } from '../bills/rows.ts';
import type { Db } from '../core/store/store.ts';
import { rentalCategories, rentalKelas, rentalUnits } from '../rental/configRows.ts';
import { prepaidLots } from '../rental/prepaid/rows.ts';
import { LIVE, rentalSessions } from '../rental/rows.ts';
import { mirrored, pricedOf, secondOf } from '../rental/session.ts';
import type { ShiftMoney } from './shiftMoney.ts';
import type { ShiftSection } from './shiftSection.ts';

/** What a hall has rented out. */
export function rentalSummary(
  { db, shift }: ShiftMoney,
  sold: readonly OrderRow[],
  until: string | null,
): ShiftSection {
  // A café's reports needn't wait for it.
  if (!db.first(rentalUnits, {})) return {};
  const { outlet_id, opened_at } = shift;
  const orderIds = sold.map(({ id }) => id);
  const hours = db.list(prepaidLots, { order_id: orderIds });
  if (hours.length === 0 && !db.first(rentalSessions, { outlet_id })) return {};
  const times = { outlet: outlet_id, opened: secondOf(opened_at), until: until ? secondOf(until) : null };
  const usedMinutes = playedAhead(db, times);
  return {
    fields: {
      rental_summary: {
        by_category: timeByCategory(db, orderIds),
        pajak_hiburan: addAmounts(sold.map(({ taxes_by_code }) => taxes_by_code?.['PAJAK_HIBURAN'] ?? 0)),
        ...(hours.length > 0 && {
          kuota_sold_count: hours.length,
          kuota_sold_amount: addAmounts(hours.map(({ value_minor }) => value_minor)),
        }),
        ...(usedMinutes > 0 && { kuota_used_minutes: usedMinutes }),
        ...sessionsOf(db, times),
      },
    },
  };
}

type Times = { outlet: string; opened: number; until: number | null };

/** By what was rented first; guests who move to another kind of unit in the middle of a game are rare. */
function timeByCategory(db: Db, orderIds: readonly string[]): RentalSummary['by_category'] {
  const played = db.select<{ session: string; amount: number }>(
    `SELECT rental_session_id AS session, SUM(line_total) AS amount FROM order_items
    WHERE order_id IN (SELECT value FROM json_each(:orders)) AND rental_session_id IS NOT NULL
      AND line_kind IN ('time', 'time_adjust') AND kitchen_state != 'cancelled'
    GROUP BY rental_session_id`,
    { orders: JSON.stringify(orderIds) },
  );
  const sums = new Map<string, number>();
  for (const { session, amount } of played) {
    const { kelasId } = pricedOf(db, db.get(rentalSessions, session)).record.snapshot;
    const id = db.find(rentalKelas, kelasId)?.category_id || '';
    sums.set(id, (sums.get(id) ?? 0) + amount);
  }
  return [...sums]
    .map(([category_id, amount]) => ({
      category_id,
      name: db.find(rentalCategories, category_id)?.name ?? '',
      amount,
    }))
    .sort((a, b) => b.amount - a.amount);
}

function playedAhead(db: Db, times: Times): number {
  const [used] = db.select<{ minutes: number }>(
    `SELECT COALESCE(SUM(minutes), 0) AS minutes FROM rental_kuota_uses
    JOIN rental_sessions ON rental_sessions.id = session_id
    WHERE outlet_id = :outlet AND used_at >= :opened AND (:until IS NULL OR used_at <= :until)`,
    times,
  );
  return used!.minutes;
}

function sessionsOf(db: Db, times: Times) {
  const [count] = db.select<{ undone: number; flagged: number; running: number }>(
    `SELECT
      COALESCE(SUM(status = 'voided'), 0) AS undone,
      COALESCE(SUM(status = 'conflicted' OR unbilled = 1), 0) AS flagged,
      COALESCE(SUM(status != 'voided' AND (stopped_at IS NULL OR stopped_at > :until)), 0) AS running
    FROM rental_sessions
    WHERE outlet_id = :outlet AND (:until IS NULL OR started_at <= :until)
      AND (stopped_at IS NULL OR stopped_at >= :opened)`,
    times,
  );
  const ended = endedByThemselves(db, times);
  const flagged = count!.flagged + ended;
  return {
    undone: count!.undone,
    running_at_close: count!.running - ended,
    ...(flagged > 0 && { flagged_sessions: flagged }),
  };
}

/** Closing time ends a game while nobody looks, and only the next change of it is written down. */
function endedByThemselves(db: Db, { outlet: outlet_id, until }: Times): number {
  const at = until ?? Math.floor(Date.now() / 1000);
  return db
    .list(rentalSessions, { outlet_id, status: LIVE })
    .filter((row) => row.started_at <= at && mirrored(db, pricedOf(db, row), at).status === 'stopped').length;
}
