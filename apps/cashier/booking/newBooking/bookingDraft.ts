import type { BookingPlan } from '@meradin/domain/booking/day/plan';
import type { NewBooking } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { clockNow } from '../../api/http/serverClock';
import { newClientEventId } from '../../api/write/clientEventId';
import { paymentFields } from '../../payment/paymentChoice';
import { createStore, useStore } from '../../platform/createStore';
import { secureUuidV4 } from '../../platform/random';
import { isByCode, type LabelledDownPayment } from '../DownPaymentSheet';
import { closePaper, openPaper, schedule, showDate } from '../schedule/scheduleStore';
import { visitTotal } from '../visit/visitTotal';

/** One service that somebody would like. */
export interface DraftLine {
  /** Also the id of the booked line, however often it is sent. */
  localId: string;
  itemId: string;
  variantId: string | null;
  name: string;
  priceMinor: number;
  durationMin: number;
  bufferMin: number;
  /** Null: whoever is free. */
  staffId: string | null;
  modifierIds: readonly string[];
}

export interface DraftGuest {
  name: string;
  lines: readonly DraftLine[];
}

/** What is typed about a visit until it is saved. */
export interface BookingDraft {
  /** One id for one promise, however often it is sent. */
  id: string;
  clientEventId: string;
  date: string;
  startMin: number | null;
  guests: readonly DraftGuest[];
  name: string;
  phone: string;
  note: string;
  customerId: string | null;
  deposit: LabelledDownPayment | null;
  /** Whose column was tapped: the first service is theirs. */
  staffId: string | null;
  /** Who comes to work although they have the day off. */
  forceWorking: readonly string[];
  /** They come although the outlet is closed then. */
  anyHour: boolean;
  /** Somebody else was quicker: until when the person is taken. */
  taken: { staffId: string; fromMs: number; untilMs: number } | null;
  /** What the customer had asked for on the outlet's page. */
  siteRequestId?: string;
  /** For which minute of that day. */
  askedMin?: number;
  /** The services of which somebody has still to say which size it is. */
  askedItems?: readonly string[];
  /** Paid ahead for a visit that was called off. */
  credit?: { bookingId: string; amount: number; name: string } | undefined;
  /** When something was last chosen or typed. */
  typedAt: number;
}

/** Outlives a tablet that is turned or locked while somebody is on the phone. */
const draft = createStore<BookingDraft | null>(null, 'guest');
export const getBookingDraft = draft.get;
export const useBookingDraft = (): BookingDraft | null => useStore(draft);

export const changeBooking = (change: Partial<BookingDraft>) =>
  draft.set((now) => now && { ...now, ...change, typedAt: clockNow() });

/** So long a customer may think it over on the phone. After that the next tap is for somebody else. */
const PAUSE_MS = 10 * 60_000;
export const isInHand = ({ typedAt }: BookingDraft): boolean => clockNow() - typedAt < PAUSE_MS;

/** What nobody has gone on with for a while. It can be taken up again until the day is over. */
const left = createStore<BookingDraft | null>(null, 'guest');
export const useLeftBooking = (): BookingDraft | null => useStore(left);
export function takeUpLeft(): void {
  const now = left.get();
  const { date, startMin, staffId } = draft.get() ?? {};
  // The hour that was tapped just now is what they have agreed on.
  if (now) draft.set({ ...now, ...(startMin != null && { date, startMin, staffId }), typedAt: clockNow() });
  left.set(null);
}

/** What is being typed for the customer who is still there. */
export function draftInHand(): BookingDraft | null {
  const now = draft.get();
  if (!now || isInHand(now)) return now;
  if (isTyped(now)) left.set(now);
  draft.set(null);
  return null;
}

interface Aside {
  before: BookingDraft;
  shown: string | null;
}
/** What was being typed when a request or an old deposit was taken up, with the day that was looked at. */
const aside = createStore<readonly Aside[]>([], 'guest');

/**
 * Goes on with what stands there, at another place of the day. A request or an old deposit begins anew: what was typed
 * before comes back once that is saved or left.
 */
export function startBooking(known: Partial<BookingDraft> & Pick<BookingDraft, 'date'>): void {
  const before = draftInHand();
  const isOwn = Boolean(known.siteRequestId || known.credit);
  if (before && !isOwn) draft.set({ ...before, ...known, taken: null, typedAt: clockNow() });
  else if (!before || !isFor(before, known)) {
    if (before && isTyped(before)) {
      const { date: shown } = schedule.get();
      aside.set((others) => [...others, { before, shown }]);
    }
    const again = aside.get().find((each) => isFor(each.before, known));
    takeBack(again);
    draft.set(
      again?.before ?? {
        id: secureUuidV4(),
        clientEventId: newClientEventId(),
        startMin: null,
        guests: [{ name: '', lines: [] }],
        name: '',
        phone: '',
        note: '',
        customerId: null,
        deposit: null,
        staffId: null,
        forceWorking: [],
        anyHour: false,
        taken: null,
        typedAt: clockNow(),
        ...known,
      },
    );
  }
  openPaper({ kind: 'new' });
}

const takeBack = (one: Aside | undefined) => aside.set((all) => all.filter((each) => each !== one));

const isFor = (of: BookingDraft, { siteRequestId, credit }: Partial<BookingDraft>): boolean =>
  siteRequestId
    ? of.siteRequestId === siteRequestId
    : credit !== undefined && of.credit?.bookingId === credit.bookingId;

export const isTyped = (of: BookingDraft): boolean =>
  Boolean(
    of.name.trim() || of.phone.trim() || of.note.trim() || of.deposit || of.siteRequestId || of.credit,
  ) || linesOf(of).length > 0;

export function dropBooking(id = draft.get()?.id): void {
  if (draft.get()?.id !== id) {
    // Saved only after something else had taken its place.
    takeBack(aside.get().find(({ before }) => before.id === id));
    return;
  }
  const next = aside.get().at(-1);
  takeBack(next);
  draft.set(next?.before ?? null);
  if (schedule.get().paper.kind !== 'new') return;
  if (next) showDate(next.shown);
  else closePaper();
}

export const linesOf = ({ guests }: Pick<BookingDraft, 'guests'>): DraftLine[] =>
  guests.flatMap(({ lines }) => lines);

/** What their bill will say. */
export const totalOf = (of: Pick<BookingDraft, 'guests'>, outlet: Outlet | undefined): number =>
  visitTotal(
    linesOf(of).map(({ localId: id, itemId, priceMinor: price }) => ({ id, itemId, price, qty: 1 })),
    outlet,
  );

export function addService(guest: number, line: Omit<DraftLine, 'localId' | 'staffId'>): void {
  const now = draft.get();
  if (!now) return;
  const isFirst = guest === 0 && now.guests[0]?.lines.length === 0;
  const added: DraftLine = { ...line, localId: secureUuidV4(), staffId: isFirst ? now.staffId : null };
  changeGuest(guest, ({ lines }) => ({ lines: [...lines, added] }));
}

export function changeGuest(at: number, change: (guest: DraftGuest) => Partial<DraftGuest>): void {
  const now = draft.get();
  if (!now) return;
  const guests = now.guests.flatMap((guest, index) => {
    if (index !== at) return guest;
    const next = { ...guest, ...change(guest) };
    // A guest who wants nothing any more isn't one; who hasn't said yet what they want is.
    const isGone = guest.lines.length > 0 && next.lines.length === 0 && !next.name;
    return isGone && now.guests.length > 1 ? [] : next;
  });
  changeBooking({ guests, taken: null });
}

export const changeLine = (guest: number, localId: string, change: Partial<DraftLine> | null): void =>
  changeGuest(guest, ({ lines }) => ({
    lines: lines.flatMap((line) => {
      if (line.localId !== localId) return line;
      return change ? { ...line, ...change } : [];
    }),
  }));

export function bodyOf(
  { guests, ...of }: BookingDraft,
  plan: BookingPlan,
  about: { outletId: string; deviceId: string | null; phone: string | null },
): NewBooking {
  const planned = new Map(plan.lines.map((line) => [line.localId, line]));
  return {
    id: of.id,
    client_event_id: of.clientEventId,
    outlet_id: about.outletId,
    customer_id: of.customerId,
    contact_name: of.name.trim(),
    contact_phone_e164: about.phone,
    note: of.note.trim(),
    source: 'till',
    device_id: about.deviceId,
    authored_offline: false,
    lines: guests.flatMap((guest, index) =>
      guest.lines.flatMap((line) => {
        const at = planned.get(line.localId);
        if (!at) return [];
        return {
          id: line.localId,
          item_id: line.itemId,
          item_variant_id: line.variantId,
          staff_id: at.staffId,
          requested_staff: line.staffId !== null,
          guest_no: index + 1,
          guest_name: guest.name.trim() || null,
          starts_at: new Date(at.startsMs).toISOString(),
          duration_min: line.durationMin,
          price_told_minor: line.priceMinor,
          ...(line.modifierIds.length > 0 && { modifier_ids: [...line.modifierIds] }),
        };
      }),
    ),
    ...(of.siteRequestId && { site_request_id: of.siteRequestId }),
    ...(of.credit && { credit_from_booking_id: of.credit.bookingId }),
    ...(of.deposit && aheadOf(of.deposit)),
  };
}

/** Money that is there comes with the booking; a code can only be shown for one that the server has. */
const aheadOf = (deposit: LabelledDownPayment): Partial<NewBooking> =>
  isByCode(deposit.method)
    ? { dp_amount: deposit.amount, dp_by_code: true }
    : { payment: { amount: deposit.amount, method: deposit.method, ...paymentFields(deposit) } };
