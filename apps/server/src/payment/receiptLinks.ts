import { randomInt } from 'node:crypto';
import { RECEIPT_TOKEN_LETTERS } from '@meradin/domain/access/receiptToken';
import { EventId, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { NewReceiptLink } from '@meradin/wire/payment/receiptLinks';
import Type from 'typebox';
import { type OrderRow, orders } from '../bills/rows.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';

/**
 * A link names its order, or the event of a sale: that one may still wait in a till, and is found once it is here. An
 * order has several, since a till makes a new code after a restart.
 */
export const receiptLinks = table(
  'receipt_links',
  Type.Object({
    id: Id,
    token: Type.String(),
    order_id: Nullable(IdOf('orders')),
    sale_client_event_id: Nullable(EventId),
    created_at: Time,
  }),
  { unique: [['token']], indexes: [['order_id']], lookups: [['token']] },
);

export const receiptLinkRoutes = resource('receipt_links', (route) => {
  route.post(
    '/v1/receipt-links',
    { who: { can: 'sales.order.create' }, fromQueue: true, body: NewReceiptLink },
    ({ db, body }) => {
      const { order_id, sale_client_event_id } = body;
      if (!order_id === !sale_client_event_id) refuse(400, 'invalid_request', { fields: ['order_id'] });
      if (order_id) db.get(orders, order_id);
      linkReceipt(db, body);
    },
  );
});

/** Whoever has the token may read the receipt, so it never moves on to another one. */
export function linkReceipt(db: Db, link: NewReceiptLink): void {
  const { token, order_id = null, sale_client_event_id = null } = link;
  const known = db.first(receiptLinks, { token });
  if (!known && db.isHeldElsewhere(receiptLinks, { token })) refuse(422, 'receipt_token_taken');
  if (!known) db.insert(receiptLinks, { token, order_id, sale_client_event_id });
  else if (!isSameSale(db, known, link)) refuse(422, 'receipt_token_taken');
}

/** The till names a sale by its event at first, and by its order once it knows that. */
function isSameSale(db: Db, known: RowOf<typeof receiptLinks>, link: NewReceiptLink): boolean {
  const isSameEvent =
    known.sale_client_event_id !== null && known.sale_client_event_id === link.sale_client_event_id;
  const order = orderBehind(db, known);
  return isSameEvent || (order !== undefined && order.id === orderBehind(db, link)?.id);
}

/** Undefined while its sale is on its way. */
export function orderBehind(
  db: Db,
  {
    order_id,
    sale_client_event_id,
  }: Partial<Pick<RowOf<typeof receiptLinks>, 'order_id' | 'sale_client_event_id'>>,
): OrderRow | undefined {
  if (order_id) return db.find(orders, order_id);
  return sale_client_event_id ? db.first(orders, { client_event_id: sale_client_event_id }) : undefined;
}

export const newReceiptToken = (): string =>
  Array.from({ length: 22 }, () => RECEIPT_TOKEN_LETTERS[randomInt(RECEIPT_TOKEN_LETTERS.length)]).join('');
