/*
 * Serves the page behind a customer's booking link, along with two /v1 routes: one gives out or
 * replaces the link, the other undoes what was done through it. A request on the open routes first
 * runs prepare, which turns the token into a business database, a booking and an outlet; the
 * handlers get that as call.ready and answer with pageOf. The POST handler holds the form against
 * the present row before it writes, since a customer may press twice, reload or answer an outdated
 * page. After a write it looks the booking up again, because the row in hand still has the old
 * values. Cancelling and moving leave the earlier lines and a deadline on the row, and the undo
 * route restores from these.
 */
import { randomUUID } from 'node:crypto';
import { freeSlots, movedTo } from '@meradin/domain/booking/day/moves';
import type { BookingSlot } from '@meradin/domain/booking/slots';
import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { shortName } from '@meradin/domain/text/shortName';
import { AskBookingLink, BookingAnswer, BookingLink } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { RECEIPT_TOKEN_RE } from '@meradin/wire/payment/receiptLinks';
import Type from 'typebox';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { escaped, type Page, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import { publishIn } from '../core/publishIn.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db, Store } from '../core/store/store.ts';
import { openDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { shopNameOf } from '../outlet/shopNameOf.ts';
import { whenAt } from '../outlet/whenAt.ts';
import { newReceiptToken } from '../payment/receiptLinks.ts';
import { dayOf } from './bookingDays.ts';
import { bookingOf, isUndoable, liveLines, noteEvent, tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { moveTo, who } from './bookings.ts';
import { endClashes, isTaken } from './clashes.ts';
import { CUSTOMER_TEXTS, depositText } from './customerTexts.ts';
import { type BookingRow, serviceBookings } from './rows.ts';
import { servedText } from './serviceName.ts';
import { undoSettled } from './settleBooking.ts';

const PER_ADDRESS = { burst: 30, burstSeconds: 60 };
const HOUR_MS = 3_600_000;
const CUSTOMERS = { anyone: 'Customers have no sign-in. The token in their link can’t be guessed.' };
const PATH = '/janji';
/**
 * The row keeps the ids of the newest 20 forms. A 21st pushes out the oldest, and a resend of that
 * one is then judged by isDone alone.
 */
const MOST_FORMS = 20;

/** Whoever has the link may confirm, move and call off this one visit. */
export function linkOf(db: Db, { id, link_token }: BookingRow, serverUrl: string, isNew = false): string {
  // The stored token is used again unless a new one is asked for or none exists yet, so asking
  // twice gives the same link. Once it is replaced, the old link finds nothing, because find looks
  // for the token that is on the row.
  const token = (!isNew && link_token) || newReceiptToken();
  if (token !== link_token) db.update(serviceBookings, id, { link_token: token });
  return `${serverUrl}${PATH}/${token}`;
}

const Wish = Type.Object({
  act: Type.Enum(['confirm', 'cancel', 'move']),
  /** The new start. */
  at: Type.Optional(Type.String({ maxLength: 40 })),
  /** Which form it was. */
  form: Type.Optional(Type.String({ maxLength: 40 })),
  /** The start that the page named. */
  shown: Type.Optional(Type.String({ maxLength: 40 })),
});
type Wish = Type.Static<typeof Wish>;
const Look = Type.Object({
  view: Type.Optional(Type.Enum(['move', 'cancel'])),
  day: Type.Optional(Type.String({ format: 'date' })),
});

export const bookingLinkRoutes = resource('booking_links', (route) => {
  route.post(
    '/v1/bookings/:booking_id/link',
    { who, body: AskBookingLink, answer: BookingLink, secretAnswer: true },
    (call) => {
      const { db, params, body, settings } = call;
      const booking = db.get(serviceBookings, params.booking_id);
      if (body.rotate) noteEvent(call, booking, 'booking.link_rotated');
      return { url: linkOf(db, booking, settings.url, body.rotate) };
    },
  );

  route.post(
    '/v1/bookings/:booking_id/undo-link-action',
    { who, body: Type.Object({}), answer: BookingAnswer },
    (call) => {
      const { db, params, now } = call;
      const before = db.get(serviceBookings, params.booking_id);
      // Without a link action there is nothing to undo, so a repeated undo gets the booking as it
      // stands instead of a refusal. This comes before the deadline check, which would otherwise
      // judge a row that has no action.
      if (!before.link_action) return { booking: bookingOf(db, before) };
      if (!isUndoable(before, now)) refuse(422, 'booking_link_undo_expired');
      const lines = before.link_lines_before ?? before.lines;
      // The old hour may have been given away meanwhile. That doesn't stop the undo: the booking
      // comes back and carries the clash in conflicted.
      const conflicted = isTaken(call, { ...before, lines });
      // The outer times are worked out from the restored lines: the earliest start and the latest
      // end. Lines of 10:00 to 11:00 and 09:30 to 10:15 give 09:30 and 11:00. They are sorted as
      // text, which is time order as long as they share one ISO format. Clearing the link_ fields
      // makes a second undo end at the early return above.
      const booking = db.update(serviceBookings, before.id, {
        status: 'booked',
        lines,
        conflicted,
        cancelled_at: null,
        cancel_reason: null,
        starts_at: lines.map(({ starts_at }) => starts_at).sort()[0]!,
        ends_at: lines
          .map(({ ends_at }) => ends_at)
          .sort()
          .at(-1)!,
        link_action: null,
        link_action_undo_until: null,
        link_lines_before: null,
        ...(before.status === 'cancelled' && undoSettled(call, before)),
      });
      // Comes after the update, so that the outlet's clashes are looked at with the restored lines
      // in place.
      endClashes(call, booking.outlet_id);
      noteEvent(call, booking, 'booking.link_action_undone');
      tellSchedules(call, booking);
      return { booking: bookingOf(db, booking) };
    },
  );

  // Both open routes share this step, and what it returns reaches them as call.ready. An unknown
  // token isn't refused here: it gives undefined, and pageOf makes the page for a dead link from
  // that.
  const prepare = async ({
    store,
    params,
    address,
    countAttempt,
  }: Pick<OpenCall, 'store' | 'address' | 'countAttempt'> & { params: { token: string } }) => {
    const allow = countAttempt(`booking pages ${address}`, PER_ADDRESS);
    const found = find(store, params.token);
    // Attempts are counted per address before the lookup. The function that countAttempt gave back
    // is called just for a token that led to a booking.
    if (found) allow();
    return found;
  };

  route.open.get(`${PATH}/:token`, { who: CUSTOMERS, query: Look, prepare }, (call) =>
    pageOf(call, call.ready, call.query),
  );

  // The order of the checks matters: unknown link, outdated hour, repeated form, then the act
  // itself. What a customer may not do, or no longer may, falls through to the plain page with its
  // present state, without an error.
  route.open.post(`${PATH}/:token`, { who: CUSTOMERS, body: Wish, prepare }, (call) => {
    const { ready: found, body, now } = call;
    if (!found) return pageOf(call, found, {});
    const { db, booking, outlet } = found;
    const text = CUSTOMER_TEXTS[readerLanguage(call)];
    const may = mayDo(db, booking, now);
    const tell = () => publishIn(call, db)(outlet.id, { kind: 'booking_changed' });
    // The helpers that write get the database of the business that the token led to, and the same
    // now as the checks above them.
    const about = { db, now, isFromQueue: false };
    // A second press, or the form sent anew by a reload, hears what the first has done, or what has become of it.
    const sent = booking.link_forms ?? [];
    const isKnown = body.form !== undefined && sent.includes(body.form);
    // The shop has moved the visit while the page was open: nobody has said anything of that hour.
    const isOther = body.act !== 'move' && body.shown !== undefined && body.shown !== booking.starts_at;
    // If the page said 09:00 and the visit is now at 10:00, a "yes" meant 09:00 and isn't taken
    // for 10:00. A move is exempt, since it names its own new start. A known form goes on to the
    // next check, because its own earlier effect may be what changed the row.
    if (isOther && !isKnown && booking.status === 'booked') return pageOf(call, found, {}, text.otherHour);
    const isSame = isDone(booking, body, now);
    // If the wish is already fulfilled, its success text is shown again. If the form is known but
    // the row has changed since, no text is passed and the page tells the present state.
    if (isSame || isKnown) return pageOf(call, found, {}, isSame ? text[DONE[body.act]] : undefined);
    // A form without an id adds an empty array, which flat removes, so no empty entry gets into
    // the list.
    const link_forms = [...sent, body.form ?? []].flat().slice(-MOST_FORMS);
    if (body.act === 'confirm' && may.confirm) {
      // A confirmation sets no link_action, so the undo route has nothing to take back after it.
      db.update(serviceBookings, booking.id, { confirmed_at: now, link_forms });
      noteEvent(about, booking, 'booking.confirmed');
      tell();
      return pageOf(call, find(call.store, call.params.token), {}, text.confirmed);
    }
    // Made before either act writes, so link_lines_before holds the lines from before the change.
    // With link_undo_hours at 2, an act at 12:00 can be undone until 14:00.
    const undoable = {
      link_forms,
      link_action_at: now,
      link_action_undo_until: new Date(
        Date.parse(now) + settingsOf(db, outlet.id).link_undo_hours * HOUR_MS,
      ).toISOString(),
      link_lines_before: booking.lines,
    };
    if (body.act === 'cancel' && may.cancel) {
      // Nobody stands at a drawer: what was paid ahead waits for somebody who decides.
      db.update(serviceBookings, booking.id, {
        ...undoable,
        link_action: 'cancelled',
        status: 'cancelled',
        cancelled_at: now,
        cancel_reason: 'customer',
      });
      endClashes(about, outlet.id);
      noteEvent(about, booking, 'booking.link_cancelled');
      tell();
      // No text is passed: the booking that was just read is cancelled, and pageOf says so by
      // itself.
      return pageOf(call, find(call.store, call.params.token), {});
    }
    if (body.act !== 'move' || !may.move) return pageOf(call, found, {});
    // The wanted start is looked up among the slots that are free now, not those from when the
    // page was made. A missing start becomes an empty string, which doesn't parse, and so ends as
    // no slot.
    const slot = slotAt(found, body.at ?? '', now);
    if (!slot) return pageOf(call, found, { view: 'move' }, text.taken);
    try {
      moveTo(about, booking, { lines: movedTo(bookingOf(db, booking), slot) });
    } catch (error) {
      // moveTo can still refuse a slot that looked free. The customer then gets the choice of
      // hours again; errors of other kinds go on up.
      if (!(error instanceof Refusal)) throw error;
      return pageOf(call, found, { view: 'move' }, text.taken);
    }
    // Written after moveTo has succeeded. A refused move therefore leaves neither the form id nor
    // the undo data behind, and the same form can be sent again.
    db.update(serviceBookings, booking.id, { ...undoable, link_action: 'moved' });
    // Here booking is still the row from before the move, which is why its starts_at is the old
    // hour.
    noteEvent(about, booking, 'booking.link_moved', { from: booking.starts_at });
    tell();
    return pageOf(call, find(call.store, call.params.token), {}, text.moved);
  });
});

interface Found {
  db: Db;
  booking: BookingRow;
  outlet: Outlet;
}

/**
 * The token's shape is tested first, so malformed text costs no lookup. The store then tells which
 * business has the token, and the row itself is read from that business's own database.
 */
function find(store: Store, token: string): Found | undefined {
  const [tenantId] = RECEIPT_TOKEN_RE.test(token) ? store.locate(serviceBookings, { link_token: token }) : [];
  if (!tenantId) return undefined;
  const db = store.business(tenantId);
  const booking = db.first(serviceBookings, { link_token: token });
  return booking && { db, booking, outlet: db.get(outlets, booking.outlet_id) };
}

const DONE = { confirm: 'confirmed', cancel: 'cancelled', move: 'moved' } as const;

/**
 * A cancelled visit counts as cancelled at any hour, while the other two acts count just for a
 * booked visit that hasn't begun. Move compares instants, not text: 10:00:00Z and 10:00:00.000Z
 * are the same start. A missing start parses to NaN, which equals nothing.
 */
function isDone({ status, starts_at, confirmed_at, link_action }: BookingRow, wish: Wish, now: string) {
  if (wish.act === 'cancel') return status === 'cancelled';
  if (status !== 'booked' || starts_at <= now) return false;
  if (wish.act === 'confirm') return confirmed_at !== null;
  return link_action === 'moved' && Date.parse(wish.at ?? '') === Date.parse(starts_at);
}

/** What the outlet leaves to its customers, as long as there is time. */
function mayDo(db: Db, { outlet_id, status, starts_at, confirmed_at }: BookingRow, now: string) {
  const rules = settingsOf(db, outlet_id);
  const isExpected = status === 'booked' && starts_at > now;
  // Kept as a fraction: at 12:30, a visit at 15:00 has 2.5 hours left, so a limit of 3 hours rules
  // out moving. Cancelling has no such limit, just the outlet's switch and the start itself.
  const hoursLeft = (Date.parse(starts_at) - Date.parse(now)) / HOUR_MS;
  return {
    confirm: isExpected && !confirmed_at,
    cancel: isExpected && rules.customer_can_cancel,
    move: isExpected && rules.customer_can_reschedule && hoursLeft >= rules.reschedule_until_hours,
  };
}

/** The free starts of a day for the same services with the same people. */
function slotsOn({ db, booking, outlet }: Found, date: string, now: string) {
  const { slot_step_min: stepMin, lead_min, horizon_days } = settingsOf(db, outlet.id);
  // With lead_min at 90, a customer who looks at 12:00 is offered nothing before 13:30.
  const earliest = Date.parse(now) + lead_min * 60_000;
  // Dates in the form YYYY-MM-DD sort as text. Both ends count: today and the day horizon_days
  // later are still open.
  if (date < openDate(outlet, now) || date > addDays(openDate(outlet, now), horizon_days)) return [];
  const day = dayOf(db, outlet, date, date);
  return freeSlots(day, bookingOf(db, booking), { date, stepMin, nowMs: earliest });
}

/** Of several guests, the first. */
const beginsAt = ({ lines }: BookingSlot): number => Math.min(...lines.map(({ starts_ms }) => starts_ms));

/**
 * Finds the outlet's business date for that instant, then asks for a slot that begins at that very
 * millisecond. A start between the offered steps is therefore not accepted.
 */
function slotAt(found: Found, at: string, now: string) {
  const ms = Date.parse(at);
  if (Number.isNaN(ms)) return undefined;
  return slotsOn(found, openDate(found.outlet, ms), now).find((slot) => beginsAt(slot) === ms);
}

/**
 * Each form gets its own id when the page is made, so a resend has the same id and a fresh page a
 * new one. The tag stays open: callers add their fields and close it.
 */
const form = (act: string, { starts_at }: BookingRow) =>
  `<form method="post" enctype="multipart/form-data"><input type="hidden" name="act" value="${act}"><input type="hidden" name="form" value="${randomUUID()}"><input type="hidden" name="shown" value="${starts_at}">`;

function pageOf(
  call: Pick<OpenCall, 'header' | 'now'>,
  found: Found | undefined,
  { view, day }: { view?: 'move' | 'cancel'; day?: string },
  told?: string,
): FileAnswer {
  const lang = readerLanguage(call);
  const text = CUSTOMER_TEXTS[lang];
  // A wrong address looks like one that was replaced.
  if (!found) return hidden({ lang, title: text.gone, body: `<p>${text.ask}</p>` });
  const { db, booking, outlet } = found;
  const { now } = call;
  const may = mayDo(db, booking, now);
  const services = liveLines(bookingOf(db, booking)).map(
    (line) => `<p>${escaped(servedText(db, line, lang))}</p>`,
  );
  // This looks at the end, while mayDo looks at the start. A visit under way is thus still ahead,
  // though nothing may be done with it, and the customer is asked to get in touch.
  const isAhead = booking.status === 'booked' && booking.ends_at > now;
  const state =
    booking.status === 'cancelled'
      ? text.cancelled
      : booking.ends_at <= now
        ? text.over
        : isAhead && booking.confirmed_at && !view
          ? text.confirmed
          : undefined;
  const said = told ?? state;
  const address = outlet.address_line1?.trim();
  const place = address ? `<p>${escaped(address)}</p>` : '';
  const deposit = depositText(booking, lang, now);
  // Values from rows are escaped as they go in. The sentences in said come from CUSTOMER_TEXTS and
  // go in as they are.
  const head = `<p><b>${escaped(whenAt(outlet, booking.starts_at, lang))}</b></p>${place}<p>${escaped(
    shortName(booking.contact_name),
  )}</p>${services.join('')}${deposit ? `<p>${deposit}</p>` : ''}${
    said ? `<p role="${said === text.taken ? 'alert' : 'status'}">${said}</p>` : ''
  }`;
  const act = (name: string, label: string, isSecond = false) =>
    `${form(name, booking)}<button${isSecond ? ' class="second"' : ''}>${label}</button></form>`;
  // These steps change nothing, so they are GET forms that just choose a view. An empty name
  // leaves the view out and leads back to the first page.
  const lead = (to: string, label: string) =>
    `<form method="get">${to && `<input type="hidden" name="view" value="${to}">`}<button class="second">${label}</button></form>`;
  const back = lead('', text.back);
  const isFixed = isAhead && !(may.move && may.cancel);
  const phone = outlet.phone && ` <a href="tel:${escaped(outlet.phone)}">${escaped(outlet.phone)}</a>`;
  // A view from the address counts just while its act is allowed. An old link to the move view
  // shows the plain choices once the time for moving has passed.
  const body =
    view === 'move' && may.move
      ? moveForms(found, day ?? openDate(outlet, booking.starts_at), { lang, now }) + back
      : view === 'cancel' && may.cancel
        ? `<p>${text.sure}</p>${act('cancel', text.yes)}${back}`
        : [
            may.confirm && act('confirm', text.confirm),
            may.move && lead('move', text.move),
            may.cancel && lead('cancel', text.cancel),
            isFixed && `<p>${text.ask}${phone || ''}</p>`,
          ]
            .filter(Boolean)
            .join('');
  return hidden({ lang, title: shopNameOf(db, outlet), body: head + body });
}

function moveForms(found: Found, date: string, { lang, now }: { lang: ContactLocale; now: string }): string {
  const text = CUSTOMER_TEXTS[lang];
  const { outlet, booking } = found;
  // toISOString gives the starts one spelling, to be compared with starts_at and sent back as the
  // value. The present start is left out, as choosing it would move nothing.
  const slots = slotsOn(found, date, now)
    .map((slot) => new Date(beginsAt(slot)).toISOString())
    .filter((at) => at !== booking.starts_at);
  const choices = slots.map((at) => `<option value="${at}">${escaped(whenAt(outlet, at, lang))}</option>`);
  const today = openDate(outlet, now);
  return `${
    choices.length > 0
      ? `${form('move', booking)}<label>${text.choose}<select name="at">${choices.join(
          '',
        )}</select></label><button>${text.move}</button></form>`
      : `<p>${text.none}</p>`
  }<form method="get"><input type="hidden" name="view" value="move"><label>${text.otherDay}<input type="date" name="day" required min="${today}" value="${date}"></label><button class="second">${text.show}</button></form>`;
}

/** Search engines must not show who goes where. */
function hidden(page: Page): FileAnswer {
  const { type, content, headers } = pageAnswer(page);
  return new FileAnswer(type, content, { ...headers, 'X-Robots-Tag': 'noindex' });
}
