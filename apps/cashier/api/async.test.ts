/*
 * Checks the timing and order of the four helpers from `./async`. Fake timers replace the clock in
 * each test, so a window or limit passes at once and `Date.now()` moves along with it. Where
 * promises are involved, advancing by 0 ms lets their callbacks run before the next look.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { allOf } from '../platform/allOf';
import { createCoalescer, createFreshGate, createLimiter, useSameValueState } from './async';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a limiter starts jobs in order and goes on after one that fails', async () => {
  const started: number[] = [];
  const ends: (() => void)[] = [];
  const run = createLimiter(2);
  const job = (id: number) => () => {
    started.push(id);
    if (id === 3) throw new Error('at once');
    return new Promise<number>((resolve, reject) => ends.push(() => (id === 1 ? reject(id) : resolve(id))));
  };
  const results = Promise.allSettled([1, 2, 3, 4, 5].map((id) => run(job(id))));
  expect(started).toEqual([1, 2]);
  // Job 1 rejects and frees its place. Job 3 takes it, throws and frees it again, so 4 starts too,
  // and `ends` now holds 1, 2 and 4.
  ends[0]!();
  await vi.advanceTimersByTimeAsync(0);
  expect(started).toEqual([1, 2, 3, 4]);
  ends[1]!();
  await vi.advanceTimersByTimeAsync(0);
  allOf(ends)();
  expect((await results).map(({ status }) => status === 'fulfilled')).toEqual([
    false,
    true,
    false,
    true,
    true,
  ]);
});

test('a coalescer runs at the start of a burst and once at the end of each window', () => {
  const times: number[] = [];
  const start = Date.now();
  const { trigger, cancel } = createCoalescer(() => times.push(Date.now() - start), 500);
  const at = (ms: number, action: () => void) => {
    vi.advanceTimersByTime(start + ms - Date.now());
    action();
  };
  at(0, trigger);
  at(100, trigger);
  at(200, trigger);
  at(1200, trigger);
  at(1300, trigger);
  at(1400, cancel);
  at(3000, () => {});
  // 100 and 200 share the run at 500. The window after it stays empty and closes at 1000, so 1200
  // runs at once, and the cancel at 1400 drops the run due at 1700.
  expect(times).toEqual([0, 500, 1200]);
});

test('a gate limits only re-reads and tells the newest', () => {
  const gate = createFreshGate(1000);
  const first = gate.begin();
  expect(first.signal).toBeUndefined();
  gate.invalidate();
  expect(gate.isNewest(first.generation)).toBe(false);
  const [slow, quick] = [gate.begin(), gate.begin()];
  quick.done();
  vi.advanceTimersByTime(1000);
  // `done` stopped the timer of `quick`; an abort leaves the generation as it is.
  expect([slow.signal?.aborted, quick.signal?.aborted]).toEqual([true, false]);
  expect(gate.isNewest(slow.generation)).toBe(true);
});

test('a state ignores a new object that says the same', () => {
  let draws = 0;
  const { result } = renderHook(() => {
    draws += 1;
    return useSameValueState<{ qty: number }>({ qty: 1 });
  });
  const [value, set] = result.current;
  act(() => set({ qty: 1 }));
  expect([draws, result.current[0]]).toEqual([1, value]);
  act(() => set({ qty: 2 }));
  expect(result.current).toEqual([{ qty: 2 }, set]);
});
