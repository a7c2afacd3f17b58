import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { clockMinutes } from '@meradin/domain/text/clockMinutes';
import { GuestLanguage } from '@meradin/wire/guests/guestOrders';
import { SiteOrderAnswer, SiteReservation } from '@meradin/wire/guests/siteOrders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { languageOf } from '../core/answer/page.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { floorTables } from '../tables/tables.ts';
import { plainLine } from './plainLine.ts';
import { placedAnswer } from './sitePlaced.ts';
import { siteRequests } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { clockText, dayOn } from './siteTimes.ts';
import { hasLapsed } from './siteView.ts';
import { anyGuest, ringTills, type Shop, shopForWish } from './siteVisit.ts';
import { contactOf } from './siteWish.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;
const DAYS = 14;
/** Of those who never close, or haven't said when. */
const [OPENS, CLOSES] = [600, 1320];
/** Whoever comes later doesn't get to order. */
const LAST_GUESTS = 60;

/** Where guests ask for a table. The till writes the reservation, and so answers them. */
export const siteReserveRoutes = resource('site_reservations', (route) => {
  route.open.post(
    '/pesan/:outlet_id/reserve',
    {
      ...{ who: anyGuest, query: GuestLanguage, prepare: shopForWish },
      ...{ body: SiteReservation, answer: SiteOrderAnswer },
    },
    (call) => {
      const { ready: shop = refuse(404, 'not_found'), body, now } = call;
      const { db, outlet } = shop;
      const reader = { outlet, lang: languageOf(call), now };
      const known = db.first(siteRequests, { client_event_id: body.client_event_id });
      if (known) return placedAnswer(db, known, reader);

      const contact = contactOf(shop, body, { kind: 'table_reservation', ...reader });
      if ('trouble' in contact) return contact;
      const { utc_offset_min = 420 } = outlet;
      const time = Date.parse(`${body.day}T${body.clock}:00.000Z`) - utc_offset_min * MINUTE_MS;
      const { days, clocks } = reserveChoices(shop, reader.lang, now) ?? refuse(404, 'not_found');
      const isOffered =
        days.some(({ value }) => value === body.day) && clocks.some(({ value }) => value === body.clock);
      if (!isOffered || time <= Date.parse(now)) return { trouble: SITE_TEXTS[reader.lang].timePassed };

      const note = plainLine(body.note ?? '');
      const request = db.insert(siteRequests, {
        ...contact,
        ...{ outlet_id: outlet.id, client_event_id: body.client_event_id },
        ...{ kind: 'table_reservation', status: 'open', created_at: now },
        wanted_at: new Date(time).toISOString(),
        party_size: body.party_size,
        ...(note && { note }),
        lines: [],
        bill_lines: [],
      });
      ringTills(call, shop);
      return placedAnswer(db, request, reader);
    },
  );
});

interface Choice {
  value: string;
  label: string;
}

/** The days and hours at which guests may come; undefined where there are no tables. */
export function reserveChoices(
  { db, outlet }: Shop,
  lang: ContactLocale,
  now: string,
): { days: Choice[]; clocks: Choice[] } | undefined {
  if (!db.first(floorTables, { outlet_id: outlet.id, archived_at: null })) return undefined;
  const days = Array.from({ length: DAYS }, (_, day) => new Date(Date.parse(now) + day * DAY_MS));
  return {
    days: days.map((day) => ({ value: dateOn(outlet, day), label: dayOn(outlet, day, lang) })),
    clocks: halfHours(outlet).map((value) => ({ value, label: clockText(value, lang) })),
  };
}

const dateOn = ({ utc_offset_min = 420 }: Outlet, time: Date): string =>
  new Date(time.getTime() + utc_offset_min * MINUTE_MS).toISOString().slice(0, 10);

function halfHours({ opens_at, closes_at }: Outlet): string[] {
  const [opens, closes] = [clockMinutes(opens_at) ?? OPENS, clockMinutes(closes_at) ?? CLOSES];
  const isAllDay = opens === closes;
  const first = Math.ceil((isAllDay ? OPENS : opens) / 30) * 30;
  // The hours after midnight belong to the next day, on which nobody looks for them.
  const last = isAllDay ? CLOSES - LAST_GUESTS : closes > opens ? closes - LAST_GUESTS : 1410;
  const count = Math.max(0, Math.floor((last - first) / 30) + 1);
  return Array.from({ length: count }, (_, at) =>
    new Date((first + at * 30) * MINUTE_MS).toISOString().slice(11, 16),
  );
}

/** The reservation stands, so the guests have their answer. */
export function answerReservation({ db, now, publish }: BusinessCall, id: string, outletId: string): void {
  const request = db.get(siteRequests, id);
  const isMeant = request.kind !== 'food_order' && request.outlet_id === outletId;
  if (!isMeant) refuse(422, 'site_request_kind_invalid');
  if (request.status !== 'open') refuse(409, 'site_request_taken');
  if (hasLapsed(request, now)) refuse(409, 'site_request_expired');
  db.update(siteRequests, id, { status: 'accepted' });
  publish(request.outlet_id, { kind: 'site_requests_changed' });
}
