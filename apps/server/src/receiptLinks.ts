import { Id, Nullable, Time } from '@meradin/wire/fields';
import { NewReceiptLink } from '@meradin/wire/receiptLinks';
import Type from 'typebox';
import { orders } from './bills/rows.ts';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import { table } from './core/table.ts';

/** A link names its order, or the event of a sale: that one may still wait in a till, and is found once it is here. */
export const receiptLinks = table(
  'receipt_links',
  Type.Object({
    id: Id,
    token: Type.String(),
    order_id: Nullable(Id),
    sale_client_event_id: Nullable(Type.String()),
    created_at: Time,
  }),
  { unique: [['token']] },
);

export const receiptLinkRoutes = resource('receipt_links', (route) => {
  route.post('/v1/receipt-links', { body: NewReceiptLink }, ({ db, body }) => {
    const { token, order_id = null, sale_client_event_id = null } = body;
    if ((order_id === null) === (sale_client_event_id === null)) {
      refuse(400, 'invalid_request', { fields: ['order_id'] });
    }
    if (order_id) db.get(orders, order_id);
    const known = db.first(receiptLinks, { token });
    if (!known) db.insert(receiptLinks, { token, order_id, sale_client_event_id });
    else if (known.order_id !== order_id || known.sale_client_event_id !== sale_client_event_id) {
      refuse(422, 'receipt_token_taken');
    }
  });
});
