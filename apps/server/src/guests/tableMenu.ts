import { tableTitle } from '@meradin/domain/text/tableTitle';
import {
  BasketAnswer,
  GuestBasket,
  GuestLanguage,
  GuestOrder,
  GuestOrderAnswer,
} from '@meradin/wire/guests/guestOrders';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import { languageOf, pageAnswer } from '../core/answer/page.ts';
import type { AttemptLimit } from '../core/attempts.ts';
import type { OpenCall } from '../core/call.ts';
import type { OpenCallers } from '../core/callers.ts';
import { tenants } from '../core/identity.ts';
import { publishIn } from '../core/publishIn.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db, Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { qrCodes } from '../tables/qrCodeRows.ts';
import { floorTables } from '../tables/tables.ts';
import { basketAnswer, leftOutText, totalChanged, troubleText } from './basketAnswer.ts';
import { addedToPrices, priceBasket } from './guestBasket.ts';
import { guestDishes } from './guestMenu.ts';
import {
  dishesFromGuests,
  type GuestPlace,
  orderedBefore,
  paysFirst,
  tableOfGuests,
  takeOrder,
  whoServes,
} from './guestOrder.ts';
import { menuPage } from './menuPage.ts';
import { MENU_TEXTS } from './menuTexts.ts';
import { guestRounds } from './roundRows.ts';
import { tablesPage } from './tablesPage.ts';

const who: OpenCallers = {
  anyone: 'Guests have no sign-in. The code stands on their table and can’t be guessed.',
};
const query = GuestLanguage;

/** Of addresses that look for codes. A right one takes its try back: a whole café may share one address. */
const GUESSES = { burst: 60, burstSeconds: 60 };
/** Of one table, without a pause: each request works out the whole menu. */
const REQUESTS = { burst: 600, burstSeconds: 20 };
/** More than the largest table sends from one address. Who has photographed its code uses up only their own. */
const ORDERS = { burst: 30, burstSeconds: 300 };
/** From wherever they come. */
const ORDERS_OF_TABLE = { burst: 90, burstSeconds: 300 };
/** Six for each of twenty guests. For more the kitchen wants to hear it from the staff. */
const MOST_DISHES = 120;

interface Found extends Omit<GuestPlace, 'table'> {
  db: Db;
  /** Missing for a waiter who has not said yet whose order it is. */
  table?: FloorTable;
}

const atTable = (found: Found | undefined): GuestPlace & { db: Db } => {
  const { table, ...place } = found ?? refuse(404, 'not_found');
  return { ...place, table: table ?? refuse(404, 'not_found') };
};

/** What a guest's phone shows who scans the code of a table, and a waiter's who has one of their own. */
export const tableMenuRoutes = resource('table_menu', (route) => {
  const open = (path: '/m/qr/:token' | '/m/qr/:token/at/:table_id') => {
    route.open.get(path, { who, query, prepare: scan }, (call) => {
      const { ready: found, now } = call;
      const lang = languageOf(call);
      const text = MENU_TEXTS[lang];
      // Codes that were switched off look like those that never were.
      if (!found) return hidden(pageAnswer({ lang, title: text.unknown, body: `<p>${text.askNew}</p>` }));
      const { db, outlet, table, waiter } = found;
      if (!table) return hidden(tablesPage(db, { outlet, waiter, lang, token: call.params.token }));
      const time = new Date(now);
      const ordered = orderedBefore({ db, now }, { outlet, table, waiter }, undefined);
      const dishes = guestDishes(db, outlet, time, { ordered });
      return hidden(
        menuPage(db, {
          lang,
          title: db.get(tenants, db.tenantId!).display_name,
          place: [tableTitle(table.code, text.table), waiter].filter(Boolean).join(' · '),
          back:
            waiter === undefined ? undefined : `../../${encodeURIComponent(call.params.token)}?lang=${lang}`,
          text: paysFirst(outlet) ? { ...text, order: text.orderThenPay } : text,
          dishes,
          leftOut: leftOutText(addedToPrices(db, outlet, dishes, { now: time, channel: 'dine_in' }), lang),
          isServing: whoServes(db, outlet, time) !== undefined,
          paysFirst: paysFirst(outlet),
          // A waiter's next order there may be for other guests.
          goesOn: !paysFirst(outlet) && waiter === undefined,
        }),
      );
    });

    route.open.post(
      `${path}/basket` as const,
      { who, query, prepare: scan, body: GuestBasket, answer: BasketAnswer },
      (call) => {
        const { db, ...scanned } = atTable(call.ready);
        const lang = languageOf(call);
        const { now, body } = call;
        const place = { ...scanned, table: tableOfGuests({ db, now }, scanned, body.after) };
        const ordered = orderedBefore({ db, now }, place, body.after);
        const basket = priceBasket(db, place.outlet, body.lines, new Date(now), { ordered });
        if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
        const isByGuests = place.waiter === undefined;
        const title = tableTitle(place.table.code, MENU_TEXTS[lang].table);
        return { ...basketAnswer(basket, lang), ...(isByGuests && { place: title }) };
      },
    );

    route.open.post(
      path,
      {
        who,
        query,
        body: GuestOrder,
        answer: GuestOrderAnswer,
        prepare: (call) =>
          scan(call, ({ id }) => ({
            [`guests' orders ${id} ${call.address}`]: ORDERS,
            [`guests' orders ${id}`]: ORDERS_OF_TABLE,
          })),
      },
      (call) => {
        const { ready, body, now } = call;
        const { db, ...scanned } = atTable(ready);
        const place = { ...scanned, table: tableOfGuests({ db, now }, scanned, body.after) };
        const { client_event_id } = body;
        const known = db.first(guestRounds, { client_event_id });
        if (known) return { order_number: known.order_number };

        const lang = languageOf(call);
        const time = new Date(now);
        const server = whoServes(db, place.outlet, time);
        if (!server) return { trouble: MENU_TEXTS[lang].closed };
        const ordered = orderedBefore({ db, now }, place, body.after);
        const basket = priceBasket(db, place.outlet, body.lines, time, { ordered });
        if (basket.kind !== 'priced') return { trouble: troubleText(basket, lang) };
        const risen = totalChanged(basket, body.total, lang);
        if (risen) return risen;
        const wanted = basket.lines.reduce((sum, { bill }) => sum + bill.quantity, 0);
        const isUnwatched = place.waiter === undefined && !paysFirst(place.outlet);
        if (isUnwatched && dishesFromGuests(db, place) + wanted > MOST_DISHES) {
          return { trouble: MENU_TEXTS[lang].tooMany };
        }
        const serving = { db, now, isFromQueue: false, publish: publishIn(call, db) };
        return {
          order_number: takeOrder(serving, place, server, {
            client_event_id,
            lines: basket.lines,
            after: body.after,
          }),
        };
      },
    );
  };
  open('/m/qr/:token');
  open('/m/qr/:token/at/:table_id');
});

type Scan = OpenCall & { params: { token: string; table_id?: string } };

/** Counts each request, in one go: on an old disk each write takes a while, and guests press "+" all evening. */
async function scan(
  { store, params, address, countAttempts }: Scan,
  ofTable: (table: FloorTable) => Record<string, AttemptLimit> = () => ({}),
): Promise<Found | undefined> {
  const found = find(store, params);
  countAttempts({
    [`table codes ${address}`]: { ...GUESSES, isRight: found !== undefined },
    ...(found && { [`guests at ${found.table?.id ?? found.outlet.id}`]: REQUESTS }),
    ...(found?.table && ofTable(found.table)),
  });
  return found;
}

function find(store: Store, { token, table_id }: Scan['params']): Found | undefined {
  for (const tenantId of store.locate(qrCodes, { token })) {
    const db = store.business(tenantId);
    const code = db.first(qrCodes, { token, is_active: true });
    const outlet = code && db.find(outlets, code.outlet_id);
    if (!outlet || outlet.archived_at) continue;
    const isWaiter = code.mode === 'waiter';
    const waiter = isWaiter ? (code.label ?? '') : undefined;
    // The code of a table is good for that table only.
    const id = isWaiter ? table_id : table_id === undefined ? code.table_id : undefined;
    const table = db.find(floorTables, id);
    if (table && !table.archived_at && table.outlet_id === outlet.id) return { db, outlet, table, waiter };
    if (isWaiter && table_id === undefined) return { db, outlet, waiter };
  }
  return undefined;
}

/** Nobody finds a table by searching for it. */
const hidden = ({ type, content, headers }: FileAnswer): FileAnswer =>
  new FileAnswer(type, content, { ...headers, 'X-Robots-Tag': 'noindex' });
