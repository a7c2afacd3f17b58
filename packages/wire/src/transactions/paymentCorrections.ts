import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf } from '../fields.ts';

/** The money came in another way than the cashier had tapped. */
export const CorrectPayment = Type.Object({
  client_event_id: EventId,
  to_method: Type.String({ minLength: 1, maxLength: 60 }),
  /** For one of the outlet's own methods, which runs on `to_method`. */
  to_custom_method_id: Type.Optional(IdOf('custom_payment_methods')),
  reason: Type.String({ maxLength: 2000 }),
});
export type CorrectPayment = Static<typeof CorrectPayment>;

/** It never came, or not as much: what it was for is owed again. */
export const TakePaymentBack = Type.Object({
  client_event_id: EventId,
  /** What had really come of it. */
  received_minor: Type.Optional(Amount),
});
export type TakePaymentBack = Static<typeof TakePaymentBack>;

export const CorrectedPayment = Type.Object({
  correction_id: IdOf('payment_corrections'),
  from_method: Type.String(),
  to_method: Type.String(),
  amount: Amount,
});
export type CorrectedPayment = Static<typeof CorrectedPayment>;
