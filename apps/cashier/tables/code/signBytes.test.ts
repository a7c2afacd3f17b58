/*
 * Renders a sign to printer bytes, decodes them again and checks the text at both paper widths.
 */
import { expect, test } from 'vitest';
import { withReceiptWidth } from '../../printer/escpos';
import { decodeEscpos } from '../../printer/escposPreview';
import { signBytes } from './signBytes';

// The hint has 35 characters, so it must wrap at 32 columns and fits on one line at 48.
test.each([32, 48])('the sign of a table leads to its menu on paper of %i columns', (columns) => {
  const url = 'https://menu.test/m/qr/ab';
  const sign = {
    business: 'Kopi Serambi',
    name: 'Meja 6',
    url,
    hint: 'Scan untuk melihat menu dan memesan',
  };
  const texts = decodeEscpos(withReceiptWidth(columns, () => signBytes(sign))).map(({ text }) => text.trim());
  expect(texts).toEqual(expect.arrayContaining(['Kopi Serambi', 'Meja 6', `[QR: ${url}]`]));
  // The bracketed line stands for the QR image, so its length does not count.
  expect(
    Math.max(...texts.filter((text) => !text.startsWith('[')).map(({ length }) => length)),
  ).toBeLessThanOrEqual(columns);
});
