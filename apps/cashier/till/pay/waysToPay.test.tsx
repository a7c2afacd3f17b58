/*
 * Drives the real pay sheet against a test server and checks what the guest is asked for and which
 * payments the server holds afterwards. The tests start from `openCounter`, which fills a cart
 * with one item and an offer tied to one way to pay, then opens the sheet. Most of them turn on
 * the same sum: 40,000 less 15% is 34,000 while the offer applies, and 40,000 when it doesn't.
 * Cart and sheet live in shared stores, so they are reset before each test.
 */
import { act, fireEvent, renderHook, screen, waitFor, within } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { promotions, promotionViews } from '../../../server/src/promo/promotionRows';
import { addPromotion } from '../../../server/src/sample/promotions';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { fetchReceipt } from '../../api/payment/receipts';
import { listRecentOrders } from '../../api/transactions/recentOrders';
import { newClientEventId } from '../../api/write/clientEventId';
import { resumeTab } from '../../bills/resumeTab';
import { addLine, emptyCart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { decodeEscpos } from '../../printer/escposPreview';
import { snapshotOf } from '../../printer/slips/printReceiptForOrder';
import { renderBillCheck } from '../../printer/slips/renderBillCheck';
import { AskedManager } from '../../session/approval/AskedManager';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { receiptOfOrder } from '../../transactions/detail/receiptOfOrder';
import { billCheckOf } from '../billCheck/billCheckOf';
import { useLeftToPay } from '../order/useLeftToPay';
import { closeSheet, getOpenSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { readDueBill } from './dueBill';

/**
 * One server serves the whole file; each test opens its own shop on it through `openCounter`.
 */
const server = await startTillServer();
// The stores outlive a rendered till, so an order or sheet left by one test would show up in the
// next. The size is fixed to a wide screen so that the layout doesn't depend on the test
// environment.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
  swapCart(emptyCart);
});

/**
 * Waits until something matches and takes the last match in the document, so a name that occurs
 * more than once picks the later one.
 */
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);
/**
 * Throws when there is no dialog or more than one, so it is used within waitFor while the sheet is
 * still opening, and not while the manager's approval lies over it.
 */
const asked = () => readText(screen.getByRole('dialog'));

/** A counter with one item and an offer for whoever pays that way. */
async function openCounter(price: number, value: object, way = 'qris') {
  // The order of steps matters: the outlet is cached and the till opened before the sign-in, and
  // the cart is filled before `readDueBill`, whose result the sheet is given.
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  // The shape of `value` chooses the kind: `{ percent: 15 }` becomes percent_off, `{ amount_minor:
  // 10_000 }` fixed_off.
  const kind = 'percent' in value ? 'percent_off' : 'fixed_off';
  const conditions = { payment_method: [way] };
  const { id } = addPromotion(shop.db, ['Hemat QRIS', '', ''], { kind, value: { ...value }, conditions });
  // Read back through the server's own view, so the cart holds the offer in the form the server
  // gives it.
  const definition = promotionViews(shop.db)(shop.db.get(promotions, id));
  const line = { name: 'Latte', price, qty: 1, isOpenItem: true, openTaxable: true };
  changeCart((cart) => ({ ...addLine(cart, line, 'latte').cart, promotions: [{ id, definition }] }));
  openSheet({ kind: 'pay', bill: (await readDueBill())! });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <TillSheets />
      <AskedManager />
    </SessionContext>,
  );
  // Reads the server's rows at each call, as "qris 34000". An empty list means that nothing was
  // booked, whatever the sheet shows.
  const paid = () => shop.db.list(payments).map(({ method, amount }) => `${method} ${amount}`);
  return { shop, paid };
}

// The offer of 10,000 is more than the price of 6,000, so nothing is left to pay by QRIS. The sale
// is finished with another button, the sheet closes and no payment of zero is written.
test('an offer that pays all of it for one way to pay ends the sale, and not the till', async () => {
  const { paid } = await openCounter(6_000, { amount_minor: 10_000 });
  await waitFor(() => expect(asked()).toContain('Rp 6.000'));
  await press('QRIS', 'radio');
  await press('Selesaikan');
  await waitFor(() => expect(getOpenSheet()).toBeNull());
  expect(paid()).toEqual([]);
});

// No way to pay is pressed here: the sheet must have chosen the offer's own way already, or it
// would ask for 40,000 instead of 34,000.
test.each(['qris', 'ovo'])(
  'a payment begins with the way that an offer asks for, and says the sum of the order: %s',
  async (way) => {
    const { paid } = await openCounter(40_000, { percent: 15 }, way);
    await waitFor(() => expect(asked()).toContain('Rp 34.000'));
    await press(/Uang sudah masuk/, 'checkbox');
    await press('Terima pembayaran');
    await waitFor(() => expect(paid()).toEqual([`${way} 34000`]));
  },
);

// 34,000 was seen by QRIS before a tip raised the sum. The tick must go on standing for 34,000 and
// not grow with the bill.
test('money that was seen pays for what it was seen for, and the rest stays due', async () => {
  const { paid } = await openCounter(40_000, { percent: 15 });
  await press('QRIS', 'radio');
  await waitFor(() => expect(asked()).toContain('Rp 34.000'));
  await press(/Uang sudah masuk/, 'checkbox');
  // A cart change that alters nothing, made to show that the seen money outlasts it.
  await act(async () => changeCart((cart) => cart));
  await press('10%', 'radio');
  await waitFor(() => expect(asked()).toContain('Rp 34.000 sudah masuk'));
  await press('Tunai', 'radio');
  await press('Terima pembayaran');
  // No cash was entered for the rest, so the last press books nothing, not even the QRIS part.
  expect(paid()).toEqual([]);
});

// The bill of 34,000 is wholly paid by QRIS, so the offer holds although the tip is paid in cash.
// If cash for the tip counted as a second way to pay the bill, the discount would go and 40,000
// would be due again.
test('a tip on the table is no other way to pay the bill', async () => {
  const { paid } = await openCounter(40_000, { percent: 15 });
  await press('QRIS', 'radio');
  await waitFor(() => expect(asked()).toContain('Rp 34.000'));
  await press(/Uang sudah masuk/, 'checkbox');
  await press('10%', 'radio');
  // 10% of 34,000 is 3,400, but the tip comes to 3,000 here, and that is the whole rest.
  await waitFor(() => expect(asked()).toContain('SisanyaRp 3.000'));
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(paid()).toEqual(['qris 34000', 'cash 3000']));
});

// The tip is kept with the order on the server, so it must come back after the cart was emptied
// and the bill fetched anew. This order is posted by the owner without the offer, hence 40,000
// plus the tip.
test('a tip that guests have named stays with their bill until they find their card', async () => {
  const { shop } = await openCounter(40_000, { percent: 15 });
  act(closeSheet);
  await shop.owner.post(
    '/v1/orders',
    anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 40_000 })] }),
  );
  // Fetches the bill from the server each time instead of reusing an earlier copy, so what the
  // sheet then shows has come from there.
  const serveThem = async () => {
    const [bill] = await fetchActiveTabs(shop.outlet.id);
    await act(async () => void resumeTab(bill!));
    await act(async () => openSheet({ kind: 'pay', bill: (await readDueBill())! }));
  };
  // Empties the cart too, so that the tip can't survive in the till's own memory.
  const leave = () =>
    act(() => {
      closeSheet();
      swapCart(emptyCart);
    });
  await serveThem();
  await press('10%', 'radio');
  // Waits for the server to have the tip before leaving; fetching earlier could bring back the
  // bill without it.
  await vi.waitFor(() => expect(shop.db.first(orders, {})?.declared?.tip_amount).toBe(4_000));
  leave();
  await serveThem();
  await waitFor(() => expect(asked()).toContain('Rp 44.000'));
  act(closeSheet);
  const { id } = shop.db.first(orders, {})!;
  // The tip is lowered from outside the till, from 4,000 to 2,000, so the next opening must show
  // 42,000 and not the till's earlier choice.
  const less = { client_event_id: newClientEventId(), promotions: [], tip_amount: 2_000 };
  await shop.owner.patch(`/v1/orders/${id}/reductions`, less);
  await serveThem();
  await waitFor(() => expect(asked()).toContain('Rp 42.000'));
  await press('Tanpa tip', 'radio');
  // No tip is stored as 0, which is a choice as well and replaces the 2,000.
  await vi.waitFor(() => expect(shop.db.first(orders, {})?.declared?.tip_amount).toBe(0));
  leave();
  await serveThem();
  await waitFor(() => expect(asked()).toContain('Rp 40.000'));
});

// The tip is chosen under cash, 10% of 40,000, and stays 4,000 when QRIS brings the bill down to
// 34,000: together 38,000. With 38,000 seen and the tip removed, 4,000 is too much, so the sheet
// offers to give money back and doesn't ask for a rest.
test('nobody is asked for a rest where more has come than the bill is', async () => {
  await openCounter(40_000, { percent: 15 });
  await press('Tunai', 'radio');
  await press('10%', 'radio');
  await press('QRIS', 'radio');
  await waitFor(() => expect(asked()).toContain('Rp 38.000'));
  await press(/Uang sudah masuk/, 'checkbox');
  await press('Tanpa tip', 'radio');
  await waitFor(() => expect(asked()).toContain('Kembalikan uang'));
  expect(asked()).not.toContain('Terima sisanya');
  // Removing the seen payment makes the whole 34,000 due again, with nothing counted as received.
  await press(/^Hapus QRIS/);
  await waitFor(() => expect(asked()).toContain('Rp 34.000'));
  expect(asked()).not.toContain('sudah masuk.');
});

// The card takes 30,000 of 40,000. After a cake for 12,000 the order is 52,000, so 22,000 is left.
// The offer asks for QRIS and plays no part.
test('a card that was charged stays charged when something else is ordered before the rest is paid', async () => {
  const { paid } = await openCounter(40_000, { percent: 15 });
  // Watches the sum left to pay outside the sheet, which must agree with it.
  const button = renderHook(() => useLeftToPay(undefined));
  await press('Kartu', 'radio');
  await press('Beberapa cara', 'radio');
  // The pad's keys are pressed singly: 3, 0 and 000 make 30,000.
  for (const key of ['3', '0', '000']) await press(key);
  await press(/^Terima Rp/);
  await waitFor(() => expect(asked()).toContain('Rp 10.000'));
  expect(button.result.current).toBe(10_000);
  act(closeSheet);
  const cake = { name: 'Kue', price: 12_000, qty: 1, isOpenItem: true, openTaxable: true };
  changeCart((cart) => addLine(cart, cake, 'cake').cart);
  const bill = (await readDueBill())!;
  await act(async () => openSheet({ kind: 'pay', bill }));
  await waitFor(() => expect(asked()).toContain('Rp 22.000'));
  await press('Tunai', 'radio');
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(paid()).toEqual(['edc_card 30000', 'cash 22000']));
});

// Reopening the unchanged order must find the box still ticked for 34,000. With the cake the order
// is 52,000 without the offer, and 52,000 less the 34,000 seen leaves 18,000 in cash.
test('money that was seen and not taken is still there after the sheet was closed', async () => {
  const { paid } = await openCounter(40_000, { percent: 15 });
  await press('QRIS', 'radio');
  await waitFor(() => expect(asked()).toContain('Rp 34.000'));
  await press(/Uang sudah masuk/, 'checkbox');
  // Reads the due bill anew before opening, so that a cart changed in between is what gets paid.
  const payAgain = async () => {
    act(closeSheet);
    const bill = (await readDueBill())!;
    await act(async () => openSheet({ kind: 'pay', bill }));
  };
  await payAgain();
  await waitFor(() => expect(asked()).toContain('Rp 34.000'));
  expect(screen.getByRole('checkbox', { name: /Uang sudah masuk/ }).getAttribute('aria-checked')).toBe(
    'true',
  );
  const cake = { name: 'Kue', price: 12_000, qty: 1, isOpenItem: true, openTaxable: true };
  changeCart((cart) => addLine(cart, cake, 'cake').cart);
  await payAgain();
  await press('Uang pas');
  await press('Terima pembayaran');
  // Not all of it is paid by QRIS any more, so the offer ends.
  await waitFor(() => expect(paid()).toEqual(['qris 34000', 'cash 18000']));
});

// The card was charged 30,000 and the order then falls to 12,000. The charge is booked whole and
// the 18,000 too many as a negative cash payment, so the two rows add up to 12,000.
test('a card that was charged more than is left of the order is taken whole, and the difference goes back in cash', async () => {
  const { shop, paid } = await openCounter(40_000, { percent: 15 });
  // Giving money back needs a manager's approval, so there has to be one to choose.
  await shop.staff('manager', { display_name: 'Maya' });
  await press('Kartu', 'radio');
  await press('Beberapa cara', 'radio');
  for (const key of ['3', '0', '000']) await press(key);
  await press(/^Terima Rp/);
  act(closeSheet);
  // The price is changed in the cart itself, after the charge, to bring the order below what the
  // card has paid.
  changeCart((cart) => ({ ...cart, order: [{ ...cart.order[0]!, price: 12_000 }] }));
  const bill = (await readDueBill())!;
  await act(async () => openSheet({ kind: 'pay', bill }));
  await waitFor(() => expect(asked()).toContain('Rp 18.000'));
  await press('Kembalikan uang');
  // The approval opens as a second dialog, so name and digits are looked up inside it; the same
  // digits may be on the pay sheet.
  const pin = (await screen.findByText('Siapa yang menyetujui?')).closest<HTMLElement>('[role=dialog]')!;
  fireEvent.click(await within(pin).findByText('Maya'));
  for (const digit of '1234') fireEvent.click(await within(pin).findByRole('button', { name: digit }));
  await press('Setujui');
  await waitFor(() => expect(paid()).toEqual(['edc_card 30000', 'cash -18000']));
});

// The check is printed from the cart before anything is chosen, so it names both totals: 34,000 by
// QRIS and 40,000 any other way.
test('the bill says which way to pay its total is for, and a copy of the sale has the same sums without a connection', async () => {
  const { shop, paid } = await openCounter(40_000, { percent: 15 });
  const paper = decodeEscpos(renderBillCheck(billCheckOf(getCart(), 'ID'))).map(({ text }) => text);
  expect(paper.join('\n')).toMatch(/TOTAL +34\.000\nQRIS +34\.000\nCara bayar lain +40\.000/);
  await press('QRIS', 'radio');
  await press(/Uang sudah masuk/, 'checkbox');
  await press('Terima pembayaran');
  await waitFor(() => expect(paid()).toEqual(['qris 34000']));
  const [sold] = await listRecentOrders({ outletId: shop.outlet.id, limit: 1 });
  // Only the sums and the cashier's name are compared, since the two receipts are built
  // differently: one from the listed order alone, the other from the receipt that the server
  // gives.
  const sumsOf = ({ subtotal, promotions, discount, taxLines, total, cashierName }: ReceiptSnapshot) => {
    return { subtotal, promotions, discount, taxLines, total, cashierName };
  };
  expect(sumsOf(receiptOfOrder(sold!))).toEqual(sumsOf(snapshotOf(await fetchReceipt(sold!.id))));
});
