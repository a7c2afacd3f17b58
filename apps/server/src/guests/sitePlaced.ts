/*
 * Turns a stored site request into the state, title and text that its sender reads. Food orders
 * are answered in placedAnswer, tables and units in reservationAnswer, and service bookings in
 * visitAnswer, each handing on what isn't its own. The request says whether it was answered, while
 * the linked order or booking says how things stand now, so a change at the till shows the next
 * time a guest asks. Nothing is written here, and the order of the checks decides which state
 * wins.
 */
import { sizedName } from '@meradin/domain/catalog/localizedName';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import type { SitePlaced } from '@meradin/wire/guests/siteOrders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { isStanding } from '../bills/lines.ts';
import { linesOfParty } from '../bills/party.ts';
import { type OrderItemRow, orders } from '../bills/rows.ts';
import { wholeDishes } from '../bills/split/sharedDish.ts';
import { bookingOf } from '../booking/bookingOf.ts';
import { depositText } from '../booking/customerTexts.ts';
import { reservations, serviceBookings } from '../booking/rows.ts';
import { servedText } from '../booking/serviceName.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { SiteRequestRow } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { dayOn, hoursText, wallClock } from './siteTimes.ts';
import { hasLapsed } from './siteView.ts';

/**
 * The outlet and lang shape days and clock times, while now decides whether a request has lapsed.
 */
interface Reader {
  outlet: Outlet;
  lang: ContactLocale;
  now: string;
}

/** What became of an order, for whoever sent it. */
export function placedAnswer(db: Db, request: SiteRequestRow, { outlet, lang, now }: Reader): SitePlaced {
  const text = SITE_TEXTS[lang];
  const at = (time: string) => wallClock(outlet, time, lang);
  if (request.kind !== 'food_order') return reservationAnswer(db, request, { outlet, lang, now });
  // This comes before the look at the status, because a lapsed request can still be stored as open
  // and would otherwise seem to be waiting.
  if (hasLapsed(request, now))
    return { state: 'expired', title: text.expiredTitle, about: text.expiredAbout };
  if (request.status === 'open') {
    // A request without an expiry names the wanted time instead.
    const about = text.openAbout.replace('{time}', at(request.expires_at ?? request.wanted_at));
    return { state: 'open', title: text.openTitle, about };
  }
  const order = db.find(orders, request.order_id);
  // What is neither lapsed nor open and leads to no order was declined. Without a reason the text
  // stays empty.
  if (!order) return { state: 'declined', title: text.declinedTitle, about: request.reason ?? '' };
  const lines = linesOfParty(db, order);
  // The length test below keeps an order that has no lines at all from counting as cancelled.
  const standing = lines.filter(isStanding);
  // What was cancelled at the till later on, as a whole or dish by dish: nobody should come for it.
  if (order.status === 'voided' || (lines.length > 0 && standing.length === 0)) {
    return { state: 'declined', title: text.offTitle, about: '' };
  }
  // The dishes go in last, so a name that happens to hold "{time}" isn't filled in. They come from
  // a function because replace would read a "$" in a plain string as a pattern.
  const about = text.acceptedAbout
    .replace('{number}', order.order_number)
    .replace('{time}', at(request.wanted_at))
    // Not at the end: the page takes a text that only got shorter for no news.
    .replace('{dishes}', () => dishesText(db, standing, lang));
  return { state: 'accepted', title: text.acceptedTitle, about };
}

/** A row for each, as "2 × Es Teh Besar": a package without its parts, and what several pay for once. */
function dishesText(db: Db, lines: readonly OrderItemRow[], lang: ContactLocale): string {
  // Parts of a package point to their parent line and are dropped first, so the package stands in
  // the list under its own name.
  const dishes = wholeDishes(
    db,
    lines.filter((line) => !line.parent_order_item_id),
  );
  return dishes
    .map(({ item_id, item_variant_id, name, quantity }) => {
      const item = db.find(items, item_id);
      const size = db.find(itemVariants, item_variant_id);
      // The item or its size may not be found any more, so the name written on the order line is
      // passed along too.
      const called = sizedName(item?.name_localized, size?.name_localized, LOCALES[lang], name);
      return `${formatQtyID(quantity)} × ${called}`;
    })
    .join('\n');
}

/** As it was written down, which may differ from what they had asked for, or be off again. */
function reservationAnswer(db: Db, request: SiteRequestRow, { outlet, lang, now }: Reader): SitePlaced {
  const text = SITE_TEXTS[lang];
  const { status, wish, reason } = request;
  // Lapse is settled for every kind that gets here, so visitAnswer doesn't look at it again.
  if (hasLapsed(request, now)) return { state: 'expired', title: text.expiredTitle, about: '' };
  if (request.kind === 'service_booking') return visitAnswer(db, request, { outlet, lang, now });
  // There is no reservation until the till has written one. Until then the fields below come from
  // the request.
  const kept = db.find(reservations, request.reservation_id);
  if (status === 'declined') return { state: 'declined', title: text.refusedTitle, about: reason ?? '' };
  // What the till wrote goes before what was asked: a table asked for at 19.00 for 6 and written
  // down at 20.00 for 7 reads as 20.00 for 7.
  const time = kept?.reserved_for ?? request.wanted_at;
  const when = text.tableAbout
    .replace('{day}', dayOn(outlet, time, lang))
    .replace('{time}', wallClock(outlet, time, lang))
    .replace('{n}', String(kept?.party_size ?? request.party_size ?? 1));
  const minutes = kept?.duration_minutes ?? request.duration_minutes ?? 0;
  // Only a request that carries a wish, such as one for a rented unit, gets a first line with its
  // name and length. A plain table has just the day, the time and the party.
  const about = wish ? `${wish}, ${hoursText(minutes, lang)}\n${when}` : when;
  // The reservation overrules the request here. Checked after the status, a cancelled table would
  // still read as accepted.
  if (kept?.status === 'cancelled') return { state: 'declined', title: text.offTitle, about };
  return status === 'open'
    ? { state: 'open', title: text.openTitle, about: `${about}\n${text.tableOpen}` }
    : { state: 'accepted', title: text.tableTitle, about };
}

function visitAnswer(db: Db, request: SiteRequestRow, { outlet, lang, now }: Reader): SitePlaced {
  const text = SITE_TEXTS[lang];
  // For this kind the reservation_id points into the service bookings, not the reservations.
  const kept = db.find(serviceBookings, request.reservation_id);
  if (request.status === 'declined') {
    return { state: 'declined', title: text.refusedTitle, about: request.reason ?? '' };
  }
  const time = kept?.starts_at ?? request.wanted_at;
  // Once a booking exists its own lines are told, since they may differ from those the guest asked
  // for.
  const lines = kept ? bookingOf(db, kept).lines : request.lines;
  const services = lines.map((line) => servedText(db, line, lang)).join('\n');
  const when = text.visitAt
    .replace('{day}', dayOn(outlet, time, lang))
    .replace('{time}', wallClock(outlet, time, lang));
  const about = `${services}\n${when}`;
  if (kept?.status === 'cancelled') return { state: 'declined', title: text.offTitle, about };
  // Without a booking the visit is still waiting, whatever else the request says, as a declined
  // one has been answered above.
  if (!kept) return { state: 'open', title: text.openTitle, about: `${about}\n${text.tableOpen}` };
  // An empty deposit text is filtered out, so it leaves no blank line at the end.
  const told = [about, depositText(kept, lang, now)].filter(Boolean).join('\n');
  return { state: 'accepted', title: text.visitTitle, about: told };
}
