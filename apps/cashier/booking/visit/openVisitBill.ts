import { liveLinesOf } from '@meradin/domain/booking/day/types';
import { selectionFromIds } from '@meradin/domain/options/selection';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { type Cart, emptyCart } from '../../cart/cart';
import { newLine } from '../../cart/newLine';
import { getCatalog } from '../../catalog/useCatalog';
import { langToLocale } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { secureUuidV4 } from '../../platform/random';
import { openView } from '../../shell/currentView';
import { swapTo } from '../../submit/swapTo';

/** What was booked, as an order that can be changed and paid; of one guest, or of all. */
export function visitCart(booking: ShownBooking, guestNo?: number): Partial<Cart> {
  const locale = langToLocale(currentLang() ?? 'ID');
  const items = getCatalog().knownItemsById;
  const lines = liveLinesOf(booking).filter(({ guest_no }) => !guestNo || guest_no === guestNo);
  const order = lines.flatMap((line): CartLine[] => {
    const item = items.get(line.item_id);
    if (!item) return [];
    const variant = item.variants?.find(({ id }) => id === line.item_variant_id);
    const selection = line.modifier_ids && selectionFromIds(item.modifier_groups ?? [], line.modifier_ids);
    const made = newLine(item, { variant, selection }, emptyCart, locale);
    const people = [
      line.staff_id && { staffId: line.staff_id, name: line.staff_name ?? '', kind: 'utama' as const },
      line.assistant_staff_id && {
        ...{ staffId: line.assistant_staff_id, name: line.assistant_name ?? '', kind: 'asisten' as const },
      },
    ].filter((person) => person !== null && person !== '');
    // A price that was promised stays, whatever the list says by now.
    const isPromised = booking.price_mode === 'at_booking' && line.price_snapshot_minor > 0;
    const price = isPromised ? line.price_snapshot_minor : made.price;
    const basePrice = price - (made.optionsPerUnit ?? 0);
    return [
      {
        ...made,
        id: secureUuidV4(),
        price,
        basePrice,
        bookingLineId: line.id,
        ...(people.length > 0 && { people }),
      },
    ];
  });
  const isFirst = !guestNo || guestNo === Math.min(...liveLinesOf(booking).map(({ guest_no }) => guest_no));
  const { customer_id: id, contact_name: name, contact_phone_e164: phone } = booking;
  return {
    order,
    bookingId: booking.id,
    customer: id ? { id, name, ...(phone && { phone }) } : null,
    customerName: id ? '' : name,
    // What was paid ahead counts for whoever pays first.
    paidToDate: isFirst && booking.order_id === null ? booking.dp_paid : 0,
  };
}

/** To the till, where the customer pays. Answers whether something else was put aside for it. */
export function openVisitBill(booking: ShownBooking, guestNo?: number): boolean {
  const isPutAside = swapTo(booking.outlet_id, visitCart(booking, guestNo));
  openView('kasir');
  return isPutAside;
}
