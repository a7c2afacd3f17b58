import Type, { type Static } from 'typebox';
import { Amount } from '../fields.ts';

/** An open bill as somebody saw it who ended it: what has come since was not meant. */
export const SeenBill = Type.Object({
  /** The events that brought its lines. */
  rounds: Type.Array(Type.String()),
  paid_minor: Amount,
});
export type SeenBill = Static<typeof SeenBill>;
