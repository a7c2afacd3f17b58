import { expect, test } from 'vitest';
import { monthPeriod, periodOf, rangeAllowed, stepPeriod } from './reportPeriod.ts';

test.each([
  ['today', '2024-03-03', '2024-03-03', '2024-03-03'],
  ['yesterday', '2024-03-01', '2024-02-29', '2024-02-29'],
  ['7', '2024-03-03', '2024-02-26', '2024-03-03'],
  ['90', '2024-03-30', '2024-01-01', '2024-03-30'],
  ['month', '2024-02-29', '2024-02-01', '2024-02-29'],
  ['lastMonth', '2025-01-15', '2024-12-01', '2024-12-31'],
  ['lastMonth', '2024-03-31', '2024-02-01', '2024-02-29'],
])('%s at %s', (preset, today, from, to) => {
  expect(periodOf(preset, today)).toEqual({ preset, from, to });
});

test('a month ends today at the latest', () => {
  expect(monthPeriod('2024-02', '2024-02-10')).toMatchObject({ from: '2024-02-01', to: '2024-02-10' });
  expect(monthPeriod('2024-01-15', '2024-02-10')).toMatchObject({ from: '2024-01-01', to: '2024-01-31' });
});

test.each([
  ['2024-01-01', '2024-03-30', true],
  ['2024-01-01', '2024-03-31', false],
  ['2024-04-01', '2024-04-02', false],
  ['2024-03-02', '2024-03-01', false],
])('from %s to %s may be asked for on 1 April: %s', (from, to, allowed) => {
  expect(rangeAllowed(from, to, '2024-04-01')).toBe(allowed);
});

test.each([
  ['today', -1, '2024-03-09', '2024-03-09'],
  ['7', -1, '2024-02-26', '2024-03-03'],
  ['month', -1, '2024-02-01', '2024-02-29'],
  ['lastMonth', 1, '2024-03-01', '2024-03-10'],
] as const)('%s, %i further, is %s to %s', (preset, step, from, to) => {
  const today = '2024-03-10';
  const next = stepPeriod(periodOf(preset, today)!, step, today);
  expect(next).toMatchObject({ from, to });
  expect(stepPeriod(periodOf('today', today)!, 1, today)).toBeNull();
});
