/*
 * Runs whole wipes against caches and files in the document directory. A wipe has to take what
 * earlier runs left behind, spare what is written after it began, and still report a removal that
 * failed.
 */
import { expect, test, vi } from 'vitest';
import { files } from '../../platform/storage/files';
import { wipeCaches } from './cacheWipe';
import { createFileCache, createScopedFileCache } from './fileCache';

test('leaves no cached file, opened in this run or not, and nothing else alone', async () => {
  const directory = files.documentDirectory;
  const cache = createScopedFileCache<string[]>({ name: 'wiped', field: 'tables', scopeKey: 'outletId' });
  await cache.save('A', ['T1']);
  await files.writeText(`${directory}meradin-catalog-v1-B.json`, '{}');
  await files.writeText(`${directory}receipt-photos/1.jpg`, 'x');
  // Not awaited, so the wipe moves the epoch before this write has its turn, and the write is then
  // refused.
  const late = cache.save('A', ['T2']);
  await wipeCaches();
  await late;
  expect([cache.peek('A'), await cache.load('A'), await files.list(directory!)]).toEqual([
    undefined,
    undefined,
    [],
  ]);
  expect(await files.exists(`${directory}receipt-photos/1.jpg`)).toBe(true);
});

test('says when something could not be wiped', async () => {
  await files.writeText(`${files.documentDirectory}meradin-stays-v1.json`, '{}');
  const full = vi.spyOn(files, 'remove').mockRejectedValueOnce(new Error('in use'));
  await expect(wipeCaches()).rejects.toThrow('in use');
  full.mockRestore();
});

test('what is learnt of the next business while it is busy outlives a restart', async () => {
  const start = () => createFileCache<string[]>({ name: 'learnt', field: 'outlets' });
  const cache = start();
  await cache.save(['of the one before']);
  const wipe = wipeCaches();
  // The clear has already queued its removal, so this write comes after it and bears the new
  // epoch, by which the later walk over the files spares it.
  await cache.save(['new']);
  await wipe;
  expect(await start().load()).toEqual(['new']);
});
