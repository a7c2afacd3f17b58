import { Id, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import { table } from './table.ts';

/** What the rows of tables with `remembers` were until they changed; null while there were none. */
export const formerRows = table(
  'former_rows',
  Type.Object({
    id: Id,
    of_table: Type.String(),
    row_id: Type.String({ names: null }),
    until: Time,
    row: Nullable(Type.Record(Type.String(), Type.Unknown())),
  }),
  { indexes: [['of_table', 'row_id', 'until']] },
);

/** For how many days it is asked how settings were. */
export const REMEMBERED_DAYS = {
  /** No queue brings anything older. */
  tills: 60,
  /** Weddings are booked a year ahead and more. */
  promises: 800,
};
