/*
 * Works out the deposit that is asked for and sends a drafted visit to the server. askedAhead
 * leaves out the lines that a package covers and has serviceBookingDPMinimum reckon the rest. The
 * hook returns that amount together with save, which checks phone, deposit and connection, builds
 * the body from draft and plan, and sends it. After a successful write the payment and the site
 * request are dealt with before the draft is dropped. If the slot was taken, the draft stays and
 * notes who is busy until when, from which usePlan finds another start.
 */
import type { BookingPlan } from '@meradin/domain/booking/day/plan';
import { serviceBookingDPMinimum } from '@meradin/domain/booking/downPayment';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import { addAmounts } from '@meradin/domain/money/amounts';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { PaketLot } from '@meradin/wire/packs/packages';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { saveServiceBooking } from '../../api/booking/bookingWrites';
import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { currentStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { paketOffers } from '../../packs/offers';
import { useOutletPackages } from '../../packs/useOutletPackages';
import { openDrawerFor } from '../../payment/afterPayment';
import { needShift } from '../../shift/needShift';
import { translateBookingError } from '../bookingError';
import { depositTaken } from '../depositTaken';
import { siteRequestBooked } from '../desk';
import { openPaper, schedule } from '../schedule/scheduleStore';
import {
  type BookingDraft,
  bodyOf,
  changeBooking,
  type DraftLine,
  dropBooking,
  getBookingDraft,
  linesOf,
  totalOf,
} from './bookingDraft';

const DP_MODES = ['none', 'fixed', 'percent'] as const;

/** The least that the outlet asks for ahead. What a package of the customer's pays for was paid ahead already. */
export function askedAhead(
  draft: Pick<BookingDraft, 'guests' | 'date'>,
  day: ShownDay | undefined,
  lots: readonly PaketLot[],
  outletId: string,
): number {
  const { dp_mode = 'none', dp_value = 0 } = day?.settings ?? {};
  const items = getCatalog().knownItemsById;
  // A package that ends before they come pays for nothing.
  const about = { lines: [], lots, items, outletId, today: draft.date };
  // How many lines of each item have been covered so far. A line that isn't covered doesn't count,
  // so it takes no session from a later one.
  const used = new Map<string, number>();
  const isPaid = ({ itemId, variantId }: DraftLine) => {
    const offers = paketOffers(itemId, { ...about, sizeId: variantId ?? undefined });
    const before = used.get(itemId) ?? 0;
    // With one session left and two equal lines, the first sees 1 > 0 and is covered; the second
    // sees 1 > 1 and has to be paid for.
    const isLeft = addAmounts(offers.map((offer) => (offer.isExpired ? 0 : offer.left))) > before;
    if (isLeft) used.set(itemId, before + 1);
    return isLeft;
  };
  // isPaid counts up as it goes, so each line may pass through it only once, in the order of the
  // guests.
  const unpaid = linesOf(draft).filter((line) => !isPaid(line));
  if (unpaid.length === 0) return 0;
  const lines = unpaid.map(({ itemId, priceMinor: price_minor }) => {
    const { booking_dp_mode: own, booking_dp_value: value } = items.get(itemId) ?? {};
    // A mode that isn't in DP_MODES is treated like none at all: the line is handed on without a
    // mode or value of its own.
    const mode = DP_MODES.find((each) => each === own);
    return { price_minor, ...(mode && { dp_mode: mode, dp_value: value ?? 0 }) };
  });
  return serviceBookingDPMinimum({ mode: dp_mode, value: dp_value }, lines);
}

/** Saves a visit as it stands there; whatever goes wrong, nothing has to be typed again. */
export function useSaveBooking(
  draft: BookingDraft,
  { outletId, day }: { outletId: string; day: ShownDay | undefined },
) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { busy, problem, setError, attempt } = useAttempt({ textOf: translateBookingError });
  const outlet = useTillOutlet();
  const { lotsFor } = useOutletPackages(outlet);
  const asked = askedAhead(draft, day, lotsFor(draft.customerId), outletId);
  const offset = utcOffsetOf(day);
  const wall = (ms: number) => fmtWall(ms, offset, locale);

  const save = useOneAtATime(async (plan: BookingPlan) => {
    const typed = draft.phone.trim();
    const phone = typed ? normalizeIDPhone(typed) : null;
    setError(null);
    // An empty phone is fine and is sent as null. Only a number that was typed and can't be
    // normalised stops the save.
    if (typed && !phone) return setError(t('error.code.serviceBookingPhoneInvalid'));
    // A service may have been taken off since.
    const total = totalOf(draft, outlet);
    if (draft.deposit && draft.deposit.amount > total)
      return setError(t('booking.create.dpTooHigh', { amount: fmtIDR(total) }));
    // Only the server knows whether they still wait, or have their money there.
    if ((draft.siteRequestId || draft.credit) && currentStatus() === 'offline') {
      const key = draft.credit ? 'booking.create.creditOnlineOnly' : 'error.code.siteRequestOnlineOnly';
      return setError(t(key));
    }
    // The asked amount is spread in last and would overwrite the dp_amount that bodyOf sets for a
    // deposit by code. So it is added only when there is neither a deposit nor a credit.
    const body = {
      ...bodyOf(draft, plan, { outletId, deviceId: getPairedDeviceId(), phone }),
      ...(asked > 0 && !draft.deposit && !draft.credit && { dp_amount: asked }),
    };
    // Money goes into a drawer that somebody has counted.
    if (draft.deposit && !(await needShift())) return;
    // The plan must have at least one line. Its first one gives the hour for the site request and
    // the toast.
    const first = plan.lines[0]!;
    await attempt(async () => {
      try {
        const sent = await saveServiceBooking(body);
        // The body has a payment only if the deposit isn't paid by code. depositTaken isn't
        // awaited, so a failed print shows a toast but doesn't hold up the steps below or turn the
        // saved booking into an error.
        const { payment } = body;
        if (payment && sent.kind === 'answered') {
          // The money is booked: paper that fails can be printed again from the list of payments.
          depositTaken(draft.clientEventId, payment, sent.answer).catch(() =>
            toast.show(t('tx.toast.printFailed')),
          );
        } else if (payment) openDrawerFor(draft.clientEventId, [payment]);
        if (draft.siteRequestId) {
          const reservedFor = new Date(first.startsMs).toISOString();
          siteRequestBooked({ siteRequestId: draft.siteRequestId, reservedFor });
        }
        // Has to be read before dropBooking, which clears the draft and may close the paper or
        // bring back another booking. If the cashier has moved on to something else while this was
        // being sent, the payment by code doesn't open over it.
        const isShown = schedule.get().paper.kind === 'new' && getBookingDraft()?.id === draft.id;
        dropBooking(draft.id);
        if (isShown && body.dp_by_code && sent.kind === 'answered')
          openPaper({ kind: 'booking', id: body.id, isPaying: 'code' });
        const key = sent.kind === 'answered' ? 'booking.create.saved' : 'booking.create.savedQueued';
        const said = { name: body.contact_name, time: wall(first.startsMs) };
        toast.show(t(key, said), { tone: 'success', wrap: sent.kind !== 'answered' });
      } catch (error) {
        // Only a taken slot is handled here; any other error is thrown on to attempt.
        if (apiErrorCode(error) !== 'booking_slot_taken') throw error;
        // The answer may lack either field, so each is used only if it is a string. Otherwise the
        // person of the first line and the blockMs of the matching line stand in.
        const { staff_id, until } = (isApiErrorLike(error) && error.body) || {};
        const staffId = typeof staff_id === 'string' ? staff_id : (first.staffId ?? '');
        const line = plan.lines.find((each) => each.staffId === staffId) ?? first;
        const untilMs = typeof until === 'string' ? Date.parse(until) : line.blockMs;
        // changeBooking writes to whichever draft is in hand, so without this check the note could
        // land on another customer's booking.
        if (getBookingDraft()?.id === draft.id)
          changeBooking({ taken: { staffId, fromMs: line.startsMs, untilMs } });
      }
    });
  });
  return { asked, save, isSaving: busy, problem, clearProblem: () => setError(null) };
}
