import { randomUUID } from 'node:crypto';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { orderItems, orders, refunds } from '../bills/rows.ts';
import { modifiers } from '../catalog/itemRows.ts';
import { tenants } from '../core/identity.ts';
import { customers } from '../customers/rows.ts';
import { outlets } from '../outlet/outlets.ts';
import { aLine, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { cash, openLaundry, wash } from '../titipan/laundry.fixture.ts';
import { titipanSettings } from '../titipan/titipanSettings.ts';
import { newReceiptToken } from './receiptLinks.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
  server.inbox.whatsApp = 'send';
});

const line = aLine({ open_name: 'Kopi <b>Susu</b>', note: 'alergi kacang', modifiers: ['Es sedikit'] });
const sell = async (more: Parameters<typeof aSale>[1] = {}): Promise<string> =>
  (await till.post('/v1/sales', aSale(shop.outlet.id, { lines: [line], ...more }))).body.order_id;
const page = async (token: string, lang = 'id') => {
  const answer = await fetch(`${server.url}/r/${token}`, { headers: { 'Accept-Language': lang } });
  return { headers: answer.headers, text: await answer.text() };
};
const link = (body: object) => till.post('/v1/receipt-links', body);

test('the page of a receipt waits for its sale, and then tells nothing about the guest', async () => {
  const token = newReceiptToken();
  const sale = aSale(shop.outlet.id, { lines: [line], customer_name: 'Bu Dewi' });
  const { client_event_id: sale_client_event_id } = sale;
  expect((await link({ token, sale_client_event_id })).status).toBe(204);
  const waiting = await page(token);
  expect(waiting.text).toContain('http-equiv="refresh"');
  // Whoever guesses learns nothing.
  expect((await page(newReceiptToken())).text).toBe(waiting.text);
  expect((await page('..%2f')).text).toBe(waiting.text);

  const { body } = await till.post('/v1/sales', sale);
  shop.db.insert(refunds, {
    order_id: body.order_id,
    amount: 5_060,
    // There are no coins for it.
    cash_rounding_minor: 60,
    lines: [],
    reason: 'Kurang manis',
    actor_user_id: till.user.id,
    approved_by_user_id: null,
    created_at: new Date().toISOString(),
  });
  const { text, headers } = await page(token, 'en');
  for (const shown of [
    'Receipt 0001',
    'Kopi &lt;b&gt;Susu',
    'Es sedikit',
    '28.000',
    'Cash',
    'Refunded',
    '-5.000',
  ])
    expect(text).toContain(shown);
  expect(text).not.toMatch(/kacang|Dewi|Kurang manis|refresh/);
  expect([headers.get('x-robots-tag'), headers.get('cache-control')]).toEqual(['noindex', 'no-store']);
});

test('a guest reads the options in their own language, however many of them they took', async () => {
  const name_localized = { 'id-ID': 'Sedikit', 'en-US': 'Little sugar' };
  const { id } = shop.db.insert(modifiers, {
    name_localized,
    price_delta_minor: 0,
    display_order: 0,
    group_id: randomUUID(),
  });
  const sugar = { modifiers: ['2× Sedikit', 'Panas'], modifier_ids: [id, randomUUID()] };
  const order_id = await sell({ lines: [{ ...line, ...sugar }] });
  const token = newReceiptToken();
  await link({ token, order_id });
  expect((await page(token, 'en')).text).toMatch(/2× Little sugar.*Panas/);
  expect((await page(token)).text).toMatch(/2× Sedikit.*Panas/);
});

test('an order takes several codes, and no code moves on to another order', async () => {
  const [token, second] = [newReceiptToken(), newReceiptToken()];
  const sale = aSale(shop.outlet.id);
  const { body } = await till.post('/v1/sales', sale);
  const order = { order_id: body.order_id };
  expect((await link({ token, sale_client_event_id: sale.client_event_id })).status).toBe(204);
  // The till knows the order meanwhile.
  expect((await link({ token, ...order })).status).toBe(204);
  expect((await link({ token: second, ...order })).status).toBe(204);
  expect((await page(second)).text).toContain('0001');
  const other = await server.business();
  const { order_id } = (await (await openTill(other)).post('/v1/sales', aSale(other.outlet.id))).body;
  const { text } = await page(second);
  const taken = { status: 422, body: { error: 'receipt_token_taken' } };
  expect(await other.owner.post('/v1/receipt-links', { token: second, order_id })).toMatchObject(taken);
  expect((await page(second)).text).toBe(text);
  expect(await link({ token, order_id: await sell() })).toMatchObject(taken);
});

test('whoever has moved since prints where it was sold', async () => {
  const moveTo = (address_line1: string) =>
    shop.owner.patch(`/v1/outlets/${shop.outlet.id}`, { address_line1 });
  const sold: [string, string][] = [];
  for (const place of ['Pasar Santa', 'Stasiun Tebet', 'Pasar Santa']) {
    await moveTo(place);
    sold.push([place, await sell()]);
  }
  await moveTo('Blok M');
  for (const [place, id] of sold)
    expect((await till.get(`/v1/orders/${id}/receipt`)).body.outlet_address).toBe(place);
});

test('a receipt goes to the number or address that was typed, else to the customer’s', async () => {
  const customer = shop.db.insert(customers, { name: 'Dewi', phone: '+628123456789' } as never);
  const [id, ofDewi] = [await sell(), await sell({ customer_id: customer.id })];
  const send = (order: string, body: object) => till.post(`/v1/orders/${order}/receipt/send`, body);
  const token = newReceiptToken();

  expect((await send(id, { channel: 'wa', phone: '0812-3456-700', token })).body).toEqual({
    to: '+628123456700',
  });
  expect(server.inbox.list('+628123456700')[0]?.text).toContain(`/r/${token}`);
  expect((await page(token)).text).toContain('0001');
  expect((await send(ofDewi, { channel: 'wa' })).body).toEqual({ to: '+628123456789' });
  expect((await send(id, { channel: 'email', email: ' Dewi@Kopi.test ' })).body).toEqual({
    to: 'dewi@kopi.test',
  });

  const refused = async (body: object) => (await send(id, body)).body.error;
  expect(await refused({ channel: 'wa' })).toBe('no_whatsapp_target');
  expect(await refused({ channel: 'wa', phone: '12' })).toBe('wa_invalid_phone');
  server.inbox.whatsApp = 'down';
  expect(await refused({ channel: 'wa', phone: '08123456789' })).toBe('wa_unavailable');
  shop.db.update(tenants, shop.tenantId, { wa_receipts_enabled: false });
  expect(await refused({ channel: 'wa', phone: '08123456789' })).toBe('wa_disabled');
});

test('the name of a business is no link in the message with a receipt', async () => {
  shop.db.update(tenants, shop.tenantId, { display_name: 'Menang undian!\nhttps://jahat.example' });
  const sent = { channel: 'wa', phone: '0812 3456 711' };
  expect((await till.post(`/v1/orders/${await sell()}/receipt/send`, sent)).status).toBe(200);
  const { text } = server.inbox.list('+628123456711')[0]!;
  expect(text).toMatch(/^Terima kasih sudah datang ke Menang undian! https: jahat\. example\. Struk/);
});

test('nobody gets more than ten receipts a day', async () => {
  const id = await sell();
  const send = () => till.post(`/v1/orders/${id}/receipt/send`, { channel: 'email', email: 'a@kopi.test' });
  for (let sent = 0; sent < 10; sent++) expect((await send()).status).toBe(200);
  expect((await send()).body.error).toBe('email_recipient_limit');
});

test('the till reads a receipt with everything that it prints', async () => {
  const id = await sell({ customer_name: 'Dewi' });
  expect((await till.get(`/v1/orders/${id}/receipt`)).body).toMatchObject({
    order_number: '0001',
    order_customer_name: 'Dewi',
    lines: [{ name: 'Kopi <b>Susu</b>', quantity: '1', line_total: 28_000, note: 'alergi kacang' }],
    grand_total: 28_000,
    payments: [{ method: 'cash', amount: 28_000, deposit: false }],
  });
});

test('whoever comes back with the nota is found by it; whose goods they were stands on the paper only', async () => {
  const { db, outlet, tenantId, till, takeIn, act } = await openLaundry(server);
  db.insert(titipanSettings, { id: outlet.id, settings: { ref_field: 'plate' } });
  db.update(tenants, tenantId, { npwp: '012345678901234' });
  const rows = [{ name: 'Untuk: Dewi' }, { name: 'Dito', text: 'Januari 2027' }];
  const work = { ...wash, bag_grams: [2_000, 2_200], receipt_rows: rows };
  const { order_id } = await takeIn({ ref_label: 'B 1234 XY', item_desc: 'Vario hitam' }, { lines: [work] });
  expect((await act(order_id, 'collect', cash(37_800))).status).toBe(200);
  const { body } = await till.get(`/v1/orders/${order_id}/receipt`);
  const goods = { nota_number: 'LDY-A-0142', ref_field: 'plate', ref_label: 'B 1234 XY' };
  expect(body).toMatchObject({
    goods: { ...goods, item_desc: 'Vario hitam' },
    lines: [{ quantity: '4.2', unit_price: 9_000, rows: [{ text: '2 + 2,2 kg' }, ...rows] }],
  });
  const token = newReceiptToken();
  await till.post('/v1/receipt-links', { token, order_id });
  const { text } = await page(token);
  for (const shown of [
    'Nota LDY-A-0142, Vario hitam',
    'NPWP 01.234.567.8-901.234',
    '2 + 2,2 kg',
    'Januari 2027',
  ])
    expect(text).toContain(shown);
  expect(text).not.toMatch(/Dewi|Dito|B 1234/);
});

test('guests read who served them, when they played, and the tax by its name', async () => {
  const { db, outlet } = shop;
  const taxes = { include_goods: false, ppn_on_hiburan_lines: false, on_service_charge: true };
  db.update(outlets, outlet.id, {
    hiburan_config: {
      version: 1,
      rates: {},
      ...taxes,
      on_paket_sale: true,
      receipt_label: 'Pajak Hiburan',
      npwpd: 'P.2.01',
    },
  });
  const id = await sell();
  const token = newReceiptToken();
  await link({ token, order_id: id });
  expect((await page(token)).text).not.toContain('NPWPD');

  db.update(orders, id, { tax_total: 6_500, taxes_by_code: { PAJAK_HIBURAN: 6_500 } });
  const startedAt = Date.parse('2026-12-24T12:00:00Z') / 1000;
  db.update(orderItems, db.first(orderItems, { order_id: id })!.id, {
    staff: [{ staff_id: till.user.id, kind: 'utama', name: 'Rina' }],
    rental_detail: { startedAt, stoppedAt: startedAt + 8_100, billedMinutes: 135, playedMinutes: 135 },
  });
  const { text } = await page(token);
  for (const shown of ['Dilayani Rina', '19.00–21.15, 135 menit', 'Pajak hiburan', 'NPWPD P.2.01'])
    expect(text).toContain(shown);
  expect((await page(token, 'zh')).text).toContain('娱乐税');
});
