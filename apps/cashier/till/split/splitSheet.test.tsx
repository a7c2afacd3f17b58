/*
 * Plays split payments through the till's own sheets against a test server, and judges most of
 * them by the payments and orders the server then holds. openSplit puts a bill on the server,
 * resumes it in the cart and opens the split sheet; press works the controls by their names, and
 * cash or a settled QRIS code ends a guest's turn. Cart and sheets are state outside the rendered
 * tree, so a test can change them from outside. Many tests alter the bill between the choice of a
 * share and its payment, as another till would.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { type QrisChargeRow, qrisCharges } from '../../../server/src/payment/qrisCharges';
import { promotions, promotionUses, promotionViews } from '../../../server/src/promo/promotionRows';
import { addPromotion, type PromotionRule } from '../../../server/src/sample/promotions';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { resumeTab } from '../../bills/resumeTab';
import { sendDrafts } from '../../bills/sendDrafts';
import type { ManualDiscount } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { fmtIDR } from '../../kit/format/money';
import { aCartLine } from '../../order/cartLine.fixture';
import { decideCode } from '../../payment/qris/qris.fixture';
import { receiptActions } from '../../payment/receiptActions';
import { SessionContext } from '../../session/SessionContext';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { tellReductions } from '../../submit/reductions';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PaidSale } from '../pay/PaidSale';
import { useFollowedBill } from '../rounds/useFollowedBill';
import { closeSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';

const server = await startTillServer();
// The open sheet outlives a test, so it is closed before the next one. The fixed size gives each
// test the same wide screen.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
});

/**
 * Waits until a match is there, so callers can press a button that a running request has yet to
 * bring. Of several matches it takes the last in the document; with none it fails.
 */
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);

const Till = () => {
  useFollowedBill();
  return (
    <>
      <TillSheets />
      <PaidSale width={480} />
    </>
  );
};

/** A bill whose guests want to pay separately. */
async function openSplit(
  lines: Parameters<typeof aLine>[0][],
  discount: ManualDiscount | null = null,
  about: Partial<Outlet> = {},
) {
  // The order of the steps counts. The outlet's settings are stored before the till opens, the
  // bill has to be on the server before it is fetched, and the discount has to be in the cart
  // before tellReductions sends that cart. Rendering comes last, with the split sheet already
  // open.
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.db.update(outlets, shop.outlet.id, about)]);
  await openTill(shop);
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: lines.map(aLine) }));
  await signInWith(person, '1234');
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  changeCart((cart) => ({ ...cart, discount }));
  await tellReductions(getCart());
  openSheet({ kind: 'split' });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Till />
    </SessionContext>,
  );
  // These read the server's tables at each call, so a payment that still waits in the till's queue
  // doesn't show in them.
  return {
    ...shop,
    /** What each guest has paid, as the server knows it. */
    paid: () => shop.db.list(payments).map(({ method, amount }) => `${method} ${amount}`),
    statuses: () => shop.db.list(orders, {}, { order: 'sequence' }).map(({ status }) => status),
  };
}

/**
 * Gives the exact sum in cash and leaves the receipt. The guest who closes the bill needs "Pesanan
 * baru", as no next guest follows.
 */
async function payInCash(next = 'Tamu berikutnya') {
  await press('Uang pas');
  await press('Terima pembayaran');
  await press(next);
}

/**
 * Lets the outlet take QRIS by code besides cash. The till works from its cached methods, so the
 * cache is refreshed once the server has the new ones; call it before a guest goes to pay.
 */
async function takeCodes({ db, outlet }: Awaited<ReturnType<typeof openSplit>>) {
  const methods = ['cash', 'qris_dynamic'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  db.insert(paymentMethods, { id: outlet.id, methods });
  await refreshPaymentMethodsCache(outlet.id);
}

/**
 * Gives the code that waits for its money. Settled ones are passed over, so in a test with several
 * guests it finds the newest guest's code, as long as no older one is still pending.
 */
const codeShown = () =>
  waitFor(() => {
    const made = server.gateway.list().find(({ status }) => status === 'pending');
    expect(made).toBeDefined();
    return made!;
  });

test('three guests share a pizza of 100.000, one of them by QRIS', async () => {
  const shop = await openSplit([{ open_name: 'Pizza', unit_price_minor: 100_000 }]);
  await press('Per item', 'tab');
  await press('Patungan Pizza');
  await press(/^3 orang/, 'radio');
  await press(/^Pizza/, 'checkbox');
  // A third of 100.000 is 33.333,33. The first two pay 33.333 each, and the last 33.334, so that
  // nothing is lost to rounding.
  await press('Bayar Rp 33.333');
  await payInCash();

  // The server names the parts that are left.
  await waitFor(() => {
    const parts = screen.getAllByRole('checkbox', { name: /1\/3/ });
    // Neither part may be disabled: each has to be open to another guest.
    expect(parts.map((part) => part.ariaDisabled ?? part.getAttribute('aria-disabled'))).toEqual([
      null,
      null,
    ]);
  });
  await press(/1\/3/, 'checkbox');
  await press('Bayar Rp 33.333');
  await press(/^QRIS/, 'radio');
  // Without a code from the server, the cashier confirms by hand that the money is in.
  await press('Uang sudah masuk', 'checkbox');
  await press('Terima pembayaran');
  await press('Tamu berikutnya');

  await press('Bayar sisanya Rp 33.334');
  await payInCash('Pesanan baru');
  expect(shop.paid()).toEqual(['cash 33333', 'qris 33333', 'cash 33334']);
  // Splitting by item leaves an order for each payment, three in all, and each of them is closed.
  expect(shop.statuses()).toEqual(['closed', 'closed', 'closed']);
  expect(getCart().order).toEqual([]);
});

test('guests together pay exactly the bill, however it is taxed and rounded', async () => {
  // Tax, service charge and rounding to 500 each make fractions that separate payments could round
  // apart. One line also has a discount of its own and is cut in three.
  const about = { pb1_rate: '10.00', default_service_charge_pct: '5.00', rounding_strategy: 'nearest_500' };
  const items = [26_000, 12_000, 22_000, 7_300].map((unit_price_minor, at) => ({
    open_name: `Menu ${at}`,
    open_apply_pb1: true,
    unit_price_minor,
    ...(at === 0 && { engine_line_discount_gross: 5_000 }),
  }));
  const shop = await openSplit(items, null, about as Partial<Outlet>);
  const bill = getTotals().totalRounded;
  // Shows that the outlet's rounding is in force. The bare items come to 67.300 less 5.000, and
  // 62.300 would leave 300 here.
  expect(bill % 500).toBe(0);
  await press('Per item', 'tab');
  await press('Patungan Menu 0');
  await press(/^3 orang/, 'radio');
  for (const menu of [/^Menu 0/, /^Menu 1/, /^Menu 2/]) {
    await press(menu, 'checkbox');
    await press(/^Bayar Rp/);
    await payInCash();
  }
  // The fourth payment takes the fourth dish and the two thirds of the first that nobody picked.
  await press(/^Bayar sisanya/);
  await payInCash('Pesanan baru');
  const paid = shop.db.list(payments).map(({ amount }) => amount);
  expect(paid).toHaveLength(4);
  // The sum is held against the total from before the first payment, so a difference of a single
  // rupiah fails.
  expect(paid.reduce((sum, amount) => sum + amount, 0)).toBe(bill);
});

test('equal shares can be paid in coins, and the last one closes the bill', async () => {
  const printReceipt = vi.fn(async () => 'queued' as const);
  receiptActions.set({ printReceipt, hasPrinter: true });
  const shop = await openSplit([{ unit_price_minor: 110_000 }], { amount: 10_000, reason: 'Langganan' });
  await press('3 orang', 'radio');
  // 110.000 less 10.000 leaves 100.000. A third is 33.333, which goes up to 33.400 so that it can
  // be paid in coins; the other two then share 66.600 at 33.300 each.
  await press('Bayar Rp 33.400');
  await payInCash();
  // Taxes and the discount are the whole bill's.
  const slip = { subtotal: 33_400, discount: 0, total: 33_400 };
  // The slip of a share shows its 33.400 as the subtotal too, with no discount, though the bill
  // has one of 10.000.
  expect(printReceipt).toHaveBeenCalledWith(
    expect.objectContaining({ receipt: expect.objectContaining(slip) }),
    'payment',
  );
  await press('Bayar Rp 33.300');
  await payInCash();
  await press('Bayar & tutup bon Rp 33.300');
  await payInCash('Pesanan baru');
  expect(shop.paid()).toEqual(['cash 33400', 'cash 33300', 'cash 33300']);
  // Equal shares are payments on one order, unlike a split by item, which ends in several.
  expect(shop.statuses()).toEqual(['closed']);
});

test('each takes their share of the discount along, also when the connection fails between two guests', async () => {
  const lines = [
    { open_name: 'Soto', quantity: 2, unit_price_minor: 30_000 },
    { open_name: 'Teh', unit_price_minor: 40_000 },
  ];
  const shop = await openSplit(lines, { amount: 10_000, reason: 'Ulang tahun' });
  await press('Per item', 'tab');
  await press(/^Soto/, 'checkbox');
  // The discount of 10.000 is a tenth of the bill's 100.000, so a Soto of 30.000 bears 3.000 of
  // it. The second Soto costs the same, and the tea 36.000.
  await press('Bayar Rp 27.000');
  await payInCash();

  await screen.findByText('Sisa Rp 63.000');
  // From here on the till can't reach the server, and the second guest's payment waits in the
  // queue.
  const mend = cutConnection(server);
  await press(/^Soto/, 'checkbox');
  await press('Bayar Rp 27.000');
  await payInCash();
  // The till already counts the waiting payment: 63.000 less 27.000. The server still knows of
  // one.
  await screen.findByText('Sisa Rp 36.000');
  expect(shop.paid()).toHaveLength(1);

  mend();
  // Sends the queue again until the server has the payment, as one attempt may come too early.
  await vi.waitFor(async () => {
    await drain({ sendWhileOffline: true });
    expect(shop.paid()).toHaveLength(2);
  });
  await press('Bayar sisanya Rp 36.000');
  await payInCash('Pesanan baru');
  expect(shop.paid()).toEqual(['cash 27000', 'cash 27000', 'cash 36000']);
});

test('whoever pays a part of a bill that another till has just changed hears their new sum first', async () => {
  const lines = [10_200, 7_300].map((unit_price_minor, at) => ({
    open_name: `Menu ${at}`,
    unit_price_minor,
  }));
  const shop = await openSplit(lines, null, { rounding_strategy: 'nearest_500' });
  await press('Per item', 'tab');
  await press(/^Menu 1/, 'checkbox');
  // 7.300 goes to the nearest 500, which is 7.500. With the other dish the bill is 17.500.
  await press('Bayar Rp 7.500');
  // Goes straight to the server, as from another till, so this one still shows the old sum when
  // the guest pays.
  const more = { client_event_id: 'more', lines: [aLine({ unit_price_minor: 5_100 })] };
  const { id } = shop.db.first(orders, {})!;
  expect((await shop.owner.post(`/v1/orders/${id}/lines`, more)).status).toBe(200);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/sekarang Rp 7\.000/);
  // The first attempt books nothing: the guest has to hear the new sum and agree to it by paying
  // again.
  expect(shop.paid()).toEqual([]);
  await payInCash();
  await press('Bayar sisanya Rp 15.500');
  // The bill of 22.600 is rounded to 22.500, and 7.000 with 15.500 makes just that. The old 7.500
  // would have made it 23.000.
  await payInCash('Pesanan baru');
  // Of 22.600.
  expect(shop.paid()).toEqual(['cash 7000', 'cash 15500']);
});

test.each([
  ['another tax of as much is no news', { pb1_rate: '0', ppn_rate: '10' }, 22_000],
  ['a lower tax is news', { pb1_rate: '5' }, 21_000],
])(
  'of what an outlet charges since it was last asked, %s for a guest who pays apart',
  async (_, about, due) => {
    // Prices are without tax and both taxes apply, so 20.000 at 10% costs 22.000 whichever of the
    // two taxes it is. At 5% it costs 21.000.
    const item = { open_apply_pb1: true, open_apply_ppn: true, open_tax_inclusive: false };
    const lines = [20_000, 50_000].map((unit_price_minor, at) => ({
      ...item,
      open_name: `Menu ${at}`,
      unit_price_minor,
    }));
    const shop = await openSplit(lines, null, { pb1_rate: '10', ppn_rate: '0', rounding_strategy: 'none' });
    await press('Per item', 'tab');
    await press(/^Menu 0/, 'checkbox');
    await press('Bayar Rp 22.000');
    // Only the server's row changes; the till goes on with the rates it fetched before.
    shop.db.update(outlets, shop.outlet.id, about);
    await press('Uang pas');
    await press('Terima pembayaran');
    // A changed sum has to be shown and accepted before anything is booked. Where it stays 22.000,
    // the first attempt goes through.
    if (due !== 22_000) {
      await screen.findByText(/sekarang Rp 21\.000/);
      expect(shop.paid()).toEqual([]);
      await press('Uang pas');
      await press('Terima pembayaran');
    }
    await press('Tamu berikutnya');
    expect(shop.paid()).toEqual([`cash ${due}`]);
  },
);

test('five guests share a bill, and a till that sees one of them pay elsewhere asks the others for no less', async () => {
  const shop = await openSplit([{ unit_price_minor: 132_000 }]);
  await press('5 orang', 'radio');
  await press('Bayar Rp 26.400');
  await payInCash();
  await screen.findByRole('radio', { name: '4 orang', checked: true });
  const [first] = shop.db.list(payments);
  // The copy needs its own event id to count as a second payment, and loses its row id so that it
  // doesn't clash with the first.
  const { id: _, ...elsewhere } = { ...first!, client_event_id: `share-${crypto.randomUUID()}` };
  shop.db.insert(payments, elsewhere);
  await act(() => fetchActiveTabs(shop.outlet.id));
  await screen.findByRole('radio', { name: '3 orang', checked: true });
  // 132.000 / 5 is 26.400, and after two payments 79.200 / 3 is still 26.400. Had the count stayed
  // at four, the till would ask for 19.800.
  await screen.findByRole('button', { name: 'Bayar Rp 26.400' });
});

test('guests who share a bill stay as many when the server gives it its name', async () => {
  const shop = await openSplit([]);
  const mend = cutConnection(server);
  act(() => swapCart({ order: [aCartLine({ price: 200_000, isOpenItem: true })] }));
  // The bill goes into the queue without a connection, so it has no id from the server while the
  // guests choose to be four.
  await act(() => sendDrafts());
  act(() => openSheet({ kind: 'split' }));
  await press('4 orang', 'radio');
  await screen.findByRole('button', { name: 'Bayar Rp 50.000' });
  mend();
  // Now the server names the bill. The choice of four has to carry over to the new id, or the
  // share would no longer be 200.000 / 4.
  await act(() => drain({ sendWhileOffline: true }));
  await act(() => fetchActiveTabs(shop.outlet.id));
  await screen.findByRole('radio', { name: '4 orang', checked: true });
  await screen.findByRole('button', { name: 'Bayar Rp 50.000' });
});

test.each([
  ['however they pay', {}, 47_500],
  ['by QRIS, and pay in cash', { payment_method: ['qris'] }, 50_000],
])('two guests share a bill with an offer for whoever pays %s', async (_, conditions, share) => {
  const shop = await openSplit([{ unit_price_minor: 100_000 }]);
  const rule: PromotionRule = { kind: 'percent_off', value: { percent: 5 }, conditions };
  const { id } = addPromotion(shop.db, ['Hemat 5%', '', ''], rule);
  const definition = promotionViews(shop.db)(shop.db.get(promotions, id));
  act(() => changeCart((cart) => ({ ...cart, promotions: [{ id, definition }] })));
  await tellReductions(getCart());
  await press('2 orang', 'radio');
  // Before a method is chosen the offer counts in both cases: 95.000 / 2 is 47.500.
  await press('Bayar Rp 47.500');
  // Paying in cash loses the offer that is bound to QRIS, and the share goes back to 50.000. The
  // second guest then pays the same.
  await press('Tunai', 'radio');
  await payInCash();
  await press(/^Bayar & tutup bon/);
  await payInCash('Pesanan baru');
  expect(shop.paid()).toEqual([`cash ${share}`, `cash ${share}`]);
});

test.each([
  ['ended', 50_000],
  ['got other terms', 62_500],
  ['gone to others as often as it may', 65_000],
])('whoever shares a bill whose offer has %s is asked for their share as it is now', async (what, share) => {
  const shop = await openSplit([
    { unit_price_minor: 100_000 },
    { open_name: 'Soto', unit_price_minor: 30_000 },
  ]);
  // The bill of 130.000 reaches the 120.000 the offer asks for, and less 10.000 each of two pays
  // 60.000.
  const value = { min_subtotal: 120_000, amount_minor: 10_000 };
  const { id } = addPromotion(shop.db, ['Hemat', '', ''], { kind: 'threshold_spend', value });
  const definition = promotionViews(shop.db)(shop.db.get(promotions, id));
  act(() => changeCart((cart) => ({ ...cart, promotions: [{ id, definition }] })));
  await tellReductions(getCart());
  await press('2 orang', 'radio');
  await press('Bayar Rp 60.000');
  const { id: soup, order_id } = shop.db.first(orderItems, { name: 'Soto' })!;
  // Each way changes the offer on the server alone. Without the Soto the bill is 100.000, under
  // the minimum, so a half is 50.000. At 5.000 off it is 125.000 / 2, or 62.500. With its single
  // use gone to a payment elsewhere, 130.000 / 2 is 65.000.
  if (what === 'ended') {
    const gone = { client_event_id: 'gone', state: 'cancelled' };
    expect((await shop.owner.patch(`/v1/order-items/${soup}/kitchen-state`, gone)).status).toBe(200);
  } else if (what === 'got other terms') {
    shop.db.update(promotions, id, { value: { ...value, amount_minor: 5_000 } });
  } else {
    const use = { units: 1, free: false, discount_net: 0, discount_gross: 0 };
    shop.db.insert(promotionUses, { promotion_id: id, order_id, order_item_id: soup, ...use });
    shop.db.update(promotions, id, { usage_limit_total: 1 });
  }
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/^Promonya berubah/);
  // The guest has to accept the new share first; until the cash is taken the server has no
  // payment.
  await press(`Bayar ${fmtIDR(share)}`);
  expect(shop.paid()).toEqual([]);
  await payInCash();
  expect(shop.paid()).toEqual([`cash ${share}`]);
});

test('an offer that another till has given the whole bill meanwhile is said, and no part can be paid with it', async () => {
  const shop = await openSplit([
    { open_name: 'Soto', unit_price_minor: 60_000 },
    { unit_price_minor: 50_000 },
  ]);
  await press('Per item', 'tab');
  await press(/^Soto/, 'checkbox');
  await press('Bayar Rp 60.000');
  const offer = { internal_name: 'Hemat', name_localized: {}, kind: 'threshold_spend' };
  const value = { min_subtotal: 100_000, amount_minor: 20_000 };
  const { id } = (await shop.owner.post('/v1/promotions', { ...offer, value })).body;
  // The other till puts the offer on the bill as a whole after this guest's Soto was priced at
  // 60.000 without it.
  const given = { client_event_id: 'given', promotions: [{ promotion_id: id }] };
  const { id: bill } = shop.db.first(orders, {})!;
  expect((await shop.owner.patch(`/v1/orders/${bill}/reductions`, given)).status).toBe(204);
  await press('Uang pas');
  await press('Terima pembayaran');
  // The bill can still be shared equally, but a payment by item is turned down and nothing is
  // booked.
  await screen.findByText('Dengan promo, bon hanya bisa dibagi rata');
  expect(shop.paid()).toEqual([]);
});

test.each([
  ['lowered it', 50_000, 'Sisa Rp 39.000'],
  ['cancelled it', 100_000, 'Sisa Rp 40.000'],
  ['given up the bill', 50_000, /Bon ini sudah dibatalkan.*Kembalikan Rp 60\.000 yang dibayar lewat QRIS/],
])(
  'whoever has paid their part by code isn’t asked again, although another till has %s meanwhile',
  async (change, rest, left) => {
    const shop = await openSplit([
      { open_name: 'Soto', unit_price_minor: 60_000 },
      { unit_price_minor: rest },
    ]);
    await takeCodes(shop);
    await press('Per item', 'tab');
    await press(/^Soto/, 'checkbox');
    await press('Bayar Rp 60.000');
    await press(/^QRIS/, 'radio');
    const code = await codeShown();
    // Lowered, the bill is 110.000 less 11.000, and the 60.000 paid by code leave 39.000. With the
    // Soto cancelled the other line of 100.000 stays, and 40.000 is left.
    const discount = { amount: 11_000, reason: 'Teman' };
    const given = { client_event_id: 'given', promotions: [], discount };
    const { id: bill } = shop.db.first(orders, {})!;
    const { id: soup } = shop.db.first(orderItems, { name: 'Soto' })!;
    const gone = { client_event_id: 'gone', state: 'cancelled' };
    const changes: Record<string, () => Promise<{ status: number }>> = {
      'lowered it': () => shop.owner.patch(`/v1/orders/${bill}/reductions`, given),
      'cancelled it': () => shop.owner.patch(`/v1/order-items/${soup}/kitchen-state`, gone),
      // At the very moment at which the guest pays.
      'given up the bill': async () => ({ status: 200 }),
    };
    const { status } = await changes[change]!();
    expect(status).toBeLessThan(300);
    // The bill is voided just before the code settles, so the money arrives for a bill that no
    // longer exists as open. The till then has to say that 60.000 goes back to the guest.
    await decideCode(() => {
      if (change === 'given up the bill') shop.db.update(orders, bill, { status: 'voided' });
      return server.gateway.decide(code.id, 'settled');
    });
    await screen.findByText(left);
    // The money has arrived but isn't booked as a payment, though what is left already allows for
    // it.
    expect(shop.paid()).toEqual([]);
  },
);

test('each guest who pays by code gets one of their own, also when the till hears of the money first', async () => {
  const shop = await openSplit([{ unit_price_minor: 72_000 }]);
  await takeCodes(shop);
  await press('3 orang', 'radio');
  for (const next of ['Tamu berikutnya', 'Tamu berikutnya', 'Pesanan baru']) {
    // The pattern fits both the plain button and the one that closes the bill, which the last
    // guest gets.
    await press(/^Bayar .*Rp 24.000/);
    await press(/^QRIS/, 'radio');
    const code = await codeShown();
    // The callback waits until the cart knows of the 24.000, so the till hears of the money while
    // the guest is still at the payment.
    await decideCode(async () => {
      server.gateway.decide(code.id, 'settled');
      await waitFor(() => expect(getCart().qrisArrived).toBe(24_000));
      // It is theirs: nobody may be asked for it again while the till books it.
      expect(screen.getByRole('radio', { name: /^QRIS/, checked: true })).toBeTruthy();
      expect(screen.getByRole('button', { name: 'Cek sekarang' })).toBeTruthy();
    });
    await press(next);
  }
  // Three codes, three payments of 24.000: no code's money was used for two guests.
  expect(shop.paid()).toEqual(Array(3).fill('qris_dynamic 24000'));
});

test.each(['Bagi rata', 'Per item'])(
  'what one guest has paid by code pays for no other while it waits for the connection: %s',
  async (way) => {
    const shop = await openSplit([{ unit_price_minor: 24_000, quantity: 2 }]);
    await takeCodes(shop);
    await press(way, 'tab');
    // Picks one of the two units, so both ways lead to the same 24.000.
    if (way === 'Per item') await press('Tambah satu');
    await press(/^Bayar .*Rp 24.000/);
    await press(/^QRIS/, 'radio');
    const code = await codeShown();
    // Just the two payment routes fail. The code can still be made and settled, but the payment it
    // belongs to stays in the queue.
    const mend = server.fail(/partial-pay|close-and-pay/, { status: 503 });
    await decideCode(async () => {
      server.gateway.decide(code.id, 'settled');
      await waitFor(() => expect(getCart().qrisArrived).toBe(24_000));
    });
    await press('Tamu berikutnya');
    await screen.findByText('Sisa Rp 24.000');
    // The server would take the same money for the next code.
    await press(/^Bayar .*Rp 24.000/);
    await press(/^QRIS/, 'radio');
    // No second code is made while the first guest's money isn't booked.
    await screen.findByText('Kode QRIS belum bisa dibuat.');
    expect(shop.paid()).toEqual([]);
    mend();
    // With the first payment on the server, its money is taken, and the next guest can have a code
    // of their own.
    await vi.waitFor(async () => {
      await drain({ sendWhileOffline: true });
      expect(shop.paid()).toEqual(['qris_dynamic 24000']);
    });
    await press('Buat kode baru');
    const next = await codeShown();
    await decideCode(() => server.gateway.decide(next.id, 'settled'));
    await press('Pesanan baru');
    expect(shop.paid()).toEqual(Array(2).fill('qris_dynamic 24000'));
  },
);

test.each(['this till', 'another till'])(
  'money by code that comes once the payment was left still is that guest’s share, and %s books it',
  async (who) => {
    const shop = await openSplit([{ unit_price_minor: 78_000 }]);
    await takeCodes(shop);
    // Two guests are the starting choice, so nobody has to be picked: 78.000 / 2 is 39.000.
    await press('Bayar Rp 39.000');
    await press(/^QRIS/, 'radio');
    const code = await codeShown();
    await screen.findByRole('button', { name: 'Cek sekarang' });
    // The guest leaves with the code still open, and it is settled only afterwards.
    await press('Tutup pembayaran');
    server.gateway.decide(code.id, 'settled');
    // Fetches the bills until the money shows in the cart, since no payment is open that would
    // wait for it.
    await waitFor(async () => {
      await act(() => fetchActiveTabs(shop.outlet.id));
      expect(getCart().qrisArrived).toBe(39_000);
    });
    await screen.findByText('QRIS Rp 39.000 sudah masuk');
    // What came in is already taken off what is left, before anyone has booked it.
    await screen.findByText('Sisa Rp 39.000');
    if (who === 'another till') {
      const { id: order_id } = shop.db.first(orders, {})!;
      const share = { client_event_id: 'share-other', method: 'qris_dynamic', amount: 39_000 };
      expect((await shop.owner.post(`/v1/orders/${order_id}/partial-pay`, share)).status).toBe(200);
    }
    await press('Bayar Rp 39.000');
    // Here the press on the share's button books the money that came, and a receipt follows. Where
    // the other till has booked it, there is nothing to book and no receipt to leave.
    if (who === 'this till') await press('Tamu berikutnya');
    await press('Bayar & tutup bon Rp 39.000');
    await payInCash('Pesanan baru');
    expect(shop.paid()).toEqual(['qris_dynamic 39000', 'cash 39000']);
  },
);

test('what comes by code for all of them while a guest is about to pay isn’t theirs', async () => {
  const shop = await openSplit([{ unit_price_minor: 72_000 }]);
  await takeCodes(shop);
  await press('3 orang', 'radio');
  await press('Bayar Rp 24.000');
  await screen.findByRole('radio', { name: /^QRIS/ });
  const { id: order_id } = shop.db.first(orders, {})!;
  // A code over the whole 72.000, made past this till, while the guest at it is about to pay
  // 24.000.
  const { status } = await shop.owner.post('/v1/payments/midtrans/qris/charge', { order_id, amount: 72_000 });
  expect(status).toBeLessThan(300);
  server.gateway.decide((await codeShown()).id, 'settled');
  await waitFor(async () => {
    await act(() => fetchActiveTabs(shop.outlet.id));
    expect(getCart().qrisArrived).toBe(72_000);
  });
  // With the full sum in, the guest mustn't be offered another code; nor may the 72.000 pass for
  // their share.
  await waitFor(() => expect(screen.queryByRole('radio', { name: /^QRIS/ })).toBeNull());
});

test.each([
  ['Bagi rata', 0],
  ['Per item', 0],
  ['Per item', 4_000],
])(
  'of two guests who were shown one code at two tills, the one who hasn’t paid gets another: %s, %i less by now',
  async (way, amount) => {
    const shop = await openSplit([{ unit_price_minor: 24_000, quantity: 2 }]);
    await takeCodes(shop);
    await press(way, 'tab');
    if (way === 'Per item') await press('Tambah satu');
    await press(/^Bayar .*Rp 24.000/);
    await press(/^QRIS/, 'radio');
    const code = await codeShown();
    if (amount > 0) {
      // Two units share the discount of 4.000, so the guest who picked one of them owes 22.000
      // instead of 24.000.
      const given = { client_event_id: 'given', promotions: [], discount: { amount, reason: 'Teman' } };
      await shop.owner.patch(`/v1/orders/${shop.db.first(orders, {})!.id}/reductions`, given);
    }
    server.fail(/partial-pay|close-and-pay/, { delay: 900 });
    await decideCode(() => {
      // Makes the charge look as if another till had booked all of it. This till then hears that
      // the code is settled, but none of the money is left for its guest.
      const [{ id }] = shop.db.list(qrisCharges) as [QrisChargeRow];
      shop.db.update(qrisCharges, id, { status: 'settled', booked: 24_000 });
      server.gateway.decide(code.id, 'settled');
    });
    await screen.findByText('Kode tadi sudah dibayar. Ini kode baru.');
    const next = await codeShown();
    await decideCode(() => server.gateway.decide(next.id, 'settled'));
    await press('Tamu berikutnya');
    // One payment, from the second code: the first was marked as booked on the charge without a
    // payment row. With 4.000 off it is 24.000 − 2.000.
    expect(shop.paid()).toEqual([`qris_dynamic ${24_000 - amount / 2}`]);
  },
);

test('guests who have paid too much together get the rest back from where they split', async () => {
  await openSplit([{ unit_price_minor: 100_000 }]);
  await press('2 orang', 'radio');
  await press('Bayar Rp 50.000');
  await payInCash();
  // The bill falls to 40.000 after 50.000 has been paid, so 10.000 has to go back.
  act(() => changeCart((cart) => ({ ...cart, discount: { amount: 60_000, reason: 'Terlalu lama' } })));
  await press('Kembalikan uang Rp 10.000');
  // Nothing is left to share, so the split sheet has to make way once the refund is chosen.
  await waitFor(() => expect(screen.queryByTestId('split-sheet')).toBeNull());
});
