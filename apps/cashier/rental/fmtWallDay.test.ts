/*
 * Checks that the day is told by the outlet's calendar and not by the hours passed: 23:50 is forty
 * minutes before 00:30, and yet yesterday.
 */
import { expect, test, vi } from 'vitest';
import { translate } from '../i18n/translate';
import { fmtWallDay } from './fmtWallDay';

const at = (time: string) => Date.parse(`${time}:00+07:00`) / 1000;

test.each([
  ['2026-07-15T00:10', '00.10'],
  ['2026-07-14T23:50', 'kemarin 23.50'],
  ['2026-07-13T23:50', '13 Jul 23.50'],
])('says at half past midnight of the 15th when guests began: %s', (began, said) => {
  const now = at('2026-07-15T00:30');
  // Fakes Date alone, leaving timers real.
  vi.useFakeTimers({ toFake: ['Date'], now: now * 1000 });
  const options = {
    now,
    offsetMin: 420,
    locale: 'id-ID',
    t: (key: string, params?: object) => translate(key, 'ID', params as Record<string, string>),
  };
  expect(fmtWallDay(at(began), options)).toBe(said);
});
