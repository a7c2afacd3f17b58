import { countVisits, visitCycleStart } from '@meradin/domain/membership/memberVisits';
import { businessDayStart, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { Id, Nullable, Time } from '@meradin/wire/fields';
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
    order_item_id: Nullable(Id),
    /** Periods that the line paid for, as long as none was given back. */
    periods: Type.Integer(),
  }),
  { indexes: [['customer_id'], ['order_id'], ['seq'], ['member_no'], ['outlet_id', 'ends_on']] },
);
export type MembershipRecord = RowOf<typeof memberships>;

export const memberCheckins = table(
  'member_checkins',
  Type.Object({
    ...MemberCheckin.properties,
    approved_by_user_id: Nullable(Id),
    is_unproven: Type.Boolean(),
    received_at: Nullable(Time),
  }),
  {
    indexes: [
      ['outlet_id', 'at'],
      ['customer_id', 'at'],
    ],
  },
);

/** Tills ask for what has changed since the highest number that they know. */
function nextSeq(db: Db): number {
  const [found] = db.select<{ seq: number | null }>('SELECT MAX(seq) AS seq FROM memberships');
  return (found?.seq ?? 0) + 1;
}

type Made = Omit<NewRow<MembershipRecord>, 'seq' | 'visits_used' | 'cycle_start' | 'cancelled' | 'freezes'>;

export function addMembership(db: Db, membership: Made, now: string): MembershipRecord {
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
  return db.get(memberships, id);
}

/** The only way to change one. */
export const changeMembership = (db: Db, id: string, change: Change<MembershipRecord>): MembershipRecord =>
  db.update(memberships, id, { ...change, seq: nextSeq(db) });

/** Counts anew how often a member has come. */
export function recountVisits(db: Db, customer_id: string, now: string): void {
  const times = db
    .list(memberCheckins, { customer_id }, { order: 'at' })
    .flatMap(({ decision, at }) => (decision === 'refused' ? [] : [at]));
  const last_checkin_at = times.at(-1) ?? null;
  for (const { id, outlet_id, starts_on } of db.list(memberships, { customer_id, cancelled: false })) {
    const clock = outletClock(db.get(outlets, outlet_id));
    const cycle_start = visitCycleStart(starts_on, businessToday(Date.parse(now), clock));
    const since = businessDayStart(cycle_start, clock).toISOString();
    const inCycle = times.filter((at) => at >= since);
    const { duplicate_window_min } = memberSettingsOf(db, outlet_id);
    const visits_used = countVisits(inCycle, duplicate_window_min);
    changeMembership(db, id, { cycle_start, visits_used, last_checkin_at });
  }
}
