import Type, { type Static } from 'typebox';
import { IdOf, OrNone, Time } from '../fields.ts';

/** A second person's PIN, typed at the till of the one who asks. */
export const AskApproval = Type.Object({
  user_id: IdOf('users'),
  outlet_id: OrNone(IdOf('outlets')),
  pin: Type.String({ maxLength: 20 }),
  /** For one capability only, and for one line of a bill. */
  capability: Type.Optional(Type.String()),
  order_item_id: Type.Optional(OrNone(IdOf('order_items'))),
});
export type AskApproval = Static<typeof AskApproval>;

/** The token goes into the `X-Manager-Override` header of the write that was approved. */
export const Approval = Type.Object({
  user_id: IdOf('users'),
  staff_name: Type.String(),
  role: Type.String(),
  token: Type.String(),
  expires_at: Time,
});
export type Approval = Static<typeof Approval>;
