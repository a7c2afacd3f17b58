/*
 * Serves an HTML page that plays the marketplace's side for shops on the 'fake' platform: placing
 * orders, moving them along and linking listings to variants. Each post finds the business through
 * the id in its body, passes the event to hearOfOrder or linkListing, and answers with the page
 * drawn afresh. The page keeps no state of its own; what it shows is read from the tables on each
 * request. actsFor both draws the buttons and checks what they send, so the two can't drift apart.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { OneOf } from '@meradin/wire/fields';
import Type from 'typebox';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { escaped, pageAnswer, readerLanguage } from '../core/answer/page.ts';
import type { OpenCall, Telling } from '../core/call.ts';
import { publishIn } from '../core/publishIn.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { PageKey } from '../core/thisMachine.ts';
import { hearOfOrder, linkListing, type OrderNews } from './hearOfOrder.ts';
import {
  type MarketplaceOrderRow,
  marketplaceLines,
  marketplaceListings,
  marketplaceOrders,
  marketplaceShops,
  type ShopRow,
} from './rows.ts';
import { TRIAL_TEXTS } from './trialTexts.ts';

/**
 * Spread into the post routes as well, so that they ask for the same key in the query as the page
 * itself.
 */
const TRIAL = {
  who: { anyone: 'Whoever sits at the server tries out online orders.' },
  thisMachineOnly: true,
  query: PageKey,
} as const;
const PATH = '/v1/trial-marketplace';
const SHOWN = 20;
const HOUR_MS = 3_600_000;

/**
 * The one list behind the body check and the Act type. A new act here doesn't compile until AFTER
 * has an entry for it.
 */
const ACTS = ['ship', 'askCancel', 'refuseCancel', 'cancel', 'arrive', 'return'] as const;
type Act = (typeof ACTS)[number];

const NewTrialOrder = Type.Object({
  shop: Type.String(),
  /** Made with the page: pressed twice, the button orders once. */
  number: Type.String({ minLength: 1, maxLength: 20 }),
  listing: Type.String(),
  units: Type.Integer({ minimum: 1, maximum: 99 }),
  /** Until the courier must have it; below zero it is late. */
  hours: Type.Integer({ minimum: -99, maximum: 999 }),
  note: Type.String({ maxLength: 200 }),
});
const Step = Type.Object({ order: Type.String(), act: OneOf(ACTS) });
const Link = Type.Object({ listing: Type.String(), size: Type.String() });

/** A marketplace to try things out with: what buyers, couriers and its own pages do otherwise. */
export const trialMarketplaceRoutes = resource('trial_marketplace', (route) => {
  route.open.get(PATH, TRIAL, trialPage);

  route.open.post(`${PATH}/order`, { ...TRIAL, body: NewTrialOrder }, (call) => {
    const { shop: id, number, listing, units, hours, note } = call.body;
    const { telling, row: shop } = findAt(call, marketplaceShops, id);
    // The news names goods by the marketplace's external_id, so our own listing id is translated
    // first.
    const { external_id } = telling.db.get(marketplaceListings, listing);
    // The number was drawn into the form, so a second press sends the same one and finds the order
    // already there. It then gets the page back without an error.
    const isKnown = telling.db.first(marketplaceOrders, { shop_id: shop.id, external_order_no: number });
    if (!isKnown) {
      // The deadline counts from call.now: hours of 24 gives a day to ship, and -2 makes an order
      // that was due two hours ago.
      hearOfOrder(telling, shop, {
        external_order_no: number,
        status: 'to_pack',
        ordered_at: call.now,
        buyer_note: note.trim(),
        ship_by_at: new Date(Date.parse(call.now) + hours * HOUR_MS).toISOString(),
        buyer_city: 'Jakarta',
        lines: [{ external_id, quantity: units }],
      });
    }
    return trialPage(call);
  });

  route.open.post(`${PATH}/step`, { ...TRIAL, body: Step }, (call) => {
    const { telling, row: order } = findAt(call, marketplaceOrders, call.body.order);
    // A page left open may still show buttons from before the order moved on. Such an act is
    // passed over and the answer shows the order as it stands now.
    if (actsFor(order).includes(call.body.act)) {
      const shop = telling.db.get(marketplaceShops, order.shop_id);
      // The act is spread last, so it overrides what newsOf tells of the present state. For 'ship'
      // the lines, note and deadline are told again unchanged, while status becomes 'shipped' and
      // a courier is added.
      hearOfOrder(telling, shop, { ...newsOf(telling.db, order), ...AFTER[call.body.act] });
    }
    return trialPage(call);
  });

  route.open.post(`${PATH}/link`, { ...TRIAL, body: Link }, (call) => {
    const { telling, row: listing } = findAt(call, marketplaceListings, call.body.listing);
    // The variant is looked up in the business that owns the listing, because telling.db belongs
    // to that one.
    linkListing(telling, listing, telling.db.get(itemVariants, call.body.size).id);
    return trialPage(call);
  });
});

type Found = typeof marketplaceShops | typeof marketplaceOrders | typeof marketplaceListings;

/** The page stands above all businesses, and an id says which one is meant. */
function findAt<T extends Found>(call: OpenCall, table: T, id: string) {
  const { store, now } = call;
  // The default runs only when locate gives an empty list, so an id that no business has ends in a
  // 404.
  const [tenantId = refuse(404, 'not_found')] = store.locate(table as typeof marketplaceShops, { id });
  const db = store.business(tenantId);
  // Built by hand because an open call belongs to no business: changes are published in the one
  // that was just found.
  const telling: Telling = { db, now, publish: publishIn(call, db) };
  return { telling, row: db.get(table as typeof marketplaceShops, id) as NonNullable<T['row']> };
}

/**
 * Only what an act changes. The step route lays it over the full order, so fields that stay as
 * they are need no mention.
 */
const AFTER: Record<Act, Partial<OrderNews>> = {
  ship: { status: 'shipped', courier: 'Kurir Uji' },
  askCancel: { cancel_requested: true },
  refuseCancel: { cancel_requested: false },
  cancel: { status: 'cancelled' },
  arrive: { status: 'completed' },
  return: { status: 'returned' },
};

function actsFor({ status, cancel_requested }: MarketplaceOrderRow): readonly Act[] {
  // Asking and refusing take turns: an order with an open cancel request offers 'refuseCancel',
  // any other offers 'askCancel'.
  if (status === 'to_pack') return ['ship', cancel_requested ? 'refuseCancel' : 'askCancel', 'cancel'];
  if (status === 'shipped') return ['arrive', 'return'];
  // A completed order can still come back. Cancelled and returned ones are at their end and get no
  // buttons.
  return status === 'completed' ? ['return'] : [];
}

/** The order as the marketplace would tell it again. */
function newsOf(db: Db, order: MarketplaceOrderRow): OrderNews {
  // Read from the stored row, so that the step route starts from the present state and changes
  // nothing but what the act says.
  const { external_order_no, status, ordered_at, cancel_requested, buyer_note, ship_by_at } = order;
  const lines = db.list(marketplaceLines, { marketplace_order_id: order.id });
  return {
    external_order_no,
    status,
    ordered_at,
    cancel_requested,
    buyer_note,
    ship_by_at,
    lines: lines.map(({ listing_id, quantity, cancelled }) => ({
      quantity,
      cancelled,
      external_id: db.get(marketplaceListings, listing_id).external_id,
    })),
  };
}

const form = 'method="post" enctype="multipart/form-data"';

function trialPage(call: OpenCall & { query: PageKey }) {
  const lang = readerLanguage(call);
  const text = TRIAL_TEXTS[lang];
  // locate only names the businesses that have such a shop. The shops themselves are then read in
  // each business's own store, since one business may have several.
  const shops = call.store.locate(marketplaceShops, { platform: 'fake' }).flatMap((tenantId) => {
    const db = call.store.business(tenantId);
    return db
      .list(marketplaceShops, { platform: 'fake' })
      .map((shop) => shopPart(db, shop, { ...call, text }));
  });
  return pageAnswer({ lang, title: text.title, body: shops.join('') || `<p>${text.empty}</p>` });
}

/**
 * The Indonesian texts give the type that the texts of the reader's language have to fit. The key
 * is carried along because every form repeats it in its action.
 */
type Drawing = { query: PageKey; text: (typeof TRIAL_TEXTS)['id'] };

function shopPart(db: Db, shop: ShopRow, { query: { key }, text }: Drawing): string {
  const listings = db.list(marketplaceListings, { shop_id: shop.id });
  const all = db.list(marketplaceOrders, { shop_id: shop.id }, { order: '-ordered_at' });
  // Counts all orders of the shop, not just the SHOWN ones: after 4 orders the form carries
  // TC000005. It stays the same until the page is drawn again, which is what makes a double press
  // harmless.
  const number = `TC${String(all.length + 1).padStart(6, '0')}`;
  const goods = listings.map(
    ({ id, title, price_minor }) =>
      `<option value="${id}">${escaped(title)} · ${formatIDR(price_minor)}</option>`,
  );
  // Each of these gets a form of its own below, which goes away once the listing has a variant.
  const unlinked = listings.filter(({ item_variant_id }) => !item_variant_id);
  return `<article><h2>${escaped(shop.name)}</h2>
<form ${form} action="${PATH}/order?key=${key}">
<input type="hidden" name="shop" value="${shop.id}"><input type="hidden" name="number" value="${number}">
<label>${text.goods}<select name="listing">${goods.join('')}</select></label>
<label>${text.units}<input name="units" type="number" min="1" max="99" value="1" required></label>
<label>${text.hours}<input name="hours" type="number" min="-99" max="999" value="24" required></label>
<label>${text.note}<input name="note" maxlength="200"></label><button>${text.order}</button></form></article>
${unlinked.map((listing) => linkPart(db, listing, { query: { key }, text })).join('')}
${all
  .slice(0, SHOWN)
  .map((order) => orderPart(db, order, { query: { key }, text }))
  .join('')}`;
}

function orderPart(db: Db, order: MarketplaceOrderRow, { query: { key }, text }: Drawing): string {
  const lines = db.list(marketplaceLines, { marketplace_order_id: order.id });
  // An open cancel request is shown in place of the status.
  const state = order.cancel_requested ? text.wantsCancel : text.state[order.status];
  const acts = actsFor(order).map(
    (act) => `<button class="second" name="act" value="${act}">${text.act[act]}</button>`,
  );
  return `<article><h2>${escaped(order.external_order_no)}</h2>
<p>${lines.map(({ quantity, title }) => escaped(`${quantity} × ${title}`)).join('<br>')}</p><p>${state}</p>${
    acts.length > 0
      ? `<form ${form} action="${PATH}/step?key=${key}"><input type="hidden" name="order" value="${order.id}">${acts.join('')}</form>`
      : ''
  }</article>`;
}

/** No till can link a listing, so that it is done here. */
function linkPart(
  db: Db,
  { id, title }: { id: string; title: string },
  { query: { key }, text }: Drawing,
): string {
  // Items that can be sold and aren't archived, by item id. Variants are matched against this map,
  // so those of any other item don't appear.
  const sizes = new Map(
    db.list(items, { is_sellable: true, archived_at: null }).map((item) => [item.id, item]),
  );
  // flatMap lets a variant drop out by giving an empty list: an archived one, or one whose item
  // isn't in the map.
  const choices = db.list(itemVariants).flatMap((size) => {
    const item = sizes.get(size.item_id);
    const name = [item?.name_localized['id-ID'], size.name_localized?.['id-ID']].filter(Boolean).join(' ');
    return item && !size.archived_at ? [`<option value="${size.id}">${escaped(name)}</option>`] : [];
  });
  return `<article><h2>${escaped(title)}</h2><p>${text.unlinked}</p>
<form ${form} action="${PATH}/link?key=${key}"><input type="hidden" name="listing" value="${id}">
<label>${text.item}<select name="size">${choices.join('')}</select></label>
<button class="second">${text.link}</button></form></article>`;
}
