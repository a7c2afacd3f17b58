import type { Workplace } from '@meradin/wire/session/me';
import { ensureCachesForTenant } from '../../api/clearCaches';
import { getLastPairSelfError } from '../../api/device/pairDeviceSelf';
import { getPairing, pairSelfFromSession } from '../../api/device/pairing';
import { apiErrorCode } from '../../api/http/errors';
import { isApiConfigured } from '../../api/http/serverAddress';
import { outboxOwnerTenantId, queuedCountOf } from '../../api/outbox/queue/owner';
import { discardQueuedOf } from '../../api/outbox/queue/removal';
import { refreshBusinessData } from '../../api/preload';
import { createStore, useStore } from '../../platform/createStore';
import { API_UNSET } from '../../shell/notices/pairingFailureCopy';
import { loadRememberedWorkplace, rememberWorkplace } from './rememberedWorkplace';
import { applyLock, decideWorkplaceStep, lockedTenantFor } from './workplaceStep';
import { fetchWorkplaces, isChoosable } from './workplaces';

/** How far a device without an outlet has got. */
export type WorkplaceSearch =
  | { kind: 'looking' }
  | {
      kind: 'pick';
      workplaces: Workplace[];
      lockedTenantId: string | null;
      unsentCount: number;
      busyOutletId?: string;
      errors?: Partial<Record<string, string>>;
    }
  /** With the code of `getLastPairSelfError`. */
  | { kind: 'failed'; reason: string | null };

const search = createStore<WorkplaceSearch>({ kind: 'looking' }, 'device');
export const useWorkplaceSearch = (): WorkplaceSearch => useStore(search);

let finding: Promise<void> | null = null;

/** Takes a device that works for no outlet yet to one, or finds out what a person has to choose. Never fails. */
export function findWorkplace(): Promise<void> {
  finding ??= find()
    .catch((error) => {
      console.warn('workplace: the search failed', error);
      search.set({ kind: 'failed', reason: null });
    })
    .finally(() => {
      finding = null;
    });
  return finding;
}

async function find(): Promise<void> {
  if (getPairing()) return;
  search.set({ kind: 'looking' });
  let workplaces: Workplace[];
  try {
    workplaces = await fetchWorkplaces();
  } catch (error) {
    return search.set({ kind: 'failed', reason: failureOf(error) });
  }
  const owner = outboxOwnerTenantId();
  const unsentCount = owner ? await queuedCountOf(owner).catch(() => 0) : 0;
  const lockedTenantId = lockedTenantFor(workplaces, owner, unsentCount);
  const options = { pickOutletOfOneMerchant: true };
  const step = applyLock(decideWorkplaceStep(workplaces, loadRememberedWorkplace(), options), lockedTenantId);
  if (step.kind === 'pick' && workplaces.some(isChoosable)) {
    return search.set({ kind: 'pick', workplaces, lockedTenantId, unsentCount });
  }
  const place = step.kind === 'auto' ? step : undefined;
  const reason = await enterWorkplace(place?.tenantId ?? workplaces[0]?.tenant_id, place?.outletId);
  if (reason) search.set({ kind: 'failed', reason });
}

function failureOf(error: unknown): string {
  if (!isApiConfigured()) return API_UNSET;
  const { status } = error as { status?: number };
  if (status === undefined) return 'network';
  return (status < 500 && apiErrorCode(error)) || `http_${status}`;
}

/** From the list. A failure shows at its outlet. */
export async function chooseWorkplace(tenantId: string, outletId: string): Promise<void> {
  const list = search.get();
  if (list.kind !== 'pick' || list.busyOutletId) return;
  search.set({ ...list, busyOutletId: outletId, errors: undefined });
  const reason = await enterWorkplace(tenantId, outletId);
  search.set({ ...list, errors: reason ? { [outletId]: reason } : undefined });
}

/** After the person has agreed: the unsent work no longer keeps the device in its business. */
export async function discardLockedWork(): Promise<void> {
  const list = search.get();
  if (list.kind !== 'pick' || !list.lockedTenantId) return;
  await discardQueuedOf(list.lockedTenantId);
  search.set({ ...list, lockedTenantId: null, unsentCount: 0 });
}

/** Answers why it failed; null when the device works there now. */
async function enterWorkplace(tenantId?: string, outletId?: string): Promise<string | null> {
  const pairing = await pairSelfFromSession(outletId, tenantId);
  if (!pairing) return getLastPairSelfError() ?? 'network';
  rememberWorkplace(pairing.tenantId, pairing.outletId);
  // A failure here shows at the gate, which does the same before it lets anyone in.
  await ensureCachesForTenant(pairing.tenantId).catch(() => undefined);
  // Members and offers are read as soon as somebody signs in, and what came before the choice is gone now.
  void refreshBusinessData();
  return null;
}
