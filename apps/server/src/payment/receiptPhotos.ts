import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import {
  ReceiptPhoto,
  ReceiptPhotoFields,
  ReceiptPhotoList,
  ReceiptPhotoQuery,
} from '@meradin/wire/payment/receiptPhotos';
import Type from 'typebox';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { pictureType } from '../core/answer/pictureType.ts';
import { Bytes, Upload } from '../core/answer/upload.ts';
import { refuseRight } from '../core/mayCall.ts';
import { isPictureLink, PICTURE_LINK, pictureLink } from '../core/pictureLinks.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { requireTillRight } from '../core/tillRight.ts';
import { expenses } from '../shift/expenses.ts';
import { shifts, tillMovements } from '../shift/shiftRows.ts';

export const receiptPhotos = table(
  'receipt_photos',
  Type.Object({
    id: Id,
    expense_id: Nullable(IdOf('expenses')),
    till_movement_id: Nullable(IdOf('till_movements')),
    type: Type.String(),
    content: Bytes,
    created_at: Time,
  }),
  { indexes: [['expense_id'], ['till_movement_id']], lookups: [['id']] },
);

const PATH = '/v1/pengeluaran/attachments';

const body = Type.Object({ ...ReceiptPhotoFields.properties, file: Upload });

export const receiptPhotoRoutes = resource('receipt_photos', (route) => {
  route.post(
    `${PATH}/image`,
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

  route.get(
    PATH,
    {
      who: { asks: ['cash.expense.classify', 'cash.pay_out'] },
      query: ReceiptPhotoQuery,
      answer: ReceiptPhotoList,
    },
    (call) => {
      const { db, query } = call;
      if (!call.can('cash.expense.classify')) {
        requireTillRight(call, 'cash.pay_out');
        if (!isOfRunningShift(db, query)) refuseRight('cash.expense.classify');
      }
      return { attachments: photosOf(db, query).map((id) => ({ id, url: pictureLink(call, PATH, id) })) };
    },
  );

  route.open.get(`${PATH}/:receipt_photo_id`, PICTURE_LINK, (call) => {
    const {
      store,
      params: { receipt_photo_id },
    } = call;
    const [tenantId] = isPictureLink(call, receipt_photo_id, call.query)
      ? store.locate(receiptPhotos, { id: receipt_photo_id })
      : [];
    if (!tenantId) return refuse(404, 'not_found');
    const { type, content } = store.business(tenantId).get(receiptPhotos, receipt_photo_id);
    return new FileAnswer(type, Buffer.from(content), { 'Cache-Control': 'private, no-store' });
  });
});

/** Whoever pays out looks after their own drawer, and not at what the business spends. */
function isOfRunningShift(db: Db, { expense_id, till_movement_id = '' }: ReceiptPhotoQuery): boolean {
  const shiftId = db.find(tillMovements, till_movement_id)?.shift_id;
  return !expense_id && Boolean(shiftId) && db.find(shifts, shiftId!)?.closed_at === null;
}

function photosOf(db: Db, { expense_id, till_movement_id }: ReceiptPhotoQuery): string[] {
  if (!expense_id && !till_movement_id) return [];
  const where = expense_id ? { expense_id } : { till_movement_id: till_movement_id! };
  return db.list(receiptPhotos, where).map(({ id }) => id);
}

/** Which of these expenses and pay-outs have a photo. */
export function photographed(db: Db, records: readonly { id: string }[]): Set<string> {
  const found = db.select<{ id: string }>(
    `SELECT COALESCE(expense_id, till_movement_id) AS id FROM receipt_photos
    WHERE till_movement_id IN (SELECT value FROM json_each(:ids))
      OR expense_id IN (SELECT value FROM json_each(:ids))`,
    { ids: JSON.stringify(records.map(({ id }) => id)) },
  );
  return new Set(found.map(({ id }) => id));
}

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
