/*
 * Stores a photo of a receipt and ties it to the expense or till movement it belongs to. The route
 * takes an uploaded file with one of four references, ownerOf turns the reference into the id of
 * an existing row, and the photo is inserted under that id. The answer holds only the id of the
 * new photo.
 */
import { Id, Nullable, Time } from '@meradin/wire/fields';
import { ReceiptPhoto, ReceiptPhotoFields } from '@meradin/wire/receiptPhotos';
import Type from 'typebox';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import type { Db } from './core/store.ts';
import { table } from './core/table.ts';
import { Bytes, Upload } from './core/upload.ts';
import { expenses } from './expenses.ts';
import { pictureType } from './pictureType.ts';
import { tillMovements } from './shiftRows.ts';

export const receiptPhotos = table(
  'receipt_photos',
  Type.Object({
    id: Id,
    expense_id: Nullable(Id),
    till_movement_id: Nullable(Id),
    type: Type.String(),
    content: Bytes,
    created_at: Time,
  }),
  { indexes: [['expense_id'], ['till_movement_id']] },
);

const body = Type.Object({ ...ReceiptPhotoFields.properties, file: Upload });

export const receiptPhotoRoutes = resource('receipt_photos', (route) => {
  route.post('/v1/pengeluaran/attachments/image', { body, answer: ReceiptPhoto }, ({ db, body }) => {
    const { bytes } = body.file;
    // ownerOf runs before the insert, so a photo with an unknown parent is refused and no row is
    // written.
    const { id } = db.insert(receiptPhotos, {
      ...ownerOf(db, body),
      type: pictureType(bytes),
      content: bytes,
    });
    return { id };
  });
});

/** The expense or pay-out, by its id or by the event that made it. */
function ownerOf(db: Db, fields: ReceiptPhotoFields): { expense_id: string } | { till_movement_id: string } {
  // An id goes before an event id, and an expense before a till movement. An expense_id that finds
  // nothing doesn't fall back to the expense's event; the till movement is tried next.
  const { expense_id, expense_client_event_id, till_movement_id, till_movement_client_event_id } = fields;
  const expense = expense_id
    ? db.find(expenses, expense_id)
    : expense_client_event_id && db.first(expenses, { client_event_id: expense_client_event_id });
  if (expense) return { expense_id: expense.id };
  const movement = till_movement_id
    ? db.find(tillMovements, till_movement_id)
    : till_movement_client_event_id &&
      db.first(tillMovements, { client_event_id: till_movement_client_event_id });
  return movement ? { till_movement_id: movement.id } : refuse(422, 'receipt_photo_parent_unknown');
}
