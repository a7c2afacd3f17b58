import { randomUUID } from 'node:crypto';
import { storedDiscountLimit } from '@meradin/domain/promo/discountLimit';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { categories } from '../catalog/categories.ts';
import { addItem } from '../catalog/itemRows.ts';
import { tenants } from '../core/identity.ts';
import { outlets } from '../outlet/outlets.ts';
import { aClose, aLine, anOrder, aSale, openTill } from '../testing/bills.ts';
import { startTestServer, type TestBusiness } from '../testing/startTestServer.ts';
import { orderItems, orders } from './rows.ts';

const server = await startTestServer();
afterAll(() => server.close());

let shop: TestBusiness;
let till: Awaited<ReturnType<typeof openTill>>;
/** A day at a gym, whose 55.000 hold 10 % entertainment tax. Its tills are older, and know of 11 % PPN. */
let day: ReturnType<typeof aLine>;
beforeEach(async () => {
  shop = await server.business();
  till = await openTill(shop);
  const { db, outlet } = shop;
  const category = db.insert(categories, { name_localized: { 'id-ID': 'Member' }, display_order: 1 });
  db.update(outlets, outlet.id, {
    vertical: 'service',
    modules: ['pajak_hiburan'],
    ppn_rate: '11',
    hiburan_config: {
      version: 1,
      rates: { [category.id]: 1_000 },
      include_goods: false,
      ppn_on_hiburan_lines: false,
      on_service_charge: true,
      on_paket_sale: true,
      receipt_label: '',
      npwpd: null,
    },
  });
  const item = addItem(db, {
    name_localized: { 'id-ID': 'Harian' },
    kind: 'member',
    is_sellable: true,
    category_id: category.id,
    unit_price_minor: 55_000,
  });
  day = aLine({ item_id: item.id, is_open_item: false, unit_price_minor: 55_000, line_subtotal: 49_550 });
});

const withPpn = (tax: number) => ({ tax_total: tax, taxes_by_code: { PPN: tax }, lines_gross_minor: 55_000 });
const reduced = { ...withPpn(4_905), discount_total: 4_955, manual_discount_reason: 'Teman' };

test.each([
  ['its price', withPpn(5_450), { subtotal: 50_000, discount_total: 0, tax_total: 5_000 }],
  ['10 % less', reduced, { subtotal: 50_000, discount_total: 5_000, tax_total: 4_500 }],
])(
  'who pays %s at a till that doesn’t know a tax within it pays the tax of today',
  async (_, paid, booked) => {
    const sale = aSale(shop.outlet.id, { lines: [day], ...paid });
    const { body } = await till.post('/v1/sales', sale);
    const taxes_by_code = { PAJAK_HIBURAN: booked.tax_total };
    expect(shop.db.get(orders, body.order_id)).toMatchObject({ ...booked, taxes_by_code });
    expect(shop.db.list(orderItems)).toMatchObject([
      { line_subtotal: 50_000, line_discount: booked.discount_total, line_taxes_by_code: taxes_by_code },
    ]);
  },
);

test('an offer at such a till takes as much off the price, and nothing by hand', async () => {
  const offer = { internal_name: 'Hemat', name_localized: { 'id-ID': 'Hemat' }, kind: 'percent_off' };
  const { body: promotion } = await shop.owner.post('/v1/promotions', { ...offer, value: { percent: 10 } });
  const given = { promotion_id: promotion.id, amount_minor: 5_500, amount_gross_minor: 5_500 };
  const promo = { engine: '1', mode: 'unchecked' as const, promotions: [given], lines: [], coupon_codes: [] };
  const nothing = { ...storedDiscountLimit('all'), manual_discount_includes_presets: false };
  shop.db.update(tenants, shop.tenantId, nothing);
  // It knows no tax at all.
  const lines = [{ ...day, line_subtotal: 55_000 }];
  const off = { discount_total: 5_500, promo_discount_amount: 5_500, promo };
  const { body } = await till.post('/v1/sales', aSale(shop.outlet.id, { lines, ...off }));
  const sold = shop.db.get(orders, body.order_id);
  expect(sold).toMatchObject({ grand_total: 49_500, discount_total: 5_000, tax_total: 4_500 });
  expect(sold.terms.promo_discount_amount).toBe(5_000);
});

test('of guests who pay apart at such a till, each pays the tax of today', async () => {
  const days = [day, day, day];
  const { order_id: id } = (await till.post('/v1/orders', anOrder(shop.outlet.id, { lines: days }))).body;
  for (const _ of [1, 2]) {
    const { lines, updated_at: bill_updated_at } = (await till.get(`/v1/orders/${id}`)).body;
    const taken = { parent_id: id, bill_updated_at, lines: [{ order_item_id: lines[0].id, units: 0 }] };
    const split = { ...taken, client_event_id: randomUUID() };
    await till.post(`/v1/orders/${randomUUID()}/close-and-pay`, aClose([day], { ...withPpn(5_450), split }));
  }
  await till.post(`/v1/orders/${id}/close-and-pay`, aClose([day], withPpn(5_450)));
  const taxes = shop.db.list(orders).map(({ taxes_by_code }) => taxes_by_code);
  expect(taxes).toEqual([1, 2, 3].map(() => ({ PAJAK_HIBURAN: 5_000 })));
});

test('where that tax comes on top, the guest hears the right sum first; what was paid stays as it was paid', async () => {
  shop.db.update(tenants, shop.tenantId, { item_tax_inclusive_default: false });
  const line = { ...day, line_subtotal: 55_000 };
  const sale = aSale(shop.outlet.id, { lines: [line], ...withPpn(6_050) });
  expect((await till.post('/v1/sales', sale)).body.error).toBe('bill_charges_differ');
  await till.outbox.post('/v1/sales', { ...sale, queued: true });
  expect(shop.db.list(orders)).toMatchObject([{ grand_total: 61_050, taxes_by_code: { PPN: 6_050 } }]);
});

test('a till that still adds tax to the prices asks for too much, whatever it takes off', async () => {
  const off = { discount_total: 10_000, manual_discount_reason: 'Teman' };
  const sale = aSale(shop.outlet.id, {
    lines: [{ ...day, line_subtotal: 55_000 }],
    ...withPpn(4_950),
    ...off,
  });
  expect((await till.post('/v1/sales', sale)).body.error).toBe('bill_charges_differ');
});
