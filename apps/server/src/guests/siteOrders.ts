import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import { GuestBasket, GuestLanguage } from '@meradin/wire/guests/guestOrders';
import {
  SiteBasketAnswer,
  SiteOrder,
  SiteOrderAnswer,
  SitePlaced,
  SitePlacedQuery,
} from '@meradin/wire/guests/siteOrders';
import { pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import type { OpenCallers } from '../core/callers.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { basketAnswer, troubleText } from './basketAnswer.ts';
import { priceBasket } from './guestBasket.ts';
import { guestDishes } from './guestMenu.ts';
import { menuPage } from './menuPage.ts';
import { placedAnswer } from './sitePlaced.ts';
import { siteRequests } from './siteRows.ts';
import { SITE_TEXTS } from './siteTexts.ts';
import { wallClock } from './siteTimes.ts';
import { closedText, type Shop, timesFor, wishOf } from './siteWish.ts';

const who: OpenCallers = { anyone: 'Guests order from home, and have no sign-in.' };
const query = GuestLanguage;

/** So long the shop has for its answer. */
const ANSWER_MS = 10 * 60_000;

/** Of one address, which whole neighbourhoods may share. Each request works out the menu. */
const REQUESTS = { burst: 240, burstSeconds: 30 };
const ORDERS = { burst: 20, burstSeconds: 600 };

/** The outlet's own page, where guests order what they fetch later. */
export const siteOrderRoutes = resource('site_orders', (route) => {
  const prepare = async ({ store, params, address, countAttempt }: Visit) => {
    countAttempt(`web guests ${address}`, REQUESTS);
    return find(store, params.outlet_id);
  };

  route.open.get('/pesan/:outlet_id', { who, query, prepare }, (call) => {
    const { ready: shop, now } = call;
    const lang = languageOf(call);
    const text = SITE_TEXTS[lang];
    if (!shop) return pageAnswer({ lang, title: text.unknown, body: `<p>${text.askNew}</p>` });
    const { db, outlet } = shop;
    const time = new Date(now);
    const place = outlet.address_line1 || outlet.name;
    return menuPage(db, {
      ...{ lang, title: db.get(tenants, db.tenantId!).display_name },
      text: { ...text, closed: closedText(shop, lang) },
      place: text.place.replace('{place}', () => place),
      dishes: guestDishes(db, outlet, time, { channel: 'takeaway' }),
      isServing: timesFor(shop, time).length > 0,
      pickup: { phone: outlet.phone ?? '' },
    });
  });

  route.open.post(
    '/pesan/:outlet_id/basket',
    { who, query, prepare, body: GuestBasket, answer: SiteBasketAnswer },
    (call) => {
      const { db, outlet } = call.ready ?? refuse(404, 'not_found');
      const lang = languageOf(call);
      const time = new Date(call.now);
      const basket = priceBasket(db, outlet, call.body.lines, time, 'takeaway');
      if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
      const times = timesFor({ db, outlet }, time).map((at, i) => {
        const clock = wallClock(outlet, at, lang);
        return i > 0
          ? { at: at.toISOString(), label: clock }
          : { at: '', label: SITE_TEXTS[lang].soon.replace('{time}', clock) };
      });
      return { ...basketAnswer(basket, lang), times };
    },
  );

  route.open.post(
    '/pesan/:outlet_id',
    {
      who,
      query,
      body: SiteOrder,
      answer: SiteOrderAnswer,
      prepare: async (call) => {
        const shop = await prepare(call);
        call.countAttempt(`web orders ${call.address}`, ORDERS);
        return shop;
      },
    },
    (call) => {
      const { ready, body, now, events, afterCommit } = call;
      const { db, outlet } = ready ?? refuse(404, 'not_found');
      const lang = languageOf(call);
      const known = db.first(siteRequests, { client_event_id: body.client_event_id });
      if (known) return placedAnswer(db, known, { outlet, lang, now });

      const wish = wishOf({ db, outlet }, body, { lang, now });
      if ('trouble' in wish) return wish;
      const request = db.insert(siteRequests, {
        ...wish,
        client_event_id: body.client_event_id,
        outlet_id: outlet.id,
        kind: 'food_order',
        status: 'open',
        created_at: now,
        expires_at: new Date(Date.parse(now) + ANSWER_MS).toISOString(),
      });
      afterCommit(() => {
        const event = { kind: 'site_requests_changed' } as const;
        events.publish({ tenantId: db.tenantId!, outletId: outlet.id, event });
      });
      return placedAnswer(db, request, { outlet, lang, now });
    },
  );

  route.open.post(
    '/pesan/:outlet_id/placed',
    { who, query, prepare, body: SitePlacedQuery, answer: SitePlaced },
    (call) => {
      const { db, outlet } = call.ready ?? refuse(404, 'not_found');
      const { client_event_id } = call.body;
      const request = db.first(siteRequests, { client_event_id, outlet_id: outlet.id });
      const reader = { outlet, lang: languageOf(call), now: call.now };
      return placedAnswer(db, request ?? refuse(404, 'not_found'), reader);
    },
  );
});

type Visit = OpenCall & { params: { outlet_id: string } };

function find(store: Store, id: string): Shop | undefined {
  const [tenantId] = store.locate(outlets, { id });
  const db = tenantId === undefined ? undefined : store.business(tenantId);
  const outlet = db?.find(outlets, id);
  return db && outlet && !outlet.archived_at && outlet.vertical === 'fnb' ? { db, outlet } : undefined;
}

const languageOf = (call: OpenCall & { query: GuestLanguage }): ContactLocale =>
  call.query.lang ?? readerLanguage(call);
