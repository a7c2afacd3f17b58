import { Id } from '@meradin/wire/fields';
import Type from 'typebox';
import { table } from '../core/store/table.ts';

/** What is known of shelves that nobody counts any more, by the ids of the moves that emptied them. */
export const endedShelves = table(
  'ended_shelves',
  Type.Object({ id: Id, level: Type.Record(Type.String(), Type.Unknown()) }),
);
