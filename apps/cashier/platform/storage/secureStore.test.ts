/*
 * Tests the sealed store on IndexedDB: what lies on the disk, what a new start can still open, and
 * which of several overlapping changes wins.
 */
import { expect, test, vi } from 'vitest';
import { connectTo, result } from './indexedDb';
import { secureStore } from './secureStore';

test('keeps values sealed, also for the next start', async () => {
  // Both are the first to need the seal key and have to end up with the same one, or one value
  // could not be opened later.
  await Promise.all([secureStore.set('session', 'token-123'), secureStore.set('pairing', 'pair-456')]);

  const disk = await connectTo(() => indexedDB, 'meradin-secure', ['records']).begin('readonly');
  const { iv, data } = await result(disk.objectStore('records').get('session'));
  expect(iv).toHaveLength(12);
  expect(new TextDecoder().decode(data)).not.toContain('token');

  // The new module holds no key in memory and must find the stored one.
  vi.resetModules();
  const next = (await import('./secureStore')).secureStore;
  expect(await next.get('session')).toBe('token-123');
  expect(await next.get('pairing')).toBe('pair-456');
  await next.delete('session');
  expect(await next.get('session')).toBeNull();
});

test('the last of several changes stays, however long the sealing of an earlier one takes', async () => {
  const encrypt = crypto.subtle.encrypt.bind(crypto.subtle);
  // Only the first sealing is delayed. Without turns, 'old' would be written some 50 ms after
  // 'new' and replace it.
  vi.spyOn(crypto.subtle, 'encrypt').mockImplementationOnce(async (...sealing) => {
    await new Promise((resolve) => setTimeout(resolve, 50));
    return encrypt(...sealing);
  });
  await Promise.all([secureStore.set('session', 'old'), secureStore.set('session', 'new')]);
  expect(await secureStore.get('session')).toBe('new');

  // A deletion needs no sealing, so without turns it could overtake the `set` before it.
  await Promise.all([secureStore.set('session', 'old'), secureStore.delete('session')]);
  expect(await secureStore.get('session')).toBeNull();
});
