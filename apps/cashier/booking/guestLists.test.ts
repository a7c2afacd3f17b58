import type { Reservation } from '@meradin/wire/booking/reservations';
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

test('a place that is promised later that evening is free for whoever plays only until then', () => {
  const at = Date.parse('2026-07-15T12:00:00Z');
  const later = {
    id: 'r',
    table_id: 'vip',
    status: 'booked',
    reserved_for: '2026-07-15T13:00:00.000Z',
  } as Reservation;
  const free = (minutes?: number) => tablesFor([{ id: 'vip' }], { at, size: 1, minutes }, [later]).length;
  expect([free(60), free(90), free()]).toEqual([1, 0, 0]);
});
