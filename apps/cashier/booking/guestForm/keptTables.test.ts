import { expect, test } from 'vitest';
import { afterTap } from './keptTables';

const table = (id: string, seats?: number) => ({ id, seats });
const unit = table('Biliar');

test.each([
  ['a party of two takes another table', 2, [table('T1', 4), table('T2', 4)], ['T2']],
  ['ten need two, and a third replaces them', 10, [table('T1', 6), table('T2', 4), table('T3', 6)], ['T3']],
  ['a second tap gives one back', 10, [table('T1', 6), table('T2', 4), table('T1', 6)], ['T2']],
  ['the last one stays', 4, [table('T1', 4), table('T1', 4)], ['T1']],
  [
    'twenty sit at several of which nobody knows the seats',
    20,
    ['T1', 'T2', 'T3', 'T4', 'T5'].map((id) => table(id)),
    ['T1', 'T2', 'T3', 'T4', 'T5'],
  ],
  ['two take another one of those', 2, [table('T1'), table('T2')], ['T2']],
  ['what is rented is booked by itself', 20, [table('T1', 4), unit], ['Biliar']],
])('the tables of a party: %s', (_, size, taps, ids) => {
  const canShare = ({ id }: { id: string }) => id !== unit.id;
  const kept = taps.reduce<readonly ReturnType<typeof table>[]>(
    (now, tapped) => afterTap(now, tapped, { size, canShare }),
    [],
  );
  expect(kept.map(({ id }) => id)).toEqual(ids);
});
