/*
 * Checks the sample sessions that show what each choice of a rule costs. The class charges 40,000
 * by day and 60,000 in the evening from Monday to Friday, and 80,000 at the weekend, so that
 * crossing a tariff or midnight changes the amount.
 */
import { expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import { aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import { wib } from '../session.fixture.ts';
import { rentalRuleExamples } from './ruleExamples.ts';

const windows = [
  at('10:00-17:00', { name: 'Siang', days: 31, price_per_hour: 40_000 }),
  at('17:00-02:00', { name: 'Malam', days: 31, price_per_hour: 60_000 }),
  at('10:00-02:00', { name: 'Akhir pekan', days: 96, price_per_hour: 80_000 }),
];
const outlet = anOutlet({ service_charge_bp: 0 });
const config = aConfig({ outlets: [outlet], kelas: [aKelas({ windows })] });
const examples = (rule: Parameters<typeof rentalRuleExamples>[3], values: unknown[], on = config) =>
  rentalRuleExamples(on, outlet, 'billiard', rule, values, wib('2026-03-01 12:00'));

// The 97 minutes on a Wednesday evening cost 1,000 each, so rounding to 15 bills 105 and rounding
// to 60 bills 120. Split at 17:00, two hours cost 20,000 + 90,000. Past midnight, 60,000 + 2 ×
// 80,000 make 220,000.
test.each([
  ['rounding_minutes', [1, 15, 60], { 1: 97_000, 15: 105_000, 60: 120_000 }],
  ['minimum_minutes', [0, 60], { 0: 30_000, 60: 60_000 }],
  // From half past four on: half an hour by day, the rest in the evening.
  ['crossing_mode', ['split', 'higher', 'start'], { split: 110_000, higher: 120_000, start: 80_000 }],
  // Friday from eleven in the evening: two of the three hours are Saturday's.
  ['midnight_mode', ['start_day', 'calendar_day'], { start_day: 180_000, calendar_day: 220_000 }],
] as const)('shows what the choices of %s cost', (rule, values, amounts) => {
  expect(examples(rule, [...values])?.amounts).toEqual(amounts);
});

test('shows nothing where a choice makes no difference, and no holiday as an ordinary day', () => {
  const flat = { ...config, kelas: [aKelas()] };
  expect(examples('crossing_mode', ['split', 'higher'], flat)).toBeNull();
  // No sample session exists for this rule, so the answer is null before anything is priced.
  expect(examples('warning_minutes', [0, 10])).toBeNull();
  const holiday = {
    id: 'h',
    outlet_id: null,
    date: '2026-03-04',
    name: '',
    source: 'manual',
    confirmed_at: 'x',
  };
  // The next Wednesday after 1 March 2026 is this holiday, so the example must move on a week; at
  // 90,000 an hour the amounts below would differ.
  const dear = at('00:00-00:00', { name: 'Libur', price_per_hour: 90_000, is_holiday: true });
  const withHoliday = { ...config, holidays: [holiday], kelas: [aKelas({ windows: [...windows, dear] })] };
  expect(examples('minimum_minutes', [0, 60], withHoliday)?.amounts).toEqual({ 0: 30_000, 60: 60_000 });
});
