import { Id, Nullable, Time } from '@meradin/wire/fields';
import { ReceiptPhoto, ReceiptPhotoFields } from '@meradin/wire/payment/receiptPhotos';
import Type from 'typebox';
import { pictureType } from '../core/answer/pictureType.ts';
import { Bytes, Upload } from '../core/answer/upload.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { expenses } from '../shift/expenses.ts';
import { tillMovements } from '../shift/shiftRows.ts';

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
  route.post(
    '/v1/pengeluaran/attachments/image',
    { who: { canWithPin: 'cash.pay_out' }, fromQueue: true, body, answer: ReceiptPhoto },
    ({ db, body }) => {
      const { bytes } = body.file;
      const { id } = db.insert(receiptPhotos, {
        ...ownerOf(db, body),
        type: pictureType(bytes),
        content: bytes,
      });
      return { id };
    },
  );
});

/** The expense or pay-out, by its id or by the event that made it. */
function ownerOf(db: Db, fields: ReceiptPhotoFields): { expense_id: string } | { till_movement_id: string } {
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
