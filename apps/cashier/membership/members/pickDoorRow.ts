import { isUsedUp } from '@meradin/domain/membership/judgedMembership';
import { memberStatus } from '@meradin/domain/membership/memberStatus';
import { paidUntil } from '@meradin/domain/membership/paidUntil';
import { pickDoorMembership } from '@meradin/domain/membership/pickDoorMembership';
import type { MembershipRow } from '@meradin/wire/membership/memberships';

export const periodOf = ({ starts_on, ends_on, freezes, cancelled, plan_item_id, plan }: MembershipRow) => ({
  startsOn: starts_on,
  endsOn: ends_on,
  freezes,
  cancelled,
  chain: [plan_item_id, ...(plan.renews_from ?? [])],
});

/** Of one person's memberships, the one that counts on a day, as the door picks it. */
export function pickDoorRow(rows: readonly MembershipRow[], day: string): MembershipRow | null {
  const picked = pickDoorMembership(
    rows.map((row) => ({
      ...periodOf(row),
      row,
      id: row.id,
      createdAt: row.sold_at,
      frozen: memberStatus(periodOf(row), day, 7, 0).status === 'frozen',
      usedUp: isUsedUp(row, day),
      limited: (row.plan.visits_per_cycle ?? 0) > 0,
    })),
    day,
  );
  return picked?.row ?? null;
}

/** Until when they may come by it, and by what they have paid after it. */
export const lastDayOf = (row: MembershipRow, rows: readonly MembershipRow[]): string =>
  paidUntil(periodOf(row), rows.map(periodOf));
