/*
 * Checks that placesIn finds the ids of records within a list, each with its steps and table, and
 * throws for one that doesn't say whose it is.
 */
import { EventId, Id, IdOf, Nullable } from '@meradin/wire/fields';
import Type, { type TProperties } from 'typebox';
import { expect, test } from 'vitest';
import { placesIn } from './places.ts';

const placesOf = (line: TProperties) => placesIn(Type.Object({ lines: Type.Array(Type.Object(line)) }));

// An ending in _id gives away the first, its format the second, and entries of a list go by the
// list's name.
test.each([
  ['order_id', { order_id: Id }],
  ['moved_from', { moved_from: Type.Optional(Nullable(Id)) }],
  ['item_ids', { item_ids: Type.Array(Type.String()) }],
])('nobody can forget to say what %s names, however deep it stands', (name, line) => {
  expect(() => placesOf(line)).toThrow(`lines.*.${name}`);
});

test('a record’s own id, a press and a name in Indonesian name no other record', () => {
  const line = { id: Id, client_event_id: EventId, name_id: Type.String(), order_id: IdOf('orders') };
  expect(placesOf(line)).toEqual([{ steps: ['lines', '*', 'order_id'], table: 'orders' }]);
});
