import type { JudgedMembership } from './judgeAtDoor.ts';
import type { Freeze } from './memberStatus.ts';
import { visitCycleStart } from './memberVisits.ts';

export interface MembershipRecord {
  id: string;
  starts_on: string;
  ends_on: string;
  freezes: readonly Freeze[];
  cancelled: boolean;
  sold_at: string;
  cycle_start: string;
  visits_used: number;
  plan: { visits_per_cycle?: number | null | undefined };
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
  visitsUsed: visitCycleStart(row.starts_on, day) === row.cycle_start ? row.visits_used : 0,
  visitsPerCycle: row.plan.visits_per_cycle ?? 0,
});
