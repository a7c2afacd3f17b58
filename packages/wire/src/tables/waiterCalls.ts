import Type, { type Static } from 'typebox';
import { OneOf } from '../fields.ts';

/** Guests ask for somebody, or for their bill. */
export const CallWaiter = Type.Object({
  reason: OneOf(['call', 'bill']),
  /** Of the till that they hold, which needn't tell itself. */
  client_id: Type.Optional(Type.String({ maxLength: 64, names: null })),
});
export type CallWaiter = Static<typeof CallWaiter>;

export const WaiterCalled = Type.Object({
  /** Tills that have heard it. */
  notified_devices: Type.Integer(),
  /** Until the next call makes sense. */
  retry_after_s: Type.Integer(),
});
export type WaiterCalled = Static<typeof WaiterCalled>;
