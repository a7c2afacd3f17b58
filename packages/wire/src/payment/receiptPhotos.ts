import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf } from '../fields.ts';

/** What the photo of a receipt belongs to: one of these is given. The photo itself comes as `file`. */
export const ReceiptPhotoFields = Type.Object({
  client_upload_id: EventId,
  expense_id: Type.Optional(IdOf('expenses')),
  till_movement_id: Type.Optional(IdOf('till_movements')),
  expense_client_event_id: Type.Optional(Type.String({ maxLength: 100, names: null })),
  till_movement_client_event_id: Type.Optional(Type.String({ maxLength: 100, names: null })),
});
export type ReceiptPhotoFields = Static<typeof ReceiptPhotoFields>;

export const ReceiptPhoto = Type.Object({ id: Id });

export const ReceiptPhotoQuery = Type.Object({
  expense_id: Type.Optional(IdOf('expenses')),
  till_movement_id: Type.Optional(IdOf('till_movements')),
});
export type ReceiptPhotoQuery = Static<typeof ReceiptPhotoQuery>;

/** Receipts bear names and account numbers, so their addresses soon end. */
export const ReceiptPhotoList = Type.Object({
  attachments: Type.Array(Type.Object({ id: Id, url: Type.String() })),
});
export type ReceiptPhotoList = Static<typeof ReceiptPhotoList>;
