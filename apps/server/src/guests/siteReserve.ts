/*
 * Takes what guests ask for, a table, a unit by the hour or a visit for a service, and keeps it as
 * an open site request. The route checks the contact, then whether the time is on offer, then for
 * units whether one is free, and stores the request only when all of that holds. No reservation is
 * made here: once one is written for the request, answerReservation marks the request accepted and
 * links the two, which is what the guests' later question reads.
 */
import { holderOf } from '@meradin/domain/booking/promised';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { staysUntil } from '@meradin/domain/rental/session/chosenEnd';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { GuestLanguage } from '@meradin/wire/guests/guestOrders';
import { SiteOrderAnswer, SiteReservation } from '@meradin/wire/guests/siteOrders';
import type { SiteLine } from '@meradin/wire/guests/siteRequests';
import { type ReservationRow, reservations } from '../booking/rows.ts';
import { catalogItem } from '../catalog/catalogItems.ts';
import { languageOf } from '../core/answer/page.ts';
import type { BusinessCall } from '../core/call.ts';
import { plainLine } from '../core/plainLine.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { cleaningMinutes, rentalConfigOf } from '../rental/configStore.ts';
import { LIVE, rentalSessions } from '../rental/rows.ts';
import { mirrored, pricedOf, secondOf } from '../rental/session.ts';
import {
  fits,
  kindName,
  minutesInto,
  type Offer,
  tableOffer,
  takesNoVisits,
  unitOffer,
  unitsAt,
  visitOffer,
} from './siteOffers.ts';
import { placedAnswer } from './sitePlaced.ts';
import { type SiteRequestRow, siteRequests } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { hasLapsed } from './siteView.ts';
import { addressHash, anyGuest, ringTills, type Shop, shopForWish } from './siteVisit.ts';
import { contactOf } from './siteWish.ts';
import { visitPrices } from './visitPrices.ts';

const MINUTE_MS = 60_000;

/** Where guests ask for a table or a unit. The till writes the reservation, and so answers them. */
export const siteReserveRoutes = resource('site_reservations', (route) => {
  route.open.post(
    '/pesan/:outlet_id/reserve',
    {
      who: anyGuest,
      query: GuestLanguage,
      prepare: shopForWish,
      body: SiteReservation,
      answer: SiteOrderAnswer,
    },
    (call) => {
      // The default is evaluated only when ready is undefined, so an unknown outlet stops here.
      const { ready: shop = refuse(404, 'not_found'), body, now } = call;
      const { db, outlet } = shop;
      const reader = { outlet, lang: languageOf(call), now };
      // A resend gets the present state of its first request. Checked any later, it could hear
      // that the units are taken or the time has passed, though its request is stored.
      const known = db.first(siteRequests, { client_event_id: body.client_event_id });
      if (known) return placedAnswer(db, known, reader);

      const text = SITE_TEXTS[reader.lang];
      // An item goes before a unit, and with neither it is a table. The kind picks the offer to
      // check against below.
      const kind = body.item_id ? 'service_booking' : body.unit ? 'rental_booking' : 'table_reservation';
      if (kind === 'service_booking' && takesNoVisits(shop)) return { trouble: text.visitClosed };
      const contact = contactOf(shop, body, { kind, ...reader, address_hash: addressHash(call) });
      if ('trouble' in contact) return contact;
      // The day parses as midnight UTC, and the clock may run past 24. For "24:30" at UTC+7 that
      // adds 1470 - 420 = 1050 minutes, so 17:30 UTC on that day.
      const time = Date.parse(body.day) + (minutesInto(body.clock) - utcOffsetOf(outlet)) * MINUTE_MS;
      // No offer of this kind means that it can't be asked for at this outlet at all, unlike a
      // time that just isn't on the list.
      const offer = OFFERS[kind](shop, reader.lang, now) ?? refuse(404, 'not_found');
      if (!isOffered(offer, body) || time <= Date.parse(now)) return { trouble: text.timePassed };
      const wanted_at = new Date(time).toISOString();
      // Only units are checked against what others hold. For a table or a visit the till decides.
      if (body.unit && !hasFreeUnit(shop, wanted_at, body.unit, now)) return { trouble: text.unitsTaken };

      const note = plainLine(body.note ?? '');
      // The optional fields are spread in only when they have a value. The line of a service keeps
      // its name and price as quoted now.
      const request = db.insert(siteRequests, {
        ...contact,
        outlet_id: outlet.id,
        client_event_id: body.client_event_id,
        kind,
        status: 'open',
        created_at: now,
        wanted_at,
        party_size: body.party_size,
        ...(body.unit && unitFields(shop, body.unit)),
        ...(note && { note }),
        lines: body.item_id ? [lineOf(shop, body.item_id)] : [],
        bill_lines: [],
      });
      ringTills(call, shop);
      return placedAnswer(db, request, reader);
    },
  );
});

/**
 * The keys have to match the kinds worked out in the route.
 */
const OFFERS = { service_booking: visitOffer, rental_booking: unitOffer, table_reservation: tableOffer };

/**
 * A visit is quoted at the lowest price that visitPrices finds for the item.
 */
function lineOf({ db, outlet }: Shop, item_id: string): SiteLine {
  const item = catalogItem(db, item_id, '');
  return {
    name: pickName(item, 'id-ID'),
    quantity: 1,
    item_id,
    line_total_quoted: visitPrices(db, outlet, [item])(item).lowest,
  };
}

type Unit = NonNullable<SiteReservation['unit']>;

/**
 * Checks the body against the choices of the offer, as a post can hold any values. For a table
 * kinds and lengths may be absent, so they default to empty.
 */
function isOffered({ days, clocks, kinds = [], lengths = [] }: Offer, body: SiteReservation): boolean {
  const { day, clock, unit, item_id } = body;
  const has = (choices: readonly { value: string }[], wanted: string) =>
    choices.some(({ value }) => value === wanted);
  // The clock has to be a listed one and also fit the chosen day, for an item with its own kind in
  // view.
  const isTime =
    has(clocks, clock) &&
    days.some(
      (each) =>
        each.value === day &&
        fits(
          each,
          kinds.find(({ value }) => value === item_id),
          clock,
        ),
    );
  if (item_id && !has(kinds, item_id)) return false;
  // The choices hold strings, so the minutes are turned into one before they are compared.
  return isTime && (!unit || (has(kinds, unit.kelas_id) && has(lengths, String(unit.minutes))));
}

/** Whoever asks for hours that others have, by a promise or because they play there, would wait for nothing. */
function hasFreeUnit(
  { db, outlet }: Shop,
  reserved_for: string,
  { kelas_id, minutes }: Unit,
  now: string,
): boolean {
  // Cleaning counts on both sides. Asked for 21:00 and 120 minutes with 10 of cleaning, a unit
  // must be free until 23:10, and whoever plays there now must be done by 20:50.
  const cleaning = cleaningMinutes(db, outlet.id);
  // The next guests find it clean.
  const block_until = new Date(Date.parse(reserved_for) + (minutes + cleaning) * MINUTE_MS).toISOString();
  const promised = db.list(reservations, { outlet_id: outlet.id, status: ['booked', 'seated'] });
  const from = secondOf(reserved_for) - cleaning * 60;
  // Holds the tables whose live session lasts beyond that moment. A session without a known end
  // counts as 0, so it doesn't block its unit.
  const played = new Set(
    db
      .list(rentalSessions, { outlet_id: outlet.id, status: LIVE })
      .filter(
        (row) => (staysUntil(mirrored(db, pricedOf(db, row), secondOf(now)), secondOf(now)) ?? 0) > from,
      )
      .map(({ table_id }) => table_id),
  );
  // One unit of the wanted kelas is enough, if nobody still plays there and no booked or seated
  // reservation holds it in that span.
  return unitsAt(db, outlet)
    .filter((unit) => unit.kelas_id === kelas_id && !played.has(unit.table_id))
    .some(({ table_id }) => !holderOf(promised, { table_id, reserved_for, block_until }));
}

/**
 * The name is stored as text, so the guests go on reading what they asked for.
 */
const unitFields = ({ db }: Shop, { kelas_id, minutes }: Unit): Partial<SiteRequestRow> => ({
  kelas_id,
  wish: kindName(rentalConfigOf(db), kelas_id),
  duration_minutes: minutes,
});

/** The reservation stands, so the guests have their answer. */
export function answerReservation(
  { db, now, publish }: BusinessCall,
  id: string,
  reservation: Pick<ReservationRow, 'id' | 'outlet_id'>,
): void {
  const request = db.get(siteRequests, id);
  // A food order is never answered by a reservation, nor is a request by a reservation of another
  // outlet.
  const isMeant = request.kind !== 'food_order' && request.outlet_id === reservation.outlet_id;
  if (!isMeant) refuse(422, 'site_request_kind_invalid');
  // Comes before the status, since a lapsed request may still be stored as open and would pass the
  // next check.
  if (hasLapsed(request, now)) refuse(409, 'site_request_expired');
  // This lets a request be answered only once: a second reservation for it gets a conflict.
  if (request.status !== 'open') refuse(409, 'site_request_taken');
  // From here on the guests read the reservation through this id, including later changes to it.
  db.update(siteRequests, id, { status: 'accepted', reservation_id: reservation.id });
  publish(request.outlet_id, { kind: 'site_requests_changed' });
}
