/*
 * Checks which start, end and minutes are shown for each kind of line, and that lines without a
 * clock show none.
 */
import { expect, test } from 'vitest';
import { detailOfLine, playedTime } from './timeDetail.ts';

/**
 * These 4_000 seconds are 67 minutes when rounded up. Only a `playedMinutes` of 67 therefore
 * proves that there was no break, and a 60-minute package then ends at 1_000 + 3_600 = 4_600.
 */
const times = { startedAt: 1_000, stoppedAt: 5_000 };
const inPackage = { ...times, billedMinutes: 150, packageMinutes: 120 };

test.each([
  ['open time', { ...times, billedMinutes: 75 }, { from: 1_000, to: 5_000, minutes: 75 }],
  ['a package', detailOfLine(inPackage, 'package'), { from: 1_000, minutes: 120 }],
  [
    'a package that was played whole',
    { ...times, billedMinutes: 75, packageMinutes: 60, playedMinutes: 67 },
    { from: 1_000, to: 4_600, minutes: 60 },
  ],
  [
    'a package with a break',
    { ...times, billedMinutes: 60, packageMinutes: 60, playedMinutes: 50 },
    { from: 1_000, minutes: 60 },
  ],
  ['past the package', detailOfLine(inPackage, 'open'), { from: 1_000, minutes: 30, afterPackage: true }],
  ['a ticket', { startedAt: 1_000, billedMinutes: 60 }, { from: 1_000, minutes: 60 }],
  ['a minimum', { minimum: true }, undefined],
  ['food', undefined, undefined],
])('%s', (_what, detail, wanted) => {
  expect(playedTime(detail)).toEqual(wanted);
});
