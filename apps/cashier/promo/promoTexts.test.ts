import type { Promotion } from '@meradin/wire/promo/promotions';
import { expect, test } from 'vitest';
import { type Translate, translate } from '../i18n/translate';
import { promoReasonText, runsText } from './promoTexts';

const t: Translate = (...of) => translate(of[0], 'ID', of[1]);

test.each([
  [{ day_of_week: [5] }, 'Hanya berlaku Jumat'],
  [{ day_of_week: [1, 2, 3] }, 'Hanya berlaku Sen–Rab'],
  [{ day_of_week: [5], hour_window: { start: '14:00', end: '17:00' } }, 'Hanya berlaku Jum, 14.00–17.00'],
])('a code of another day says when it holds: %j', (conditions, text) => {
  const promotion = { kind: 'percent_off', value: { percent: 10 }, conditions } as unknown as Promotion;
  const about = { promotion, reason: 'condition_day_of_week' } as const;
  expect(promoReasonText(about, [], t, 'id-ID')).toBe(text);
});

test.each([
  ['Saturdays', [6], null, 'Setiap Sab'],
  ['Saturdays until a day that was chosen', [6], '2027-01-02T16:59:59Z', 'Sab'],
  ['all seven days', [0, 1, 2, 3, 4, 5, 6], null, ''],
])('an offer on %s says whether it goes on', (_, day_of_week, valid_to, text) => {
  expect(runsText({ conditions: { day_of_week }, valid_to }, t, 'id-ID')).toBe(text);
});
