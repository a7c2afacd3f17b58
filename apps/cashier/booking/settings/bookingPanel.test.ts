/*
 * Runs the plain functions behind the booking settings on fixed samples, without a screen or a
 * server. The shared week goes through weekHours both directly and inside effectOf, so its opening
 * hours also decide the slot times expected further down. Effects are checked by their values
 * alone, while the summary goes through the real Indonesian texts.
 */
import type { BookingHours, BookingSettingsAnswer } from '@meradin/wire/booking/bookingSettings';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { bookingSummaryText } from './bookingSummaryText';
import { effectOf } from './effects';
import { isDayValid, minuteOfPad, weekHours } from './weekHours';

/**
 * Sunday alone is written down, as weekday 0, from 10:00 to 17:00. Monday to Saturday take the
 * fallback and open at 480, so the slot times below start at 08.00.
 */
const hours: BookingHours = {
  days: [{ weekday: 0, open_min: 600, close_min: 1020, closed: false }],
  fallback: { open_min: 480, close_min: 1200 },
  source: 'booking',
};
/**
 * Drops the key and joins the values in the order effectOf lists them, so swapping two values
 * there breaks an expected text.
 */
const say = (_key: string, values = {}) => Object.values(values).join(' ');

test('a week that is written down in part has all of its days, Sunday last', () => {
  expect(weekHours(hours).map(({ weekday, open_min }) => [weekday, open_min])).toEqual([
    ...[1, 2, 3, 4, 5, 6].map((day) => [day, 480]),
    [7, 600],
  ]);
});

test('an outlet that is open past midnight begins with days that can be saved', () => {
  // Closing at 60 is not after opening at 540, so it counts as past midnight and each day ends at
  // 1440.
  const late = weekHours({ days: [], fallback: { open_min: 540, close_min: 60 }, source: 'outlet' });
  expect(late.every((day) => isDayValid(day) && day.close_min === 1_440)).toBe(true);
});

test.each([
  ['7', 'open_min', 420],
  ['0930', 'open_min', 570],
  ['0000', 'open_min', 0],
  ['0000', 'close_min', 1440],
  ['2460', 'close_min', null],
  ['', 'open_min', null],
] as const)('"%s" for %s is minute %s', (text, side, minute) => {
  expect(minuteOfPad(text, side)).toBe(minute);
});

test('a day closes after it has opened', () => {
  const day = { weekday: 1, closed: false };
  expect(isDayValid({ ...day, open_min: 1320, close_min: 120 })).toBe(false);
  expect(isDayValid({ ...day, open_min: 0, close_min: 1440 })).toBe(true);
});

// With 24 free hours the sample cancels 5 hours ahead, with 3 it cancels 2 hours ahead. Keeping 30
// percent of Rp 100.000 leaves Rp 70.000 to give back.
test.each([
  ['slot_step_min', { slot_step_min: 45 }, '08.00, 08.45, 09.30'],
  ['dp_mode', { dp_mode: 'percent', dp_value: 2_000 }, 'Rp 200.000 Rp 40.000'],
  ['late_cancel_action', { late_cancel_pct: 30 }, '5 Rp 100.000 Rp 70.000'],
  ['late_cancel_action', { free_cancel_hours: 3 }, '2 Rp 100.000 Rp 50.000'],
  ['reminder_hours_before', { reminder_hours_before: 24 }, 'Sab 10.00 Jum 10.00'],
  // It would fall into the night.
  ['reminder_hours_before', { reminder_hours_before: 3 }, 'Sab 10.00 Sab 08.00'],
] as const)('%s with %j comes to "%s"', (field, change, effect) => {
  const rules = {
    free_cancel_hours: 24,
    late_cancel_action: 'forfeit_percent',
    late_cancel_pct: 50,
    quiet_from: '21:00',
    quiet_until: '08:00',
    no_show_dp_action: 'ask',
    hours,
    ...change,
  } as unknown as BookingSettingsAnswer;
  expect(effectOf(field, rules, say, 'id-ID')).toBe(effect);
});

test.each([
  ['percent', 1_250, 24, 24, 'DP 12,5% · batal gratis 24 jam · pengingat 1 hari'],
  ['fixed', 50_000, 2, 3, 'DP Rp 50.000 · batal gratis 2 jam · pengingat 3 jam'],
  ['none', 0, 0, 0, 'Tanpa DP · batal gratis kapan saja · tanpa pengingat'],
] as const)(
  '%s %i, free to cancel %i and reminded %i hours before, reads "%s"',
  (dp_mode, dp_value, free, ahead, text) => {
    const rules = { dp_mode, dp_value, free_cancel_hours: free, reminder_hours_before: ahead };
    expect(bookingSummaryText(rules, (key, values) => translate(key, 'ID', values))).toBe(text);
  },
);
