/*
 * Checks how a named or picked report period becomes a first and a last business day, and how
 * stepping moves it. Tables of fixed dates come first; they pin month lengths, the leap day, the
 * turn of the year and the cut at today. Two property tests then feed results back in: a period is
 * resolved again on a later day, and a step back is followed by a step on.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { addDays, daysBetween } from './businessDay.ts';
import {
  monthPeriod,
  type PeriodName,
  periodAsOf,
  periodOf,
  pickedPeriod,
  rangeAllowed,
  stepPeriod,
} from './reportPeriod.ts';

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
  // A full day does as well as a month, since just its first seven characters are read.
  expect(monthPeriod('2024-01-15', '2024-02-10')).toMatchObject({ from: '2024-01-01', to: '2024-01-31' });
});

// Both ends count: 1 January to 30 March is 31 + 29 + 30 = 90 days, the most that is allowed by
// default. The last two rows fail for ending after today and for ending before they begin.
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
  ['30', -1, '2024-01-11', '2024-02-09'],
  ['month', -1, '2024-02-01', '2024-02-29'],
  ['lastMonth', 1, '2024-03-01', '2024-03-10'],
] as const)('%s, %i further, is %s to %s', (preset, step, from, to) => {
  const today = '2024-03-10';
  const next = stepPeriod(periodOf(preset, today)!, step, today);
  expect(next).toMatchObject({ from, to });
  expect(stepPeriod(periodOf('today', today)!, 1, today)).toBeNull();
});

test.each([
  ['week', '2026-12-21', '2026-12-21', '2026-12-21'],
  ['week', '2027-01-03', '2026-12-28', '2027-01-03'],
  ['2026-12', '2026-12-07', '2026-12-01', '2026-12-07'],
  ['2026-12', '2027-01-03', '2026-12-01', '2026-12-31'],
  // Where midnight is still to come.
  ['2027-01', '2026-12-31', '2026-12-01', '2026-12-31'],
] as const)('%s at %s', (name, today, from, to) => {
  expect(periodAsOf(name, today)).toMatchObject({ from, to });
});

/**
 * Lies within 2026-11, so that this name has begun on whichever day is drawn.
 */
const FIRST = '2026-11-20';
const aDay = fc.nat(400).map((days) => addDays(FIRST, days));
const aName = fc.constantFrom<PeriodName>(
  ...(['today', 'yesterday', 'week', '7', '30', '90', 'month', 'lastMonth', '2026-11'] as const),
);

test('what has a name stands for the days of that name, whenever it was chosen and wherever it was handed on', () => {
  fc.assert(
    fc.property(aName, aDay, fc.nat(60), (name, chosenOn, later) => {
      const today = addDays(chosenOn, later);
      expect(periodAsOf(periodAsOf(name, chosenOn), today)).toEqual(periodAsOf(name, today));
    }),
  );
});

test('one step back ends right before, is as long, and one step on leads back', () => {
  // How many days lie between the first and the last, and how long ago the last was: [6, 0] is the
  // seven days up to today.
  const picked = fc.tuple(fc.nat(89), fc.nat(40));
  fc.assert(
    fc.property(fc.oneof(aName, picked), aDay, (chosen, today) => {
      const period =
        typeof chosen === 'string'
          ? periodAsOf(chosen, today)
          : pickedPeriod(addDays(today, -chosen[0] - chosen[1]), addDays(today, -chosen[1]), today);
      const { from, to } = period;
      const back = stepPeriod(period, -1, today)!;
      expect(addDays(back.to, 1)).toBe(from);
      const isMonth = back.from.endsWith('-01') && back.from.slice(0, 7) === back.to.slice(0, 7);
      if (!isMonth) expect(daysBetween(back.from, back.to)).toBe(daysBetween(from, to));
      // A month name is left out, because on the 1st it covers one day, yet steps back to a whole
      // month.
      if (from === to && !/onth|^2/.test(period.preset)) expect(back.from).toBe(back.to);
      // Days that were picked may be as many as the month before them has, which is followed by a whole one.
      const isMonthByChance = isMonth && period.preset === 'custom' && !addDays(to, 1).endsWith('-01');
      // With 31 March 2027 as today, 1 to 28 March steps back to all of February, and from there
      // on to 1 to 31 March.
      if (!isMonthByChance) expect(stepPeriod(back, 1, today)).toMatchObject({ from, to });
    }),
  );
});
