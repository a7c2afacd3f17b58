import Type, { type Static } from 'typebox';
import { Amount, EventId, IdOf, Time } from '../fields.ts';

/** A cart with goods in it that was emptied without a sale. */
export const ClearedCart = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  device_id: Type.Optional(IdOf('devices')),
  line_count: Type.Integer({ minimum: 0 }),
  amount_minor: Amount,
  client_created_at: Time,
});
export type ClearedCart = Static<typeof ClearedCart>;
