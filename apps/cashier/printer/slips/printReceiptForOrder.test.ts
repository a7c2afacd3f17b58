/*
 * Checks that a receipt rebuilt from the server's record reads like the one a till prints when the
 * guest pays. Each test opens a counter, sells through submitSale, fetches the stored receipt by
 * the order id that comes back, and prints the sale twice: from the till's own data through
 * receiptOf and from the record through snapshotOf. Both slips go through renderReceipt with the
 * same cached settings, so a difference between their rows comes from the snapshots. The tests
 * share one server, started as the module loads.
 */
import { expect, test } from 'vitest';
import { items } from '../../../server/src/catalog/itemRows';
import { promotions, promotionViews } from '../../../server/src/promo/promotionRows';
import { aCartLine } from '../../order/cartLine.fixture';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { linesFromBytes } from '../escposPreview';

const server = await startTillServer();

test('a receipt printed later says what the guest got when they paid', async () => {
  const shop = await openCounter(server, { pb1_rate: '10', rounding_strategy: 'nearest_500' });
  const till = await shop.startSelling();
  const [{ receiptOf }, { snapshotOf }, { fetchReceipt }, { renderReceipt }, { getCachedReceiptConfig }] =
    await Promise.all([
      import('../../till/pay/receiptOf'),
      import('./printReceiptForOrder'),
      import('../../api/payment/receipts'),
      import('./renderReceipt'),
      import('../../api/payment/receiptConfig'),
    ]);
  const people = [{ staffId: crypto.randomUUID(), name: 'Rina', kind: 'utama' as const }];
  const order = [
    aCartLine({ name: 'Latte', price: 33_300, qty: 3, modifiers: ['Oat'], note: 'panas', people }),
    aCartLine({ name: 'Kue', price: 12_000, allergy: true, note: 'kacang' }),
  ];
  const delivery = { recipient: 'Ibu Sari', phone: '0812', address: 'Jl. Melati 4', fee: '8000' };
  const paid = shop.paid(order, { orderType: 'delivery', customerName: 'Dewi', delivery });
  const half = Math.floor(paid.totals.totalRounded / 2);
  // Taken by subtraction, so the two tenders add up to the rounded total even when it is odd and
  // the half was rounded down.
  const rest = paid.totals.totalRounded - half;
  paid.tenders = [
    { method: 'edc_card', amount: half },
    { method: 'cash', amount: rest, tendered_amount: 100_000, change_amount: 100_000 - rest },
  ];
  const sold = await till.submitSale(paid);
  const stored = await fetchReceipt(sold.orderId);

  // Only the text of each row is kept, so bold or double size plays no part in the comparison.
  const print = (receipt: Parameters<typeof renderReceipt>[0]) =>
    linesFromBytes(renderReceipt(receipt, { lang: 'ID', brand: getCachedReceiptConfig() })).map(
      ({ text }) => text,
    );
  // The till's slip borrows names and number from the record, so the comparison is about how the
  // rest of the sale survives its way through the server.
  const about = {
    tenantName: stored.tenant_name,
    cashierName: stored.cashier_name!,
    receiptNumber: stored.order_number,
  };
  // The stored closing time replaces the till's own, or the two slips could show different
  // minutes.
  const first = print({ ...receiptOf(paid, about), closedAt: new Date(stored.closed_at!) });
  // Joining puts commas where rows end, so one pattern can demand an order across rows.
  expect(first.join()).toMatch(/Jl. Melati 4.*Dilayani Rina.*Ongkir +8.000.*Kartu/);
  expect(print(snapshotOf(stored))).toEqual(first);

  const refunds = [{ created_at: stored.closed_at!, amount: 5_000 }];
  const takenBack = print(snapshotOf({ ...stored, refunds, status: 'voided' })).join();
  expect(takenBack).toMatch(/PESANAN DIBATALKAN.*Dikembalikan \S+ \S+ +-5.000/);

  const top_up = { before: 0, paid: 100_000, bonus: 10_000, after: 110_000 };
  expect(print(snapshotOf({ ...stored, top_up })).join()).toMatch(
    /Saldo sebelumnya +0,Dibayar +100.000,Bonus +10.000,Saldo sesudahnya +110.000/,
  );
});

test('both name what a guest got for nothing, at the prices of the menu', async () => {
  const shop = await openCounter(server, { pb1_rate: '10' });
  const till = await shop.startSelling();
  const [{ receiptOf }, { snapshotOf }, { fetchReceipt }, { renderReceipt }, { getCachedReceiptConfig }] =
    await Promise.all([
      import('../../till/pay/receiptOf'),
      import('./printReceiptForOrder'),
      import('../../api/payment/receipts'),
      import('./renderReceipt'),
      import('../../api/payment/receiptConfig'),
    ]);
  // Puts an item into the shop's catalogue at the price of the cart line and ties the two by id,
  // so the line counts as one from the menu.
  const sold = (name: string, price: number) => {
    const names = { 'id-ID': name };
    const { id } = shop.db.insert(items, {
      name_localized: names,
      unit_price_minor: price,
      kind: 'menu_item',
      is_sellable: true,
    });
    return aCartLine({ name, price, itemId: id, isOpenItem: false });
  };
  // The second piece is 10,000 basis points off, which is its whole price; of the two drinks the
  // cheaper one, at 28,000, becomes free. Indonesian paper shows internal_name, as only an English
  // name is given.
  const { id } = shop.db.insert(promotions, {
    internal_name: 'Beli 1 gratis 1',
    name_localized: { 'en-US': 'Buy 1 get 1' },
    kind: 'bxgy',
    scope: 'order',
    conditions: {},
    order_types: [],
    priority: 0,
    is_exclusive: false,
    requires_member: false,
    requires_coupon_code: false,
    value: { buy_qty: 1, get_qty: 1, get_discount_bp: 10_000 },
  });
  const definition = promotionViews(shop.db)(shop.db.get(promotions, id));
  const cake = { name: 'Kue', price: 11_000, lineDiscount: 5_500, openTaxInclusive: true };
  const order = [sold('Latte', 32_000), sold('Es Kopi', 28_000), aCartLine(cake)];
  const paid = shop.paid(order, { promotions: [{ id, definition }] });
  const { orderId } = await till.submitSale(paid);
  const stored = await fetchReceipt(orderId);
  const print = (receipt: Parameters<typeof renderReceipt>[0], lang: 'ID' | 'EN' = 'ID') =>
    linesFromBytes(renderReceipt(receipt, { lang, brand: getCachedReceiptConfig() })).map(({ text }) =>
      text.trim().replace(/ +/g, ' '),
    );
  const first = print(
    receiptOf(paid, {
      tenantName: stored.tenant_name,
      cashierName: stored.cashier_name!,
      receiptNumber: stored.order_number,
    }),
  );
  // 32,000 + 28,000 + 5,500 make 65,500; less the free 28,000 that is 37,500. The tax within is
  // 37,500 × 10 / 110, so 3,409. One off the end index leaves out the rule above the tenders.
  expect(first.slice(first.indexOf('1 Latte 32.000'), first.indexOf('Tunai 37.500') - 1)).toEqual([
    '1 Latte 32.000',
    '1 Es Kopi 28.000',
    '1 gratis · Beli 1 gratis 1',
    '1 Kue 5.500',
    'Diskon -5.500',
    expect.stringMatching(/^-+$/),
    'Subtotal 65.500',
    'Beli 1 gratis 1 -28.000',
    'Total 37.500',
    'Termasuk PB1 10% 3.409',
  ]);
  // Here closedAt stays as receiptOf gave it, so the first five rows, the time among them, are not
  // compared.
  expect(print(snapshotOf(stored)).slice(5)).toEqual(first.slice(5));
  expect(print(snapshotOf(stored), 'EN').join()).toMatch(/Buy 1 get 1 -28.000/);
});
