import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import type { PurposeChange } from '@meradin/wire/shift/spending';
import { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import Type from 'typebox';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';

/** Everything that was said about a pay-out after it was booked; the pay-out itself has the latest. */
export const purposeChanges = table(
  'purpose_changes',
  Type.Object({
    id: Id,
    till_movement_id: IdOf('till_movements'),
    seq: Type.Integer(),
    /** Null: it never happened. */
    purpose: Nullable(MovementPurpose),
    /** Missing where nobody had said anything. */
    before: Type.Optional(MovementPurpose),
    actor_user_id: IdOf('users'),
    created_at: Time,
  }),
  { indexes: [['till_movement_id']] },
);

/** Who has said what anew, the first change first. That it never happened is a fact of its own. */
export const changesOf = (
  db: Db,
  till_movement_id: string,
  nameOf: (userId: string) => string,
): PurposeChange[] =>
  db
    .list(purposeChanges, { till_movement_id }, { order: 'seq' })
    .flatMap(({ purpose, before, actor_user_id, created_at }) =>
      purpose ? { purpose, ...(before && { before }), by_name: nameOf(actor_user_id), at: created_at } : [],
    );
