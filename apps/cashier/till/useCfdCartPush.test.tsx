/*
 * Runs the till's hooks against a test server and reads back, as the shop's display device, what a
 * guest would see. The first three tests change the cart or open a payment and then poll the
 * screen, because what is shown arrives after a delay and over HTTP. Cart, sheets and staff
 * session live outside React, so a test sets them before it renders. The last test needs no
 * server: it checks the arithmetic of the body itself on random carts.
 */
import { randomUUID } from 'node:crypto';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aLine, anOrder, openTill } from '../../server/src/testing/bills';
import { fetchActiveTabs } from '../api/bills/tabsCache';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { resumeTab } from '../bills/resumeTab';
import { addLine, emptyCart } from '../cart/cart';
import { changeCart, swapCart } from '../cart/cartStore';
import { getTotals } from '../cart/useTotals';
import { PaymentSheet } from '../payment/PaymentSheet';
import { SessionContext } from '../session/SessionContext';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getStaffSession } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { cfdCartBody } from './cfdCartBody';
import { useFollowedBill } from './rounds/useFollowedBill';
import { closeSheet, openSheet } from './sheets';
import { TillSheets } from './TillSheets';
import { useCfdCartPush } from './useCfdCartPush';

const server = await startTillServer();

/**
 * Draws nothing: it runs the two hooks, so that a change of the cart reaches the display without
 * the whole till on screen.
 */
function Till() {
  useFollowedBill();
  useCfdCartPush();
  return null;
}

async function openDisplay() {
  const { shop, person } = await openShop(server);
  const display = shop.device('cfd');
  const seen = async () => (await display.get('/v1/cfd/screen')).body;
  /** Each line, and what is asked for. */
  const read = async () => {
    // Without a cart on the screen this gives undefined, which is how a test sees that the display
    // was cleared. Otherwise the total comes last, after the rows.
    const { cart } = await seen();
    return (
      cart && [
        ...cart.lines.map(({ qty, name, amount }: Record<string, unknown>) => [qty, name, amount]),
        cart.total,
      ]
    );
  };
  return { shop, person, seen, read };
}
/**
 * Waits until the name appears, then takes the last match, since a sheet may repeat a name that is
 * already on the page.
 */
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);

test('the guest follows the order until it is done', async () => {
  const { read } = await openDisplay();
  swapCart(emptyCart);
  renderInTill(<Till />);
  const add = (name: string, price: number, qty: number) =>
    changeCart((cart) => addLine(cart, { name, price, qty }, name).cart);
  add('Latte', 28_000, 1);
  add('Bolu', 20_000, 0.25);
  // A quarter of 20,000 is 5,000, and with the 28,000 that makes 33,000. The quantity arrives as
  // text with a decimal comma.
  await waitFor(async () =>
    expect(await read()).toEqual([['1', 'Latte', 28_000], ['0,25', 'Bolu', 5_000], 33_000]),
  );
  // An empty order leaves nothing to show, so the hook's cleanup sends null.
  swapCart(emptyCart);
  await waitFor(async () => expect(await read()).toBeUndefined());
});

test('whoever pays apart reads their own part, then thanks, and the others what is left', async () => {
  const { shop, person, read, seen } = await openDisplay();
  await openTill(shop);
  await saveCachedOutlets([shop.outlet]);
  const lines = [
    { open_name: 'Soto', unit_price_minor: 60_000 },
    { open_name: 'Donat', unit_price_minor: 12_000 },
  ];
  // The bill has to be on the server before the till fetches its tabs: 60,000 and 12,000, so
  // 72,000 in all.
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: lines.map(aLine) }));
  await signInWith(person, '1234');
  resumeTab((await fetchActiveTabs(shop.outlet.id))[0]!);
  openSheet({ kind: 'split' });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <Till />
      <TillSheets />
    </SessionContext>,
  );
  await press('Per item', 'tab');
  await press(/^Donat/, 'checkbox');
  await press('Bayar Rp 12.000');
  // While the payment is open its own paper replaces the order, so Soto must not appear.
  await waitFor(async () => expect(await read()).toEqual([['1', 'Donat', 12_000], 12_000]));
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(async () => expect(await seen()).toMatchObject({ thanks: { change: 0 } }));
  await press('Tamu berikutnya');
  await press('Bagi rata', 'tab');
  await press('2 orang', 'radio');
  // Donat has left the bill with its 12,000; the 60,000 that remain make 30,000 for each of two.
  await press('Bayar Rp 30.000');
  await waitFor(async () => expect((await read()).at(-1)).toBe(30_000));
  act(closeSheet);
  // Closing the sheet unpaid ends the payment, and the display falls back to the order in hand:
  // the whole 60,000, not the share.
  await waitFor(async () => expect(await read()).toEqual([['1', 'Soto', 60_000], 60_000]));
});

test('a payment that is no order is shown, too, less what was handed over', async () => {
  const { read } = await openDisplay();
  swapCart(emptyCart);
  renderInTill(
    <>
      <Till />
      <PaymentSheet
        due={33_000}
        title="LDR-7 Sari"
        onPay={async () => ({ kind: 'noSale', id: randomUUID() })}
        onClose={() => {}}
        onDone={() => {}}
      />
    </>,
  );
  // The cart is empty, so this row can come from the payment alone: its title, no quantity and the
  // sum due.
  await waitFor(async () => expect(await read()).toEqual([['', 'LDR-7 Sari', 33_000], 33_000]));
});

const amount = fc.integer({ min: 1, max: 200 }).map((n) => n * 250);

test('whatever is asked for, the rows above it add up to it', () => {
  const wanted = fc.record({
    prices: fc.array(amount, { minLength: 1 }),
    off: amount,
    tip: amount,
    part: fc.double({ min: 0, max: 1, noNaN: true }),
    later: fc.option(amount),
  });
  fc.assert(
    fc.property(wanted, ({ prices, off, tip, part, later }) => {
      const full = prices.reduce(
        (cart, price, at) => addLine(cart, { name: 'Kue', price, qty: 1 }, `${at}`).cart,
        emptyCart,
      );
      // Capped at the first price, the discount can't exceed the order: 50,000 off a first line of
      // 250 becomes 250.
      const cart = { ...full, tip, discount: { amount: Math.min(off, prices[0]!), reason: 'Teman' } };
      const totals = getTotals(cart);
      // Anything from nothing to the full total may still be open; half of 33,000 is 16,500.
      const open = Math.round(totals.totalRounded * part);
      // An absent `later` is null, and spreading null adds no fields.
      const body = cfdCartBody(cart, totals, { open, ...(later && { later, paid: 0 }) }, 'id-ID')!;
      const { subtotal, discount, tax, rounding = 0, paid_ahead = 0 } = body;
      expect(subtotal - discount + tax + (body.tip ?? 0) + rounding - paid_ahead - (body.later ?? 0)).toBe(
        open,
      );
    }),
  );
});
