import { expect, test } from 'vitest';
import { busyFirst } from './stillOrder';
import type { BoardTable } from './useTablesBoard';

const places = Object.entries({ a: 'kosong', b: 'dirty', c: 'terisi', d: 'booking', e: 'bon' }).map(
  ([id, status]) => ({ table: { id }, status }) as BoardTable,
);
const ids = (held: string[] | null) =>
  busyFirst(places, held)
    .map(({ table }) => table.id)
    .join('');

test('guests come first, unless somebody is touching the board', () => {
  expect(ids(null)).toBe('cedab');
  expect(ids(['b', 'a', 'd'])).toBe('badce');
});
