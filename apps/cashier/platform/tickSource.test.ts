/*
 * Checks that a running timer stays with the provider that set it when `setTickSource` changes to
 * another.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { setTickSource, tickClearInterval, tickSetInterval, tickSourceKind } from './tickSource';

afterEach(() => {
  vi.useRealTimers();
  setTickSource(null);
});

test('a timer is ended by who set it, also after a change of source', () => {
  vi.useFakeTimers();
  const tick = vi.fn();
  const fromPage = tickSetInterval(tick, 1000);
  setTickSource({ setInterval: vi.fn(), setTimeout: vi.fn(), clearInterval: vi.fn(), clearTimeout: vi.fn() });
  expect(tickSourceKind()).toBe('worker');
  vi.advanceTimersByTime(1000);
  // Has to reach the page's timers, not the mocked provider; otherwise `tick` would run five times
  // more.
  tickClearInterval(fromPage);
  tickClearInterval(null);
  vi.advanceTimersByTime(5000);
  expect(tick).toHaveBeenCalledTimes(1);
});
