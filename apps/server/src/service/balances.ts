/*
 * Works out what staff are owed, and explains how one person's balance came about. balancesOf sums
 * earnings and payouts in the database and joins them by person; balanceOf picks one of them, and
 * accountOf walks back from that balance, day by day, to where it was last zero. Voided payouts
 * are left out throughout. Days are business days of the outlet, so a payout's time is turned into
 * a business date before it is set against a day's work.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { PayoutBalance, PersonAccount } from '@meradin/wire/service/staffPayouts';
import type { Db } from '../core/store/store.ts';
import { businessDate, dayBegan } from '../outlet/businessDate.ts';
import { shifts } from '../shift/shiftRows.ts';
import { staffPayouts } from './commissionRows.ts';

/**
 * `amount` already has the tips in it; `tips` is the part of it that they make up.
 */
interface Sums {
  staff_id: string;
  amount: number;
  tips: number;
}

/** What everybody has earned since the first day, less what they got. */
export function balancesOf(db: Db, outlet: Outlet, now: string): Map<string, PayoutBalance> {
  const today = businessDate(outlet, now);
  const since = dayBegan(outlet, now);
  const values = { outlet: outlet.id };
  const earned = db.select<Sums>(
    `SELECT staff_id, SUM(commission + tip) AS amount, SUM(tip) AS tips FROM staff_earnings
    WHERE outlet_id = :outlet AND staff_id IS NOT NULL GROUP BY staff_id`,
    values,
  );
  // The day's payouts are told by the time at which the business day began, since these rows are
  // compared by `paid_at`, whereas earnings carry a business date.
  const paid = db.select<Sums & { today: number }>(
    `SELECT service_staff_id AS staff_id, SUM(commission_minor + tips_minor) AS amount, SUM(tips_minor) AS tips,
      SUM(CASE WHEN paid_at >= :since THEN commission_minor + tips_minor ELSE 0 END) AS today
    FROM staff_payouts WHERE outlet_id = :outlet AND voided_at IS NULL GROUP BY service_staff_id`,
    { ...values, since },
  );
  const daily = db.select<{ staff_id: string; amount: number; services: number; goods: number }>(
    `SELECT staff_id, SUM(commission + tip) AS amount, SUM(CASE kind WHEN 'service' THEN quantity ELSE 0 END) AS services,
      SUM(CASE kind WHEN 'goods' THEN quantity ELSE 0 END) AS goods
    FROM staff_earnings WHERE outlet_id = :outlet AND business_date = :today AND staff_id IS NOT NULL GROUP BY staff_id`,
    { ...values, today },
  );
  // Whoever worked today is among the earned already, as both read the same rows. Somebody with
  // payouts and no earnings appears too, with a negative balance.
  const ids = new Set([...earned, ...paid].map(({ staff_id }) => staff_id));
  const of = <Row extends { staff_id: string }>(rows: readonly Row[], id: string) =>
    rows.find(({ staff_id }) => staff_id === id);
  return new Map(
    [...ids].map((id) => {
      const [got, given, day] = [of(earned, id), of(paid, id), of(daily, id)];
      // Falls below zero when somebody got more than they earned.
      const owed_minor = (got?.amount ?? 0) - (given?.amount ?? 0);
      // May disagree with the total, so it is held between zero and what is owed. With 30,000 of
      // tips open and 20,000 owed in all, 20,000 is shown; with nothing owed, zero.
      const tips = (got?.tips ?? 0) - (given?.tips ?? 0);
      const balance: PayoutBalance = {
        service_staff_id: id,
        owed_minor,
        tips_owed_minor: Math.max(0, Math.min(tips, owed_minor)),
        today_minor: day?.amount ?? 0,
        today_services: day?.services ?? 0,
        today_goods: day?.goods ?? 0,
        paid_today_minor: given?.today ?? 0,
      };
      return [id, balance];
    }),
  );
}

/**
 * Sums up the whole outlet to pick one person, so a caller that needs several should take the map.
 * Somebody without earnings or payouts gets zeros.
 */
export const balanceOf = (db: Db, outlet: Outlet, now: string, staffId: string): PayoutBalance =>
  balancesOf(db, outlet, now).get(staffId) ?? {
    service_staff_id: staffId,
    owed_minor: 0,
    tips_owed_minor: 0,
    today_minor: 0,
    today_services: 0,
    today_goods: 0,
    paid_today_minor: 0,
  };

/** Nobody reads further back than this. */
const MOST_DAYS = 31;

/** Of which work and payouts the balance is made: since they were last square, or as far back as people remember. */
export function accountOf(db: Db, outlet: Outlet, now: string, staffId: string): PersonAccount {
  const balance = balanceOf(db, outlet, now, staffId);
  const payouts = db.list(staffPayouts, {
    outlet_id: outlet.id,
    service_staff_id: staffId,
    voided_at: null,
  });
  const values = { outlet: outlet.id, staff: staffId };
  // Net change per business day: work adds, and the payouts below subtract.
  const days = new Map(
    db
      .select<{ day: string; amount: number }>(
        `SELECT business_date AS day, SUM(commission + tip) AS amount FROM staff_earnings
        WHERE outlet_id = :outlet AND staff_id = :staff GROUP BY business_date ORDER BY business_date DESC LIMIT ${MOST_DAYS}`,
        values,
      )
      .map(({ day, amount }) => [day, amount]),
  );
  // A payout can fall on a day without work and so add a day to the map, which is why the walk
  // below limits the days once more.
  for (const { paid_at, commission_minor, tips_minor } of payouts) {
    const day = businessDate(outlet, paid_at);
    days.set(day, (days.get(day) ?? 0) - commission_minor - tips_minor);
  }
  const today = businessDate(outlet, now);
  const newest = payouts
    .map(({ paid_at }) => businessDate(outlet, paid_at))
    .sort()
    .at(-1);
  // Whoever is square, and hasn't worked today, still sees how that came, and can take a wrong payout back.
  const shown = balance.owed_minor === 0 && !days.has(today) && newest ? newest : today;
  // The balance as it stood before the days walked so far. With 80,000 owed, 30,000 earned today
  // and 50,000 yesterday, it goes to 50,000 and then to zero, and the walk stops at the day before
  // that.
  let carried = balance.owed_minor;
  let since = today;
  // The pairs sort as text that begins with the date, and no date occurs twice, so the amounts
  // don't affect the order.
  for (const [day, change] of [...days].sort().reverse().slice(0, MOST_DAYS)) {
    // Today always shows, also once it is paid.
    if (carried === 0 && day < shown) break;
    carried -= change;
    if (day < since) since = day;
  }
  // Tips come last, because the comparison gives 1 for them and 0 for the rest.
  const work = db.select<PersonAccount['work'][number]>(
    `SELECT name, kind, SUM(quantity) AS count, SUM(commission + tip) AS amount FROM staff_earnings
    WHERE outlet_id = :outlet AND staff_id = :staff AND business_date >= :since
    GROUP BY name, kind ORDER BY kind = 'tip', amount DESC`,
    { ...values, since },
  );
  // `carried_minor` is what was open before `since`. It is zero where the walk got back to a
  // square balance, and something else where the limit of days cut it short.
  return {
    balance,
    since,
    carried_minor: carried,
    work,
    payouts: payouts
      .filter(({ paid_at }) => businessDate(outlet, paid_at) >= since)
      .map(({ id, service_staff_id, commission_minor, tips_minor, source, paid_at, shift_id }) => ({
        id,
        service_staff_id,
        commission_minor,
        tips_minor,
        source,
        paid_at,
        ...(shift_id && db.get(shifts, shift_id).closed_at && { is_counted: true }),
      })),
  };
}
