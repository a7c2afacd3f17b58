import { isBookableAt } from '@meradin/domain/booking/bookable';
import { dpPaid } from '@meradin/domain/booking/day/types';
import { isKnownAs, type KnownBy } from '@meradin/domain/booking/samePerson';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { jadwalNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { NewBookingLine, ServiceBooking } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { createBookingOnline } from '../../api/booking/bookings';
import { markServiceBooking } from '../../api/booking/bookingWrites';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { clockNow } from '../../api/http/serverClock';
import { outletDayAt } from '../../api/outlet/outlets';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { createOnce } from '../../api/write/once';
import { isRefusal } from '../../api/write/refusal';
import { translateBookingError } from '../../booking/bookingError';
import { QuestionRow } from '../../booking/newBooking/QuestionRow';
import { sizeMinutes } from '../../booking/newBooking/serviceSizes';
import { useBookingBoard } from '../../booking/schedule/useBookingBoard';
import { joinVisit } from '../../booking/visit/openVisitBill';
import type { Cart, CartCustomer } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { secureUuidV4 } from '../../platform/random';
import { useCan } from '../../session/permissions/useCan';

/** Above the order of somebody who is expected today, or has money here: nobody asks them for it again. */
export function ExpectedVisit() {
  const outlet = useTillOutlet();
  const customer = useCart((cart) => (cart.bookingId || cart.orderId ? null : cart.customer));
  const mayManage = useCan('booking.manage');
  if (!customer || !outlet || !mayManage || !jadwalNavShown(outlet)) return null;
  return <VisitOf key={customer.id} customer={customer} outlet={outlet} />;
}

const personOf = ({ id, name, phone }: CartCustomer): KnownBy => ({
  customer_id: id,
  contact_name: name,
  contact_phone_e164: normalizeIDPhone(phone ?? '') || null,
});

const once = createOnce();

function VisitOf({ customer, outlet }: { customer: CartCustomer; outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const locale = langToLocale(useCurrentLang());
  const { day, credits } = useBookingBoard(outlet.id);
  const today = outletDayAt(outlet.id, clockNow());
  const person = personOf(customer);
  const booking = day?.bookings
    .filter(
      (each) =>
        ['pending_dp', 'booked', 'arrived'].includes(each.status) &&
        openDayAt(day, Date.parse(each.starts_at)) === today &&
        isKnownAs(each, person),
    )
    .sort((one, other) => one.starts_at.localeCompare(other.starts_at))[0];
  const credit = credits.find((each) => isKnownAs(each, person));

  const asked = useRef<{ id: string; lines: NewBookingLine[] } | null>(null);
  const run = useOneAtATime(async (work: () => Promise<void>) => {
    try {
      await work();
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
  /** Only if the same customer is still there when the answer has come. */
  const join = (visit: ServiceBooking): Cart | null => {
    const before = getCart();
    if (before.customer?.id !== customer.id || before.bookingId) return null;
    changeCart((cart) => joinVisit(cart, visit));
    return before;
  };

  if (booking) {
    const time = fmtWall(Date.parse(booking.starts_at), day!.utc_offset_min, locale);
    const paid = dpPaid(booking);
    const mark = (to: 'arrived' | 'booked') =>
      once(booking.id, (event) => markServiceBooking(booking.id, event, { to }), to);
    const come = async () => {
      const isNew = booking.status !== 'arrived';
      if (isNew) await mark('arrived');
      const before = join({ ...booking, status: 'arrived' });
      if (!before) return;
      const undo = () => {
        changeCart((cart) => (cart.bookingId === booking.id ? { ...before, epoch: cart.epoch } : cart));
        if (isNew) void run(async () => void (await mark('booked')));
      };
      toast.show(t('booking.here.joined', { time }), {
        tone: 'success',
        ms: UNDO_MS,
        action: { label: t('reservasi.undo'), onPress: undo },
      });
    };
    return (
      <View style={styles.row}>
        <QuestionRow
          testID="expected-visit"
          ask={t(paid > 0 ? 'booking.here.expectedPaid' : 'booking.here.expected', {
            time,
            amount: fmtIDR(paid),
          })}
          yes={t('booking.here.use')}
          onYes={() => void run(come)}
        />
      </View>
    );
  }
  if (!credit) return null;
  const spend = async () => {
    // After a lost answer the very same is sent again.
    asked.current ??= { id: secureUuidV4(), lines: bookedNow(getCart(), outlet) };
    const { id, lines } = asked.current;
    if (lines.length === 0) {
      asked.current = null;
      toast.show(t('booking.here.serviceFirst'), { wrap: true });
      return;
    }
    const visit = await createBookingOnline({
      ...person,
      id,
      client_event_id: id,
      outlet_id: outlet.id,
      source: 'till',
      device_id: getPairedDeviceId(),
      authored_offline: false,
      is_here: true,
      credit_from_booking_id: credit.booking_id,
      lines,
    }).catch((failure) => {
      if (isRefusal(failure)) asked.current = null;
      throw failure;
    });
    asked.current = null;
    if (join(visit))
      toast.show(t('booking.here.credited', { amount: fmtIDR(visit.dp_paid) }), { tone: 'success' });
  };
  return (
    <View style={styles.row}>
      <QuestionRow
        testID="expected-visit"
        ask={t('booking.here.credit', { amount: fmtIDR(credit.amount) })}
        yes={t('booking.here.use')}
        onYes={() => void run(spend)}
      />
    </View>
  );
}

/** The services of an order as a visit that begins now, with whoever serves them. */
function bookedNow({ order }: Cart, outlet: Outlet): NewBookingLine[] {
  const items = getCatalog().knownItemsById;
  const starts_at = new Date(clockNow()).toISOString();
  return order.flatMap((line) => {
    const item = items.get(line.itemId ?? '');
    if (!item || line.paketUse || !isBookableAt(item, outlet)) return [];
    const size = item.variants?.find(({ id }) => id === line.itemVariantId);
    return {
      id: secureUuidV4(),
      item_id: item.id,
      item_variant_id: size?.id ?? null,
      staff_id: line.people?.[0]?.staffId ?? null,
      requested_staff: true,
      guest_no: 1,
      starts_at,
      duration_min: sizeMinutes(item, size),
      ...(line.modifierIds?.length && { modifier_ids: line.modifierIds }),
    };
  });
}

const styles = StyleSheet.create({ row: { marginHorizontal: 16, marginBottom: 8 } });
