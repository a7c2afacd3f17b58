import { getActiveTenant, getLastActiveTenant } from '../../storage/activeTenant';
import { getStringSync } from '../../storage/fastStorage';
import { CACHE_OWNER_TENANT_KEY } from '../../storage/keys';
import { setSyncOwner } from '../../storage/ownerSync';
import { betweenDrains, drainSettled } from '../running';
import type { OutboxEntry } from './entry';
import { editLists, getLists, loadLists } from './lists';
import { effectiveTenant, readOwner, tagLists } from './owner';

/** Whose cached data the device held when the program started. */
let bootCacheOwner: string | null = null;
export const getBootCacheOwner = () => bootCacheOwner;

/** Once at the start, after the store has opened and before anything can send. */
export function installOutboxTenantGuard() {
  bootCacheOwner = getStringSync(CACHE_OWNER_TENANT_KEY) || null;
  setSyncOwner(tagLists);
}

/** An entry waits until its business is the active one; one without a known business, until it gets one. */
export function isEntryHeld(entry: OutboxEntry): boolean {
  const tenant = effectiveTenant(entry);
  return !tenant || tenant !== getActiveTenant();
}

let switching: { from: string | null } | null = null;

/** Nothing is sent while the device moves to another workplace. */
export const isDrainHeld = () => switching !== null;

/** Resolves when nothing is under way any more. Whoever calls it ends the hold, whatever comes of the switch. */
export function beginSwitchHold(from: string | null): Promise<void> {
  switching = { from };
  return drainSettled();
}

export function endSwitchHold() {
  switching = null;
}

/** The business that a write made now belongs to. During a switch that is still the one being left. */
export const writingTenant = () => switching?.from ?? getActiveTenant() ?? getLastActiveTenant();

/** Gives the entries without a known business to this one, when the device's data was its own at the start. */
export async function adoptLegacyQueue(
  tenantId: string | null | undefined,
): Promise<'none' | 'held' | 'adopted'> {
  const { queue, quarantine } = loadLists();
  if (readOwner() || ![...queue, ...quarantine].some(isUnstamped)) return 'none';
  if (!tenantId || tenantId !== bootCacheOwner) return 'held';
  await stampUnstamped(tenantId);
  return 'adopted';
}

const isUnstamped = ({ tenantId }: OutboxEntry) => !tenantId;

export function stampUnstamped(tenantId: string): Promise<number> {
  return betweenDrains(() => {
    let count = 0;
    const stamp = (entry: OutboxEntry): OutboxEntry => {
      if (entry.tenantId) return entry;
      count += 1;
      return { ...entry, tenantId };
    };
    editLists(({ queue, quarantine }) => ({ queue: queue.map(stamp), quarantine: quarantine.map(stamp) }));
    return count;
  });
}

/** What waits for other businesses, the most first. */
export function heldGroups(): { tenantId: string | null; count: number }[] {
  const { queue, quarantine } = getLists();
  const counts = new Map<string | null, number>();
  for (const entry of [...queue, ...quarantine].filter(isEntryHeld)) {
    const tenantId = effectiveTenant(entry);
    counts.set(tenantId, (counts.get(tenantId) ?? 0) + 1);
  }
  return Array.from(counts, ([tenantId, count]) => ({ tenantId, count })).sort(
    (a, b) => b.count - a.count || ((a.tenantId ?? '') < (b.tenantId ?? '') ? -1 : 1),
  );
}
