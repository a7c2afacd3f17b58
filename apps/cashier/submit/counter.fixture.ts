/*
 * Sets up a shop on the test server for tests of the till. The shop's database and outlet outlive
 * its tills: each start gives a till with freshly loaded modules, while the bookings are read from
 * the database. Carts are priced here with the outlet's own settings, and such a priced cart can
 * open a bill, be added as a round or be submitted as a sale.
 */
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import type { TestServer } from '@meradin/server/testing';
import type { Tender } from '@meradin/wire/bills/bills';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { vi } from 'vitest';
import { orders, payments } from '../../server/src/bills/rows';
import { outlets } from '../../server/src/outlet/outlets';
import { openShop } from '../api/outbox/shop.fixture';
import { promotionsOfCart } from '../cart/billPromotions';
import { type Cart, emptyCart } from '../cart/cart';
import type { CartLine } from '../order/cartLine';
import { aCartLine } from '../order/cartLine.fixture';
import { deliveryFeeMinor } from '../order/deliveryDetails';
import { taxContextForCart } from '../order/taxContext';
import type { PaidCart } from './saleBody';

/** A café whose till sells; its power and its connection can fail. */
export async function openCounter(server: TestServer, about: Partial<Outlet> = {}) {
  const shop = await openShop(server);
  const outlet = shop.db.update(outlets, shop.outletId, { ...about });

  return {
    ...shop,
    outlet,
    // `more` is spread last and can replace any field of the cart, but the sums are reckoned from
    // `order`, so lines belong in the first argument.
    paid: (order: readonly CartLine[] = [aCartLine()], more: Partial<Cart> = {}): PaidCart => {
      const cart = { ...emptyCart, order, ...more };
      const context = taxContextForCart(cart, outlet, null, undefined);
      // Promotions need the tax context, and the sums need the promotions' discount by line, so
      // these steps can't change places.
      const promo = promotionsOfCart(cart, outlet, context);
      const sums = computeCartTotals(order, context, {
        promoDiscountById: promo?.byLine,
        tip: cart.tip,
        manualDiscount: cart.discount?.amount,
        extra: deliveryFeeMinor(cart.delivery, cart.orderType === 'delivery'),
      });
      const totals = { ...sums, promo };
      // One cash tender covers the rounded total exactly. A test that pays in another way replaces
      // `tenders`.
      const tenders: Tender[] = [{ method: 'cash', amount: totals.totalRounded }];
      return { cart, totals, tenders, outlet };
    },
    /** What the server has booked: for each bill what was paid for it. */
    booked: () =>
      shop.db.list(orders, {}, { order: 'sequence' }).map(({ id, status }) => ({
        status,
        paid: shop.db.list(payments, { order_id: id }).map(({ amount }) => amount),
      })),
    /** Switches the till on. What the last one held in memory is gone. */
    async startSelling(power?: Parameters<typeof shop.startTill>[0]) {
      const till = await shop.startTill(power);
      // Modules such as the cart store keep state of their own, so they are imported only once the
      // till has started. With a static import two tills of one test would share a cart.
      const tabs = await import('../api/bills/tabs');
      const { buildOpenTabBody } = await import('./openTabBody');
      const { billLines } = await import('./billLines');
      till.recordFetchOutcome(true);
      vi.spyOn(console, 'warn').mockImplementation(() => {});
      /** Slips of the kitchen: the bill's number and how many lines. */
      const slips: string[] = [];
      // Nothing is printed; a round of two lines on bill 0001 is noted as `0001: 2`.
      till.slots.printRound = async ({ localOrderNumber, lines }) => {
        slips.push(`${localOrderNumber}: ${lines.length}`);
      };
      return {
        ...till,
        ...tabs,
        ...(await import('../api/bills/tabsCache')),
        ...(await import('../api/bills/tabsChanges')),
        ...(await import('../api/bills/tabsPayment')),
        ...(await import('../api/write/writeRecords')),
        ...(await import('../cart/cartStore')),
        ...(await import('./keepLiveCart')),
        ...(await import('./liveCart')),
        ...(await import('./parkedOrders')),
        ...(await import('./submitSale')),
        ...(await import('./swapTo')),
        ...(await import('./takeUpWrites')),
        slips,
        /** Sends the whole cart to the kitchen as a new bill. */
        openBill({ cart, totals }: PaidCart) {
          const body = buildOpenTabBody(cart, outlet, billLines(cart.order, totals));
          return tabs.openTab(body, { printKitchenTicketOnline: true });
        },
        // Sends every line of the cart that it gets, whatever the baseline, so the caller passes
        // only the new ones.
        addRound: (orderId: string, { cart, totals }: PaidCart) =>
          tabs.appendOrderLines(orderId, billLines(cart.order, totals), {
            outletId: outlet.id,
            printKitchenTicketOnline: true,
          }),
      };
    },
  };
}
