/*
 * Writes a value and a commit through one store and reads both through a second on the same
 * database. On the way, localStorage holds one key until the commit is saved; a commit after the
 * second store's start is expected to report false.
 */
import { IDBFactory } from 'fake-indexeddb';
import { expect, test } from 'vitest';
import { createBrowserStore, type StoreBrowser } from './browserStore';

function aBrowser(): StoreBrowser {
  return {
    indexedDB: new IDBFactory(),
    localStorage,
    channel: { postMessage: () => {}, onmessage: null },
    page: new EventTarget(),
    reload: () => {},
  };
}

test('smoke', async () => {
  const b = aBrowser();
  const s = createBrowserStore(b);
  await s.hydrate();
  s.setString('a', '1');
  s.commit([['b', '2']]);
  expect(Object.keys(localStorage)).toHaveLength(1);
  expect(await s.commitsSaved()).toBe(true);
  expect(Object.keys(localStorage)).toHaveLength(0);
  const t = createBrowserStore(b);
  await t.hydrate();
  expect(t.readRange('')).toEqual([
    ['a', '1'],
    ['b', '2'],
  ]);
  expect(s.commit([['c', '2']]));
  expect(await s.commitsSaved()).toBe(false);
});
