/*
 * Runs each pair of days twice, first with the platform's own ranges and then without them, and
 * expects the same text from both ways.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { formatReportWindow } from './formatReportWindow';

// The getter is replaced on the shared prototype. Left in place, it would take the ranges from the
// first half of the next case too.
afterEach(() => vi.restoreAllMocks());

test.each([
  ['2024-05-01', '2024-05-01', '1 Mei 2024', '1 Mei 2024'],
  ['2024-05-01', '2024-05-07', '1–7 Mei 2024', '1–7 Mei 2024'],
  ['2024-04-28', '2024-05-04', '28 Apr – 4 Mei 2024', '28 Apr – 4 Mei 2024'],
  ['2023-12-30', '2024-01-02', '30 Des 2023 – 2 Jan 2024', '30 Des 2023 – 2 Jan 2024'],
  ['2024-5-1', '2024-05-07', '2024-5-1 – 2024-05-07', '2024-5-1 – 2024-05-07'],
])('writes %s to %s, also where the platform knows no ranges', (from, to, text, plain) => {
  expect(formatReportWindow(from, to, 'id-ID')).toBe(text);
  const ranges: { formatRange?: unknown } = Intl.DateTimeFormat.prototype;
  // Undefined fails the check for a function, which leads into the text put together by hand.
  vi.spyOn(ranges, 'formatRange', 'get').mockReturnValue(undefined);
  expect(formatReportWindow(from, to, 'id-ID')).toBe(plain);
});
