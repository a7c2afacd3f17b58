/*
 * Serves the page where guests order takeaway, and three posts for it: price a basket, send an
 * order, and ask what became of one. The prepare step puts the outlet and its database in
 * call.ready before a handler runs. A sent order is stored as an open site request, the tills are
 * rung, and the guest gets the same kind of answer that a later question about it gets. The
 * client_event_id ties these together: it marks a resend and finds the request again.
 */
import { GuestBasket, GuestLanguage } from '@meradin/wire/guests/guestOrders';
import {
  SiteBasketAnswer,
  SiteOrder,
  SiteOrderAnswer,
  SitePlaced,
  SitePlacedQuery,
} from '@meradin/wire/guests/siteOrders';
import { languageOf, pageAnswer } from '../core/answer/page.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { basketAnswer, leftOutText, troubleText } from './basketAnswer.ts';
import { addedToPrices, priceBasket } from './guestBasket.ts';
import { guestDishes } from './guestMenu.ts';
import { menuPage } from './menuPage.ts';
import { tableOffer, takesNoVisits, unitOffer, visitOffer } from './siteOffers.ts';
import { placedAnswer } from './sitePlaced.ts';
import { siteRequests } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { menuHours, wallClock } from './siteTimes.ts';
import { addressHash, anyGuest, ringTills, shopForWish, shopOf } from './siteVisit.ts';
import { closedText, timesFor, wishOf } from './siteWish.ts';

const who = anyGuest;
const query = GuestLanguage;

/** So long the shop has for its answer. */
const ANSWER_MS = 10 * 60_000;

/** The outlet's own page, where guests order what they fetch later. */
export const siteOrderRoutes = resource('site_orders', (route) => {
  route.open.get('/pesan/:outlet_id', { who, query, prepare: shopOf }, (call) => {
    const { ready: shop, now } = call;
    const lang = languageOf(call);
    const text = SITE_TEXTS[lang];
    // For an unknown outlet the guest gets a page to read, where the posts below refuse with
    // not_found.
    if (!shop) return pageAnswer({ lang, title: text.unknown, body: `<p>${text.askNew}</p>` });
    const { db, outlet } = shop;
    const time = new Date(now);
    const times = timesFor(shop, time);
    // With no time left to order for, the dishes are still picked by menuHours, so the menu can be
    // read. isServing further down goes by times and not by hours, so it's false then.
    const hours = times.length > 0 ? times : menuHours(outlet, time);
    // An empty address falls through to the name as well, which ?? would not do.
    const place = outlet.address_line1 || outlet.name;
    const title = db.get(tenants, db.tenantId!).display_name;
    // Outside food and drink the same page is used with no dishes at all, and carries only the
    // offer of a visit. The text under empty then tells how to book, or that no visits are taken.
    if (outlet.vertical !== 'fnb') {
      return menuPage(db, {
        lang,
        title,
        dishes: [],
        isServing: true,
        text: {
          ...text,
          empty: takesNoVisits(shop) ? text.visitClosed : text.visitHow,
          orderMore: text.visitBack,
        },
        place: text.visitPlace.replace('{place}', () => place),
        pickup: { phone: outlet.phone ?? '', visit: visitOffer(shop, lang, now) },
      });
    }
    const dishes = guestDishes(db, outlet, time, { channel: 'takeaway', hours });
    return menuPage(db, {
      lang,
      title,
      text: { ...text, closed: closedText(shop, lang, time) },
      place: text.place.replace('{place}', () => place),
      dishes,
      leftOut: leftOutText(addedToPrices(db, outlet, dishes, { now: time, channel: 'takeaway' }), lang),
      isServing: times.length > 0,
      // The first hour gets no text of its own. Dates are compared by identity here, so an equal
      // Date made anew would not count as the first.
      hourText: (hour) => (hour === hours[0] ? '' : wallClock(outlet, hour, lang)),
      pickup: {
        phone: outlet.phone ?? '',
        reserve: tableOffer(shop, lang, now),
        rent: unitOffer(shop, lang, now),
      },
    });
  });

  route.open.post(
    '/pesan/:outlet_id/basket',
    { who, query, prepare: shopOf, body: GuestBasket, answer: SiteBasketAnswer },
    (call) => {
      const { db, outlet } = call.ready ?? refuse(404, 'not_found');
      const lang = languageOf(call);
      const time = new Date(call.now);
      // When this is empty, the basket is priced without hours and the answer lists no times to
      // choose from.
      const hours = timesFor({ db, outlet }, time);
      const basket = priceBasket(db, outlet, call.body.lines, time, {
        channel: 'takeaway',
        ...(hours.length > 0 && { hours }),
      });
      // Only a priced basket has lines and hours to go on with. Everything else is told to the
      // guest in words and ends here.
      if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
      // The earliest hour goes out with an empty at and the text for "soon", the later ones with
      // their ISO time. With 12:00 and 12:15 to choose from, the first is sent as '' and only the
      // second names its moment.
      const times = (hours.length > 0 ? basket.hours : []).map((at) => {
        const clock = wallClock(outlet, at, lang);
        return at !== hours[0]
          ? { at: at.toISOString(), label: clock }
          : { at: '', label: SITE_TEXTS[lang].soon.replace('{time}', clock) };
      });
      return { ...basketAnswer(basket, lang), times };
    },
  );

  route.open.post(
    '/pesan/:outlet_id',
    { who, query, prepare: shopForWish, body: SiteOrder, answer: SiteOrderAnswer },
    (call) => {
      const { ready, body, now } = call;
      const { db, outlet } = ready ?? refuse(404, 'not_found');
      const lang = languageOf(call);
      // A resend is answered from the row that is already there. This has to come before wishOf,
      // or a repeated order could be turned down for an hour that has passed since, or be stored
      // twice.
      const known = db.first(siteRequests, { client_event_id: body.client_event_id });
      if (known) return placedAnswer(db, known, { outlet, lang, now });

      const wish = wishOf({ db, outlet }, body, { lang, now, address_hash: addressHash(call) });
      // Nothing is stored and no till rings for a wish that has trouble.
      if ('trouble' in wish) return wish;
      // The wish is spread first, so the fields below it win. Sent at 12:00:00, the request
      // expires at 12:10:00.
      const request = db.insert(siteRequests, {
        ...wish,
        client_event_id: body.client_event_id,
        outlet_id: outlet.id,
        kind: 'food_order',
        status: 'open',
        created_at: now,
        expires_at: new Date(Date.parse(now) + ANSWER_MS).toISOString(),
      });
      // Only a newly stored request gets here, so a resend doesn't ring the tills again.
      ringTills(call, { db, outlet });
      return placedAnswer(db, request, { outlet, lang, now });
    },
  );

  route.open.post(
    '/pesan/:outlet_id/placed',
    { who, query, prepare: shopOf, body: SitePlacedQuery, answer: SitePlaced },
    (call) => {
      const { db, outlet } = call.ready ?? refuse(404, 'not_found');
      const { client_event_id } = call.body;
      // The outlet is part of the search: an id that was sent to one outlet is not found under the
      // address of another.
      const request = db.first(siteRequests, { client_event_id, outlet_id: outlet.id });
      const reader = { outlet, lang: languageOf(call), now: call.now };
      return placedAnswer(db, request ?? refuse(404, 'not_found'), reader);
    },
  );
});
