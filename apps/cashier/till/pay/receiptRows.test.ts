import { receiptRowText } from '@meradin/domain/bill/receiptRows';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { afterEach, expect, test, vi } from 'vitest';
import { addItem, itemVariants } from '../../../server/src/catalog/itemRows';
import { classSessions } from '../../../server/src/classes/rows';
import { aCustomer, aPlan } from '../../../server/src/membership/gym.fixture';
import { aPackage } from '../../../server/src/packs/packages.fixture';
import type { CartLine } from '../../order/cartLine';
import { aCartLine } from '../../order/cartLine.fixture';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();
afterEach(() => vi.useRealTimers());

const anew = (line: CartLine): CartLine => ({ ...line, id: `${line.id} again` });

test('every copy of a receipt says of each kind of line what the first one did', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-26T03:00:00Z') });
  const shop = await openCounter(server, { vertical: 'service' });
  const { ten, training } = aPackage(shop.db);
  const { id: month } = aPlan(shop.db);
  const { id: course } = aPlan(shop.db, { billing: 'monthly_due', spp_months: 3 });
  const untaxed = { apply_ppn: false, apply_pb1: false, apply_service_charge: false, is_sellable: true };
  const add = (name: string, unit_price_minor: number, more: object) => {
    const { id } = addItem(shop.db, {
      name_localized: { 'id-ID': name },
      unit_price_minor,
      kind: 'service',
      ...untaxed,
      ...more,
    } as never);
    shop.db.insert(itemVariants, { item_id: id, unit_price_minor });
    return id;
  };
  const wash = add('Cuci Setrika', 9_000, { price_basis: 'per_kg', min_charge_grams: 3_000 });
  const yoga = add('Yoga', 75_000, {});
  const [rina, dito] = [aCustomer(shop.db), aCustomer(shop.db, 'Dito')].map((id, at) => ({
    id,
    name: at ? 'Dito' : 'Rina Sari',
  }));
  const till = await shop.startSelling();
  const { refreshCatalog } = await import('../../catalog/catalogStore');
  const { withReceiptRows } = await import('./receiptRows');
  const { receiptOf } = await import('./receiptOf');
  const { fetchReceipt } = await import('../../api/payment/receipts');
  const { receiptOfOrder } = await import('../../transactions/detail/receiptOfOrder');
  const { readUnsentSales, unsentSale } = await import('../../transactions/list/unsentSales');
  const { listRecentOrders } = await import('../../api/transactions/recentOrders');
  await refreshCatalog();

  const sold = (itemId: string, price: number, { name = '', ...more }: Partial<CartLine>) =>
    aCartLine({
      itemId,
      price,
      name,
      nameLocalized: { 'id-ID': name },
      isOpenItem: false,
      openTaxable: undefined,
      ...more,
    });
  const weighed = { chargedGrams: 3_000, minChargeGrams: 3_000, pricePerKg: 9_000 };
  const use = { lotId: null, packageLineRef: 'ten', contentItemId: training, usedAt: '2026-12-26T03:00:00Z' };
  const aUse = () =>
    sold(training, 0, {
      name: 'PT',
      paketUse: {
        ...use,
        clientEventId: crypto.randomUUID(),
        shown: { n: 9, of: 9, normalPrice: 125_000, value: 1 },
      },
    });
  const { id: sessionId } = shop.db.insert(classSessions, { class_item_id: yoga } as never);
  const ids = { sessionId, enrolmentId: crypto.randomUUID() };
  const order = [
    sold(wash, 27_000, {
      name: 'Cuci Setrika',
      weighed: { ...weighed, measuredGrams: 2_400, bags: [1_400, 1_000] },
    }),
    sold(yoga, 75_000, { name: 'Yoga', kelas: { ...ids, label: 'Yoga Pagi, Sabtu 07.00' } }),
    sold(month, 300_000, {
      name: 'Bulanan',
      member: {
        beneficiary: dito!,
        claim: { startsOn: '2026-12-26', endsOn: '2027-01-25', renewal: false },
        memberNo: null,
      },
    }),
    sold(course, 300_000, {
      name: 'Bulanan',
      kursus: { line: 'spp', enrolmentId: crypto.randomUUID(), billingMonth: '2027-01', participant: dito! },
    }),
    sold(ten, 1_000_000, { name: '10 PT', localId: 'ten' }),
    aUse(),
    aUse(),
  ];
  const paid = shop.paid(order, { customer: rina! });
  const told = { ...paid, cart: withReceiptRows(paid) };
  const { orderId } = await till.submitSale(told);

  const first = receiptOf(told, { tenantName: '', cashierName: '', receiptNumber: '' }).lines;
  const stored = await fetchReceipt(orderId);
  expect(stored.lines).toEqual(JSON.parse(JSON.stringify(first)));
  const rowsOf = (lines: readonly ApiReceiptLine[]) => lines.map(({ rows }) => rows);
  const [listed] = await listRecentOrders({ outletId: shop.outletId, limit: 1 });
  expect(rowsOf(receiptOfOrder(listed!).lines)).toEqual(rowsOf(first));
  // The same without a connection, of what the server has never seen.
  till.setForcedOffline(true);
  const again = { ...told, cart: { ...told.cart, epoch: 2, order: told.cart.order.map(anew) } };
  await till.submitSale(again);
  const [waiting] = await readUnsentSales();
  const known = unsentSale(waiting!, { tableCode: () => null, staffName: () => null });
  expect(rowsOf(receiptOfOrder(known).lines)).toEqual(rowsOf(first));

  expect(first.map(({ rows = [] }) => rows.map(receiptRowText))).toEqual([
    ['1,4 + 1 kg', 'min. 3 kg'],
    ['Yoga Pagi, Sabtu 07.00'],
    ['Untuk: Dito', 'Berlaku 26 Des 2026 s/d 25 Jan 2027'],
    ['Dito - Januari 2027–Maret 2027', 'Wali: Rina Sari'],
    ['Paket sesi: 10x PT', 'Berlaku sampai 26 Mar 2027', 'Untuk: Rina Sari'],
    ['Paket sesi 1/10', 'dari paket di tiket ini', 'harga normal Rp 125.000', 'Sisa 9 dari 10'],
    ['Paket sesi 2/10', 'dari paket di tiket ini', 'harga normal Rp 125.000', 'Sisa 8 dari 10'],
  ]);
});
