import { expect, test } from 'vitest';
import { toCsv } from './csv.ts';

test('writes cells so that spreadsheets read them as they are', () => {
  const rows = [
    ['Es, teh', 'Kopi "O"', 'dua\nbaris'],
    [' a ; b ', null, true],
    [-1500, 0.5, undefined],
    ['=HYPERLINK("x")', '-', 'a=b'],
    ['Ani;=1+1;@x', 'a;b', '-'],
  ];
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
