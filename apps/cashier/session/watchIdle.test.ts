import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setStringSync } from '../api/storage/fastStorage';
import { holdIdleLock } from './idleHolds';
import {
  idleExpiredAtBoot,
  PIN_IDLE_TIMEOUT_MS,
  readLastActivityMs,
  writeLastActivityMs,
} from './lastActivity';
import { type IdleWatch, watchIdle } from './watchIdle';

const MINUTE = 60_000;
const onIdle = vi.fn();
let watch: IdleWatch;
const begin = (sessionStartedAtMs?: number) => {
  watch = watchIdle({ timeoutMs: PIN_IDLE_TIMEOUT_MS, sessionStartedAtMs, onIdle });
};

beforeEach(() => {
  vi.useFakeTimers();
  onIdle.mockClear();
});
afterEach(() => {
  watch?.end();
  vi.useRealTimers();
});

test.each([
  ['nothing is known', true, null, true],
  ['29:59 have passed', true, 30 * MINUTE - 1_000, false],
  ['30:00 have passed', true, 30 * MINUTE, true],
  ['the clock is 59 seconds behind', true, -59_000, false],
  ['the clock is 61 seconds behind', true, -61_000, true],
  ['the lock is off', false, null, false],
])('at the start, when %s', (_what, autoLock, ago, expired) => {
  const now = Date.now();
  expect(idleExpiredAtBoot(autoLock, ago === null ? null : now - ago, now)).toBe(expired);
});

test('locks once, half an hour after the last touch', () => {
  begin();
  vi.advanceTimersByTime(20 * MINUTE);
  watch.noteActivity();
  vi.advanceTimersByTime(29 * MINUTE);
  expect(onIdle).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60 * MINUTE);
  watch.noteActivity();
  expect(onIdle).toHaveBeenCalledTimes(1);
  watch.end();
  expect(readLastActivityMs()).toBeNull();
});

test('time in the background counts as soon as the till is back in front', () => {
  begin();
  vi.setSystemTime(Date.now() + 31 * MINUTE);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(onIdle).toHaveBeenCalledTimes(1);
});

test('an old touch locks the person who was there, not the one who has just come in', () => {
  writeLastActivityMs(Date.now() - 40 * MINUTE);
  begin(Date.now());
  expect(onIdle).not.toHaveBeenCalled();
  watch.end();
  writeLastActivityMs(Date.now() - 40 * MINUTE);
  begin(Date.now() - 60 * MINUTE);
  expect(onIdle).toHaveBeenCalledTimes(1);
});

test('work that holds the lock gets half an hour more when it is done', () => {
  begin();
  const holds = [holdIdleLock(), holdIdleLock()];
  vi.advanceTimersByTime(45 * MINUTE);
  holds[0]?.();
  holds[0]?.();
  vi.advanceTimersByTime(45 * MINUTE);
  expect(onIdle).not.toHaveBeenCalled();
  holds[1]?.();
  vi.advanceTimersByTime(29 * MINUTE);
  expect(onIdle).not.toHaveBeenCalled();
  vi.advanceTimersByTime(MINUTE);
  expect(onIdle).toHaveBeenCalledTimes(1);
});

test('the lock can be turned off', () => {
  setStringSync('meradin.cashier.settings.security.autoLock.v1', '0');
  begin();
  vi.advanceTimersByTime(90 * MINUTE);
  expect(onIdle).not.toHaveBeenCalled();
  setStringSync('meradin.cashier.settings.security.autoLock.v1', '1');
});
