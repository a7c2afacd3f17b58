/*
 * Writes two records through the store, looks at a raw one in IndexedDB to see that it is not
 * plain text, then reads both back as a later start would.
 */
import { expect, test, vi } from 'vitest';
import { openDatabase, result } from './indexedDb';
import { secureStore } from './secureStore';

test('keeps values sealed, also for the next start', async () => {
  await Promise.all([secureStore.set('session', 'token-123'), secureStore.set('pairing', 'pair-456')]);

  const database = await openDatabase(indexedDB, 'meradin-secure', ['records']);
  const records = database.transaction('records').objectStore('records');
  const { iv, data } = await result(records.get('session'));
  expect(iv).toHaveLength(12);
  expect(new TextDecoder().decode(data)).not.toContain('token');

  // Forgets the loaded module, so the import below runs it anew with empty variables and must find
  // everything on the disk.
  vi.resetModules();
  const next = (await import('./secureStore')).secureStore;
  expect(await next.get('session')).toBe('token-123');
  expect(await next.get('pairing')).toBe('pair-456');
  await next.delete('session');
  expect(await next.get('session')).toBeNull();
});
