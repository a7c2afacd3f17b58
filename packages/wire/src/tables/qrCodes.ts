import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** What guests scan at their table, or a waiter carries along, to order without a till. */
export const QrCode = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  /** The key in the address of the menu page. */
  token: Type.String(),
  mode: OneOf(['self_order', 'waiter']),
  is_active: Type.Boolean(),
  /** Null for the code of a waiter. */
  table_id: Nullable(IdOf('floor_tables')),
  /** Whose code it is. */
  label: Nullable(Type.String()),
  created_at: Time,
});
export type QrCode = Static<typeof QrCode>;

export const QrCodeQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const QrCodeList = Type.Object({
  codes: Type.Array(QrCode),
  /** What the address of a code begins with, without a slash at its end. */
  menu_url: Type.String(),
});
export type QrCodeList = Static<typeof QrCodeList>;

export const NewQrCode = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  mode: QrCode.properties.mode,
  table_id: Type.Optional(IdOf('floor_tables')),
  label: Type.Optional(Type.String({ maxLength: 40 })),
});
export type NewQrCode = Static<typeof NewQrCode>;

export const QrCodeAnswer = Type.Object({ qr_code: QrCode });
export type QrCodeAnswer = Static<typeof QrCodeAnswer>;

export const RotateQrCode = Type.Object({ client_event_id: EventId });
export const RotatedQrCode = Type.Object({ qr_code: QrCode, new_id: IdOf('qr_codes') });
export type RotatedQrCode = Static<typeof RotatedQrCode>;
