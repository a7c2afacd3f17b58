/*
 * Checks the small text helpers around printing with fixed inputs, mostly in tables: error causes,
 * printer names, ages, clock labels and the ruler of the test slip.
 */
import { expect, test } from 'vitest';
import { translate } from '../i18n/translate';
import { formatAge } from './panel/formatAge';
import { printerErrorCause } from './printerErrors';
import { clockLabel } from './printerPill';
import { isLikelyPrinter } from './setup/scan';
import { widthRulerLine } from './setupTestSlip';

// Causes are found in message text of several kinds: codes in either case, Java exceptions and
// Indonesian sentences. Paper that has run out gets no cause of its own here and falls to 'other'.
test.each([
  ['USB_PERMISSION denied', 'usb_permission'],
  ['usb_write_partial', 'partial_print'],
  ['usb_not_connected', 'usb_detached'],
  ['bluetooth_off: Bluetooth scan gagal', 'bluetooth_off'],
  ['java.net.SocketTimeoutException: connect timed out', 'no_answer'],
  ['Sambung printer: tidak ada respons dari printer (15 dtk).', 'no_answer'],
  ['Broken pipe', 'link_dropped'],
  ['Koneksi ke printer putus', 'link_dropped'],
  ['Kertas printer habis.', 'other'],
])('"%s" is caused by %s', (message, cause) => {
  expect(printerErrorCause(message)).toBe(cause);
});

test.each([
  [['RPP02N', 'MTP-II', 'BT-58', 'Thermal Printer', 'POS58', 'TM-T82'], true],
  [['Headset', 'Galaxy Buds', 'Avanza', ''], false],
])('%o look like printers: %s', (names, expected) => {
  expect(names.map(isLikelyPrinter)).toEqual(names.map(() => expected));
});

// The values sit at the edges of the units: 59,999 ms is rounded down to 59 seconds, and one
// millisecond more makes it a minute.
test.each([
  [999, 'baru saja'],
  [59_999, '59 detik lalu'],
  [60_000, '1 menit lalu'],
  [86_399_999, '23 jam lalu'],
  [86_400_000, '1 hari lalu'],
])('a slip of %i ms ago is from "%s"', (ms, words) => {
  expect(formatAge(ms, (key, params) => translate(key, 'ID', params))).toBe(words);
});

test('a time of another day comes with its date', () => {
  const now = new Date(2026, 0, 4, 12, 0);
  expect(clockLabel(new Date(2026, 0, 4, 9, 5).getTime(), now)).toBe('09:05');
  expect(clockLabel(new Date(2026, 0, 3, 17, 40).getTime(), now)).toBe('03/01 17:40');
});

test.each([32, 42, 48])('the ruler fills a line of %i columns exactly', (columns) => {
  // The pattern accepts any number of dashes, so the length needs its own check.
  expect(widthRulerLine(columns)).toMatch(new RegExp(`^<-+ ${columns} kolom -+>$`));
  expect(widthRulerLine(columns)).toHaveLength(columns);
});
