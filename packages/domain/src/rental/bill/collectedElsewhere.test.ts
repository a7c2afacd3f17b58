/*
 * Checks which stopped sessions leave their bill to another table. Each case overrides fields of
 * two sessions that share one bill of table B: one has stopped at A, the other still plays at B.
 */
import { expect, test } from 'vitest';
import { type RentalBilledSession, rentalBillsCollectedElsewhere } from './collectedElsewhere.ts';

const onA = { id: 'a', status: 'stopped', order_id: 'bill', table_id: 'A', order_table_id: 'B' };
const onB = { id: 'b', status: 'running', order_id: 'bill', table_id: 'B', order_table_id: 'B' };

test.each<[string, Partial<RentalBilledSession>, Partial<RentalBilledSession>, string[]]>([
  ['while the other unit plays', {}, {}, ['a']],
  ['once the other unit stopped too', {}, { status: 'stopped' }, ['a']],
  ['not before the other unit is billed', {}, { status: 'stopped', unbilled: true }, []],
  ['not when the other unit has another bill', {}, { order_id: 'other' }, []],
  ['not while it still plays itself', { status: 'running' }, {}, []],
  ['not when the bill is its own', { order_table_id: 'A' }, {}, []],
])('a bill is collected elsewhere %s', (_, a, b, expected) => {
  // The set is spread to compare ids, so an unexpected 'b' would fail a case as well.
  expect([
    ...rentalBillsCollectedElsewhere([
      { ...onA, ...a },
      { ...onB, ...b },
    ]),
  ]).toEqual(expected);
});
