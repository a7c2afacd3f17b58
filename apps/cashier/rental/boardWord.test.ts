/*
 * Checks which word the board uses for its places, by what is rented and what else stands on the
 * floor.
 */
import { expect, test } from 'vitest';
import { boardWord } from './boardWord';

test.each([
  ['fishing pond', 'other', ['P1'], 'unit'],
  ['pond with tables to dine at', 'other', ['P1', 'dining'], 'meja'],
  ['billiard hall', 'billiard', ['P1'], 'meja'],
  ['another outlet rents, this one dines', 'other', ['dining'], 'meja', 'elsewhere'],
])('a %s calls its places so', (_, kind, tables, word, outlet_id = 'here') => {
  // P1 is the one unit; 'dining' is never rented, which makes it a table to dine at.
  const rented = {
    units: [{ table_id: 'P1', outlet_id, kelas_id: 'regular' }],
    kelas: [{ id: 'regular', category_id: 'first' }],
    categories: [{ id: 'first', kind }],
  };
  const floor = tables.map((id) => ({ id }));
  expect(boardWord(rented, 'here', floor)).toBe(word);
});
