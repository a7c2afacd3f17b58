import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import {
  AskDiscountCode,
  CodeRecipients,
  DiscountApproval,
  DiscountCode,
  PaymentApproval,
  TypedCode,
} from '@meradin/wire/promo/discountApprovals';
import Type from 'typebox';
import { orders, payments } from '../bills/rows.ts';
import type { AttemptLimit } from '../core/attempts.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Hasher } from '../core/hashing.ts';
import { tenants, type UserRow, users } from '../core/identity.ts';
import { lineWithoutLinks } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { outlets } from '../outlet/outlets.ts';
import { giveApproval } from '../session/approvals.ts';
import { delivers, minutesAfter } from '../session/codes.ts';
import { floorTables } from '../tables/tables.ts';
import { keepApproval } from './discountApprovals.ts';

const MINUTES = 10;
const MOST_SENDS = 3;
const MOST_TRIES = 5;
/** Each code is five guesses in a million, and a message in somebody's evening. */
const PER_ASKER: AttemptLimit = {
  burst: 6,
  burstSeconds: 600,
  daily: 30,
  dailyCode: 'discount_code_locked',
};

/** Codes that owners read out to a cashier. The digits stand nowhere: they follow from the id and the server's key. */
const discountCodes = table(
  'discount_codes',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    order_id: Nullable(IdOf('orders')),
    /** Of a payment that is to be corrected. */
    payment_id: Nullable(IdOf('payments')),
    cart_ref: Type.String(),
    asked_by: IdOf('users'),
    recipient_user_id: IdOf('users'),
    amount: Amount,
    base: Amount,
    sends: Type.Integer(),
    wrong_tries: Type.Integer(),
    expires_at: Time,
    used_at: Nullable(Time),
  }),
  { indexes: [['cart_ref']] },
);
type Row = RowOf<typeof discountCodes>;

const AtOutlet = Type.Object({ outlet_id: IdOf('outlets') });
const who = { canWithPin: 'sales.discount.over_threshold' } as const;

export const discountCodeRoutes = resource('discount_codes', (route) => {
  route.get('/v1/discount-codes/recipients', { who, query: AtOutlet, answer: CodeRecipients }, (call) => ({
    enabled: isOn(call),
    recipients: isOn(call)
      ? recipientsOf(call, call.query.outlet_id).map(({ id, display_name: name, role }) => ({
          user_id: id,
          name,
          role,
        }))
      : [],
  }));

  route.post(
    '/v1/discount-codes',
    {
      who,
      body: AskDiscountCode,
      answer: DiscountCode,
      // What was sent stays sent, also when nobody learned of it: sends are counted before.
      prepare: async (call) => {
        const { db, body, user, now, hasher } = call;
        if (!isOn(call)) refuse(422, 'discount_code_off');
        const recipient = recipientsOf(call, body.outlet_id).find(({ id }) => id === body.recipient_user_id);
        if (!recipient) return refuse(422, 'owner_not_reachable');
        const { outlet_id, order_id = null, payment_id = null, cart_ref, amount, base } = body;
        const known = db
          .list(discountCodes, { cart_ref, asked_by: user.id, recipient_user_id: recipient.id })
          .find(
            (row) =>
              row.payment_id === payment_id &&
              row.amount === amount &&
              row.base === base &&
              row.expires_at > now &&
              !row.used_at,
          );
        if (known && known.sends >= MOST_SENDS) refuse(422, 'discount_code_resend_limit');
        call.countAttempt(`discount codes for ${user.id}`, PER_ASKER);
        const expires_at = minutesAfter(now, MINUTES);
        const code = known
          ? db.update(discountCodes, known.id, { sends: known.sends + 1, expires_at })
          : db.insert(discountCodes, {
              outlet_id,
              order_id,
              payment_id,
              cart_ref,
              amount,
              base,
              expires_at,
              asked_by: user.id,
              recipient_user_id: recipient.id,
              sends: 1,
              wrong_tries: 0,
            });
        const sent = await send(call, recipient, digitsOf(hasher, code));
        // Whoever got nothing may ask again.
        if (!sent.whatsapp && !sent.email) {
          return { code: db.update(discountCodes, code.id, { sends: code.sends - 1 }), recipient, sent };
        }
        return { code, recipient, sent };
      },
    },
    ({ ready: { code, recipient, sent }, now, senderOf, tenantId }) => ({
      discount_code_id: code.id,
      server_time: secondsOf(now),
      expires_at: secondsOf(code.expires_at),
      sent,
      ...(senderOf(tenantId).keeps && { is_kept: true }),
      recipient_name: recipient.display_name,
      sends_left: MOST_SENDS - code.sends,
      tries_left: MOST_TRIES - code.wrong_tries,
    }),
  );

  route.post(
    '/v1/discount-codes/:discount_code_id/verify',
    { who, body: TypedCode, answer: DiscountApproval, prepare: (call) => provenCode(call, call.params) },
    (call) => {
      const { db, now, ready } = call;
      // Another press may have used it meanwhile.
      const code = db.get(discountCodes, ready.id);
      if (code.payment_id) refuse(422, 'discount_code_not_found');
      if (code.used_at) refuse(422, 'discount_code_used');
      refuseGone(call, code);
      db.update(discountCodes, code.id, { used_at: now });
      return keepApproval(db, { ...code, is_sum: true, approver: code.recipient_user_id });
    },
  );

  route.post(
    '/v1/discount-codes/:discount_code_id/approve-payment',
    {
      who: { canWithPin: 'sales.payment.correct' },
      body: TypedCode,
      answer: PaymentApproval,
      secretAnswer: true,
      prepare: (call) => provenCode(call, call.params),
    },
    (call) => {
      const { payment_id, recipient_user_id: user_id } = call.ready;
      if (!payment_id) return refuse(422, 'discount_code_not_found');
      refuseGone(call, call.ready);
      // It stays good for this payment: after a lost answer the same digits count again.
      const given = { user_id, capability: 'sales.payment.correct', subject: payment_id };
      return { override_token: giveApproval(call, given).token };
    },
  );
});

/** The code that was typed, if it is the right one. Wrong tries are counted whatever comes after. */
async function provenCode(
  { db, body, user, now, hasher }: BusinessCall & { body: TypedCode },
  params: { discount_code_id?: string },
): Promise<Row> {
  const code = db.find(discountCodes, params.discount_code_id!);
  if (!code || code.asked_by !== user.id) return refuse(422, 'discount_code_not_found');
  if (code.used_at) refuse(422, 'discount_code_used');
  if (code.expires_at <= now) refuse(422, 'discount_code_expired');
  if (code.wrong_tries >= MOST_TRIES) refuse(422, 'discount_code_locked');
  if (digitsOf(hasher, code) === body.code) return code;
  const { wrong_tries } = db.update(discountCodes, code.id, { wrong_tries: code.wrong_tries + 1 });
  return refuse(422, 'discount_code_wrong', { tries_left: MOST_TRIES - wrong_tries });
}

/** Whoever was asked may have left meanwhile. Whether they could be reached now says nothing: the code has arrived. */
function refuseGone(call: BusinessCall, { outlet_id, recipient_user_id }: Row): void {
  if (!decidersOf(call, outlet_id).some(({ id }) => id === recipient_user_id)) {
    refuse(422, 'discount_code_not_found');
  }
}

const isOn = ({ db, tenantId }: BusinessCall): boolean =>
  db.get(tenants, tenantId).discount_owner_code === true;

const decidersOf = ({ db }: BusinessCall, outletId: string): UserRow[] =>
  db
    .list(users, { archived_at: null })
    .filter((user) => ['owner', 'admin'].includes(user.role) && worksAt(user, outletId));

const recipientsOf = (call: BusinessCall, outletId: string): UserRow[] =>
  decidersOf(call, outletId).filter((user) => {
    const { phone, email } = call.reachOf(user);
    return phone || email;
  });

const secondsOf = (time: string): number => Math.floor(Date.parse(time) / 1000);

/** Nobody works them out without the key, which the data file doesn't hold; sent again they are the same. */
function digitsOf(hasher: Hasher, { id }: Pick<Row, 'id'>): string {
  const bytes = Buffer.from(hasher.findable(`discount code ${id}`), 'base64');
  return `${bytes.readUIntBE(0, 6) % 1_000_000}`.padStart(6, '0');
}

/** By WhatsApp, and by e-mail where that doesn't reach them. A till waits ten seconds for both. */
async function send(
  call: BusinessCall & { body: AskDiscountCode },
  recipient: UserRow,
  digits: string,
): Promise<DiscountCode['sent']> {
  const { phone, email } = call.reachOf(recipient);
  const sender = call.senderOf(call.tenantId);
  const text = textOf(call, digits, call.localeOf(recipient));
  const timeoutMs = phone && email ? 4000 : undefined;
  const whatsapp =
    phone !== null &&
    sender.whatsApp !== 'down' &&
    (await delivers(sender, { kind: 'phone', value: phone }, text, timeoutMs));
  if (whatsapp || !email) return { whatsapp, email: false };
  return { whatsapp, email: await delivers(sender, { kind: 'email', value: email }, text, timeoutMs) };
}

const TEXTS = {
  id: {
    table: 'Meja',
    bill: 'Bon',
    asks: (name: string, what: string, where: string) => `Permintaan dari ${name}: ${what} untuk ${where}.`,
    payment: (sum: string) => `mengubah cara bayar ${sum}`,
    discount: (sum: string, share: string, base: string) => `diskon ${sum} (${share}) dari ${base}`,
    reason: (typed: string) => `Alasan: ${typed}.`,
    code: (digits: string, isPayment: boolean) =>
      `Kalau setuju, sebutkan kode ${digits} ke kasir. Berlaku ${MINUTES} menit, hanya untuk ${isPayment ? 'pembayaran' : 'diskon'} ini.`,
  },
  en: {
    table: 'Table',
    bill: 'Bill',
    asks: (name: string, what: string, where: string) => `Request from ${name}: ${what} for ${where}.`,
    payment: (sum: string) => `another way to pay ${sum}`,
    discount: (sum: string, share: string, base: string) => `a discount of ${sum} (${share}) off ${base}`,
    reason: (typed: string) => `Reason: ${typed}.`,
    code: (digits: string, isPayment: boolean) =>
      `If you agree, tell the cashier the code ${digits}. It works for ${MINUTES} minutes, only for this ${isPayment ? 'payment' : 'discount'}.`,
  },
  zh: {
    table: '桌号',
    bill: '账单',
    asks: (name: string, what: string, where: string) => `${name}请求：${where}，${what}。`,
    payment: (sum: string) => `更改 ${sum} 的付款方式`,
    discount: (sum: string, share: string, base: string) => `${base} 折扣 ${sum}（${share}）`,
    reason: (typed: string) => `原因：${typed}。`,
    code: (digits: string, isPayment: boolean) =>
      `如果同意，请把验证码 ${digits} 告诉收银员。${MINUTES} 分钟内有效，仅限这${isPayment ? '笔付款' : '次折扣'}。`,
  },
};

/** The server says by itself what it knows: a till must not put words into the owner's ear. */
function textOf(
  { db, body, user }: BusinessCall & { body: AskDiscountCode },
  digits: string,
  locale: ContactLocale,
): string {
  const text = TEXTS[locale];
  const { amount, base, order_id, outlet_id, reason, payment_id } = body;
  const payment = payment_id ? db.get(payments, payment_id) : undefined;
  const billId = payment?.order_id ?? order_id;
  const order = db.find(orders, billId);
  const table = db.find(floorTables, order?.table_id)?.code;
  // So short that none pushes the amount out of sight.
  const name = (typed: string) => lineWithoutLinks(typed, 60);
  const bill = table
    ? `${text.table} ${name(table)}`
    : order
      ? `${text.bill} ${order.order_number}`
      : name(body.order_ref);
  const share = `${Math.round((amount * 100) / Math.max(1, base))}%`;
  const asked = payment
    ? text.payment(formatIDR(payment.amount))
    : text.discount(formatIDR(amount), share, formatIDR(base));
  return [
    text.asks(name(user.display_name), asked, `${bill}, ${name(db.get(outlets, outlet_id).name)}`),
    reason && lineWithoutLinks(reason) && text.reason(lineWithoutLinks(reason)),
    text.code(digits, payment !== undefined),
  ]
    .filter(Boolean)
    .join('\n');
}
