/*
 * Exercises the file caches together with the epochs beneath them. Most tests save through one
 * cache and open a second of the same name, which shares no memory with it and so shows what the
 * file holds. Others hold back an answer or a write by hand, to let a save, an edit, a clear or a
 * new epoch overtake it.
 */
import { expect, test, vi } from 'vitest';
import { files } from '../../platform/storage/files';
import { bumpCacheEpoch, cacheEpoch, persistCacheFile, stampEpoch, stampStillCurrent } from './cacheEpoch';
import { createFileCache, createScopedFileCache } from './fileCache';

/**
 * Gives each test a file name of its own, so that no test finds the files of another.
 */
let made = 0;
/** Two starts of the program on the same device: a cache of the same name knows only the files of the other. */
function aTableCache(name = `tables${++made}`, clearsUnseen = false) {
  const cache = createScopedFileCache<string[]>({
    name,
    field: 'tables',
    scopeKey: 'outletId',
    clearsUnseen,
  });
  const file = (outletId: string) => `${files.documentDirectory}meradin-${name}-v1-${outletId}.json`;
  return { ...cache, file, restarted: () => aTableCache(name, clearsUnseen) };
}

test('answers a save at once and after a restart', async () => {
  const cache = aTableCache();
  const saved = cache.save('A', ['T1']);
  expect(cache.peek('A')).toEqual(['T1']);
  await saved;
  expect(await cache.restarted().load('A')).toEqual(['T1']);
});

// Only text that can't be parsed costs the file its place. What parses but doesn't fit is ignored
// and left on the device.
test.each([
  ['torn text', '{"outletId":"A","tabl', false],
  ['another shape', '{"outletId":"A","tables":{}}', true],
  ['no object', 'null', true],
  ['another outlet', '{"outletId":"B","tables":["T1"]}', true],
])('takes nothing from a file with %s', async (_what, text, stays) => {
  const cache = aTableCache();
  await files.writeText(cache.file('A'), text);
  expect(await cache.load('A')).toBeUndefined();
  expect(await cache.load('A')).toBeUndefined();
  expect(await files.exists(cache.file('A'))).toBe(stays);
});

test('a file never replaces what was learnt while it was read', async () => {
  const before = aTableCache();
  await before.save('A', ['old']);

  const saving = before.restarted();
  const load = saving.load('A');
  // The save puts a copy in memory while the file is still being read, so the load drops what it
  // read and answers with the newer copy.
  void saving.save('A', ['new']);
  expect(await load).toEqual(['new']);

  const clearing = before.restarted();
  const late = clearing.load('A');
  // Here no copy appears, but the clear raises the number of the newest knowledge from 0 to 1. The
  // load sees that it moved and keeps nothing.
  const cleared = clearing.clear();
  expect(await late).toBeUndefined();
  await cleared;
  expect(clearing.peek('A')).toBeUndefined();
});

test('two changes at once are both kept', async () => {
  const before = aTableCache();
  await before.save('A', ['T1']);
  const cache = before.restarted();
  const add = (table: string) => cache.edit('A', (known = []) => [...known, table]);
  // Both edits first wait for the same file. Each then takes the copy as it is at that moment, so
  // the second builds on the result of the first.
  await Promise.all([add('T2'), add('T3')]);
  expect(cache.peek('A')).toEqual(['T1', 'T2', 'T3']);
});

test('what another till has changed is not missed for what was changed here while the list was on its way', async () => {
  const cache = aTableCache();
  await cache.save('A', ['T1']);
  let answer = (_tables: string[]) => {};
  const asked = cache.refresh('A', () => new Promise((resolve) => (answer = resolve)));
  // The save is number 1 and the question number 2. An edit keeps number 1, so the answer still
  // counts as newer and is taken, with this change applied to it again. The edit of B must not
  // touch it.
  await cache.edit('A', (known = []) => [...known, 'made here']);
  await cache.edit('B', () => ['elsewhere']);
  answer(['T1', 'made on another till']);
  await asked;
  expect(cache.peek('A')).toEqual(['T1', 'made on another till', 'made here']);
});

test('an answer of the server never replaces newer knowledge', async () => {
  const cache = aTableCache();
  const answers: ((tables: string[]) => void)[] = [];
  const ask = () => cache.refresh('A', () => new Promise((answer) => answers.push(answer)));

  const first = ask();
  const second = ask();
  // Questions are numbered when asked, not when answered: the second has 2, so the first, with 1,
  // comes too late. Further down, the save takes 4 and beats the third question, which has 3.
  answers[1]!(['second']);
  await second;
  answers[0]!(['first']);
  await first;
  expect(cache.peek('A')).toEqual(['second']);

  const third = ask();
  await cache.save('A', ['edited here']);
  answers[2]!(['asked before the edit']);
  await third;
  expect(cache.peek('A')).toEqual(['edited here']);

  const fourth = ask();
  // The fourth question has the highest number and would win by that; only the moved epoch voids
  // its answer.
  bumpCacheEpoch();
  answers[3]!(['of another business']);
  await fourth;
  expect(cache.peek('A')).toEqual(['edited here']);

  await cache.refresh('A', () => Promise.reject(new Error('offline')));
  expect(cache.peek('A')).toEqual(['edited here']);
});

test('a list that the server has not changed is neither told nor written again, and still the newest', async () => {
  const cache = aTableCache();
  const tables = ['T1'];
  await cache.refresh('A', async () => tables);
  const tell = vi.fn();
  cache.subscribe(tell);
  const write = vi.spyOn(files, 'writeText');

  let answer = (_tables: string[]) => {};
  const late = cache.refresh('A', () => new Promise((resolve) => (answer = resolve)));
  // The very same object comes back, so nobody is told and no file is written, but the number
  // rises to 3. The answer to question 2 is therefore dropped.
  await cache.refresh('A', async () => tables);
  answer(['older']);
  await late;
  expect([tell.mock.calls, write.mock.calls, cache.peek('A')]).toEqual([[], [], tables]);
});

test('clears the outlets it has seen, or every file when asked to', async () => {
  for (const clearsUnseen of [false, true]) {
    const before = aTableCache(undefined, clearsUnseen);
    await before.save('A', ['T1']);
    await before.save('B', ['T1']);
    const cache = before.restarted();
    // Only A becomes known to this run. B's file can be found only by listing the directory, which
    // `clearsUnseen` asks for.
    await cache.load('A');
    await cache.clear();
    expect(await files.exists(cache.file('A'))).toBe(false);
    expect(await files.exists(cache.file('B'))).toBe(!clearsUnseen);
  }
});

test('old copies are absent, counted from the save that wrote the file', async () => {
  const options = { name: 'staff', field: 'staff', maxAgeMs: 60_000 };
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  await createFileCache<string[]>(options).save(['Ani']);
  const cache = createFileCache<string[]>(options);
  // Exactly 60,000 ms old is still good; one more is too old, even for the copy already in memory.
  vi.setSystemTime(60_000);
  expect(await cache.load()).toEqual(['Ani']);
  vi.setSystemTime(60_001);
  expect(cache.peek()).toBeUndefined();
  vi.useRealTimers();
});

test('what the server has confirmed all day is as fresh after a restart', async () => {
  const options = { name: 'points', field: 'points', maxAgeMs: 86_400_000 };
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
  const points = ['1'];
  const cache = createFileCache<string[]>(options);
  // The unchanged list is written again at hours 8 and 20, as over an hour has passed since the
  // last write. At hour 40 the file is thus 20 hours old, within the 24 allowed; dated from hour 0
  // it would be absent.
  for (const hour of [0, 8, 20]) {
    vi.setSystemTime(hour * 3_600_000);
    await cache.refresh(async () => points);
  }
  vi.setSystemTime(40 * 3_600_000);
  expect(await createFileCache<string[]>(options).load()).toEqual(points);
  vi.useRealTimers();
});

test('a list that changes all the time is written seldom, and in the end as it is', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const options = { name: 'levels', field: 'levels', fileEveryMs: 5_000 };
  const cache = createFileCache<number[]>(options);
  const onDevice = () => createFileCache<number[]>(options).load();
  // The first save writes at once. The second sets a timer, and the third only replaces the copy
  // in memory that the timer will write.
  await cache.save([1]);
  await cache.save([2]);
  await cache.save([3]);
  expect(await onDevice()).toEqual([1]);
  await vi.advanceTimersByTimeAsync(5_000);
  vi.useRealTimers();
  // The timer doesn't wait for its write, so the file is asked until it has changed.
  await vi.waitFor(async () => expect(await onDevice()).toEqual([3]));
});

test('a wipe undoes the write it meets, and never the newer one behind it', async () => {
  const path = `${files.documentDirectory}meradin-wiped-v1.json`;
  expect(await persistCacheFile(path, 'x', cacheEpoch() - 1)).toBe(false);
  expect(await files.exists(path)).toBe(false);

  const old = persistCacheFile(path, 'old');
  // Lets the old write pass its first check of the epoch, so that the wipe meets it halfway. It
  // then removes its own file before the next one gets its turn.
  await Promise.resolve();
  bumpCacheEpoch();
  const next = persistCacheFile(path, 'new');
  expect(await old).toBe(false);
  expect(await next).toBe(true);
  expect(await files.readText(path)).toBe('new');
});

test('a record is current until the next wipe, and one without a stamp always', () => {
  const record = stampEpoch({}, cacheEpoch());
  expect(stampStillCurrent(record)).toBe(true);
  bumpCacheEpoch();
  expect(stampStillCurrent(record)).toBe(false);
  expect(stampStillCurrent({})).toBe(true);
});
