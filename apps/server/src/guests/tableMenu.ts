import type { ContactLocale } from '@meradin/domain/contact/contactLocale';
import {
  BasketAnswer,
  GuestBasket,
  GuestLanguage,
  GuestOrder,
  GuestOrderAnswer,
} from '@meradin/wire/guests/guestOrders';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall } from '../core/call.ts';
import type { OpenCallers } from '../core/callers.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db, Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { qrCodes } from '../tables/qrCodeRows.ts';
import { floorTables } from '../tables/tables.ts';
import { basketAnswer, troubleText } from './basketAnswer.ts';
import { priceBasket } from './guestBasket.ts';
import { guestDishes } from './guestMenu.ts';
import { type GuestPlace, paysFirst, servingShift, takeOrder } from './guestOrder.ts';
import { menuPage } from './menuPage.ts';
import { MENU_TEXTS } from './menuTexts.ts';
import { guestRounds } from './roundRows.ts';

const who: OpenCallers = {
  anyone: 'Guests have no sign-in. The code stands on their table and can’t be guessed.',
};
const query = GuestLanguage;

/** Of addresses that look for codes. A right one takes its try back: a whole café may share one address. */
const GUESSES = { burst: 60, burstSeconds: 60 };
/** Of one table, without a pause: each request works out the whole menu. */
const REQUESTS = { burst: 600, burstSeconds: 20 };
/** More than the largest table sends, and few enough for the kitchen to see that somebody is joking. */
const ORDERS = { burst: 30, burstSeconds: 300 };

interface Found extends GuestPlace {
  db: Db;
}

/** What a guest's phone shows who scans the code of a table. */
export const tableMenuRoutes = resource('table_menu', (route) => {
  const prepare = async ({ store, params, address, countAttempt }: Scan) => {
    const allow = countAttempt(`table codes ${address}`, GUESSES);
    const found = find(store, params.token);
    if (found) {
      allow();
      countAttempt(`guests at ${found.table.id}`, REQUESTS);
    }
    return found;
  };

  route.open.get('/m/qr/:token', { who, query, prepare }, (call) => {
    const { ready: found, now } = call;
    const lang = languageOf(call);
    const text = MENU_TEXTS[lang];
    // Codes that were switched off look like those that never were.
    if (!found) return hidden(pageAnswer({ lang, title: text.unknown, body: `<p>${text.askNew}</p>` }));
    const { db, outlet, table } = found;
    const time = new Date(now);
    return hidden(
      menuPage(db, {
        lang,
        title: db.get(tenants, db.tenantId!).display_name,
        place: `${text.table} ${table.code}`,
        text,
        dishes: guestDishes(db, outlet, time),
        isServing: servingShift(db, outlet, time) !== undefined,
        done: paysFirst(outlet) ? text.payFirst : text.onBill,
      }),
    );
  });

  route.open.post(
    '/m/qr/:token/basket',
    { who, query, prepare, body: GuestBasket, answer: BasketAnswer },
    (call) => {
      const { db, outlet } = call.ready ?? refuse(404, 'not_found');
      const lang = languageOf(call);
      const basket = priceBasket(db, outlet, call.body.lines, new Date(call.now));
      return basket.kind === 'priced' ? basketAnswer(basket, lang) : { trouble: troubleText(basket, lang) };
    },
  );

  route.open.post(
    '/m/qr/:token',
    {
      who,
      query,
      body: GuestOrder,
      answer: GuestOrderAnswer,
      prepare: async (call) => {
        const found = await prepare(call);
        if (found) call.countAttempt(`guests' orders ${found.table.id}`, ORDERS);
        return found;
      },
    },
    (call) => {
      const { ready, body, now, events, afterCommit } = call;
      const { db, ...place } = ready ?? refuse(404, 'not_found');
      const { client_event_id } = body;
      const known = db.first(guestRounds, { client_event_id });
      if (known) return { order_number: known.order_number };

      const lang = languageOf(call);
      const time = new Date(now);
      const shift = servingShift(db, place.outlet, time);
      if (!shift) return { trouble: MENU_TEXTS[lang].closed };
      const basket = priceBasket(db, place.outlet, body.lines, time);
      if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
      const serving = {
        db,
        now,
        isFromQueue: false,
        publish: (outletId: string | null, event: Parameters<typeof events.publish>[0]['event']) =>
          afterCommit(() => events.publish({ tenantId: db.tenantId!, outletId, event })),
      };
      return { order_number: takeOrder(serving, place, shift, { client_event_id, lines: basket.lines }) };
    },
  );
});

type Scan = OpenCall & { params: { token: string } };

function find(store: Store, token: string): Found | undefined {
  for (const tenantId of store.locate(qrCodes, { token })) {
    const db = store.business(tenantId);
    const code = db.first(qrCodes, { token, is_active: true, mode: 'self_order' });
    const table = code?.table_id && db.find(floorTables, code.table_id);
    const outlet = table && db.find(outlets, table.outlet_id);
    if (table && !table.archived_at && outlet && !outlet.archived_at) return { db, outlet, table };
  }
  return undefined;
}

const languageOf = (call: OpenCall & { query: GuestLanguage }): ContactLocale =>
  call.query.lang ?? readerLanguage(call);

/** Nobody finds a table by searching for it. */
const hidden = ({ type, content, headers }: FileAnswer): FileAnswer =>
  new FileAnswer(type, content, { ...headers, 'X-Robots-Tag': 'noindex' });
