/*
 * Covers the cache of answers by key: one text for equal values, limits by age and number, groups,
 * and reading back after a restart. The clock is faked from 0, so ages are plain differences of
 * small numbers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerOrCopy } from './answerOrCopy';
import { canonicalText, createKeyedCache } from './keyedCache';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

// Keys come out sorted and undefined fields are dropped, so the order in which an object was built
// doesn't matter.
test.each([
  [{ b: 1, a: [true, null], c: undefined }, '{"a":[true,null],"b":1}'],
  [undefined, 'null'],
  ['"', '"\\""'],
])('%j has one text', (value, text) => {
  expect(canonicalText(value)).toBe(text);
});

test('keeps the newest answers of the last while, also over a restart', async () => {
  const options = { name: 'answers', maxAgeMs: 15, maxEntries: 3 };
  const cache = createKeyedCache<number>(options);
  for (const at of [1, 2, 3, 4]) {
    vi.setSystemTime(at);
    await cache.set(`q${at}`, at);
  }
  const known = (from: typeof cache) => ['q1', 'q2', 'q3', 'q4'].map((key) => from.get(key)?.data);
  // Four answers for three places: the oldest has gone.
  expect(known(cache)).toEqual([undefined, 2, 3, 4]);

  const restarted = createKeyedCache<number>(options);
  await restarted.hydrate();
  expect(restarted.get('q4')).toEqual({ savedAt: 4, data: 4 });
  // The answer of 2 is now 16 old and gone; that of 3 is exactly 15 and stays.
  vi.setSystemTime(18);
  expect(known(restarted)).toEqual([undefined, undefined, 3, 4]);
});

test('each group keeps its own, and goes as a whole', async () => {
  const groupOf = (key: string) => key[0]!;
  const cache = createKeyedCache<number>({ name: 'groups', maxAgeMs: 15, maxEntries: 2, groupOf });
  for (const key of ['a1', 'b1', 'b2', 'b3']) await cache.set(key, 1);
  const known = () => ['a1', 'b1', 'b2', 'b3'].filter((key) => cache.get(key));
  // Group b had three keys for two places and lost one, without costing a1 its place.
  expect(known()).toHaveLength(3);
  expect(known()).toContain('a1');
  await cache.removeGroup('b');
  expect(known()).toEqual(['a1']);
});

test('the first answer after a restart leaves the former ones in place', async () => {
  const start = () => createKeyedCache<number>({ name: 'notes', maxAgeMs: 15 });
  await start().set('q1', 1);
  const cache = start();
  await answerOrCopy(cache, 'q2', async () => 2);
  // An error without a refusing status lets the old copy answer.
  const noAnswer = () => Promise.reject(new Error('offline'));
  expect(await answerOrCopy(cache, 'q1', noAnswer)).toBe(1);
});
