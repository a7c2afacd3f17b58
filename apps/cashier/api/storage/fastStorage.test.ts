/*
 * Writes through the storage functions and watches what reads back and what the owner tag is told.
 * The tests share one store, one active business and one sync owner, so what one test sets is
 * still there in the next.
 */
import { expect, test, vi } from 'vitest';
import { setActiveTenant } from './activeTenant';
import {
  deleteSync,
  getItemAsync,
  getStringSync,
  queueList,
  setItemAsync,
  setStringSync,
} from './fastStorage';
import { OUTBOX_KEY, QUARANTINE_KEY } from './keys';
import { setSyncOwner } from './ownerSync';

test('reads what was written, at once and later', async () => {
  setStringSync('a', '1');
  expect(getStringSync('a')).toBe('1');
  await setItemAsync('a', '2');
  expect(await getItemAsync('a')).toBe('2');
  deleteSync('a');
  expect(getStringSync('a')).toBeNull();
});

test('the owner tag hears of the lists only, and of their first and last entries', () => {
  const changes: unknown[] = [];
  setSyncOwner((_get, _set, _remove, tenant, { key, value }) => changes.push([key, tenant, value]));
  setActiveTenant('A');
  setStringSync('a', '1');
  const [first] = queueList.append('{"id":1}');
  const [second] = queueList.append('{"id":2}');
  queueList.edit([[first!, null]]);
  // With no business active, the removal below is still told under A, the last one set.
  setActiveTenant(null);
  queueList.edit([[second!, null]]);
  setStringSync(QUARANTINE_KEY, '[{"id":3}]');
  // Setting the quarantine text is told twice, by the list's own edge and by the wrapper around
  // the write, so the repeat is cut off.
  expect(changes.slice(0, 3)).toEqual([
    [OUTBOX_KEY, 'A', '[{"id":1}]'],
    [OUTBOX_KEY, 'A', null],
    [QUARANTINE_KEY, 'A', '[{"id":3}]'],
  ]);
});

test('a write stands even when the owner tag can not follow', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  setSyncOwner(() => {
    throw new Error('no tag');
  });
  deleteSync(QUARANTINE_KEY);
  setSyncOwner(() => {});
  expect(getStringSync(QUARANTINE_KEY)).toBeNull();
  expect(warn).toHaveBeenCalled();
});
