import { dualOf } from '@meradin/domain/stock/dualUnit';
import { expect, test } from 'vitest';
import { foundBoth, recountOf } from './bothTyped';

const KG = { label: 'kg', factor: 1, pack: false, decimal: true };
const chickens = (quantity: string, pieces: string) =>
  dualOf({
    quantity,
    pieces,
    base_unit_label: 'kg',
    piece_unit_label: 'ekor',
    nominal_qty_per_piece: '1.4',
    held_in_open_bills: null,
  })!;

test.each<[string, { text?: string; pieces?: string; keepsWeight?: boolean }, object]>([
  ['the right number', { pieces: '3' }, { count_to_pieces: '3', keep_weight: true }],
  ['another number', { pieces: '2' }, { count_to_pieces: '2', keep_weight: false }],
  [
    'a number that was wrong',
    { pieces: '2', keepsWeight: true },
    { count_to_pieces: '2', keep_weight: true },
  ],
  ['both', { pieces: '2', text: '1,5005' }, { count_to_pieces: '2', count_to: '1.5005' }],
  ['the weight', { text: '2,9' }, { count_to: '2.9' }],
  ['none', { pieces: '0' }, { count_to_pieces: '0' }],
])('a recount says %s', (_, { text = '', pieces = '', keepsWeight }, sent) => {
  const both = { facts: chickens('4.2', '3'), pieces, keepsWeight };
  const found = foundBoth({ text, unit: KG, both });
  expect(found && found !== 'weigh' && recountOf(found, both)).toEqual(sent);
});

test('what was thrown away weighs what one does, however many there were', () => {
  const both = { facts: chickens('4.5', '3'), pieces: '3' };
  expect(foundBoth({ text: '', unit: KG, both }, true)).toMatchObject({ quantity: 4.2, pieces: 3 });
});
