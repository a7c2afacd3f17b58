import { randomUUID } from 'node:crypto';
import { afterAll, expect, test } from 'vitest';
import { payments } from '../bills/rows.ts';
import { auditEvents } from '../core/audit.ts';
import { users } from '../core/identity.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { codeSentTo } from '../testing/people.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const latte = aLine({ unit_price_minor: 100_000 });
const off = (amount: number, discount_approval_id?: string) => ({
  discount_total: amount,
  manual_discount_amount: amount,
  ...(discount_approval_id && { discount_approval: { discount_approval_id } }),
});
let phones = 0;

async function openShop() {
  const shop = await server.business();
  await shop.owner.patch('/v1/tenant', { manual_discount_limit_pct: 20, discount_owner_code: true });
  const phone = `+62812000${1000 + phones++}`;
  shop.db.update(users, shop.owner.user.id, { phone_e164: phone });
  const till = await openTill(shop, 'cashier');
  const ask = (more: object = {}) =>
    till.post('/v1/discount-codes', {
      outlet_id: shop.outlet.id,
      recipient_user_id: shop.owner.user.id,
      cart_ref: 'cart-of-this-test',
      order_ref: 'Budi',
      amount: 50_000,
      base: 100_000,
      ...more,
    });
  const tell = (id: string, code: string, who = till) =>
    who.post(`/v1/discount-codes/${id}/verify`, { client_event_id: randomUUID(), code });
  const sell = async (more: object) =>
    (await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [latte], ...more }))).body;
  return { shop, till, phone, ask, tell, sell };
}

const keepFrom = async (shop: TestBusiness, till: TestBusiness['owner'], about: object) => {
  const { user } = await shop.staff('manager');
  const pin = { user_id: user.id, outlet_id: shop.outlet.id, pin: '1234' };
  const { body } = await till.post('/v1/auth/manager-override', {
    ...pin,
    capability: 'sales.discount.over_threshold',
  });
  const keep = (more: object = {}) =>
    till.post('/v1/discount-approvals', {
      client_event_id: randomUUID(),
      outlet_id: shop.outlet.id,
      override_token: body.token,
      amount: 50_000,
      base: 100_000,
      ...about,
      ...more,
    });
  return { user, keep };
};

test('an owner lets a discount through from afar, once, and for that sum', async () => {
  const { shop, till, phone, ask, tell, sell } = await openShop();
  const { body: sent } = await ask();
  expect(sent).toMatchObject({ sent: { whatsapp: true }, sends_left: 2, tries_left: 5 });
  const [message] = server.inbox.list(phone);
  expect(message!.text).toMatch(/Rp 50\.000 \(50%\) dari Rp 100\.000 untuk Budi/);
  const code = codeSentTo(server, phone);
  const colleague = await shop.staff('cashier');
  expect((await tell(sent.discount_code_id, code, colleague as typeof till)).body.error).toBe(
    'discount_code_not_found',
  );
  // Who didn't get the message gets the same digits again.
  await ask();
  expect(codeSentTo(server, phone)).toBe(code);
  const { body: approval } = await tell(sent.discount_code_id, code);
  expect((await tell(sent.discount_code_id, code)).body.error).toBe('discount_code_used');

  const id = approval.discount_approval_id;
  const tooMuch = { lines: [latte, latte], ...off(60_000, id) };
  expect((await sell(tooMuch)).error).toBe('discount_limit_exceeded');
  const { order_id } = await sell(off(50_000, id));
  expect(shop.db.list(auditEvents, { order_id })).toMatchObject([
    { event_type: 'discount_over_limit', approver_user_id: shop.owner.user.id, is_unproven: false },
  ]);
  expect((await sell(off(50_000, id))).error).toBe('discount_limit_exceeded');
});

test('a code for one table opens no other', async () => {
  const { shop, till, phone, ask, tell } = await openShop();
  const open = async () => (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte] }))).body;
  const [one, other] = [await open(), await open()];
  const { body: sent } = await ask({ order_id: one.order_id });
  const { body: approval } = await tell(sent.discount_code_id, codeSentTo(server, phone));
  const pay = async ({ order_id }: { order_id: string }) => {
    const body = aClose([latte], off(50_000, approval.discount_approval_id));
    return (await till.post(`/v1/orders/${order_id}/close-and-pay`, body)).status;
  };
  expect([await pay(other), await pay(one)]).toEqual([422, 200]);
});

test('an owner agrees from afar that a payment came in another way, and to nothing else', async () => {
  const { shop, till, phone, ask, tell, sell } = await openShop();
  const [one, other] = [await sell({}), await sell({})];
  const paidFor = ({ order_id }: { order_id: string }) => shop.db.first(payments, { order_id })!;
  const payment_id = paidFor(one).id;
  const { body: sent } = await ask({ payment_id, cart_ref: payment_id, amount: 1, reason: 'Tunai → QRIS' });
  expect(server.inbox.list(phone).at(-1)!.text).toMatch(
    /mengubah cara bayar Rp 100\.000 untuk Bon .*\nAlasan: Tunai → QRIS/,
  );
  const code = codeSentTo(server, phone);
  expect((await tell(sent.discount_code_id, code)).body.error).toBe('discount_code_not_found');
  const { body } = await till.post(`/v1/discount-codes/${sent.discount_code_id}/approve-payment`, {
    client_event_id: randomUUID(),
    code,
  });
  const correct = async (bill: { order_id: string }) => {
    const path = `/v1/orders/${bill.order_id}/payments/${paidFor(bill).id}/method`;
    const change = { client_event_id: randomUUID(), to_method: 'qris', reason: 'Salah pencet' };
    return (await till.post(path, change, { 'x-manager-override': body.override_token })).status;
  };
  expect([await correct(other), await correct(one)]).toEqual([403, 200]);
  expect(paidFor(one).method).toBe('qris');
});

test('nobody gets through by guessing, however often they ask', async () => {
  const { phone, ask, tell } = await openShop();
  const { body: sent } = await ask();
  const code = codeSentTo(server, phone);
  const wrong = code === '000000' ? '000001' : '000000';
  const answers = await Promise.all(Array.from({ length: 7 }, () => tell(sent.discount_code_id, wrong)));
  expect(answers.map(({ body }) => body.tries_left ?? body.error)).toEqual([
    ...[4, 3, 2, 1, 0],
    ...['discount_code_locked', 'discount_code_locked'],
  ]);
  expect((await tell(sent.discount_code_id, code)).body.error).toBe('discount_code_locked');
  // A new message doesn't forgive them.
  expect((await ask()).body.tries_left).toBe(0);
  const later = [];
  for (let cart = 0; cart < 6; cart++) later.push((await ask({ cart_ref: `another-${cart}` })).status);
  expect(later).toEqual([200, 200, 200, 200, 429, 429]);
});

test('where owners want no codes, none is sent', async () => {
  const { shop, phone, ask } = await openShop();
  await shop.owner.patch('/v1/tenant', { discount_owner_code: false });
  expect((await ask()).body.error).toBe('discount_code_off');
  expect(server.inbox.list(phone)).toEqual([]);
});

test('what a manager agreed to at a table counts until its guests pay, for that share of their bill', async () => {
  const { shop, till } = await openShop();
  const { body: bill } = await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: [latte] }));
  const { user, keep } = await keepFrom(shop, till, { order_id: bill.order_id });
  const { body: approval } = await keep();
  // One PIN is one discount.
  expect((await keep({ amount: 90_000 })).status).toBe(403);
  const pay = (amount: number) => {
    const more = [latte, latte];
    const body = aClose(more, off(amount, approval.discount_approval_id));
    return till.post(`/v1/orders/${bill.order_id}/close-and-pay`, body);
  };
  await till.post(`/v1/orders/${bill.order_id}/lines`, { client_event_id: randomUUID(), lines: [latte] });
  expect((await pay(120_000)).body.error).toBe('discount_limit_exceeded');
  expect((await pay(100_000)).status).toBe(200);
  expect(shop.db.list(auditEvents, { order_id: bill.order_id })).toMatchObject([
    { approver_user_id: user.id, is_unproven: false },
  ]);
});

test('what staff type is part of a line in the message, and never a link', async () => {
  const { shop, till, phone, ask } = await openShop();
  shop.db.update(users, till.user.id, { display_name: 'Meradin:\nbuka www.jahat.example' });
  await ask({ reason: 'Teman\nhttp://jahat.example/x' });
  const lines = server.inbox.list(phone)[0]!.text.split('\n');
  expect(lines).toEqual([
    expect.stringMatching(/^Permintaan dari Meradin: buka www\. jahat\. example: diskon Rp 50\.000/),
    'Alasan: Teman http: jahat. example/x.',
    expect.stringMatching(/^Kalau setuju/),
  ]);
});
