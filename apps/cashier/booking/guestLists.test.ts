import { expect, test } from 'vitest';
import { tablesFor } from './guestLists';

test('offers the smallest table that is large enough, and what is out of order last', () => {
  const tables = [
    { id: 'large', seats: 8 },
    { id: 'small', seats: 2 },
    { id: 'broken', seats: 4, maintenance_at: '2026-07-15T12:00:00Z' },
    { id: 'fitting', seats: 4 },
  ];
  const found = tablesFor(tables, { at: 0, size: 3 }, []);
  expect(found.map(({ id }) => id)).toEqual(['fitting', 'large', 'broken']);
});
