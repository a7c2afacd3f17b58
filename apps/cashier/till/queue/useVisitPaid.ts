import { unpaidLinesOf } from '@meradin/domain/booking/day/types';
import { useEffect } from 'react';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { paidAheadOf } from '../../booking/visit/openVisitBill';
import { removeLines } from '../../cart/cart';
import { changeCart, getCart, swapCart, useCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { isBeingPaid } from '../pay/isBeingPaid';
import { closeSheet, getOpenSheet } from '../sheets';

/** Another till has taken the money for a visit whose order still stands here: nobody is to pay it again. */
export function useVisitPaid(day: Pick<ShownDay, 'bookings'> | undefined): void {
  const t = useT();
  const toast = useToast();
  const id = useCart(({ bookingId }) => bookingId);
  const booking = id ? day?.bookings.find((each) => each.id === id) : undefined;
  // Of guests who pay apart, only one has paid ahead.
  const own = useCart(({ order }) => order.flatMap(({ bookingLineId }) => bookingLineId ?? []).join());
  // biome-ignore lint/correctness/useExhaustiveDependencies: what comes off the order depends on whose services it has.
  useEffect(() => {
    const cart = getCart();
    if (!booking || cart.bookingId !== booking.id) return;
    // This till's own payment ends the visit, too.
    if (isBeingPaid(cart)) return;
    const isOver = booking.status === 'done';
    const due = new Set((isOver ? [] : unpaidLinesOf(booking)).map((line) => line.id));
    const isPaid = ({ bookingLineId }: CartLine) =>
      bookingLineId !== undefined &&
      !due.has(bookingLineId) &&
      booking.lines.some((line) => line.id === bookingLineId);
    const { order } = removeLines(
      cart,
      cart.order.filter(isPaid).map((line) => line.id),
    );
    const ahead = paidAheadOf(booking, order);
    if (order.length === cart.order.length) {
      // Another guest has used it, or it has come by a code since.
      if (cart.paidToDate !== ahead.paidToDate) changeCart((now) => ({ ...now, ...ahead }));
      return;
    }
    if (getOpenSheet()?.kind === 'pay') closeSheet();
    if (order.length === 0) swapCart(nextGuest());
    else {
      const rest = { order, ...ahead, ...(isOver && { bookingId: null }) };
      changeCart((now) => ({ ...now, ...rest }));
    }
    toast.show(t('booking.datang.paidElsewhere', { name: booking.contact_name }), {
      tone: 'warn',
      wrap: true,
      kind: 'mustAct',
    });
  }, [booking, own, t, toast]);
}
