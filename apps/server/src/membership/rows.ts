/*
 * Holds the tables of memberships and check-ins, and the functions that write memberships.
 * `addMembership` and `changeMembership` give each write the next `seq`, by which tills find what
 * is new. `layAgain` stores the days that `layPeriods` works out for one customer, and
 * `recountVisits` derives the used visits from check-ins and classes instead of adding to a
 * counter. Both go through `changeMembership`, so their results reach the tills as well.
 */
import { countVisits, visitCycleStart } from '@meradin/domain/membership/memberVisits';
import { layPeriods } from '@meradin/domain/membership/periods';
import { businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { IdOf, Nullable, Time } from '@meradin/wire/fields';
import { MemberCheckin } from '@meradin/wire/membership/memberCheckins';
import { Membership } from '@meradin/wire/membership/memberships';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { type Change, type NewRow, type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { memberSettingsOf } from './memberSettings.ts';

export const memberships = table(
  'memberships',
  Type.Object({
    ...Membership.properties,
    /** The line that sold it. */
    order_item_id: Nullable(IdOf('order_items')),
    /** Periods that the line paid for, as long as none was given back. */
    periods: Type.Integer(),
  }),
  {
    isShared: true,
    indexes: [['customer_id'], ['order_id'], ['seq'], ['member_no'], ['outlet_id', 'ends_on']],
  },
);
export type MembershipRecord = RowOf<typeof memberships>;

/**
 * The steps work on rows that are already there. The first gives a visit to the membership whose
 * days include it at UTC+7, so 18:00 UTC counts for the next date; one without a visit limit goes
 * first, then the one that ends last. The second looks for the third by its name in `core_schema`,
 * so that name can't be changed alone. The third can only lower `visits_used`.
 */
export const memberCheckins = table(
  'member_checkins',
  Type.Object({
    ...MemberCheckin.properties,
    approved_by_user_id: Nullable(IdOf('users')),
    is_unproven: Type.Boolean(),
    received_at: Nullable(Time),
  }),
  {
    indexes: [['outlet_id', 'at'], ['customer_id', 'at'], ['membership_id']],
    steps: {
      'whose visit it was': `UPDATE member_checkins SET membership_id = (SELECT own.id FROM memberships own
        WHERE own.tenant_id = member_checkins.tenant_id AND own.customer_id = member_checkins.customer_id
          AND own.cancelled = 0 AND date(member_checkins.at, '+7 hours') BETWEEN own.starts_on AND own.ends_on
        ORDER BY COALESCE(own.plan ->> 'visits_per_cycle', 0) > 0, own.ends_on DESC LIMIT 1)
        WHERE decision <> 'refused'`,
      'classes of before cost no visit': `UPDATE class_enrolments SET is_uncounted = 1 WHERE status = 'attended'
        AND NOT EXISTS (SELECT 1 FROM core_schema WHERE name = 'step member_checkins: visits of something else come back')`,
      'visits of something else come back': `UPDATE memberships SET visits_used = MIN(visits_used,
        (SELECT COUNT(*) FROM member_checkins came WHERE came.tenant_id = memberships.tenant_id
          AND came.membership_id = memberships.id AND date(came.at, '+7 hours') >= memberships.cycle_start))`,
    },
  },
);

/** Tills ask for what has changed since the highest number that they know. */
function nextSeq(db: Db): number {
  // With 41 as the highest, the next write gets 42, even if it changes the row that held 41. The
  // first row of an empty table gets 1.
  const [found] = db.select<{ seq: number | null }>('SELECT MAX(seq) AS seq FROM memberships');
  return (found?.seq ?? 0) + 1;
}

type Made = Omit<NewRow<MembershipRecord>, 'seq' | 'visits_used' | 'cycle_start' | 'cancelled' | 'freezes'>;

export function addMembership(db: Db, membership: Made, now: string): MembershipRecord {
  // `seq` comes after the spread, so a caller's value can't replace it.
  const { id, customer_id } = db.insert(memberships, {
    freezes: [],
    cancelled: false,
    visits_used: 0,
    cycle_start: membership.starts_on,
    ...membership,
    seq: nextSeq(db),
  });
  // Who renews has come before in this cycle.
  if (customer_id) recountVisits(db, customer_id, now);
  // Read again, because the recount may have changed the row since it was inserted.
  return db.get(memberships, id);
}

/** The only way to change one. */
export const changeMembership = (db: Db, id: string, change: Change<MembershipRecord>): MembershipRecord =>
  db.update(memberships, id, { ...change, seq: nextSeq(db) });

/**
 * Lays the periods of a person one after the other again, after one of them was added or has changed. With `movesUp`,
 * those that haven't begun follow what has become shorter.
 */
export function layAgain(
  db: Db,
  customer_id: string | null,
  { today, movesUp }: { today: string; movesUp?: boolean },
): void {
  // Without a known customer there is no row of periods to put in order.
  if (!customer_id) return;
  for (const { id, ...days } of layPeriods(db.list(memberships, { customer_id }), { today, movesUp })) {
    // The visit cycle moves with the first day. `visits_used` isn't touched here; that is left to
    // `recountVisits`.
    changeMembership(db, id, { ...days, cycle_start: days.starts_on });
  }
}

/**
 * A piece of SQL that brings the names `place` and `held`. `IS NOT 1` also lets through rows where
 * `is_uncounted` is null.
 */
const CLASSES = `FROM class_enrolments place JOIN class_sessions held ON held.id = place.class_session_id
  WHERE place.status = 'attended' AND place.access <> 'drop_in' AND place.is_uncounted IS NOT 1`;
/**
 * Needs `came`, `place` and `held` in the query around it. For a class from 10:00 to 11:00, a
 * check-in from 09:00 up to 11:00 belongs to it. The format has to match the stored times, as they
 * are compared as text.
 */
const CAME_FOR_IT = `came.customer_id = place.customer_id AND came.decision <> 'refused' AND came.at <= held.ends_at
  AND came.at >= strftime('%Y-%m-%dT%H:%M:%fZ', held.starts_at, '-60 minutes')`;
/** Whoever came through the door for a class has come once, by what pays for the class. */
const VISITS = `SELECT came.at FROM member_checkins came
  WHERE came.membership_id = :id AND came.decision <> 'refused' AND NOT EXISTS (SELECT 1 ${CLASSES} AND ${CAME_FOR_IT})
  UNION SELECT COALESCE((SELECT MIN(came.at) FROM member_checkins came WHERE ${CAME_FOR_IT}), held.starts_at) AS at
    ${CLASSES} AND place.membership_id = :id
  ORDER BY at`;

/** Counts anew how often a member has come, by each of their memberships. */
export function recountVisits(db: Db, customer_id: string, now: string): void {
  // The last visit is taken over all check-ins of the customer, whatever membership they count for
  // and however long ago.
  const [last] = db.select<{ at: string | null }>(
    `SELECT MAX(at) AS at FROM member_checkins WHERE customer_id = :customer AND decision <> 'refused'`,
    { customer: customer_id },
  );
  const last_checkin_at = last?.at ?? null;
  for (const membership of db.list(memberships, { customer_id, cancelled: false })) {
    const { id, outlet_id } = membership;
    const clock = outletClock(db.get(outlets, outlet_id));
    const cycle_start = visitCycleStart(membership, businessToday(Date.parse(now), clock));
    // The start of the cycle's first business day in UTC, in the text form that `at` is compared
    // with below.
    const since = businessDayStart(cycle_start, clock).toISOString();
    // `VISITS` leaves out check-ins made for a class and adds the classes that this membership
    // pays for, at the time of the earliest check-in or else of the class start. `UNION` drops
    // equal times, so two classes attended after one check-in are one visit.
    const inCycle = db.select<{ at: string }>(VISITS, { id }).flatMap(({ at }) => (at >= since ? at : []));
    const { duplicate_window_min } = memberSettingsOf(db, outlet_id);
    const visits_used = countVisits(inCycle, duplicate_window_min);
    const isSame =
      cycle_start === membership.cycle_start &&
      visits_used === membership.visits_used &&
      last_checkin_at === membership.last_checkin_at;
    // An unchanged row isn't written, as a new `seq` would send it to the tills again for nothing.
    if (!isSame) changeMembership(db, id, { cycle_start, visits_used, last_checkin_at });
  }
}
