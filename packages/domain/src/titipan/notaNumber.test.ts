import { expect, test } from 'vitest';
import { formatNota, readNota, shortNota } from './notaNumber.ts';

test.each([
  ['LDY', 'A', 142, 'LDY-A-0142', 'A-0142'],
  ['CUCI-TEBET', 'A', 142, 'CUCI-TEBET-A-0142', 'A-0142'],
  ['', 'B', 7, 'B-0007', 'B-0007'],
  [' JHT ', 'AB', 12_345, 'JHT-AB-12345', 'AB-12345'],
])('%j, %s and %i make %s, said as %s', (prefix, letter, seq, nota, short) => {
  expect([formatNota(prefix, letter, seq), shortNota(nota)]).toEqual([nota, short]);
  expect([readNota(nota), readNota(`${nota}·2`)]).toEqual([
    { letter, seq },
    { letter, seq },
  ]);
});

test('a paper number of before is none of ours', () => {
  expect([readNota('1287'), readNota('LDY-0142'), readNota('a-12')]).toEqual([
    null,
    { letter: 'LDY', seq: 142 },
    null,
  ]);
});
