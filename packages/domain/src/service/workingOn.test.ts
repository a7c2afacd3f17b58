import { expect, test } from 'vitest';
import { workingOn } from './workingOn.ts';

const [friday, sunday] = ['2026-03-20', '2026-03-22'];
const on = [{ business_date: sunday, status: 'on' }];
const off = [{ business_date: friday, status: 'off' }];

test.each([
  ['an ordinary day', friday, {}, true],
  ['a weekly day off', sunday, {}, false],
  ['a day off on which they come after all', sunday, { days: on }, true],
  ['a day on which they are ill', friday, { days: off }, false],
  ['who has left', sunday, { days: on, archived_at: '2026-01-01T00:00:00.000Z' }, false],
  ['who has left since', friday, { archived_at: '2026-03-21T00:00:00.000Z' }, true],
  ['who doesn’t serve', friday, { serves: false }, false],
])('%s', (_, date, person, expected) => {
  expect(workingOn({ serves: true, regular_days_off: [7], days: [], ...person }, date)).toBe(expected);
});
