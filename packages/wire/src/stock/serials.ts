import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

export const SERIAL_STATUS = ['in_stock', 'sold', 'returned', 'written_off'] as const;

/** One piece that has a number of its own, such as a telephone. */
export const Serial = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  serial_no: Type.String({ minLength: 1, maxLength: 80 }),
  status: OneOf([...SERIAL_STATUS]),
  /** The line that took it last. */
  order_item_id: Nullable(IdOf('order_items')),
  note: Type.String(),
  updated_at: Time,
});
export type Serial = Static<typeof Serial>;

export const SerialQuery = Type.Object({ outlet_id: IdOf('outlets'), variant_id: IdOf('item_variants') });
export const SerialList = Type.Object({ serials: Type.Array(Serial) });

export const SerialLookup = Type.Object({ serial_no: Type.String({ minLength: 1 }) });
export const FoundSerial = Type.Object({
  ...Serial.properties,
  item_name: Type.String(),
  /** Who has bought it last, when and where: for a customer who comes back without a receipt. */
  sale: Type.Optional(
    Type.Object({
      order_number: Type.String(),
      outlet_id: IdOf('outlets'),
      sold_at: Time,
      customer_name: Nullable(Type.String()),
    }),
  ),
});
export type FoundSerial = Static<typeof FoundSerial>;

/** By its id, or by its number. */
export const SerialTransition = Type.Object({
  client_event_id: EventId,
  status: OneOf([...SERIAL_STATUS]),
  serial_id: Type.Optional(IdOf('serials')),
  serial_no: Type.Optional(Type.String({ minLength: 1 })),
  note: Type.Optional(Type.String({ maxLength: 500 })),
});
export type SerialTransition = Static<typeof SerialTransition>;

/** What really stands on the piece. */
export const SerialCorrection = Type.Object({ serial_no: Serial.properties.serial_no });
export type SerialCorrection = Static<typeof SerialCorrection>;

/** Numbers of goods that lie on the shelf already. */
export const NewSerials = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  serial_nos: Type.Array(Type.String({ minLength: 1, maxLength: 80 }), { minItems: 1, maxItems: 500 }),
});
export type NewSerials = Static<typeof NewSerials>;
