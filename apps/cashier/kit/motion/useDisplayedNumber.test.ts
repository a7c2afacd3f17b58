/*
 * Steps a fake clock through a count that is redirected midway.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useDisplayedNumber } from './useDisplayedNumber';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('counts fast at first, turns round from where it is, and ends exactly', () => {
  const { result, rerender } = renderHook((value) => useDisplayedNumber(value), { initialProps: 10_000 });
  const after = (ms: number) => {
    act(() => vi.advanceTimersByTime(ms));
    return result.current;
  };
  rerender(20_000);
  // The last step before 180 ms falls at 166 ms and shows about 18,435; an even count would be at
  // about 14,600.
  const half = after(180);
  expect(half).toBeGreaterThan(17_000);
  expect(half).toBeLessThan(20_000);

  rerender(5_000);
  expect(after(16)).toBeLessThan(half);
  expect(after(360)).toBe(5_000);
});
