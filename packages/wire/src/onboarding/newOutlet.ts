import Type, { type Static } from 'typebox';
import { EventId, IdOf } from '../fields.ts';

/** Another place of the business, which sells, charges and is paid as the first one. */
export const NewOutlet = Type.Object({
  client_event_id: EventId,
  source_outlet_id: IdOf('outlets'),
  name: Type.String(),
  address_line1: Type.String(),
  opens_at: Type.String(),
  closes_at: Type.String(),
  /** Missing: that of the first one. */
  timezone: Type.Optional(Type.String()),
  /** Who works there too, of those who are bound to single outlets. */
  user_ids: Type.Optional(Type.Array(IdOf('users'), { maxItems: 500 })),
});
export type NewOutlet = Static<typeof NewOutlet>;
