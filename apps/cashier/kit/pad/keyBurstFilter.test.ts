import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createKeyBurstFilter } from './keyBurstFilter';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Types keys with the time between them, in steps of 20 ms. */
function type(keys: string) {
  const emitted: string[] = [];
  const filter = createKeyBurstFilter({ gapMs: 50, emit: (key: string) => emitted.push(key) });
  for (const key of keys) {
    vi.advanceTimersByTime(20);
    if (key === '<') filter.push('back');
    else if (key !== ' ') filter.push(key);
  }
  const atOnce = emitted.join('');
  vi.advanceTimersByTime(50);
  return { atOnce, after: emitted.join('') };
}

test.each([
  ['three quick digits wait, and come together', '123', '', '123'],
  ['four are dropped, with all that follow quickly', '8991234567890', '', ''],
  ['so is what comes a little late', '89912   34567890', '', ''],
  ['a hand that goes on later is heard again', '1234      5', '', '5'],
  ['a hand is heard in order', '1   2   3   4', '123', '1234'],
  ['a correction doesn’t wait', '12<', '12back', '12back'],
])('%s', (_, keys, atOnce, after) => {
  expect(type(keys)).toEqual({ atOnce, after });
});
