/*
 * Pins the exact texts and parsed values of the cashier's formatters: money, quantities, names,
 * clocks, days and the age of open bills. Mostly tables feed one input per row and name the
 * expected text for each language or function. The order counts among the clock tests: one of them
 * stores a pairing and caches its outlet, after which `clockAt` and `dataTime` read the outlet's
 * wall instead of the device's. Tests whose texts depend on today's year set a fake `Date` first.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { describe, expect, test, vi } from 'vitest';
import { loadPairing } from '../../api/device/pairing';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { DEVICE_PAIRING_KEY } from '../../api/storage/keys';
import { memberDay } from '../../membership/members/memberDay';
import { secureStore } from '../../platform/storage/secureStore';
import { dayLabel } from '../dates/dayLabel';
import { clockAt, clockHm, clockOfMinute, fmtWall, formatClock, parseClock } from './clock';
import {
  addDays,
  dataTime,
  dayOffset,
  formatDay,
  halfHourSlots,
  nextSlot,
  outletDayTime,
  timeSince,
  whenLabel,
} from './days';
import { formatDecimalQty, formatDecimalQtyGrouped, parseDecimalQty } from './decimalQty';
import { listNames } from './listNames';
import { fmtIDR } from './money';
import { countNeedingAttention, elapsedMins, stalenessFromMinutes } from './orderAge';
import { fmtQty, fmtStock } from './quantity';
import { shortMoney } from './shortMoney';

// With the usual limit of a million, 999.999 is written out. Just below a billion the rounding
// decides: 999.960.000 is 9999,6 tenths of a million, rounds to 10.000 and so becomes "1bn"
// instead of "1000m". Chinese counts in 万 and 亿, hence 1260万 for 12,6 million.
test.each([
  [999_999, 'Rp 999.999', 'Rp 999.999', 'Rp 999.999'],
  [12_600_000, 'Rp 12,6jt', 'Rp 12,6m', 'Rp 1260万'],
  [1_560_000_000, 'Rp 1,6M', 'Rp 1,6bn', 'Rp 15,6亿'],
  [-999_960_000, '−Rp 1M', '−Rp 1bn', '−Rp 10亿'],
])('%i is as short as each language says it', (amount, ...texts) => {
  // The language is passed in, so the one set in the app has no say here.
  expect((['ID', 'EN', '中'] as const).map((lang) => shortMoney(amount, { lang }))).toEqual(texts);
});

// From a thousand on, Indonesian rounds to whole "rb" below a million, while English keeps a
// tenth: 999.500 is "1jt" but "999,5k". Chinese has no unit below 万, so 9.500 stays written out.
test.each([
  [9_500, 'Rp 10rb', 'Rp 9,5k', 'Rp 9.500'],
  [950_000, 'Rp 950rb', 'Rp 950k', 'Rp 95万'],
  [999_500, 'Rp 1jt', 'Rp 999,5k', 'Rp 100万'],
  [999_960, 'Rp 1jt', 'Rp 1m', 'Rp 100万'],
  [950_000_000, 'Rp 950jt', 'Rp 950m', 'Rp 9,5亿'],
  [1_250_000_000, 'Rp 1,3M', 'Rp 1,3bn', 'Rp 12,5亿'],
])(
  'where room is short, a debt of %i goes to the next unit only once it is that much',
  (amount, ...texts) => {
    expect((['ID', 'EN', '中'] as const).map((lang) => shortMoney(amount, { from: 1_000, lang }))).toEqual(
      texts,
    );
  },
);

// A single name must come without an "and", and an empty list must give an empty text; both rest
// on empty parts being dropped before the join.
test.each([
  [['Raka'], 'Raka', 'Raka', 'Raka'],
  [['Raka', 'Nina'], 'Raka dan Nina', 'Raka and Nina', 'Raka和Nina'],
  [['Raka', 'Nina', 'Bima'], 'Raka, Nina dan Bima', 'Raka, Nina and Bima', 'Raka、Nina和Bima'],
  [[], '', '', ''],
])('%j are told as each language does', (names, ...texts) => {
  expect(['id-ID', 'en-US', 'zh-CN'].map((locale) => listNames(names, locale))).toEqual(texts);
});

// Halves go away from zero: `Math.round` alone would turn -2.5 into -2. What rounds to nothing
// loses its minus, as -0.4 does.
test.each([
  [0, 'Rp 0'],
  [1234567, 'Rp 1.234.567'],
  [999.5, 'Rp 1.000'],
  [-1500, '-Rp 1.500'],
  [-2.5, '-Rp 3'],
  [-0.4, 'Rp 0'],
])('%d rupiah reads "%s"', (amount, text) => {
  expect(fmtIDR(amount)).toBe(text);
});

// Six decimals are kept, trailing zeros go, and 100 must not lose its own zeros. A value that
// vanishes in rounding shows no minus, and NaN reads as zero.
test.each([
  [1234.5, '1.234,5'],
  [0.1234567, '0,123457'],
  [100, '100'],
  [-2.25, '-2,25'],
  [-0.0000001, '0'],
  [Number.NaN, '0'],
])('a quantity of %d reads "%s"', (quantity, text) => {
  expect(fmtQty(quantity)).toBe(text);
});

// Kilograms are rounded to ten grams: 1004 gives 100,4 and so 1 kg, 1005 gives 100,5 and so 1,01
// kg. Negative stock stays in grams, since the signed number is compared with 1000.
test.each([
  [250, '250 g'],
  [-1500, '-1.500 g'],
  [1000, '1 kg'],
  [1004, '1 kg'],
  [1005, '1,01 kg'],
  [1500, '1,5 kg'],
  [1995, '2 kg'],
  [1234567, '1.234,57 kg'],
])('%d grams in stock read "%s"', (grams, text) => {
  expect(fmtStock(grams, 'gram')).toBe(text);
});

test.each([
  [250, 'ml', '250 ml'],
  [1500, 'ml', '1,5 L'],
  [1500, 'g', '1,5 kg'],
  [1500, 'pcs', '1.500 pcs'],
  [2.5, undefined, '2,5'],
])('%d of something in "%s" read "%s"', (quantity, unit, text) => {
  expect(fmtStock(quantity, unit)).toBe(text);
});

// Beside 6000 ml the litre is taken only for multiples of ten: 5 ml would round to 0,01 L, twice
// as much, and therefore stays in millilitres. Beside 750 the quantity's own size decides.
test.each([
  [0, 6000, '0 L'],
  [500, 6000, '0,5 L'],
  [5, 6000, '5 ml'],
  [500, 750, '500 ml'],
])('%d ml beside %d read "%s"', (quantity, beside, text) => {
  expect(fmtStock(quantity, 'ml', beside)).toBe(text);
});

describe('typed quantities', () => {
  // Comma and point both work as the decimal sign; dots count as grouping once a comma follows.
  // The value is a string with a point, without needless zeros.
  test.each([
    ['2,5', '2.5'],
    ['2.5', '2.5'],
    ['1.234,5', '1234.5'],
    ['1.000,0', '1000'],
    ['12.3456', '12.3456'],
    ['0,125', '0.125'],
    [',5', '0.5'],
    ['5,', '5'],
    [' 007 ', '7'],
  ])('"%s" is %s', (typed, value) => {
    expect(parseDecimalQty(typed)).toEqual({ ok: true, value });
  });

  // "1.000" could be one or a thousand, so it is refused rather than guessed, whereas "12.3456"
  // above can't be grouping and passes. Zero has a reason of its own, apart from text that is no
  // number.
  test.each([
    ['  ', 'empty'],
    ['1.000', 'grouped'],
    ['1,000,000', 'grouped'],
    ['0,000', 'not_positive'],
    ['-3', 'invalid'],
    ['1 000', 'invalid'],
    [',', 'invalid'],
    ['1,234.5', 'invalid'],
    ['1.2.3', 'invalid'],
  ])('"%s" is refused as %s', (typed, reason) => {
    expect(parseDecimalQty(typed)).toEqual({ ok: false, reason });
  });

  // Text that is no number comes back unchanged instead of turning into a zero.
  test.each([
    ['1.500000', '1,5', '1,5'],
    ['-1000000.5', '-1000000,5', '-1.000.000,5'],
    ['-0.0000001', '0', '0'],
    ['', '', ''],
    ['dua', 'dua', 'dua'],
  ])('the stored "%s" is shown as "%s", or "%s" with dots', (stored, plain, grouped) => {
    expect([formatDecimalQty(stored), formatDecimalQtyGrouped(stored)]).toEqual([plain, grouped]);
  });
});

describe('clocks', () => {
  test('follow the language, from midnight on', () => {
    expect(formatClock({ h: 0, m: 5 }, 'id-ID')).toBe('00.05');
    expect(formatClock({ h: 0, m: 5 }, 'en-US')).toBe('00:05');
    expect(clockHm(9, 30, 'zh-CN')).toBe('09:30');
    expect(clockOfMinute(570, 'id-ID')).toBe('09.30');
    // A malformed locale makes `Intl` throw; the clock must still show something, here with a
    // colon.
    expect(formatClock({ h: 9, m: 30 }, 'no locale')).toBe('09:30');
  });

  test('read an instant on the device and on the wall of the outlet', () => {
    // No outlet is cached yet, so the local time of the device is expected, whatever its time
    // zone.
    expect(clockAt(new Date(2026, 0, 5, 14, 7), 'id-ID')).toBe('14.07');
    expect([null, undefined, '', 'kemarin'].map((at) => clockAt(at, 'id-ID'))).toEqual(['', '', '', '']);
    // 18:30 UTC plus seven hours is 25:30, which has to wrap to 01.30.
    expect(fmtWall(Date.UTC(2026, 0, 5, 18, 30), 7 * 60, 'id-ID')).toBe('01.30');
    expect(fmtWall(Number.NaN, 420, 'id-ID')).toBe('');
  });

  test('go by the wall of the outlet once the device serves one', async () => {
    const pairing = { tenantId: 'kopi', outletId: 'jayapura', deviceId: 'till' };
    // The pairing has to be stored before it is loaded, and the cached outlet must bear the
    // `outletId` of the pairing to be found.
    await secureStore.set(DEVICE_PAIRING_KEY, JSON.stringify(pairing));
    await loadPairing();
    await saveCachedOutlets([{ id: 'jayapura', utc_offset_min: 540 } as Outlet]);
    const at = Date.UTC(2026, 0, 5, 18, 30);
    // 540 minutes after 18:30 UTC it is 03:30 on the next day, so the date has to move along with
    // the clock.
    expect([clockAt(at, 'id-ID'), dataTime(at, 'id-ID')]).toEqual(['03.30', '6 Jan 03.30']);
  });

  // Without a separator the last two digits are the minutes, and one or two digits alone are a
  // full hour.
  test.each([
    ['9:30', 9, 30],
    ['09.30', 9, 30],
    ['930', 9, 30],
    ['0930', 9, 30],
    [' 7 ', 7, 0],
    ['12', 12, 0],
  ])('"%s" is typed for %i:%i', (typed, h, m) => {
    expect(parseClock(typed)).toEqual({ h, m });
  });

  // "960" would be 9:60 and "7:3" leaves open whether 7:03 or 7:30 is meant.
  test.each(['24', '2400', '7:3', '960', '99:99', '', 'pagi'])('"%s" is no time', (typed) => {
    expect(parseClock(typed)).toBeNull();
  });
});

describe('days', () => {
  // The last quarter of an hour of a year, with odd seconds, makes every step forward cross day,
  // month and year at once.
  const newYearsEve = new Date(2026, 11, 31, 23, 45, 20);

  test('are counted by the calendar', () => {
    expect(addDays(newYearsEve, 1)).toEqual(new Date(2027, 0, 1));
    // Less than sixteen minutes lie between the two, yet it is the next day.
    expect(dayOffset(newYearsEve, new Date(2027, 0, 1, 0, 1))).toBe(1);
    expect(dayOffset(newYearsEve, new Date(2026, 11, 30))).toBe(-1);
  });

  test('are cut into half hours', () => {
    expect(nextSlot(newYearsEve)).toEqual(new Date(2027, 0, 1));
    // A time that is already on the half hour moves on to the next one.
    expect(nextSlot(new Date(2026, 0, 5, 10, 0))).toEqual(new Date(2026, 0, 5, 10, 30));
    // At 22:31 the slot of 22:30 is gone, so two are left; a day still to come has all 48.
    expect(halfHourSlots(newYearsEve, new Date(2026, 11, 31, 22, 31))).toEqual([
      { h: 23, m: 0 },
      { h: 23, m: 30 },
    ]);
    expect(halfHourSlots(newYearsEve, new Date(2026, 0, 1))).toHaveLength(48);
  });

  test('have short names', () => {
    // Only `Date` is faked, so real timers go on running. The year matters, since dates of other
    // years are written differently.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 0, 7) });
    expect(whenLabel(new Date(2026, 0, 5), { h: 9, m: 30 }, 'id-ID')).toBe('Sen, 5 Jan · 09.30');
    expect(formatDay(new Date(2026, 1, 5), 'no locale')).toBe('5/2');
    const at = Date.UTC(2026, 0, 5, 17, 30);
    expect(dataTime(at, 'id-ID', 'Asia/Jakarta')).toBe('6 Jan 00.30');
    expect(dataTime(at, 'en-US', 'Asia/Jakarta')).toBe('Jan 6 00:30');
    expect(outletDayTime('2026-01-05T17:30:00.000Z', 540, 'id-ID')).toBe('6 Jan 02.30');
    expect(dataTime('kemarin', 'id-ID')).toBe('');
    const [evening, nextDay] = [Date.parse('2026-01-05T11:30:00Z'), Date.parse('2026-01-06T01:00:00Z')];
    // Within the day the clock is enough; 25 and a half hours later the date is needed. Comparing
    // with the formatters themselves keeps this independent of the wall in use.
    expect(timeSince(evening, 'id-ID', evening + 60_000)).toBe(clockAt(evening, 'id-ID'));
    expect(timeSince(evening, 'id-ID', nextDay + 43_200_000)).toBe(dataTime(evening, 'id-ID'));
  });

  // Who has paid until next February isn't out since yesterday, nor is a debt of 2025 one of last month.
  test.each([
    ['2027-02-04', '4 Feb', 'Kam, 4 Feb', '4 Feb 07.00', 'Feb 4 07:00'],
    ['2027-06-30', '30 Jun', 'Rab, 30 Jun', '30 Jun 07.00', 'Jun 30 07:00'],
    ['2028-02-04', '4 Feb 2028', 'Jum, 4 Feb 2028', '4 Feb 2028 07.00', 'Feb 4 2028 07:00'],
    ['2025-12-31', '31 Des 2025', 'Rab, 31 Des 2025', '31 Des 2025 07.00', 'Dec 31 2025 07:00'],
  ])(
    'that are far are told with their year: on 5 February 2027, %s is %s',
    (day, short, named, time, english) => {
      vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-02-05') });
      expect([memberDay(day, 'id-ID'), dayLabel(day, 'id-ID')]).toEqual([short, named]);
      // A bare date is parsed as midnight UTC, which is 07.00 at 420 minutes.
      expect([outletDayTime(day, 420, 'id-ID'), outletDayTime(day, 420, 'en-US')]).toEqual([time, english]);
    },
  );
});

// Both limits belong to the later state: at 180 minutes a bill is stale already, at 720 abandoned.
test.each([
  [179, 'fresh', 0],
  [180, 'stale', 1],
  [720, 'abandoned', 1],
])('a bill that has been open for %i minutes is %s', (minutes, staleness, count) => {
  const now = Date.parse('2026-12-23T12:00:00Z');
  const openedAt = new Date(now - minutes * 60_000).toISOString();
  expect(stalenessFromMinutes(elapsedMins(openedAt, now))).toBe(staleness);
  // The unreadable time counts as zero minutes and so as fresh; it must never add to the count.
  expect(countNeedingAttention([openedAt, 'no time'], now)).toBe(count);
});
