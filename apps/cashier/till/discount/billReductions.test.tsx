/*
 * Checks that discounts and promotions given on one till arrive at the server and from there at
 * other tills, also when answers are late or the connection is gone. The tests run the real till
 * code against a started test server. Each one opens a café with fixed tax and rounding, puts a
 * bill in the cart, changes its reductions through useGiveDiscount or the server's own route, and
 * compares the till's total with what a fresh bill list shows. The sums share one example: four
 * croissants of 26.000 are 104.000, and with 10% on top 114.400, rounded to 114.500.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { changesSettled } from '../../api/bills/tabsUnderWay';
import { drain } from '../../api/outbox/drain';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { fetchMeAccess } from '../../api/session/me';
import { BillRow } from '../../bills/BillRow';
import { resumeTab } from '../../bills/resumeTab';
import { sendDrafts } from '../../bills/sendDrafts';
import { emptyCart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { aCartLine } from '../../order/cartLine.fixture';
import { SessionContext } from '../../session/SessionContext';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { billCheckCart } from '../billCheck/billCheckCart';
import { billCheckOf } from '../billCheck/billCheckOf';
import { readDueBill } from '../pay/dueBill';
import { useFollowedBill } from '../rounds/useFollowedBill';
import { closeSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { useGiveDiscount } from './useGiveDiscount';

const server = await startTillServer();
// Sheets and cart live outside React, so they would otherwise carry over from one test to the
// next.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
  swapCart(emptyCart);
});

/**
 * Filled anew on each render of Till, so that the tests can call what the hook returns without
 * pressing through a sheet.
 */
let give: ReturnType<typeof useGiveDiscount>['give'];
let givePromotion: ReturnType<typeof useGiveDiscount>['givePromotion'];
/**
 * Also follows the open bill, which is how a change made elsewhere gets into the cart of this
 * till.
 */
function Till() {
  ({ give, givePromotion } = useGiveDiscount());
  useFollowedBill();
  return <TillSheets />;
}

/** A café whose prices are without PB1, which comes on top; bills are rounded to 500. */
async function openCafe() {
  const { shop, person } = await openShop(server, { pb1_rate: '10', rounding_strategy: 'nearest_500' });
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  await fetchMeAccess();
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Till />
    </SessionContext>,
  );
  // Four at 26.000, without PB1 in the price: the tax comes on top of what remains after a
  // discount.
  const croissants = aLine({ quantity: 4, unit_price_minor: 26_000, open_apply_pb1: true });
  return {
    shop,
    // Made on the server first and then resumed from the fetched tabs, so that the till starts
    // from a bill the server already knows.
    async openBill() {
      const order = anOrder(shop.outlet.id, { fulfillment_type: 'dine_in', lines: [croissants] });
      const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
      await fetchActiveTabs(shop.outlet.id);
      act(() => void resumeTab(findActiveTab(order_id)!));
      return order_id as string;
    },
    /** As another till lists it, which knows only what the server says. */
    async dueElsewhere() {
      // Asked with the owner's own connection, so nothing that this till holds locally can colour
      // the answer.
      const [bill] = (await shop.owner.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`)).body.orders;
      const list = renderInTill(<BillRow bill={bill} isFirst onPress={() => {}} />);
      const text = list.container.textContent;
      list.unmount();
      // The sum is the last thing in the row: digits and dots at the end of its text, such as
      // 114.500.
      return text?.match(/[\d.]+$/)?.[0];
    },
  };
}

/**
 * 104.000 less 20.000 is 84.000; with 10% on top 92.400, which rounds to 92.500.
 */
const neighbour = { amount: 20_000, reason: 'Potong 20.000' };

test('a discount counts at every till, from one that gives it to one that takes it away', async () => {
  const { shop, openBill, dueElsewhere } = await openCafe();
  const id = await openBill();
  expect([getTotals().totalRounded, await dueElsewhere()]).toEqual([114_500, '114.500']);
  // Slows down the answer to reductions, so that the presses below overtake the first one.
  server.fail(/reductions$/, { delay: 450 });
  await act(() => give(neighbour));
  // The till counts the discount at once, without waiting for the server.
  expect(getTotals().totalRounded).toBe(92_500);
  // Pressed again before the answer: the last one counts.
  await act(() => give(null));
  await act(() => give(neighbour));
  await changesSettled(id);
  // What gets no answer soon enough waits in the queue.
  await drain({ sendWhileOffline: true });
  expect(await dueElsewhere()).toBe('92.500');
  expect(billCheckOf(billCheckCart(getCart()), 'ID')).toMatchObject({ total: 92_500 });

  // Has no discount in it, and the server takes that as taking it away. Another client_event_id
  // makes it a change of its own.
  const none = { client_event_id: 'elsewhere', promotions: [] };
  expect((await shop.owner.patch(`/v1/orders/${id}/reductions`, none)).status).toBe(204);
  // The till only hears of it by fetching the tabs; the open cart follows after that.
  await act(() => fetchActiveTabs(shop.outlet.id));
  await waitFor(() => expect(getCart().discount).toBeNull());
});

test('guests who are given a discount at another till while they pay hear the new sum first', async () => {
  const { shop, openBill } = await openCafe();
  const id = await openBill();
  // The sheet gets the bill as it was before the discount, so it asks for 114.500 at first.
  await act(async () => openSheet({ kind: 'pay', bill: (await readDueBill())! }));
  const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
  await press('Uang pas');
  const given = { client_event_id: 'while-they-pay', promotions: [], discount: neighbour };
  expect((await shop.owner.patch(`/v1/orders/${id}/reductions`, given)).status).toBe(204);
  await act(() => fetchActiveTabs(shop.outlet.id));
  // This press takes no money yet: it brings up the new sum, and the payments below are still
  // empty.
  await press('Terima pembayaran');
  await screen.findByText(/^Diskon.*Sekarang Rp.92\.500/);
  expect(shop.db.list(payments)).toEqual([]);
  // The amount has to be chosen again, as the earlier one was for the old sum.
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(shop.db.list(payments)).toMatchObject([{ amount: 92_500 }]));
});

test('what was promised before there was a bill, or without a connection, reaches the other tills', async () => {
  const { shop, dueElsewhere } = await openCafe();
  // The same four croissants, but only in the cart: there is no order on the server yet.
  const line = aCartLine({ price: 26_000, qty: 4, isOpenItem: true, openApplyPb1: true });
  act(() => swapCart({ order: [line], discount: neighbour }));
  await act(() => sendDrafts());
  expect([getTotals().totalRounded, await dueElsewhere()]).toEqual([92_500, '92.500']);

  const mend = cutConnection(server);
  // 10% of 104.000 is 10.400. That leaves 93.600, with tax 102.960, rounded 103.000.
  await act(() => give({ amount: 10_400, reason: 'Diskon 10%', rule: { kind: 'percent', value: '10' } }));
  const { orderId } = getCart();
  await changesSettled(orderId!);
  // Emptying the cart and resuming the bill shows that the till's own copy of the tabs holds the
  // new discount before the server has heard of it.
  act(() => swapCart(emptyCart));
  act(() => void resumeTab(findActiveTab(orderId!)!));
  expect(getTotals().totalRounded).toBe(103_000);
  mend();
  await drain({ sendWhileOffline: true });
  expect(await dueElsewhere()).toBe('103.000');
  // Sending the draft and the later change ended in one order, not two.
  expect(shop.db.list(orders)).toHaveLength(1);
});

test('the second offer of a bill names what it takes off, also while the first one waits for a connection', async () => {
  const { shop, openBill } = await openCafe();
  const offer = async (name: string, kind: string, value: object) => {
    const names = { internal_name: name, name_localized: { 'id-ID': name } };
    return (await shop.owner.post('/v1/promotions', { ...names, kind, value })).body;
  };
  const free = await offer('Beli 3 gratis 1', 'bxgy', { buy_qty: 3, get_qty: 1, get_discount_percent: 100 });
  const tenth = await offer('Hemat 10%', 'threshold_spend', { min_subtotal: 50_000, percent: 10 });
  const id = await openBill();
  // Stays cut until the end, so the first offer cannot have been confirmed when the second is
  // given.
  cutConnection(server);
  await act(() => givePromotion(free));
  await act(() => changesSettled(id));
  // One of four is free, which leaves 78.000, and 10% of that is 7.800. Counted without the first
  // offer it would have been 10.400.
  await act(() => givePromotion(tenth));
  await screen.findByText('Hemat 10% dipakai (−Rp 7.800)');
});
