import { expect, test } from 'vitest';
import { CACHE_OWNER_TENANT_KEY } from '../../storage/keys';
import { aNote, aSale, idsOf, startOutbox } from '../outbox.fixture';
import type { OutboxEntry } from './entry';

const of = (tenantId: string | undefined, entry: OutboxEntry): OutboxEntry => ({ ...entry, tenantId });
const punch: OutboxEntry = {
  kind: 'attendancePunch',
  clientEventId: 'punch',
  enqueuedAt: '2026-07-01T03:00:00.000Z',
  tenantId: 'A',
  outletId: 'outlet-1',
  deviceId: 'device-1',
  route: 'report',
};

test.each([
  ['its own business', 'B', 'A', 'B', false],
  ['another business', 'B', 'A', 'A', true],
  ['no business, while the lists belong to the active one', undefined, 'A', 'A', false],
  ['no business, while they belong to another', undefined, 'A', 'B', true],
  ['no business at all', undefined, null, 'A', true],
  ['a business, while none is active', 'A', 'A', null, true],
])('a write of %s', async (_, tenantId, listsOf, active, isHeld) => {
  const { editLists, isEntryHeld, setActiveTenant } = await startOutbox();
  setActiveTenant(listsOf);
  editLists(() => ({ queue: [of(listsOf ?? undefined, aSale('first'))] }));
  setActiveTenant(active);
  expect(isEntryHeld(of(tenantId, aNote('a')))).toBe(isHeld);
});

test('work without a business goes to the one whose device it was, and to no other', async () => {
  const { power, setStringSync, ...first } = await startOutbox();
  first.editLists(() => ({ queue: [aSale('unowned'), of('B', aSale('b'))], quarantine: [aNote('refused')] }));
  setStringSync(CACHE_OWNER_TENANT_KEY, 'A');

  const outbox = await startOutbox(power);
  outbox.setActiveTenant('B');
  await outbox.enqueue(aSale('b2'));
  expect(await outbox.adoptLegacyQueue('B')).toBe('held');
  expect(outbox.heldGroups()).toEqual([{ tenantId: null, count: 2 }]);
  expect(await outbox.adoptLegacyQueue('A')).toBe('adopted');
  expect(outbox.heldGroups()).toEqual([{ tenantId: 'A', count: 2 }]);
  expect(await outbox.adoptLegacyQueue('A')).toBe('none');
});

test.each([
  ['wipeQueueLeaving', 'A', 'A', ['b', 'punch']],
  ['wipeQueueLeaving', 'A', 'B', ['none', 'b', 'punch']],
  ['wipeQueueLeaving', null, 'A', ['a', 'none', 'b', 'punch', 'refused']],
  ['discardQueuedOf', 'A', 'B', ['b', 'punch']],
  ['discardForeignQueued', 'A', 'A', ['a', 'punch', 'refused']],
] as const)('%s of %s, on a device of %s', async (discard, tenantId, cacheOwner, staying) => {
  const { power, setStringSync, editLists } = await startOutbox();
  editLists(() => ({
    queue: [of('A', aSale('a')), aSale('none'), of('B', aSale('b')), punch],
    quarantine: [of('A', aNote('refused'))],
  }));
  setStringSync(CACHE_OWNER_TENANT_KEY, cacheOwner);
  const outbox = await startOutbox(power);
  expect(outbox.foreignQueuedCount('A')).toBe(2);
  expect(await outbox.queuedCountOf('A')).toBe(2);
  expect(outbox.outboxOwnerTenantId()).toBe('A');

  await outbox[discard](tenantId as string);
  expect(Object.values(outbox.loadLists()).flatMap(idsOf)).toEqual(staying);
});

test('nothing is sent during a switch, which begins when the running drain has ended', async () => {
  const { beginSwitchHold, endSwitchHold, isDrainHeld, trackDrain } = await startOutbox();
  let ended = false;
  trackDrain(
    new Promise<void>((resolve) => setTimeout(resolve, 5)).then(() => {
      ended = true;
    }),
  );
  await beginSwitchHold('A');
  expect([ended, isDrainHeld()]).toEqual([true, true]);
  endSwitchHold();
  expect(isDrainHeld()).toBe(false);
});
