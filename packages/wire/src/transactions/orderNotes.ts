import Type, { type Static } from 'typebox';
import { Authorship } from '../bills/bills.ts';
import { Id, IdOf, OrNone, Time } from '../fields.ts';

export const NewOrderNote = Type.Object({
  ...Authorship,
  body: Type.String({ minLength: 1, maxLength: 2000 }),
  actor_user_id: Type.Optional(OrNone(IdOf('users'))),
});
export type NewOrderNote = Static<typeof NewOrderNote>;

/** What somebody wrote down about an order. */
export const OrderNote = Type.Object({
  id: Id,
  body: Type.String(),
  author_user_id: IdOf('users'),
  author_name: Type.Optional(Type.String()),
  created_at: Time,
});
export type OrderNote = Static<typeof OrderNote>;

/** The latest first. */
export const OrderNoteList = Type.Object({ notes: Type.Array(OrderNote) });
export type OrderNoteList = Static<typeof OrderNoteList>;
