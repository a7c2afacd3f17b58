/*
 * Checks how far a session falls short of its minimum spend, how food is shared out between
 * sessions, and which seconds count towards an hourly minimum. The shortfall cases change single
 * fields of one hourly example.
 */
import { expect, test } from 'vitest';
import { rentalMinimumLines, secondsForMinimum } from './minimumLines.ts';
import { type RentalMinSpendInput, rentalMinSpendShortfall } from './minSpend.ts';

// Unchanged, 61 minutes make two hours and require 100,000; time and food count 60,000, so 40,000
// is missing, plus 4,000 tax. With nett, 66,000 counts and the missing 34,000 already holds its
// tax.
test.each<[string, Partial<RentalMinSpendInput>, number[]]>([
  ['a started hour counts whole', {}, [100_000, 40_000, 4_000, 44_000]],
  ['one minimum for the session', { basis: 'session', amount: 70_000 }, [70_000, 10_000, 1_000, 11_000]],
  ['tax counts towards a nett minimum', { nett: true }, [100_000, 30_909, 3_091, 34_000]],
  ['enough was spent', { fnbNet: 90_000 }, [100_000, 0, 0, 0]],
  ['nothing played yet', { activeSeconds: 0 }, [50_000, 0, 0, 0]],
])('%s', (_, over, expected) => {
  const { required, shortfallNet, shortfallTax, shortfallGross } = rentalMinSpendShortfall({
    activeSeconds: 61 * 60,
    basis: 'hour',
    amount: 50_000,
    nett: false,
    timeNet: 40_000,
    timeTax: 4_000,
    fnbNet: 20_000,
    fnbTax: 2_000,
    pajakHiburanBp: 1000,
    ...over,
  });
  expect([required, shortfallNet, shortfallTax, shortfallGross]).toEqual(expected);
});

test('food counts towards the minimum of one unit only', () => {
  const played = {
    minSpend: { amount: 100_000, basis: 'session', nett: false },
    activeSeconds: 3_600,
    timeNet: 30_000,
    timeTax: 3_000,
    pajakHiburanBp: 1_000,
  };
  const sessions = [
    { id: 'a', ...played },
    { id: 'free', ...played, minSpend: null },
    { id: 'b', ...played },
  ];
  // Session a lacks 70,000 and uses that much of the food; the 20,000 left over lowers b from
  // 70,000 to 50,000.
  expect(rentalMinimumLines(sessions, { net: 90_000, tax: 9_000 })).toEqual([
    { sessionId: 'b', bp: 1_000, net: 50_000, tax: 5_000 },
  ]);
});

test.each([
  ['within the grace', 10_801, 180, 10_800],
  ['past it', 11_400, 195, 11_400],
])('an hour that was begun %s', (_, activeSeconds, billedMinutes, counted) => {
  expect(secondsForMinimum({ activeSeconds, billedMinutes, packageMinutesCovered: 0 })).toBe(counted);
});
