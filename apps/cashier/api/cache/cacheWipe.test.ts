import { expect, test, vi } from 'vitest';
import { files } from '../../platform/storage/files';
import { wipeCaches } from './cacheWipe';
import { createScopedFileCache } from './fileCache';

test('leaves no cached file, opened in this run or not, and nothing else alone', async () => {
  const directory = files.documentDirectory;
  const cache = createScopedFileCache<string[]>({ name: 'wiped', field: 'tables', scopeKey: 'outletId' });
  await cache.save('A', ['T1']);
  await files.writeText(`${directory}meradin-catalog-v1-B.json`, '{}');
  await files.writeText(`${directory}receipt-photos/1.jpg`, 'x');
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
