/*
 * Builds labels as printer bytes and decodes them again, so that the tests compare readable lines
 * instead of control codes.
 */
import { expect, test } from 'vitest';
import { decodeEscpos } from '../../printer/escposPreview';
import { buildItemLabel } from './itemLabel';

const goods = { name: 'Teh Melati', priceText: 'Rp 12.000', code: '8991002101234', sku: 'TM-1' };
/**
 * Empty lines are dropped, so the feeds between the parts aren't checked.
 */
const linesOf = (label: Partial<typeof goods>, copies?: number) =>
  decodeEscpos(buildItemLabel({ ...goods, ...label }, copies))
    .map(({ text }) => text)
    .filter(Boolean);

// The sku gets its own line only where it differs from the code. A code that gives no bars is
// printed as text, and a long name ends after two lines.
test.each([
  ['a barcode', {}, ['Teh Melati', 'Rp 12.000', '[BARCODE: 8991002101234]', 'TM-1', '[CUT]']],
  ['its own code', { code: 'TM-1' }, ['Teh Melati', 'Rp 12.000', '[BARCODE: TM-1]', '[CUT]']],
  ['no price and no code', { priceText: '', code: '', sku: '' }, ['Teh Melati', '[CUT]']],
  [
    'a code too wide for bars',
    { code: 'A'.repeat(20), sku: '' },
    ['Teh Melati', 'Rp 12.000', 'A'.repeat(20), '[CUT]'],
  ],
  ['a code with a brace', { code: 'A{B', sku: '' }, ['Teh Melati', 'Rp 12.000', '[BARCODE: A{B]', '[CUT]']],
  [
    'a long name',
    {
      name: 'Teh Melati Wangi Pegunungan Dieng Kemasan Ekonomis Isi Dua Puluh Lima Kantong',
      code: '',
      sku: '',
    },
    ['Teh Melati Wangi Pegunungan', 'Dieng Kemasan Ekonomis Isi Dua', 'Rp 12.000', '[CUT]'],
  ],
])('a label with %s', (_what, label, printed) => {
  expect(linesOf(label)).toEqual(printed);
});

// 0.7 is rounded down to 0 and then raised to 1; 75 is held at the 50 that one payload may have.
test.each([
  [0.7, 1],
  [3, 3],
  [75, 50],
])('%s copies in one go are %i', (copies, printed) => {
  // Each copy ends with one cut, so the cuts count the copies.
  expect(linesOf({}, copies).filter((line) => line === '[CUT]')).toHaveLength(printed);
});
