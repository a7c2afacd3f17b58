/*
 * Turns a guest's site request into a takeaway bill with its kitchen round, and answers the till
 * that pressed. The checks come first: a repeat of the winning press, a lapse, a request already
 * answered, dishes that have run out. Only then are the order, its lines and the round written,
 * the request marked as accepted and the changes announced. First and repeated answers are put
 * together by the same function from what is stored.
 */
import { randomUUID } from 'node:crypto';
import type { KitchenPrintMode } from '@meradin/wire/bills/bills';
import type { AcceptedSiteOrder } from '@meradin/wire/guests/siteRequests';
import type { Static } from 'typebox';
import { addLines } from '../bills/addLines.ts';
import { announce } from '../bills/announce.ts';
import { goesToDisplay } from '../bills/kitchen.ts';
import { insertOrder } from '../bills/newOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { figuresOfBill } from '../bills/workedOut.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { kitchenPrints } from '../kitchen/printJobs.ts';
import { outlets } from '../outlet/outlets.ts';
import { guestDishes } from './guestMenu.ts';
import { guestRounds } from './roundRows.ts';
import { sendRound } from './sendRound.ts';
import { type SiteRequestRow, siteRequests } from './siteRows.ts';
import { hasLapsed } from './siteView.ts';

interface Press {
  accept_tap: string;
  kitchen_print_client_mode?: Static<typeof KitchenPrintMode>;
}

/** Makes the order a bill and sends it to the kitchen. One press does so once, however often it arrives. */
export function acceptOrder(call: BusinessCall, request: SiteRequestRow, press: Press): AcceptedSiteOrder {
  const { db, now, publish } = call;
  // Comes before the other checks, so that a press sent again still gets its order after the
  // status has changed. Another till brings another accept_tap and falls through to a 409.
  if (request.status === 'accepted' && request.accept_tap === press.accept_tap) {
    return answerFor(db, request, db.get(orders, request.order_id!), true);
  }
  if (hasLapsed(request, now)) refuse(409, 'site_request_expired');
  if (request.status !== 'open') refuse(409, 'site_request_taken');
  const outlet = db.get(outlets, request.outlet_id);
  // Checked before anything is written: a refusal leaves the request open, with no bill begun.
  const gone = soldOutSince(db, request);
  if (gone.length > 0) refuse(422, 'site_order_items_unavailable', { items: gone });

  const { id: event, outlet_id, contact_name: customer_name } = request;
  const asked = { client_event_id: event, outlet_id, customer_name, lines: [] };
  const order = insertOrder(call, { ...asked, fulfillment_type: 'takeaway' }, outlet, {
    source: 'site',
    wanted_at: request.wanted_at,
  });
  // Shared by the lines, as their batchId, and the round, so both must get the same one.
  const id = randomUUID();
  // They pay what the page said when they ordered.
  const ordered_ago_s = Math.max(0, Math.round((Date.parse(now) - Date.parse(request.created_at)) / 1000));
  const ordered = request.bill_lines.map((line) => ({ ...line, ordered_ago_s }));
  const lines = addLines(call, ordered, {
    orderId: order.id,
    batchId: id,
    sentAt: now,
    toDisplay: goesToDisplay(outlet, press),
  });
  sendRound(call, outlet, order, lines, { id, client_event_id: event, table_code: '' });
  const { accept_tap } = press;
  const accepted = db.update(siteRequests, event, { status: 'accepted', accept_tap, order_id: order.id });
  announce(call, order, 'order.created');
  publish(outlet_id, { kind: 'site_requests_changed' });
  return answerFor(db, accepted, order, false);
}

const answerFor = (
  db: Db,
  { lines }: SiteRequestRow,
  order: OrderRow,
  isRepeat: boolean,
): AcceptedSiteOrder => ({
  order_id: order.id,
  order_number: order.order_number,
  total_minor: figuresOfBill(db, order).grand_total,
  idempotent: isRepeat,
  same_tap: isRepeat,
  kitchen_print_owner: isPrintedByDisplay(db, order) ? 'kitchen' : 'cashier',
  lines,
});

const isPrintedByDisplay = (db: Db, { id }: OrderRow): boolean => {
  // Goes from order to round to print job. If either is not there, or by_tills is set, the cashier
  // prints.
  const round = db.first(guestRounds, { order_id: id });
  const job = round && db.first(kitchenPrints, { round: round.id });
  return job !== undefined && !job.by_tills;
};

/** By their names: what they can't get at the hour at which they come. */
function soldOutSince(db: Db, { outlet_id, created_at, wanted_at, lines }: SiteRequestRow): string[] {
  const ids = lines.map(({ item_id }) => item_id);
  const asked = { channel: 'takeaway', ids, hours: [new Date(wanted_at)] } as const;
  const sizes = guestDishes(db, db.get(outlets, outlet_id), new Date(created_at), asked).flatMap(
    (dish) => dish.sizes,
  );
  // Adds up the lines of one size, since each alone could still fit: lines of 2 and 1 with 2 left
  // need 3, so both count as gone.
  const isThere = ({ variant_id }: { variant_id?: string }) => {
    const wanted = lines.filter((line) => line.variant_id === variant_id);
    const count = wanted.reduce((sum, { quantity }) => sum + quantity, 0);
    return sizes.some(({ size, left }) => size.id === variant_id && count <= left);
  };
  return [...new Set(lines.filter((line) => !isThere(line)).map(({ name }) => name))];
}
