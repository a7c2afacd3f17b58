import type { HeldOwnerAccess } from './useHeldOwnerAccess';
import { isChoosable } from './workplaces';

/** Whether whoever enters a business hears of work that waits for another one. */
export const routeTillEntry = (
  { foreignCount, owner }: { foreignCount: number; owner: string | null },
  tenant: string | null,
): { route: 'mismatch' | 'in'; count: number; tenant: string | null } =>
  tenant && foreignCount > 0 && owner !== tenant
    ? { route: 'mismatch', count: foreignCount, tenant }
    : { route: 'in', count: 0, tenant };

export type MismatchNote = 'unowned' | 'unenterable';

/** Why that work may never go out from here; null also while nobody knows. */
export function mismatchHeldNote(owner: string | null, workplaces: HeldOwnerAccess): MismatchNote | null {
  if (!owner) return 'unowned';
  if (!workplaces || workplaces === 'loading') return null;
  const place = workplaces.find(({ tenant_id }) => tenant_id === owner);
  return place && isChoosable(place) ? null : 'unenterable';
}

export const mismatchKeepHintKey = (note: string | null): string =>
  note ? 'outboxMismatch.keepHintHeldTpl' : 'outboxMismatch.keepHintTpl';
