/*
 * Gives tests a whole outbox with fresh module state over a store that they can keep. Passing the
 * returned `power` to a second `startOutbox` plays a restart: what was only in memory is gone,
 * what the store holds is read again. The builders below make the entries to queue.
 */
import { vi } from 'vitest';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { aSaleBody } from './bodies.fixture';
import type { EntryOf, OutboxEntry } from './queue/entry';

/** Starts the program anew over a disk that outlives it. */
export async function startOutbox(power = createPowerCutStore()) {
  // Without this the imports below would return the modules already loaded, with their maps and
  // flags still filled.
  vi.resetModules();
  // Must come before the imports; `doMock` isn't hoisted, so it can use `power`.
  vi.doMock('../../platform/storage/fastStore', () => ({ fastStore: power.store }));
  const modules = await Promise.all([
    import('../storage/activeTenant'),
    import('../storage/fastStorage'),
    import('../storage/unreadable'),
    import('./queue/counts'),
    import('./queue/guard'),
    import('./queue/lists'),
    import('./refused/missedRental'),
    import('./queue/owner'),
    import('./queue/purge'),
    import('./refused/quarantine'),
    import('./queue/queue'),
    import('./queue/removal'),
    import('./running'),
    import('./ids/serverIds'),
    import('./slots'),
  ]);
  // By position: the names must keep the order of the imports above.
  const [
    tenant,
    storage,
    unreadable,
    counts,
    guard,
    lists,
    missed,
    owner,
    purge,
    quarantine,
    queue,
    removal,
    running,
    ids,
    slots,
  ] = modules;
  guard.installOutboxTenantGuard();
  return {
    power,
    ...tenant,
    ...storage,
    ...unreadable,
    ...counts,
    ...guard,
    ...lists,
    ...missed,
    ...owner,
    ...purge,
    ...quarantine,
    ...queue,
    ...removal,
    ...running,
    ...ids,
    ...slots,
  };
}

const enqueuedAt = '2026-07-01T03:00:00.000Z';

/**
 * `more` is spread last and wins, but the body is still built from the `clientEventId` argument.
 */
export const aSale = (clientEventId: string, more: Partial<EntryOf<'sale'>> = {}): EntryOf<'sale'> => ({
  kind: 'sale',
  clientEventId,
  enqueuedAt,
  body: aSaleBody(clientEventId),
  ...more,
});

export const aNote = (clientEventId: string, orderId = 'order-1'): EntryOf<'addOrderNote'> => ({
  kind: 'addOrderNote',
  clientEventId,
  enqueuedAt,
  orderId,
  body: 'No sugar',
  actorUserId: 'user-1',
});

export const idsOf = (entries: readonly OutboxEntry[]) => entries.map(({ clientEventId }) => clientEventId);
