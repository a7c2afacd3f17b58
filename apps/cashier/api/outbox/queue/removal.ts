import { withoutStops } from '../refused/rentalStops';
import { betweenDrains } from '../running';
import { slots } from '../slots';
import type { OutboxEntry } from './entry';
import { getBootCacheOwner } from './guard';
import { editLists, type Lists, loadLists } from './lists';
import { belongsToTill, effectiveTenant } from './owner';

/**
 * Takes the chosen entries out of both lists, with what has no meaning without them: the stops that a close of a
 * bill carries along, and the print states of the kitchen. A person's wish waits for the drain first.
 */
export function removeEntries(choose: (lists: Lists) => readonly OutboxEntry[]): readonly OutboxEntry[] {
  const chosen = choose(loadLists());
  if (chosen.length === 0) return chosen;
  const gone = new Set(chosen);
  const stops = new Set(
    chosen.filter(({ kind }) => kind === 'rentalStop').map((entry) => entry.clientEventId),
  );
  const rest = (list: readonly OutboxEntry[]) =>
    withoutStops(
      list.filter((entry) => !gone.has(entry)),
      (stop) => stops.has(stop.client_event_id),
    );
  editLists(({ queue, quarantine }) => ({ queue: rest(queue), quarantine: rest(quarantine) }));

  const { queue, quarantine } = loadLists();
  const staying = new Set([...queue, ...quarantine].map((entry) => entry.clientEventId));
  const ids = chosen.map((entry) => entry.clientEventId).filter((id) => !staying.has(id));
  slots.deletePrintStates(ids).catch((error) => console.warn('outbox: print states stayed', error));
  return chosen;
}

/** Drops unsent work for good; answers how many entries. */
export function discardWhere(matches: (entry: OutboxEntry) => boolean): Promise<number> {
  return betweenDrains(
    () => removeEntries(({ queue, quarantine }) => [...queue, ...quarantine].filter(matches)).length,
  );
}

const discardBusiness = (isLeft: (tenant: string | null) => boolean) =>
  discardWhere((entry) => !belongsToTill(entry) && isLeft(effectiveTenant(entry)));

export const discardForeignQueued = (tenantId: string) => discardBusiness((tenant) => tenant !== tenantId);

export const discardQueuedOf = (tenantId: string) =>
  discardBusiness((tenant) => tenant === null || tenant === tenantId);

/** Work without a known business goes only with the business that the device was started with. */
export const wipeQueueLeaving = (tenantId: string | null) =>
  discardBusiness((tenant) => tenantId !== null && (tenant ?? getBootCacheOwner()) === tenantId);
