/*
 * Sends each kind of write twice, as after a lost answer, and expects a single effect in the
 * database. A second test queues records that name each other by local ids and drains them in one
 * go, to see that the server's ids are filled in along the way.
 */
import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { users } from '../../../../server/src/core/identity';
import { startTillServer } from '../../../testing/startTillServer';
import type { OutboxEntryKind } from '../queue/entry';
import { openShop } from '../shop.fixture';
import { kindRows } from './kindRows.fixture';
import { furnish, type Place, sendTwice } from './place.fixture';

const server = await startTillServer();

test.each(Object.keys(kindRows) as (keyof typeof kindRows)[])(
  '%s: a lost answer does no harm',
  async (kind) => {
    const place = await furnish(await openShop(server));
    // Catalog and people are a manager's work.
    if (/^item|^area|Avail|Bundle|createStaff/.test(kind))
      place.db.update(users, place.cashierId, { role: 'manager' });
    const [write, count] = kindRows[kind] as [(place: Place) => object, (place: Place) => unknown];
    await sendTwice(server, place, kind, await write(place));
    // Zero would mean that the write was lost, two that the repeat was taken for a new one.
    expect(count(place)).toBe(1);
  },
);

test('records that were made on the device are filled in where others name them', async () => {
  const place = await furnish(await openShop(server));
  const { till, db, itemId, bundleId, variantId } = place;
  db.update(users, place.cashierId, { role: 'manager' });
  const write = (kind: OutboxEntryKind, fields: object) =>
    till.enqueue({
      kind,
      clientEventId: randomUUID(),
      enqueuedAt: new Date().toISOString(),
      ...fields,
    } as never);
  // Ids that only the device knows. The entries below use them before the server has given any of
  // its own.
  const [localSlotId, localOptionId] = ['bslot-local-1', 'bopt-local-1'];
  const slot = { name: 'Minuman', min_pick: 1, max_pick: 1 };
  // The order matters: the slot comes before its option, and both before their patches, since each
  // later entry needs an id that an earlier one brings.
  await write('createBundleSlot', { itemId: bundleId, localSlotId, body: slot });
  await write('createBundleSlotOption', {
    slotId: localSlotId,
    localOptionId,
    body: { item_variant_id: variantId, upcharge_minor: 0 },
  });
  await write('patchBundleSlot', { slotId: localSlotId, body: { max_pick: 2 } });
  await write('patchBundleSlotOption', { optionId: localOptionId, body: { upcharge_minor: 3_000 } });
  const period = { label: 'Lebaran', starts_at: '2026-03-20', ends_at: '2026-03-25' };
  await write('createAvailabilityPeriod', { itemId, body: period });
  await write('deleteAvailabilityPeriod', { periodId: randomUUID() });
  // No entry creates this slot, so its id can never be filled in. It must end in quarantine alone,
  // without holding up the others.
  await write('patchBundleSlot', { slotId: 'bslot-local-gone', body: {} });
  await till.drain();

  expect(till.loadLists()).toMatchObject({
    queue: [],
    quarantine: [{ lastError: 'parent slot bslot-local-gone not yet synced' }],
  });
  // The slot was created with a `max_pick` of 1, so the 2 shows that the patch has found it by its
  // local id.
  expect(db.select('SELECT name, max_pick FROM bundle_slots')).toEqual([{ name: 'Minuman', max_pick: 2 }]);
  expect(db.select('SELECT upcharge_minor FROM bundle_slot_options')).toEqual([{ upcharge_minor: 3_000 }]);
  expect(db.select('SELECT label FROM availability_periods')).toEqual([{ label: 'Lebaran' }]);
});
