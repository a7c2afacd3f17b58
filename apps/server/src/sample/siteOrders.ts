/*
 * Makes guest requests: open food orders that expire, a table reservation without a basket, and a
 * food order already accepted. A guest's wish is turned into item and size ids, priced by
 * priceBasket as takeaway and stored with the quoted total. The accepted request is tied to an
 * open takeaway order, which must exist before this runs. Times are reckoned from now.
 */
import { randomUUID } from 'node:crypto';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orders } from '../bills/rows.ts';
import { businessDefaults, catalogItems } from '../catalog/catalogItems.ts';
import { items } from '../catalog/itemRows.ts';
import { priceBasket } from '../guests/guestBasket.ts';
import { siteRequests } from '../guests/siteRows.ts';
import { siteLines } from '../guests/siteWish.ts';
import type { SampleShop } from './sampleShop.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 1440 * MINUTE_MS;

interface Guest {
  name: string;
  phone: string;
  /** Longer than real guests wait, so that whoever has just started finds them. */
  minutesLeft: number;
  /**
   * In minutes from now, like minutesLeft.
   */
  wantedIn: number;
  ordered: [dish: string, quantity: number, size?: string][];
}

const GUESTS: Guest[] = [
  {
    name: 'Dina Safitri',
    phone: '+6281211110011',
    minutesLeft: 45,
    wantedIn: 60,
    ordered: [
      ['Croissant Mentega', 2],
      ['Kafe Latte', 1, 'Besar'],
    ],
  },
  {
    name: 'Pak Anton',
    phone: '+6281211110012',
    minutesLeft: 120,
    wantedIn: 150,
    ordered: [['Es Teh Lemon', 3]],
  },
];

/** What has come from the café's own page: two orders and a reservation to answer, and an order to be fetched. */
export function addSiteOrders({ db, outlet, now }: SampleShop): void {
  const at = (minutes: number) => new Date(now.getTime() + minutes * MINUTE_MS).toISOString();
  // Archived items are left out, so a dish has to be on the current menu to be found.
  const menu = catalogItems(db, db.list(items, { archived_at: null }), businessDefaults(db, ''));
  const request = ({ name, phone, wantedIn, ordered }: Omit<Guest, 'minutesLeft'>) => {
    // A dish that isn't found throws; a size that isn't found falls back to the first variant.
    const picks = ordered.map(([dish, quantity, wanted]) => {
      const { id, variants = [] } = menu.find(({ name_localized }) => name_localized['id-ID'] === dish)!;
      const size =
        variants.find(({ name_localized }) => name_localized?.['id-ID'] === wanted) ?? variants[0]!;
      return { item_id: id, size_id: size.id, option_ids: [], quantity };
    });
    const basket = priceBasket(db, outlet, picks, now, { channel: 'takeaway' });
    // Stops with the guest's name and the reason, since only a priced basket has the lines and
    // total needed below.
    if (basket.kind !== 'priced') throw new Error(`${name} can't order that: ${basket.kind}`);
    return {
      outlet_id: outlet.id,
      client_event_id: randomUUID(),
      kind: 'food_order' as const,
      contact_name: name,
      contact_phone: phone,
      wanted_at: at(wantedIn),
      ...siteLines(basket.lines),
      quote_total_minor: basket.totals.totalRounded,
    };
  };
  for (const guest of GUESTS) {
    // Only the open food orders get an end; the reservation and the accepted order are written
    // without one.
    const expires_at = at(guest.minutesLeft);
    db.insert(siteRequests, { ...request(guest), status: 'open', created_at: at(-2), expires_at });
  }
  db.insert(siteRequests, {
    outlet_id: outlet.id,
    client_event_id: randomUUID(),
    kind: 'table_reservation',
    status: 'open',
    contact_name: 'Bu Lestari',
    contact_phone: '+6281211110014',
    party_size: 6,
    note: 'Ulang tahun, minta meja di teras',
    wanted_at: tomorrowAt(outlet, now, 19),
    created_at: at(-20),
    lines: [],
    bill_lines: [],
  });
  // With no such order, reading order.id below throws.
  const order = db.first(orders, { outlet_id: outlet.id, status: 'open', fulfillment_type: 'takeaway' })!;
  const fetched = request({
    name: 'Yulia',
    phone: '+6281211110013',
    wantedIn: 10,
    ordered: [
      ['Es Kopi Susu Aren', 2],
      ['Es Americano', 1, 'Besar'],
    ],
  });
  // The order takes the guest's name and the source 'site', so that it agrees with the accepted
  // request that points to it.
  db.update(orders, order.id, { source: 'site', customer_name: fetched.contact_name });
  db.insert(siteRequests, { ...fetched, status: 'accepted', order_id: order.id, created_at: at(-15) });
}

function tomorrowAt(outlet: Outlet, now: Date, hour: number): string {
  const offset = utcOffsetOf(outlet) * MINUTE_MS;
  // Shifts to local time, cuts down to midnight and shifts back to UTC. With an offset of 420
  // minutes, 20:00 UTC is already 03:00 of the next local day, so today begins at 17:00 UTC, and
  // 19:00 tomorrow lies 40 hours ahead.
  const today = Math.floor((now.getTime() + offset) / DAY_MS) * DAY_MS - offset;
  // Adds a plain 24 hours, so today's offset is taken to hold tomorrow as well.
  return new Date(today + DAY_MS + hour * 60 * MINUTE_MS).toISOString();
}
