/*
 * Checks the slip builder by the exact strings and bytes it returns, with the drawing of
 * characters replaced by a recorder. The builder keeps width and style in its module, so each test
 * must leave them as it found them, which the hook after each test sees to.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { visualWidth } from './columns';
import * as slip from './escpos';
import { decodeEscpos } from './escposPreview';

/**
 * Vitest lifts vi.mock above the imports, so what its factory uses has to be hoisted as well.
 */
const drawn = vi.hoisted(() => ({ lines: [] as string[], pieces: [] as string[] }));
vi.mock('../platform/printer/textCells', () => ({
  drawCells: (cells: { char: string }[], paper: { rowBytes: number; height: number }) => {
    // Holds the last drawn line only, while lines gathers them all. The blank dots returned have
    // the size asked for, so byte counts stay real.
    drawn.pieces = cells.map((cell) => cell.char);
    drawn.lines.push(cells.map((cell) => cell.char).join(''));
    return new Uint8Array(paper.rowBytes * paper.height);
  },
}));

// init resets the style but not the width, which needs its own call.
afterEach(() => {
  drawn.lines = [];
  slip.init();
  slip.setReceiptWidth(slip.RECEIPT_WIDTH);
});

const ascii = (bytes: Uint8Array) => String.fromCharCode(...bytes);

// The 18 letters don't fit beside "a", so they start a new line and are cut into 8, 8 and 2. A
// Chinese character takes two columns, so four fill the line.
test.each([
  ['', ['']],
  ['kopi\n\nteh', ['kopi', '', 'teh']],
  ['es kopi susu', ['es kopi', 'susu']],
  ['a abcdefghijklmnopqr', ['a', 'abcdefgh', 'ijklmnop', 'qr']],
  ['宫保鸡丁饭', ['宫保鸡丁', '饭']],
])('wraps %j to eight columns', (typed, lines) => {
  expect(slip.wrapText(typed, 8)).toEqual(lines);
});

test('says in the last line that something is missing', () => {
  expect(slip.wrapCapped('satu \n\n dua\ntiga tiga\nempat\nlima', 9)).toEqual(['satu', 'dua', 'tiga tig…']);
  expect(slip.wrapCapped('satu\n\r\n dua\n', 9)).toEqual(['satu', 'dua']);
});

// At 32 columns, 40 letters shrink to 31 and "…", which leaves a gap of -1 and moves the value to
// its own line. An empty label leaves no blank line above.
test.each([
  ['Total', 'Rp 20.000', 'Total                  Rp 20.000\n'],
  ['宫保鸡丁', '1', '宫保鸡丁                       1\n'],
  ['n'.repeat(40), '1', `${'n'.repeat(31)}…\n${' '.repeat(31)}1\n`],
  ['', 'Kasir Muhammad Rizky Ramadhan Pratama', 'Kasir Muhammad Rizky Ramadhan P…\n'],
  ['two\nlines', '1', `two lines${' '.repeat(22)}1\n`],
])('lays out the row %s', (label, value, row) => {
  expect(slip.rowLine(label, value)).toBe(row);
});

test.each([
  ['a\tb\rc\r\nd', 'a b c\nd'],
  // A note that would open the drawer.
  ['pedas\x1bp\x00\x19\xfa\x7f\n', 'pedasp\xa3\n'],
  ['2 × Kopi… — “enak” •', '2 x Kopi. - "enak" \xfa'],
  ['é', '\x82'],
])('prints %j as plain bytes', (typed, bytes) => {
  expect(ascii(slip.text(typed))).toBe(bytes);
  expect(drawn.lines).toEqual([]);
});

test('draws only the lines whose script the printer lacks', () => {
  const bytes = slip.text('Kopi\n咖啡\n茶');
  expect(drawn.lines).toEqual(['咖啡']);
  expect(ascii(bytes.slice(0, 13))).toBe('Kopi\n\x1dv0\x00\x06\x00\x1c\x00');
  // The picture is 8 bytes of header and 6 × 28 of dots. The last 茶 has no line break, so it
  // becomes a single question mark.
  expect(bytes).toHaveLength(5 + 176 + 1);
  expect(slip.withPreviewNoRaster(() => slip.text('茶\n'))).toEqual(new TextEncoder().encode('茶\n'));
});

test.each([
  [false, 12],
  [true, 24],
])('leaves it to the printer to centre what it draws; twice the size: %s', (isDouble, rowBytes) => {
  // Four wide characters take 8 columns of 12 dots, so 12 bytes: neither the leading space nor
  // padding to the paper's width is in the picture.
  const words = slip.concat(slip.alignCenter(), slip.doubleSize(isDouble), slip.text(' 谢谢惠顾\n'));
  expect(decodeEscpos(words)).toMatchObject([{ align: 'center', picture: { rowBytes } }]);
});

test('goes back to the receipt paper after a slip for other paper fails', () => {
  const build = () => {
    throw new Error('no such item');
  };
  expect(() => slip.withReceiptWidth(48, build)).toThrow();
  expect(slip.separatorLine()).toHaveLength(33);
});

test.each([
  [0, 1],
  [20, 16],
])('keeps the squares of a QR code of size %i at %i dots', (size, dots) => {
  // The first command has 9 bytes and the second ends with the dots, at index 16. The length at 25
  // counts 300 bytes plus 3, sent as 47 and 1.
  expect(slip.qrCode('x'.repeat(300), size)[16]).toBe(dots);
  expect([...slip.qrCode('x'.repeat(300), size).slice(25, 33)]).toEqual([
    29,
    40,
    107,
    303 & 255,
    1,
    49,
    80,
    48,
  ]);
});

test.each([
  ['محمد عبد 12', ['محمد عبد', '1', '2'], 11],
  ['👩‍👩‍👧‍👦🧑🏽‍🍳 Ai', ['👩‍👩‍👧‍👦', '🧑🏽‍🍳', 'A', 'i'], 7],
  ['Zoe\u0301 茶', ['Z', 'o', 'e\u0301', '茶'], 6],
])('draws %j with its letters and pictures joined', (name, pieces, columns) => {
  // Spaces are no pieces but do take columns: the family and the cook take 2 each, the space and
  // two letters 3, together 7.
  slip.text(`${name}\n`);
  expect(drawn.pieces).toEqual(pieces);
  expect(visualWidth(name)).toBe(columns);
});
