import { expect, test } from 'vitest';
import { foundIn, searchSettings } from './searchSettings';

const entries = [
  { label: 'Pembulatan total', words: 'Pajak & layanan' },
  { label: 'PB1', words: 'pajak restoran' },
  { label: 'Nomor pajak (NPWP)', words: '' },
  { label: 'Pajak & layanan', words: '' },
];

test.each([
  ['bulat', ['Pembulatan total']],
  ['total bulat', ['Pembulatan total']],
  ['PAJAK', ['Pajak & layanan', 'Nomor pajak (NPWP)', 'Pembulatan total', 'PB1']],
  ['pajak sewa', []],
  ['   ', undefined],
])('"%s" finds %j', (query, labels) => {
  expect(searchSettings(entries, query)?.map(({ label }) => label)).toEqual(labels);
});

test('shows where the words stand', () => {
  expect(foundIn('Nomor pajak (NPWP)', 'pajak npwp').filter(({ isFound }) => isFound)).toEqual([
    { text: 'pajak', isFound: true },
    { text: 'NPWP', isFound: true },
  ]);
});
