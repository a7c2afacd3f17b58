import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { ApiReceipt, SendReceipt, SentReceipt } from '@meradin/wire/payment/receipts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { perDay } from '../core/attempts.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Callers } from '../core/callers.ts';
import { tenants } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { messageLocale } from '../customers/tellCustomer.ts';
import { outlets } from '../outlet/outlets.ts';
import { delivers } from '../session/codes.ts';
import { type Contact, readContact } from '../session/contacts.ts';
import { receiptOf } from './receipt.ts';
import { linkReceipt, newReceiptToken, receiptLinks } from './receiptLinks.ts';

const TEXTS: Record<ContactLocale, (shop: string, number: string, url: string) => string> = {
  id: (shop, number, url) => `Terima kasih sudah datang ke ${shop}. Struk pesanan ${number}: ${url}`,
  en: (shop, number, url) => `Thank you for coming to ${shop}. The receipt of order ${number}: ${url}`,
  zh: (shop, number, url) => `感谢光临${shop}。订单 ${number} 的小票：${url}`,
};

const who: Callers = { everybody: 'Guests ask whoever is there for their receipt.' };

export const receiptRoutes = resource('receipts', (route) => {
  route.get('/v1/orders/:order_id/receipt', { who, answer: ApiReceipt }, ({ db, tenantId, params }) =>
    receiptOf(db, db.get(orders, params.order_id), db.get(tenants, tenantId)),
  );

  route.post(
    '/v1/orders/:order_id/receipt/send',
    {
      who,
      body: SendReceipt,
      answer: SentReceipt,
      prepare: async (call) => {
        const { db, body, params, tenantId, settings } = call;
        const sender = call.senderOf(tenantId);
        const order = db.get(orders, params.order_id);
        const tenant = db.get(tenants, tenantId);
        if (body.channel === 'wa' && !tenant.wa_receipts_enabled) refuse(422, 'wa_disabled');
        if (body.channel === 'wa' && sender.whatsApp === 'down') refuse(422, 'wa_unavailable');
        const contact = contactFor(call, order);
        const { key, daily } = call.share();
        const counted = [
          call.countAttempt(`receipts to ${contact.value}`, perDay(10, `${body.channel}_recipient_limit`)),
          call.countAttempt(key, perDay(daily, `${body.channel}_daily_limit`)),
        ];

        const token =
          body.token ?? db.first(receiptLinks, { order_id: order.id })?.token ?? newReceiptToken();
        linkReceipt(db, { token, order_id: order.id });
        const textIn = TEXTS[messageLocale(db.get(outlets, order.outlet_id))];
        const shop = lineWithoutLinks(tenant.display_name, 60);
        const text = textIn(shop, order.order_number, `${settings.url}/r/${token}`);
        if (!(await delivers(sender, contact, text))) {
          for (const takeBack of counted) takeBack();
          refuse(422, `${body.channel}_send_failed`);
        }
        return { to: contact.value, ...(sender.keeps && { is_kept: true }) };
      },
    },
    ({ ready }) => ready,
  );
});

/** What the cashier typed, else where the order's customer is known to be reached. */
function contactFor({ db, body }: BusinessCall & { body: SendReceipt }, order: OrderRow): Contact {
  const customer = db.find(customers, order.customer_id);
  const [kind, typed, known] =
    body.channel === 'wa'
      ? (['phone', body.phone, customer?.phone] as const)
      : (['email', body.email, customer?.email] as const);
  const given = typed?.trim() || known;
  if (!given) return refuse(422, kind === 'phone' ? 'no_whatsapp_target' : 'no_email_target');
  return readContact(kind, given) ?? refuse(422, kind === 'phone' ? 'wa_invalid_phone' : 'email_malformed');
}
