/*
 * Offers, above an order not yet tied to a booking or bill, to take up today's booking or the
 * money a customer has here. ExpectedVisit settles who is meant, by customer, typed name or chosen
 * chair, and VisitsOf finds what fits. VisitOf marks an existing booking as arrived, while
 * CreditOf makes a new one from the services in the order. Both wait for the server and then go
 * through join, which looks at the cart again, because somebody else may stand there by then.
 */
import { isBookableAt } from '@meradin/domain/booking/bookable';
import { expectedOn } from '@meradin/domain/booking/day/expected';
import { type DayBooking, type DayRecord, dpPaid, unpaidLinesOf } from '@meradin/domain/booking/day/types';
import { creditOf, isKnownAs, isSamePerson, type KnownBy } from '@meradin/domain/booking/samePerson';
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { jadwalNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { BookingCredit, NewBookingLine } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { bookingWrite, createBookingOnline, peekBookings } from '../../api/booking/bookings';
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
import { useLocale, useT } from '../../i18n/I18nProvider';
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
  const isFree = useCart((cart) => !cart.bookingId && !cart.orderId);
  const customer = useCart((cart) => cart.customer);
  const name = useCart((cart) => cart.customerName);
  // Who only stayed chosen says nothing about the next customer.
  const chair = useCart((cart) => (cart.queue || cart.stayedSince ? undefined : cart.servedBy?.staffId));
  const mayManage = useCan('booking.manage');
  if (!isFree || !outlet || !mayManage || !jadwalNavShown(outlet)) return null;
  const person = personOf(customer, name);
  // The key mounts everything below anew for another person, so a request that CreditOf still
  // holds for one is never sent for the next.
  if (customer || name.trim()) return <VisitsOf key={customer?.id ?? name} person={person} outlet={outlet} />;
  // Whom nobody has named yet may be the one for whom the chosen chair waits.
  const day = peekBookings(outlet.id, outletDayAt(outlet.id, clockNow()));
  // A chair alone is weak evidence, so it counts only once a booking's hour has begun. For one at
  // 10:00 nothing is asked at 9:55.
  if (!chair || !day?.bookings.some((booking) => isAwaitedAt(chair, booking, day))) return null;
  return <VisitsOf key={chair} person={{ ...person, chair }} outlet={outlet} />;
}

/** Who stands at the till, or only at whose chair. */
interface Somebody extends KnownBy {
  /**
   * Set only where there is neither a customer nor a name; bookings are then matched by chair
   * instead of by person.
   */
  chair?: string;
}

/** As the chair says it: their hour has begun, and nobody has come yet. */
const isAwaitedAt = (chair: string, booking: DayBooking, day: DayRecord): boolean =>
  expectedOn({ ...day, class_holds: [], bookings: [booking] }, clockNow()).some(
    ({ staff_id, fromMs }) => staff_id === chair && fromMs <= clockNow(),
  );

/**
 * A chosen customer's own name goes before the typed one. A phone that normalizes to nothing
 * becomes null, not empty text.
 */
const personOf = (customer: CartCustomer | null, name: string): KnownBy => ({
  customer_id: customer?.id ?? null,
  contact_name: customer?.name ?? name,
  contact_phone_e164: normalizeIDPhone(customer?.phone ?? '') || null,
});

/** The same person still stands there. */
const isFor = ({ customer, customerName, servedBy }: Cart, person: Somebody): boolean =>
  customer
    ? customer.id === person.customer_id
    : customerName === person.contact_name && (!person.chair || person.chair === servedBy?.staffId);

/** Of a name alone there may be others, whom their number tells apart. */
const numberOf = (found: KnownBy, person: KnownBy): string =>
  isKnownAs(found, person) ? '' : localIDPhone(found.contact_phone_e164 ?? '');

function VisitsOf({ person, outlet }: { person: Somebody; outlet: Outlet }) {
  const { day, credits } = useBookingBoard(outlet.id);
  const today = outletDayAt(outlet.id, clockNow());
  // Without a loaded day the list is empty, so the filter never runs and day! holds there, as it
  // does for the rows below. Text order is time order as long as the start times share one ISO
  // form.
  const expected = (day?.bookings ?? [])
    .filter(
      (each) =>
        ['pending_dp', 'booked', 'arrived'].includes(each.status) &&
        openDayAt(day!, Date.parse(each.starts_at)) === today &&
        (person.chair ? isAwaitedAt(person.chair, each, day!) : isSamePerson(each, person)),
    )
    .sort((one, other) => one.starts_at.localeCompare(other.starts_at));
  // A sure match hides the bookings that merely might be theirs, and the credit as well. As the
  // list is sorted, it is the earliest such booking.
  const known = expected.find((each) => isKnownAs(each, person));
  const credit = known ? undefined : creditOf(person, credits);
  return (
    <>
      {(known ? [known] : expected).map((booking) => (
        <VisitOf key={booking.id} person={person} booking={booking} offsetMin={day!.utc_offset_min} />
      ))}
      {credit && <CreditOf person={person} outlet={outlet} credit={credit} />}
    </>
  );
}

/**
 * Gives both rows their way to run a server call. Failures end here as a toast, which is why
 * callers can drop the promise with void.
 */
function useRun() {
  const t = useT();
  const toast = useToast();
  return useOneAtATime(async (work: () => Promise<void>) => {
    try {
      await work();
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
}

/** Only if they are still there when the answer has come. Answers the order as it was. */
function join(visit: ShownBooking, person: Somebody): Cart | null {
  // Read now and not when the button was pressed. If the person has changed or a booking has been
  // joined meanwhile, null comes back and the cart is left as it is.
  const before = getCart();
  if (!isFor(before, person) || before.bookingId) return null;
  changeCart((cart) => joinVisit(cart, visit));
  return before;
}

/**
 * Kept outside the component, so that it outlasts a row that is unmounted and shown again.
 */
const once = createOnce();

function VisitOf(props: { person: Somebody; booking: ShownBooking; offsetMin: number }) {
  const { person, booking, offsetMin } = props;
  const t = useT();
  const toast = useToast();
  const run = useRun();
  const time = fmtWall(Date.parse(booking.starts_at), offsetMin, useLocale());
  const paid = dpPaid(booking);
  const mark = (to: 'arrived' | 'booked') =>
    once(booking.id, (event) => markServiceBooking(booking.id, event, { to }), to);
  const come = async () => {
    const isNew = booking.status !== 'arrived';
    // The server comes first: if marking fails, the error leaves this function before the cart is
    // touched.
    if (isNew) await mark('arrived');
    // The booking in hand may still be the one from before the mark, so its new status is written
    // in here.
    const before = join({ ...booking, status: 'arrived' }, person);
    if (!before) return;
    const undo = () => {
      // Undone only while the cart still holds this booking; a later customer's cart passes
      // through unchanged. The epoch stays the present one instead of going back to an older
      // value.
      changeCart((cart) => (cart.bookingId === booking.id ? { ...before, epoch: cart.epoch } : cart));
      // Who had already been marked as arrived before the press stays so; only the order is taken
      // back.
      if (isNew) void run(async () => void (await mark('booked')));
    };
    toast.show(t('booking.here.joined', { time }), {
      tone: 'success',
      ms: UNDO_MS,
      action: { label: t('reservasi.undo'), onPress: undo },
    });
  };
  const isKnown = isKnownAs(booking, person);
  const who = t(isKnown ? 'booking.here.expected' : 'booking.here.isIt', {
    time,
    name: booking.contact_name,
  });
  // Parts that don't apply are false or empty and are filtered out before joining, so no stray
  // dots appear.
  const what = [
    ...unpaidLinesOf(booking).map(({ name }) => name),
    numberOf(booking, person),
    paid > 0 && t('reservasi.deposit.paidTpl', { amount: fmtIDR(paid) }),
  ];
  return (
    <View style={styles.row}>
      <QuestionRow
        testID="expected-visit"
        ask={`${who}\n${what.filter(Boolean).join(' · ')}`}
        yes={t('booking.here.use')}
        onYes={() => void run(come)}
      />
    </View>
  );
}

function CreditOf(props: { person: KnownBy; outlet: Outlet; credit: BookingCredit }) {
  const { person, outlet, credit } = props;
  const t = useT();
  const toast = useToast();
  const run = useRun();
  // The request as first sent, kept until its outcome is certain. A ref does, since nothing on
  // screen depends on it.
  const asked = useRef<{ id: string; lines: NewBookingLine[] } | null>(null);
  const spend = async () => {
    // After a lost answer the very same is sent again.
    asked.current ??= { id: secureUuidV4(), lines: bookedNow(getCart(), outlet) };
    const { id, lines } = asked.current;
    if (lines.length === 0) {
      // Forgotten, or the empty list would be used again after a service has been added.
      asked.current = null;
      toast.show(t('booking.here.serviceFirst'), { wrap: true });
      return;
    }
    const visit = await createBookingOnline(
      bookingWrite({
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
      }),
    ).catch((failure) => {
      // A refusal is final, so the next press starts with a new id and the order as it is then.
      // After other failures the booking may exist already, so the request is kept. Either way the
      // error goes on to run, which shows it.
      if (isRefusal(failure)) asked.current = null;
      throw failure;
    });
    asked.current = null;
    // The booking exists by now even if the person has gone; then neither the order nor the screen
    // says anything of it.
    if (join(visit, person))
      toast.show(t('booking.here.credited', { amount: fmtIDR(visit.dp_paid) }), { tone: 'success' });
  };
  const about = [t('booking.here.credit', { amount: fmtIDR(credit.amount) }), numberOf(credit, person)];
  return (
    <View style={styles.row}>
      <QuestionRow
        testID="expected-visit"
        ask={about.filter(Boolean).join(' · ')}
        yes={t('booking.here.use')}
        onYes={() => void run(spend)}
      />
    </View>
  );
}

/** The services of an order as a visit that begins now, with whoever serves them. */
function bookedNow({ order }: Cart, outlet: Outlet): NewBookingLine[] {
  const items = getCatalog().knownItemsById;
  // Taken once, so all the services start at the same moment, whatever their number.
  const starts_at = new Date(clockNow()).toISOString();
  return order.flatMap((line) => {
    const item = items.get(line.itemId ?? '');
    // Returning an empty list drops the line: goods, parts of another line, uses of a paket and
    // items not known here don't become services of the visit. An order of nothing else gives no
    // lines, which spend answers with a hint.
    if (!item || line.parentLocalId || line.paketUse || !isBookableAt(item, outlet)) return [];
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
