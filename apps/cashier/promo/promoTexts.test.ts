import type { Promotion } from '@meradin/wire/promo/promotions';
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { promoReasonText } from './promoTexts';

test.each([
  [{ day_of_week: [5] }, 'Hanya berlaku Jumat'],
  [{ day_of_week: [1, 2, 3] }, 'Hanya berlaku Sen–Rab'],
  [{ day_of_week: [5], hour_window: { start: '14:00', end: '17:00' } }, 'Hanya berlaku Jum, 14.00–17.00'],
])('a code of another day says when it holds: %j', (conditions, text) => {
  const promotion = { kind: 'percent_off', value: { percent: 10 }, conditions } as unknown as Promotion;
  const about = { promotion, reason: 'condition_day_of_week' } as const;
  expect(promoReasonText(about, [], (...of) => translate(of[0], 'ID', of[1]), 'id-ID')).toBe(text);
});
