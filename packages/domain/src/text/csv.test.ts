/*
 * Checks quoting, empty cells, the apostrophe before formula-like text and decimals by locale.
 */
import { expect, test } from 'vitest';
import { csvDecimal, toCsv } from './csv.ts';

test('writes cells so that spreadsheets read them as they are', () => {
  const rows = [
    ['Es, teh', 'Kopi "O"', 'dua\nbaris'],
    [' a ; b ', null, true],
    [-1500, 0.5, undefined],
    ['=HYPERLINK("x")', '-', 'a=b'],
    ['Ani;=1+1;@x', 'a;b', '-'],
  ];
  // Splitting at CR LF leaves the bare line feed inside the quoted cell alone, so each row stays
  // one entry.
  expect(toCsv(['Nama', 'Rp'], rows).split('\r\n')).toEqual([
    'Nama,Rp',
    '"Es, teh","Kopi ""O""","dua\nbaris"',
    ' a ; b ,,true',
    '-1500,0.5,',
    `"'=HYPERLINK(""x"")",-,a=b`,
    "Ani;'=1+1;'@x,a;b,-",
  ]);
  expect(toCsv(['Nama'], [])).toBe('Nama');
});

test('decimals stand behind the sign that the reader’s spreadsheet expects', () => {
  // For id-ID the figure becomes the text "1,125", whose comma then forces quotes.
  const kilos = ['id-ID', 'en-US', 'zh-CN'].map((locale) => csvDecimal(1.125, locale));
  expect(toCsv(['kg'], [kilos, [csvDecimal(3, 'id-ID')]])).toBe('kg\r\n"1,125",1.125,1.125\r\n3');
});
