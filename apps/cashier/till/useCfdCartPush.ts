import { isPaketComponent, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { DisplayCart } from '@meradin/wire/device/customerDisplay';
import { useEffect, useMemo } from 'react';
import { DISPLAY_REFRESH_MS, forgetDisplayPresence, showCartToGuest } from '../api/device/customerDisplay';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import type { Cart } from '../cart/cart';
import { useCart } from '../cart/cartStore';
import { stampRewardMinor } from '../cart/stampReward';
import { getTotals, useTotals } from '../cart/useTotals';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { fmtQty } from '../kit/format/quantity';
import type { CartLine } from '../order/cartLine';
import { useStore } from '../platform/createStore';
import { usePlayingOnBill } from '../rental/bill/playing';
import { handedOver } from './pay/handedOver';
import { paidCart } from './pay/paidCart';
import { paperSums } from './pay/paperSums';
import { rentalSettings } from './pay/rentalNote';
import { useAhead } from './place/useAhead';
import { useOpenSheet } from './sheets';

/** While a cashier types, the guest needs not see every key. */
const QUIET_MS = 300;

const NOTHING: readonly CartLine[] = [];

/** What the guest sees of the order; null while there is none. */
export function cfdCartBody(
  { order, customer, paid }: Pick<Cart, 'order' | 'customer'> & { paid: number },
  totals: ReturnType<typeof useTotals>,
  locale: string,
): DisplayCart | null {
  if (order.length === 0) return null;
  const { subtotal, promotions, discount, taxLines } = paperSums(totals, null, undefined);
  const { total, totalRounded, serviceCharge, extra, tip } = totals;
  return {
    lines: order
      .filter((line) => !isPaketComponent(line))
      .map((line) => ({
        name: line.name,
        qty: fmtQty(line.qty),
        amount: lineGross(line) - lineDiscountGross(line),
      })),
    subtotal,
    discount,
    ...(promotions.length > 0 && {
      promotions: promotions.map(({ names, amount }) => ({
        name: pickLocalized(names, locale, 'Promo'),
        amount,
      })),
    }),
    tax: addAmounts(taxLines.map(({ amount, isWithin }) => (isWithin ? 0 : amount))),
    total: Math.max(0, totalRounded - paid),
    ...(serviceCharge !== 0 && { service_charge: serviceCharge }),
    ...(extra !== 0 && { delivery_fee: extra }),
    ...(tip !== 0 && { tip }),
    ...(totalRounded !== total && { rounding: totalRounded - total }),
    ...(paid > 0 && { paid_ahead: Math.min(paid, totalRounded) }),
    ...(customer?.name && { member_name: customer.name }),
  };
}

/** Keeps the display beside the till up to date with the order in hand. */
export function useCfdCartPush(): void {
  const outletId = useTillPairing()?.outletId;
  const sold = useCart((cart) => cart.order);
  const { lines: playing } = usePlayingOnBill(useCart((cart) => cart.orderId));
  const showsPlaying = rentalSettings(outletId ?? '')?.['cfd_amounts'] !== false;
  const played = showsPlaying ? playing : NOTHING;
  const order = useMemo(() => [...played, ...sold], [played, sold]);
  const customer = useCart((cart) => cart.customer);
  const ahead = useAhead();
  const paidAhead = useCart(
    (cart) =>
      (ahead ?? cart).paidToDate + cart.qrisArrived + stampRewardMinor(cart, Number.POSITIVE_INFINITY),
  );
  const epoch = useCart((cart) => cart.epoch);
  const isPaid = useStore(paidCart) === epoch;
  const inHand = useTotals(played);
  // While somebody pays, the guest reads what the sheet asks for: it may hang on how they pay.
  const open = useOpenSheet();
  const asked = open?.kind === 'pay' && open.bill.cart.epoch === epoch ? open.bill.cart : null;
  const totals = useMemo(() => (asked ? getTotals(asked) : inHand), [asked, inHand]);
  const handed = useStore(handedOver);
  const paid = paidAhead + (asked && handed?.epoch === epoch ? handed.amount : 0);
  const locale = langToLocale(useCurrentLang());
  const isPaying = useOpenSheet()?.kind === 'pay';
  const isShown = !isPaid && order.length > 0;
  useEffect(() => {
    if (!outletId || !isShown) return;
    // Put together only now: with two hundred lines it takes as long as drawing what was tapped.
    const send = () =>
      showCartToGuest(outletId, cfdCartBody({ order, customer, paid }, totals, locale), isPaying);
    const first = setTimeout(send, QUIET_MS);
    const refresh = setInterval(send, DISPLAY_REFRESH_MS);
    return () => {
      clearTimeout(first);
      clearInterval(refresh);
    };
  }, [outletId, isShown, order, customer, paid, totals, locale, isPaying]);

  // Somebody may have set one up elsewhere.
  useEffect(() => onCatalogStreamSignal('settings_changed', forgetDisplayPresence), []);

  useEffect(() => {
    if (outletId && isShown) return () => showCartToGuest(outletId, null);
  }, [outletId, isShown]);
}
