import type { MembershipRecord } from '../membership/judgedMembership.ts';
import { visitCycleStart } from '../membership/memberVisits.ts';
import { hasLapsed, isGoodAt, type SoldLot } from '../packs/goodHere.ts';
import { classMembership } from './classMembership.ts';
import { type ClassAccess, type ClassLot, opensClass } from './classRules.ts';

type OwnMembership = MembershipRecord & Parameters<typeof classMembership>[0];

export interface PlaceToPay {
  id: string;
  classItemId: string;
  /** Where the class is. */
  outletId: string;
  /** The business day of the class. */
  date: string;
  /** What was named when the place was given: it pays as long as it can. */
  wanted?: string | null | undefined;
}

/**
 * What pays for each place that somebody has, by all that is theirs now: visits and sessions that earlier places will take
 * are gone for the later ones. Whoever has nothing left pays for the class alone.
 */
export function payersOfPlaces(
  places: readonly PlaceToPay[],
  { memberships, lots }: { memberships: readonly OwnMembership[]; lots: readonly (ClassLot & SoldLot)[] },
): Map<string, ClassAccess> {
  const taken = new Map<string, number>();
  const take = (key: string) => taken.set(key, (taken.get(key) ?? 0) + 1);
  const payers = new Map<string, ClassAccess>();
  for (const { id, classItemId, outletId, date, wanted } of places) {
    const byMembership = memberships.flatMap((row) => {
      if (!opensClass(classMembership(row, date), classItemId)) return [];
      const cycle = visitCycleStart(row, date);
      const key = `${row.id} ${cycle}`;
      const limit = row.plan.visits_per_cycle ?? 0;
      const used = (cycle === row.cycle_start ? row.visits_used : 0) + (taken.get(key) ?? 0);
      const isLimited = limit > 0;
      if (isLimited && used >= limit) return [];
      return { key, of: row.id, isLimited, ends: row.ends_on, access: 'member' as const };
    });
    const byLot = lots.flatMap((lot) => {
      const { id: of, expiresAt, contents } = lot;
      const key = `${of} ${classItemId}`;
      const left = contents.find(({ itemId }) => itemId === classItemId)?.sessions ?? 0;
      if (!isGoodAt(lot, outletId) || hasLapsed(expiresAt, date) || left <= (taken.get(key) ?? 0)) return [];
      return { key, of, isLimited: true, ends: expiresAt ?? '9999', access: 'paket' as const };
    });
    const soonest = (one: { ends: string }, other: { ends: string }) => one.ends.localeCompare(other.ends);
    const free = byMembership.filter(({ isLimited }) => !isLimited);
    const counted = byMembership.filter(({ isLimited }) => isLimited).sort(soonest);
    const ways = [...free, ...counted, ...byLot.sort(soonest)];
    const best = ways.find(({ of }) => of === wanted) ?? ways[0];
    if (best) take(best.key);
    payers.set(
      id,
      best === undefined
        ? { access: 'drop_in' }
        : best.access === 'member'
          ? { access: 'member', membershipId: best.of }
          : { access: 'paket', lotId: best.of },
    );
  }
  return payers;
}
