import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { autoCloseText } from './autoCloseTime';

const outlet = { id: 'a', closes_at: '21:00', utc_offset_min: 420 } as Outlet;
const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);

/** 24 December 2026 is a Thursday. */
test.each([
  ['2026-12-24T13:00:00.000Z', '08:00', true, 'Ditutup otomatis pukul 00.00'],
  ['2026-12-24T14:58:00.000Z', '08:00', true, 'Ditutup otomatis pukul 05.00'],
  ['2026-12-24T14:58:00.000Z', '08:00', false, 'Ditutup otomatis Sabtu pukul 00.00'],
  ['2026-12-24T14:58:00.000Z', '', true, 'Ditutup otomatis Sabtu pukul 00.00'],
])('a shift that was opened at %s says on which night it ends (opens at %s, has sold: %s)', (...shift) => {
  const [openedAt, opens_at, hasSold, text] = shift;
  const now = Date.parse(openedAt);
  const about = { outlet: { ...outlet, opens_at }, now, worked: hasSold ? now : null, t, locale: 'id-ID' };
  expect(autoCloseText(openedAt, about)).toBe(text);
});
