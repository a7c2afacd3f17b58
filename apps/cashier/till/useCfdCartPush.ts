/*
 * Sends the guest's display what is being paid, or else the order in hand, and clears it when
 * there is neither. Cart, totals and payment state are read on render; one effect sends them after
 * a short quiet spell and then repeats them, while a second one takes them down. Both depend on
 * the same decision whether there is something to show, and on a paired outlet.
 */
import type { DisplayCart } from '@meradin/wire/device/customerDisplay';
import { useEffect, useMemo } from 'react';
import { DISPLAY_REFRESH_MS, forgetDisplayPresence, showCartToGuest } from '../api/device/customerDisplay';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { useCart } from '../cart/cartStore';
import { useTotals } from '../cart/useTotals';
import { useLocale } from '../i18n/I18nProvider';
import type { CartLine } from '../order/cartLine';
import { type Asked, askedNow } from '../payment/askedNow';
import { useStore } from '../platform/createStore';
import { useVisit } from '../preorder/visit/visitOf';
import { usePlayingOnBill } from '../rental/bill/playing';
import { cfdCartBody } from './cfdCartBody';
import { useLeftToPay } from './order/useLeftToPay';
import { paidCart } from './pay/paidCart';
import { rentalSettings } from './pay/rentalNote';

/** While a cashier types, the guest needs not see every key. */
const QUIET_MS = 300;

/**
 * One shared array: a fresh one on each render would rebuild `order` and restart the timers below.
 */
const NOTHING: readonly CartLine[] = [];

/** What the guest reads while they pay. */
function askedBody({ title, facts = [], due, open, paper }: Asked, locale: string): DisplayCart | null {
  if (paper) return paper(open, locale);
  // A payment without facts gets one row from its title. With 33,000 due and 13,000 open,
  // `paid_ahead` is 20,000, so the row still adds up to the total.
  const rows = facts.length > 0 ? facts : [{ label: title, amount: due }];
  return {
    lines: rows.map(({ label, amount }) => ({ name: label, qty: '', amount })),
    subtotal: due,
    discount: 0,
    tax: 0,
    total: open,
    ...(due > open && { paid_ahead: due - open }),
  };
}

/** Keeps the display beside the till up to date: with the payment while somebody pays, else with the order in hand. */
export function useCfdCartPush(): void {
  const outletId = useTillPairing()?.outletId;
  const sold = useCart((cart) => cart.order);
  const { lines: playing } = usePlayingOnBill(useCart((cart) => cart.orderId));
  // A missing setting counts as yes; an explicit false hides the amounts.
  const showsPlaying = rentalSettings(outletId ?? '')?.['cfd_amounts'] !== false;
  const counted = showsPlaying ? 'everything' : 'ordered';
  const played = showsPlaying ? playing : NOTHING;
  const order = useMemo(() => [...played, ...sold], [played, sold]);
  const customer = useCart((cart) => cart.customer);
  const epoch = useCart((cart) => cart.epoch);
  const isPaid = useStore(paidCart) === epoch;
  const totals = useTotals(counted);
  const { paidNow, rest: later } = useVisit()?.figures ?? {};
  const open = useLeftToPay(paidNow, counted);
  const asked = useStore(askedNow);
  const locale = useLocale();
  const isPaying = asked !== null;
  // A payment goes before the order, even with an empty cart. Once it is paid, or the cart's epoch
  // is the paid one, nothing is sent.
  const isShown = isPaying ? asked !== 'paid' : !isPaid && order.length > 0;
  useEffect(() => {
    // `isShown` rules out 'paid' already; the check is repeated so that TypeScript narrows `asked`
    // for `askedBody`.
    if (!outletId || !isShown || asked === 'paid') return;
    // Put together only now: with two hundred lines it takes as long as drawing what was tapped.
    const body = () =>
      asked
        ? askedBody(asked, locale)
        : cfdCartBody(
            { order, customer },
            totals,
            { open, ...(later !== undefined && { later, paid: 0 }) },
            locale,
          );
    const send = () => showCartToGuest(outletId, body(), isPaying);
    const first = setTimeout(send, QUIET_MS);
    const refresh = setInterval(send, DISPLAY_REFRESH_MS);
    // Each change drops the pending send, so a burst of taps goes out once, 300 ms after the last.
    return () => {
      clearTimeout(first);
      clearInterval(refresh);
    };
  }, [outletId, isShown, order, customer, open, later, totals, locale, asked, isPaying]);

  // Somebody may have set one up elsewhere.
  useEffect(() => onCatalogStreamSignal('settings_changed', forgetDisplayPresence), []);

  // Kept apart from the sending effect, whose cleanup runs at every change: clearing there would
  // blank the display between two taps. Here it runs when there is nothing left to show, the
  // outlet changes or the till unmounts.
  useEffect(() => {
    if (outletId && isShown) return () => showCartToGuest(outletId, null);
  }, [outletId, isShown]);
}
