import { inflateRawSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { workbook } from './workbook.ts';

/** By the list at its end, as spreadsheets read it. */
function unzip(file: Buffer): Record<string, string> {
  const end = file.length - 22;
  let at = file.readUInt32LE(end + 16);
  const entries: Record<string, string> = {};
  for (let left = file.readUInt16LE(end + 10); left > 0; left--) {
    const [packed, name, start] = [
      file.readUInt32LE(at + 20),
      file.readUInt16LE(at + 28),
      file.readUInt32LE(at + 42),
    ];
    const from = start + 30 + file.readUInt16LE(start + 26);
    entries[file.toString('utf8', at + 46, at + 46 + name)] = inflateRawSync(
      file.subarray(from, from + packed),
    ).toString();
    at += 46 + name;
  }
  return entries;
}

test('days and times are what a spreadsheet can group and filter, and numbers of papers stay as they are', () => {
  const row = ['2026-07-17', '2026-07-17 18:00', '0043', '2026-07-17 x'];
  const entries = unzip(workbook([{ name: 'A', table: { header: ['', '', '', ''], rows: [row] } }]));
  expect(entries['xl/worksheets/sheet1.xml']).toContain(
    '<c s="1"><v>46220</v></c><c s="2"><v>46220.75</v></c><c t="inlineStr"><is><t xml:space="preserve">0043<',
  );
});

test('has a sheet for each table, with texts that stay texts', () => {
  const table = {
    header: ['Item', 'Terjual'],
    rows: [
      ['=1+1 <b>\u0000', 1.125],
      [null, -2],
    ],
  };
  const entries = unzip(
    workbook([
      { name: 'A & B', table },
      { name: 'Kosong', table: { header: [], rows: [] } },
    ]),
  );
  expect(Object.keys(entries)).toHaveLength(7);
  expect(entries['xl/workbook.xml']).toContain('<sheet name="A &amp; B" sheetId="1" r:id="rId1"/>');
  expect(entries['xl/worksheets/sheet1.xml']).toContain(
    '<row><c t="inlineStr"><is><t xml:space="preserve">=1+1 &lt;b&gt;</t></is></c><c><v>1.125</v></c></row><row><c/><c><v>-2</v></c></row>',
  );
});
