import type { Workplace } from '@meradin/wire/session/me';
import type { WorkplaceChoice } from './rememberedWorkplace';
import { isChoosable } from './workplaces';

export type WorkplaceStep = { kind: 'single' } | ({ kind: 'auto' } & WorkplaceChoice) | { kind: 'pick' };

/** What follows an account's sign-in: nothing to choose, straight into an outlet, or the list. */
export function decideWorkplaceStep(
  workplaces: readonly Workplace[],
  remembered: WorkplaceChoice | null,
  { pickOutletOfOneMerchant = false }: { pickOutletOfOneMerchant?: boolean } = {},
): WorkplaceStep {
  const places = workplaces
    .filter(isChoosable)
    .flatMap(({ tenant_id, outlets }) => outlets.map(({ id }) => ({ tenantId: tenant_id, outletId: id })));
  if (workplaces.length <= 1 && !(pickOutletOfOneMerchant && places.length > 1)) return { kind: 'single' };
  const known = places.find(
    ({ tenantId, outletId }) => tenantId === remembered?.tenantId && outletId === remembered.outletId,
  );
  const [only, ...others] = places;
  const chosen = known ?? (others.length === 0 ? only : undefined);
  return chosen ? { kind: 'auto', ...chosen } : { kind: 'pick' };
}

/** The business whose unsent work keeps the device, if the account has it. */
export function lockedTenantFor(
  workplaces: readonly Workplace[],
  ownerTenantId: string | null | undefined,
  unsentCount: number,
): string | null {
  if (!ownerTenantId || unsentCount <= 0) return null;
  return workplaces.some(({ tenant_id }) => tenant_id === ownerTenantId) ? ownerTenantId : null;
}

/** Nobody is taken past unsent work without seeing it. */
export const applyLock = (step: WorkplaceStep, lockedTenantId: string | null): WorkplaceStep =>
  lockedTenantId && step.kind === 'auto' && step.tenantId !== lockedTenantId ? { kind: 'pick' } : step;

export const lockOwnerFor = (first: string | null | undefined, second: string | null): string | null =>
  first ?? second;
