import Type, { type Static } from 'typebox';
import { EventId, IdOf } from '../fields.ts';

export const RECEIPT_TOKEN_RE = /^[0-9A-Za-z]{22}$/;

/** Ties the code on a receipt to what was sold: to its order, or to the event of a sale that may come later. */
export const NewReceiptLink = Type.Object({
  /** The till makes it. Whoever knows it may read the receipt. */
  token: Type.String({ pattern: RECEIPT_TOKEN_RE.source }),
  order_id: Type.Optional(IdOf('orders')),
  sale_client_event_id: Type.Optional(EventId),
});
export type NewReceiptLink = Static<typeof NewReceiptLink>;
