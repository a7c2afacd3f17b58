/*
 * Checks when a unit counts as uncleaned, at the seconds around the end of its cleaning time.
 */
import { expect, test } from 'vitest';
import { uncleanedNow } from './uncleaned';

// The last stop is at second 1,000, so five minutes end at 1,300: still uncleaned at 1,299, over
// at 1,300 itself.
test.each([
  ['somebody has to say so', 'dirty', {}, 5_000, { until: null }],
  [
    'a while after the guests',
    'clean',
    { dirty_after_stop: 'minutes', dirty_after_stop_minutes: 5 },
    1_299,
    { until: 1_300 },
  ],
  ['then it is over', 'clean', { dirty_after_stop: 'minutes', dirty_after_stop_minutes: 5 }, 1_300, null],
  ['no rule', 'clean', { dirty_after_stop: 'never' }, 1_001, null],
] as const)('%s', (_what, cleaning_status, rules, now, wanted) => {
  expect(uncleanedNow({ cleaning_status }, rules, 1_000, now)).toEqual(wanted);
});
