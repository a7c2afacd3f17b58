/*
 * Runs the motion hooks and checks when they move and when they stand still. The source of the
 * outlet's wish is shared by the whole module, so each test that sets one relies on the reset
 * after it.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { createStore } from '../../platform/createStore';
import { setKurangiAnimasiSource, useReduceMotion } from './reduceMotion';
import { usePlayOnce } from './usePlayOnce';
import { usePop } from './usePop';

const never = { read: () => false, subscribe: () => () => {} };
afterEach(() => act(() => setKurangiAnimasiSource(never)));

test('an outlet that asks for calm stills everything but what carries meaning, until it stops asking', () => {
  const { result } = renderHook(() => [
    useReduceMotion('none'),
    useReduceMotion('os'),
    useReduceMotion('essential'),
  ]);
  expect(result.current).toEqual([false, false, false]);
  const asks = createStore(true);
  // The store's change calls the listener, which drops the remembered answer so that it is read
  // again.
  act(() => setKurangiAnimasiSource({ read: asks.get, subscribe: asks.subscribe }));
  expect(result.current).toEqual([true, true, false]);
  act(() => asks.set(false));
  expect(result.current).toEqual([false, false, false]);
});

test('a source that fails asks for nothing', () => {
  const broken = () => {
    throw new Error('unreadable');
  };
  // Both calls throw: a failed read counts as no, and a failed subscribe leaves nothing to end.
  act(() => setKurangiAnimasiSource({ read: broken, subscribe: broken }));
  expect(renderHook(() => useReduceMotion()).result.current).toBe(false);
});

test('a value pops at each change, never when it first appears', () => {
  const { result, rerender } = renderHook(({ count }) => usePop(count), { initialProps: { count: 1 } });
  expect(result.current).toEqual({});
  rerender({ count: 2 });
  const first = result.current;
  expect(first).toHaveProperty('animationName');
  // The second change takes the other variant of the keyframes; equal ones would not play again.
  rerender({ count: 3 });
  expect(result.current).not.toEqual(first);
});

test('what was cut short does not play again under the same key', () => {
  const { result, rerender } = renderHook(({ key, play }) => usePlayOnce(key, 300, 'none', play), {
    initialProps: { key: 'a', play: true },
  });
  // Has just started, so it is still short of its 300 ms.
  expect(result.current.clock.value).toBeLessThan(300);
  rerender({ key: 'a', play: false });
  expect(result.current.clock.value).toBe(300);
  rerender({ key: 'a', play: true });
  expect(result.current.clock.value).toBe(300);
  // A new key forgets that the old one came to rest, so the clock starts from 0.
  rerender({ key: 'b', play: true });
  expect(result.current.clock.value).toBeLessThan(300);
});
