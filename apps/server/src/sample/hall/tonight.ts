/*
 * Puts guests at the tables for the first evening and holds the two steps that the past games
 * share with it. addGame opens an order and a rental session for one unit; billGame turns the time
 * of a stopped session into bill lines. addPlay joins them: a stopped game is billed and left
 * unpaid, while a running one gets the dishes of its package and, if it has a package, an alarm.
 * Session times are whole seconds, while orders and bookings take ISO text. The rental
 * configuration must exist before any of it.
 */
import { randomUUID } from 'node:crypto';
import { packageDishes } from '@meradin/domain/rental/bill/packageDishes';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { buildRentalTerms } from '@meradin/domain/rental/session/terms';
import type { RentalMode } from '@meradin/domain/rental/types';
import { addLines } from '../../bills/addLines.ts';
import { nextNumber } from '../../bills/newOrder.ts';
import { orders } from '../../bills/rows.ts';
import { reservations } from '../../booking/rows.ts';
import { itemVariants } from '../../catalog/itemRows.ts';
import { users } from '../../core/identity.ts';
import { billTime, priceAt } from '../../rental/billTime.ts';
import { rentalConfigOf } from '../../rental/configStore.ts';
import { type RentalSessionRow, rentalEvents, rentalSessions } from '../../rental/rows.ts';
import type { SampleShop } from '../sampleShop.ts';

const MINUTE = 60;

interface Guests {
  unit: string;
  guest: string;
  packageName?: string | undefined;
}

/**
 * A null stopped_at means that the game is still running.
 */
interface Game extends Guests {
  started_at: number;
  stopped_at: number | null;
  startedBy: string;
}

/**
 * Times count back from now, so the evening looks the same whenever the sample is made.
 */
interface Play extends Guests {
  minutesAgo: number;
  /** Stopped so many minutes ago, and not paid yet. */
  stoppedAgo?: number;
}

/**
 * The last one played from 130 to 4 minutes ago, which makes 126 minutes to bill.
 */
const PLAYING: Play[] = [
  { unit: 'Meja 1', guest: 'Bang Ucok', minutesAgo: 72 },
  // Its alarm rings while a newcomer looks at the board.
  {
    unit: 'Ruang 1',
    guest: 'Keluarga Hartono',
    minutesAgo: 115,
    packageName: 'Paket 2 jam + kentang goreng',
  },
  { unit: 'Meja 4', guest: 'Reza', minutesAgo: 130, stoppedAgo: 4 },
];

/** Who plays when the hall is opened for the first time. */
export function addTonight(shop: SampleShop): void {
  const now = Math.floor(shop.now.getTime() / 1000);
  for (const play of PLAYING) addPlay(shop, play, now);
  const { db, outlet } = shop;
  // No game in PLAYING uses this unit, so it is free when the booking falls due in two hours.
  const unit = rentalConfigOf(db).units.find(({ code }) => code === 'Meja VIP 1')!;
  db.insert(reservations, {
    outlet_id: outlet.id,
    table_id: unit.table_id,
    reserved_for: new Date((now + 120 * MINUTE) * 1000).toISOString(),
    contact_name: 'Pak Darmawan',
    party_size: 4,
    status: 'booked',
  });
}

/** A game on a bill of its own, without its time. */
export function addGame(
  { db, outlet }: SampleShop,
  { unit: wanted, guest, packageName, started_at, stopped_at, startedBy }: Game,
) {
  const config = rentalConfigOf(db);
  const unit = config.units.find(({ code }) => code === wanted)!;
  // An unknown package name finds nothing and gives an open game without any error, so names must
  // match the configuration exactly.
  const sold = config.packages.find(({ name }) => name === packageName);
  // Snapshot and terms are both built for the moment of the start, and the session keeps them with
  // it, so that later billing can work from what was agreed then.
  const snapshot = buildRentalSnapshot(config, unit.table_id, started_at);
  const terms = buildRentalTerms(
    config,
    unit.table_id,
    sold?.id ?? null,
    started_at,
    menuPrices({ db }),
    snapshot,
  );
  // The bill starts with all sums at zero; the time is added by billGame once the game is over.
  const order = db.insert(orders, {
    outlet_id: outlet.id,
    ...nextNumber(db, outlet.id),
    client_event_id: randomUUID(),
    status: 'open',
    source: 'cashier',
    vertical: outlet.vertical,
    customer_name: guest,
    table_id: unit.table_id,
    fulfillment_type: 'dine_in',
    opened_by_user_id: startedBy,
    opened_at: new Date(started_at * 1000).toISOString(),
    subtotal: 0,
    tax_total: 0,
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: 0,
    grand_total: 0,
    terms: {},
  });
  const mode: RentalMode = sold ? 'package' : 'open';
  const session = db.insert(rentalSessions, {
    outlet_id: outlet.id,
    table_id: unit.table_id,
    order_id: order.id,
    made_bill: true,
    status: stopped_at ? 'stopped' : 'running',
    mode,
    package_id: sold?.id ?? null,
    guest_name: guest,
    started_by: startedBy,
    terms: { ...terms },
    snapshot: { ...snapshot },
    started_at,
    stopped_at,
  });
  // The terms and snapshot go back as they were built, for addPlay to read the dishes from.
  return { order, session, sold, agreed: { terms, snapshot } };
}

/** Puts the time of a game that is over onto its bill. */
export function billGame({ db }: Pick<SampleShop, 'db'>, session: RentalSessionRow): void {
  // The session must have been stopped; a running one has no time to bill up to.
  const stopped_at = session.stopped_at!;
  const event = { session_id: session.id, client_event_id: randomUUID(), type: 'stopped', at: stopped_at };
  // The clock is set to the end of the game, so that a game of last week is not billed as of
  // today. Nothing is published.
  const telling = { db, now: new Date(stopped_at * 1000).toISOString(), publish: () => {} };
  const price = priceAt(db, session, stopped_at);
  // The lines are billed under the id of the event that is stored right after. The event has to
  // wait, because its payload lists the ids of those lines.
  const time_line_ids = billTime(telling, session, price, { eventId: event.client_event_id, at: stopped_at });
  db.insert(rentalEvents, { ...event, payload: { time_line_ids } });
  db.update(rentalSessions, session.id, { time_line_ids });
}

function addPlay(shop: SampleShop, play: Play, now: number): void {
  const { db } = shop;
  const started_at = now - play.minutesAgo * MINUTE;
  const { order, session, sold, agreed } = addGame(shop, {
    ...play,
    started_at,
    stopped_at: play.stoppedAgo === undefined ? null : now - play.stoppedAgo * MINUTE,
    startedBy: db.first(users, { role: 'cashier' })!.id,
  });
  // A stopped game ends here, with no dishes and no alarm; its order stays open.
  if (session.stopped_at !== null) {
    billGame(shop, session);
    return;
  }
  // The kitchen has brought them long ago.
  const sentAt = order.opened_at;
  const telling = { db, publish: () => {}, isFromQueue: false };
  const round = { orderId: order.id, batchId: randomUUID(), sentAt, toDisplay: false };
  // Dated to the opening of the bill and kept off the kitchen display.
  addLines(telling, packageDishes(agreed.terms, agreed.snapshot, started_at), round);
  // For a package of 120 minutes that began 115 minutes ago, the alarm is five minutes ahead of
  // now. An open game has no agreed end and so gets none.
  const alarm_at = sold ? started_at + sold.duration_min * MINUTE : null;
  if (alarm_at === null) return;
  const event = { session_id: session.id, client_event_id: randomUUID(), type: 'alarm_set', at: started_at };
  db.insert(rentalEvents, { ...event, payload: { alarm_at } });
  db.update(rentalSessions, session.id, { alarm_at });
}

/**
 * Looked up by variant id, as packages name their dishes by variant.
 */
function menuPrices({ db }: Pick<SampleShop, 'db'>) {
  // The same 10% that addHallPlace sets as pb1_rate, on prices without tax. It is written out here
  // and not read from the outlet, so the two have to be changed together.
  const taxed = { taxCode: 'PB1', taxBp: 1_000, taxInclusive: false };
  return Object.fromEntries(
    db
      .list(itemVariants)
      .map(({ id, item_id: itemId, unit_price_minor: unitPrice }) => [id, { ...taxed, itemId, unitPrice }]),
  );
}
