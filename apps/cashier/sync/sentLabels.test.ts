/*
 * Checks both labels for the same moments, seen from 09.00 on 1 January 2026, where yesterday
 * already lies in another year.
 */
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { clockAt } from '../kit/format/clock';
import { lastSentLabel, waitingSinceLabel } from './sentLabels';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const now = new Date(2026, 0, 1, 9, 0).getTime();
const clock = (ms: number) => clockAt(ms, 'id-ID');

// Days count, not hours: midnight is still today, while 23.59, one minute earlier, is yesterday.
// The last row lies ahead of now.
test.each([
  [new Date(2026, 0, 1, 0, 0), '00.00', '00.00'],
  [new Date(2025, 11, 31, 23, 59), 'kemarin 23.59', '31 Des 23.59'],
  [new Date(2025, 11, 30, 8, 5), '30 Des 2025 08.05', '30 Des 08.05'],
  [new Date(2026, 0, 2, 8, 5), '2 Jan 08.05', '2 Jan 08.05'],
])('%s', (at, sent, waiting) => {
  expect(lastSentLabel(at.getTime(), now, clock, t, 'id-ID')).toBe(sent);
  expect(waitingSinceLabel(at.getTime(), now, clock, 'id-ID')).toBe(waiting);
});
