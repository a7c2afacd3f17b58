import Type, { type Static } from 'typebox';
import { Amount, IdOf, Time } from '../fields.ts';

/** What a guest has paid by code for a bill that didn't need it. It goes back where it came from. */
export const QrisToReturn = Type.Object({
  order_id: IdOf('orders'),
  order_number: Type.String(),
  amount: Amount,
  charged_at: Time,
});
export type QrisToReturn = Static<typeof QrisToReturn>;

/** Up to the newest one that was seen: more may have come meanwhile. */
export const QrisGivenBack = Type.Pick(QrisToReturn, ['charged_at']);

export const QrisToReturnAnswer = Type.Object({ rows: Type.Array(QrisToReturn) });
