import type { JudgedMembership } from './judgeAtDoor.ts';
import { visitCycleStart } from './memberVisits.ts';
import type { BoughtPeriod } from './periods.ts';

export interface MembershipRecord extends BoughtPeriod {
  cycle_start: string;
  visits_used: number;
  plan: BoughtPeriod['plan'] & { visits_per_cycle?: number | null | undefined };
}

/** A membership as the door judges it on a day: visits of an earlier cycle don't count any more. */
export const judgedMembership = <Row extends MembershipRecord>(
  row: Row,
  day: string,
): JudgedMembership & { row: Row } => ({
  row,
  id: row.id,
  startsOn: row.starts_on,
  endsOn: row.ends_on,
  freezes: row.freezes,
  cancelled: row.cancelled,
  createdAt: row.sold_at,
  visitsUsed: visitsOn(row, day),
  visitsPerCycle: row.plan.visits_per_cycle ?? 0,
  chain: [row.plan_item_id, ...(row.plan.renews_from ?? [])],
});

const visitsOn = (row: MembershipRecord, day: string): number =>
  visitCycleStart(row, day) === row.cycle_start ? row.visits_used : 0;

/** Runs on, but brings nobody in before its next month. */
export const isUsedUp = (row: MembershipRecord, day: string): boolean => {
  const limit = row.plan.visits_per_cycle ?? 0;
  return limit > 0 && visitsOn(row, day) >= limit;
};
