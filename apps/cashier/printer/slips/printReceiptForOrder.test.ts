import { expect, test } from 'vitest';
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
  const order = [
    aCartLine({ name: 'Latte', price: 33_300, qty: 3, modifiers: ['Oat'], note: 'panas' }),
    aCartLine({ name: 'Kue', price: 12_000, allergy: true, note: 'kacang' }),
  ];
  const delivery = { recipient: 'Ibu Sari', phone: '0812', address: 'Jl. Melati 4', fee: '8000' };
  const paid = shop.paid(order, { orderType: 'delivery', customerName: 'Dewi', delivery });
  const half = Math.floor(paid.totals.totalRounded / 2);
  const rest = paid.totals.totalRounded - half;
  paid.tenders = [
    { method: 'edc_card', amount: half },
    { method: 'cash', amount: rest, tendered_amount: 100_000, change_amount: 100_000 - rest },
  ];
  const sold = await till.submitSale(paid);
  const stored = await fetchReceipt(sold.orderId);

  const print = (receipt: Parameters<typeof renderReceipt>[0]) =>
    linesFromBytes(renderReceipt(receipt, { lang: 'ID', brand: getCachedReceiptConfig() })).map(
      ({ text }) => text,
    );
  const about = {
    tenantName: stored.tenant_name,
    cashierName: stored.cashier_name!,
    receiptNumber: stored.order_number,
  };
  const first = print({ ...receiptOf(paid, about), closedAt: new Date(stored.closed_at!) });
  expect(first.join()).toMatch(/Jl. Melati 4.*Ongkir +8.000.*Kartu/);
  expect(print(snapshotOf(stored))).toEqual(first);

  const refunds = [{ created_at: stored.closed_at!, amount: 5_000 }];
  const takenBack = print(snapshotOf({ ...stored, refunds, status: 'voided' })).join();
  expect(takenBack).toMatch(/PESANAN DIBATALKAN.*Dikembalikan \S+ \S+ +-5.000/);
});
