import { expect, test } from 'vitest';
import { orderBoardRows } from './stillOrder';
import type { BoardTable } from './useTablesBoard';

const places = Object.entries({ a: 'kosong', b: 'dirty', c: 'terisi', d: 'booking', e: 'bon' }).map(
  ([id, status]) => ({ table: { id }, status }) as BoardTable,
);
const ids = (held: string[] | null) =>
  orderBoardRows(places, 'busy', held)
    .map(({ table }) => table.id)
    .join('');

test('guests come first, unless somebody is touching the board', () => {
  expect(ids(null)).toBe('cedab');
  expect(ids(['b', 'a', 'd'])).toBe('badce');
  // They have come, and only not ordered yet.
  const arrived = { ...places[3], booking: { seated: true } } as BoardTable;
  expect(orderBoardRows([...places.slice(0, 2), arrived], 'busy', null)[0]).toBe(arrived);
});
