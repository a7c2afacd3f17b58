/*
 * Reads what became of the places in one outlet's classes over a period, and adds it up into
 * report figures. heldClasses fetches one row per class, and classFigures turns a list of such
 * rows into totals and rates without touching the database. dropIns stands apart: it starts from
 * the bill lines of the period, so its amount can differ from the drop_in_minor of the classes
 * held in it.
 */
import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import type { ClassFigures } from '@meradin/wire/reports/sessionReports';
import { type Trade, tradeParams } from '../bills/trade.ts';
import type { Db } from '../core/store/store.ts';
import { MOVED } from '../membership/memberFigures.ts';

/** One class on one day, and what became of its places. */
export interface HeldClass {
  name: string;
  instructor_staff_id: string | null;
  is_cancelled: number;
  /**
   * 0 stands for a class without a limit, which classFigures leaves out of the fill rate.
   */
  capacity: number;
  attended: number;
  no_show: number;
  late_cancels: number;
  waitlisted: number;
  drop_in_minor: number;
  /**
   * The ledger sum with its sign turned, so a use that was given back cancels out: -1 and +1 make
   * 0.
   */
  paket_uses: number;
  paket_value_minor: number;
}

/** The classes that have begun. Who pays ahead counts with the class, not with the day of the bill. */
export function heldClasses(db: Db, trade: Trade): HeldClass[] {
  // The query names only the outlet and the two ends of the period, so orders is taken out before
  // binding. A class that starts exactly at until belongs to the next period. The left join keeps
  // a class without places, and COALESCE turns its sums into zeros.
  const { orders: _orders, ...time } = tradeParams(trade);
  return db.select<HeldClass>(
    `SELECT held.name AS name, held.instructor_staff_id AS instructor_staff_id, held.capacity AS capacity,
      held.status = 'cancelled' AS is_cancelled,
      COALESCE(SUM(place.status = 'attended'), 0) AS attended,
      COALESCE(SUM(place.status = 'no_show'), 0) AS no_show,
      COALESCE(SUM(place.status = 'late_cancelled'), 0) AS late_cancels,
      COALESCE(SUM(place.status = 'waitlist'), 0) AS waitlisted,
      COALESCE(SUM((SELECT SUM(line.line_subtotal - COALESCE(line.line_discount, 0))
        FROM class_payments paid JOIN order_items line ON line.order_id = paid.order_id
        WHERE paid.enrolment_id = place.id AND line.class_enrolment_id = place.id
          AND line.kitchen_state != 'cancelled')), 0) AS drop_in_minor,
      COALESCE(SUM((SELECT -SUM(sessions) FROM paket_ledger WHERE used_by = 'class:' || place.id)), 0) AS paket_uses,
      COALESCE(SUM((SELECT -SUM(value_minor) FROM paket_ledger WHERE used_by = 'class:' || place.id)), 0)
        AS paket_value_minor
    FROM class_sessions held LEFT JOIN class_enrolments place ON place.class_session_id = held.id
    WHERE held.outlet_id = :outlet AND held.status != 'removed' AND held.starts_at >= :from AND held.starts_at < :until
    GROUP BY held.id ORDER BY held.starts_at`,
    time,
  );
}

export function classFigures(name: string, classes: readonly HeldClass[]): ClassFigures {
  const held = classes.filter(({ is_cancelled }) => !is_cancelled);
  const sum = (of: (one: HeldClass) => number, among = classes) =>
    among.reduce((all, one) => all + of(one), 0);
  // Stays in whole numbers and gives 0 where there is nothing to divide by: 17 attended in 3
  // classes give 17 × 100 / 3, rounded to 567.
  const share = (part: number, whole: number, of: number) => (whole > 0 ? mulDivHalfUp(part, of, whole) : 0);
  const attended = sum((one) => one.attended);
  const no_show = sum((one) => one.no_show);
  // A class without a limit is never full.
  const limited = held.filter(({ capacity }) => capacity > 0);
  return {
    name,
    sessions: held.length,
    cancelled: classes.length - held.length,
    attended,
    no_show,
    avg_attended_x100: share(attended, held.length, 100),
    fill_rate_bp: share(
      sum((one) => one.attended, limited),
      sum((one) => one.capacity, limited),
      10_000,
    ),
    no_show_rate_bp: share(no_show, attended + no_show, 10_000),
    late_cancels: sum((one) => one.late_cancels),
    waitlisted: sum((one) => one.waitlisted),
    drop_in_minor: sum((one) => one.drop_in_minor),
    paket_uses: sum((one) => one.paket_uses),
    paket_value_minor: sum((one) => one.paket_value_minor),
  };
}

/** Places in classes that bills have paid for, whenever the class is. */
export function dropIns(db: Db, trade: Trade): { count: number; amount_minor: number } {
  const [paid] = db.select<{ count: number; amount_minor: number }>(
    `WITH ${MOVED} SELECT CAST(ROUND(COALESCE(SUM(count), 0)) AS INTEGER) AS count,
      COALESCE(SUM(amount_minor), 0) AS amount_minor
    FROM moved JOIN order_items line ON line.id = line_id
    WHERE class_enrolment_id IS NOT NULL AND kitchen_state != 'cancelled'`,
    tradeParams(trade),
  );
  // Sums without GROUP BY give one row even when nothing matches, so there is a first row to copy.
  return { ...paid! };
}
