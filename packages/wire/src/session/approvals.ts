import Type, { type Static } from 'typebox';
import { Id, IdOrNone, Time } from '../fields.ts';

/** A second person's PIN, typed at the till of the one who asks. */
export const AskApproval = Type.Object({
  user_id: Id,
  outlet_id: IdOrNone,
  pin: Type.String({ maxLength: 20 }),
  /** For one capability only, and for one line of a bill. */
  capability: Type.Optional(Type.String()),
  order_item_id: Type.Optional(IdOrNone),
});
export type AskApproval = Static<typeof AskApproval>;

/** The token goes into the `X-Manager-Override` header of the write that was approved. */
export const Approval = Type.Object({
  user_id: Id,
  staff_name: Type.String(),
  role: Type.String(),
  token: Type.String(),
  expires_at: Time,
});
export type Approval = Static<typeof Approval>;
