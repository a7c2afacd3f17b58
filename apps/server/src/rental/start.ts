import { packageDishes } from '@meradin/domain/rental/bill/packageDishes';
import { roundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import { ticketsLeft } from '@meradin/domain/rental/bill/ticketsAt';
import type { RentalPackage } from '@meradin/domain/rental/config';
import { newPlayerLabel } from '@meradin/domain/rental/session/playerLabel';
import type { NewRentalSession, RentalBill, StartedRental } from '@meradin/wire/rental/rentalSessions';
import { addLines } from '../bills/addLines.ts';
import { announce } from '../bills/announce.ts';
import { goesToDisplay } from '../bills/kitchen.ts';
import { isStanding } from '../bills/lines.ts';
import { insertOrder } from '../bills/newOrder.ts';
import { ifOpen, isOpen, orderOfGuests } from '../bills/openOrder.ts';
import { type OrderRow, orderItems, orders } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import { devices } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { sendToKitchen } from '../kitchen/sendToKitchen.ts';
import { outlets } from '../outlet/outlets.ts';
import { authorOf } from '../session/approvals.ts';
import { floorTables } from '../tables/tables.ts';
import { agreedTerms, noteCheaperTerms } from './agreedTerms.ts';
import { billTicket, priced, timeOfPlayer } from './billTime.ts';
import { takeUnit } from './cleaning.ts';
import { rentalPackages, rentalUnits } from './configRows.ts';
import { playerView } from './players.ts';
import { usableLots } from './prepaid/lots.ts';
import { LIVE, type RentalPlayerRow, type RentalSessionRow, rentalPlayers, rentalSessions } from './rows.ts';
import { note, pricedOf, refuseLate, secondOf, sessionOf, whoPlays } from './session.ts';
import type { AgreedTerms } from './toldTerms.ts';

/** No till keeps a start for longer: its clock was wrong. */
const KEPT_SECONDS = 60 * 86_400;

type Start = Omit<NewRentalSession, 'terms'> &
  Partial<Pick<NewRentalSession, 'terms'>> & {
    /** The package that guests had booked, as it was then. */
    booked?: RentalPackage | null;
  };

/** Starts a session on a unit that nobody plays on. */
export function startRental(call: BusinessCall, body: Start): StartedRental {
  const { db, publish, now } = call;
  const unit = db.get(floorTables, body.table_id);
  const known = db.find(rentalSessions, body.session_id);
  if (known) refuseLate(db, known);
  const arrival = secondOf(now);
  const told = body.started_at_device + arrival - body.device_sent_at;
  const started_at = told > arrival - KEPT_SECONDS ? Math.min(told, arrival) : arrival;
  const rival = rivalOf(call, unit.id, started_at, body.has_played);

  const memberId = body.member_customer_id ? db.get(customers, body.member_customer_id).id : null;
  const kuota_lot_ids = usableLots(db, body.mode === 'open_table' ? [] : body.kuota_lot_ids, {
    customerId: memberId,
    kelasId: db.find(rentalUnits, unit.id)?.kelas_id,
    at: started_at,
  });
  const agreed = agreedTerms(call, { ...body, kuota_lot_ids }, started_at);
  const bill = isClosedMeanwhile(call, body.bill)
    ? { new: { client_event_id: `${body.client_event_id}:bill` } }
    : body.bill;
  const order = billFor(call, unit.outlet_id, bill, started_at, {
    table_id: unit.id,
    customer_id: memberId,
    // Each of several players is found by name among the unpaid bills.
    customer_name:
      body.guest_name?.trim() || (body.mode === 'open_table' && !memberId ? 'Pemain 1' : undefined),
    cashier_user_id: body.cashier_user_id,
  });
  const started = db.insert(rentalSessions, {
    id: body.session_id,
    outlet_id: unit.outlet_id,
    table_id: unit.id,
    order_id: order.id,
    made_bill: 'new' in bill,
    status: rival ? 'conflicted' : 'running',
    conflict_of: rival?.id,
    mode: body.mode,
    package_id: body.package_id,
    member_customer_id: memberId,
    member_at_start: memberId !== null,
    guest_name: body.guest_name,
    started_by: authorOf(call, body.cashier_user_id).id,
    kuota_lot_ids,
    terms: { ...agreed.terms },
    snapshot: { ...agreed.snapshot },
    started_at,
    alarm_at: null,
    changed_by_device_id: body.device_id ? db.get(devices, body.device_id).id : null,
  });
  const session = withAlarm(call, started, body);
  takeUnit(call, session);
  noteCheaperTerms(call, order.id, body, agreed, started_at);
  addDishes(call, order, agreed, started_at, body);

  const isOpenTable = body.mode === 'open_table';
  const ticket =
    isOpenTable && body.ticket_package_id
      ? ticketOf(call, body.ticket_package_id, started_at, body.ticket_told)
      : null;
  const join = (bill: OrderRow, label: string, member: string | null | undefined, eventId: string) => {
    const player = addPlayer(call, session.id, bill, label, member);
    if (ticket) sellTicket(call, session, player, ticket, eventId);
    return player;
  };
  if (isOpenTable) join(order, 'Pemain 1', memberId, body.client_event_id);
  const others = (isOpenTable ? (body.players ?? []) : []).map(({ label, member_customer_id }, index) => {
    const eventId = `${body.client_event_id}:${index}`;
    const own = { new: { client_event_id: eventId } };
    const bill = billFor(call, unit.outlet_id, own, started_at, {
      table_id: unit.id,
      customer_name: label,
      cashier_user_id: body.cashier_user_id,
    });
    return join(bill, label, member_customer_id, eventId);
  });
  publish(unit.outlet_id, { kind: 'rental_board_changed' });
  return {
    session: sessionOf(db, session),
    order_id: order.id,
    players: others.map(({ id, order_id }) => ({ player_id: id, order_id })),
    players_held_back: 0,
  };
}

/** The till may have set an alarm with the start. It rings as long after it as there. */
function withAlarm(
  call: BusinessCall,
  session: RentalSessionRow,
  { alarm_at, started_at_device, client_event_id, device_id }: Start,
): RentalSessionRow {
  const seconds = (alarm_at ?? 0) - started_at_device;
  if (seconds <= 0) return session;
  const { started_at: at } = session;
  const alarm = { alarm_at: at + seconds };
  const event = { client_event_id: `${client_event_id}:alarm`, device_id, type: 'alarm_set', at };
  return note(call, session, { ...event, payload: alarm }, alarm);
}

/**
 * Whoever plays on the unit already. Two tills without a connection may both have started there: the guests of both
 * have played, so a person decides which start is billed.
 */
function rivalOf(
  call: BusinessCall,
  table_id: string,
  startedAt: number,
  hasPlayed = false,
): RentalSessionRow | undefined {
  const { db, isFromQueue } = call;
  const [playing] = whoPlays({ ...call, now: new Date(startedAt * 1000).toISOString() }, { table_id });
  if (playing && !isFromQueue) refuseLate(db, playing);
  // Others may have played there since, and whoever has paid has played all the same.
  if (playing || (call.hasHappened && hasPlayed)) return playing;
  const last = db.first(rentalSessions, { table_id, status: 'stopped' }, { order: '-stopped_at' });
  if (last && (last.stopped_at ?? 0) > startedAt) refuseLate(db, last);
  return playing;
}

/** The till that starts prints them, or the kitchen's device. */
function addDishes(
  call: BusinessCall,
  order: OrderRow,
  agreed: AgreedTerms,
  startedAt: number,
  { client_event_id, kitchen_needs_printer }: Start,
): void {
  const { db } = call;
  const dishes = priced(() => packageDishes(agreed.terms, agreed.snapshot, startedAt));
  if (dishes.length === 0) return;
  const outlet = db.get(outlets, order.outlet_id);
  const sentAt = new Date(startedAt * 1000).toISOString();
  const round = roundOfDishes(client_event_id);
  // The till that starts shows them by the same names until it hears of these.
  const lines = dishes.map((dish, at) => ({ ...dish, local_id: `${round}:${at}` }));
  const added = addLines(call, lines, {
    orderId: order.id,
    batchId: round,
    sentAt,
    toDisplay: goesToDisplay(outlet, { kitchen_print_client_mode: 'cashier' }),
  });
  const { kitchen_print_mode: kitchen_print_client_mode = 'cashier' } = outlet;
  const till = { kitchen_print_client_mode, kitchen_needs_printer };
  sendToKitchen(call, { outlet, lines: added, round, till });
}

interface BillOf {
  table_id?: string;
  customer_id?: string | null;
  customer_name?: string | undefined;
  cashier_user_id?: string | undefined;
}

/** Nobody plays at one outlet on the bill of another. */
export function billHere(call: BusinessCall, outletId: string, orderId: string): OrderRow {
  const order = ifOpen(orderOfGuests(call, orderId));
  return order.outlet_id === outletId ? order : refuse(403, 'outlet_not_accessible');
}

/**
 * Another till may have closed the bill while this one had no connection. They play all the same, at the expense of a
 * bill of their own.
 */
const isClosedMeanwhile = (call: BusinessCall, bill: RentalBill): boolean =>
  call.isFromQueue && 'order_id' in bill && !isOpen(orderOfGuests(call, bill.order_id));

export function billFor(
  call: BusinessCall,
  outletId: string,
  bill: RentalBill,
  second: number,
  of: BillOf = {},
): OrderRow {
  const { db } = call;
  if ('order_id' in bill) return billHere(call, outletId, bill.order_id);
  const opened = {
    client_event_id: bill.new.client_event_id,
    client_created_at: new Date(second * 1000).toISOString(),
    outlet_id: outletId,
    fulfillment_type: 'dine_in' as const,
    lines: [],
    ...of,
  };
  const order = insertOrder(call, opened, db.get(outlets, outletId));
  announce(call, order, 'order.created');
  return order;
}

export const addPlayer = (
  { db }: Pick<BusinessCall, 'db'>,
  session_id: string,
  { id: order_id }: OrderRow,
  label: string,
  memberId: string | null = null,
) =>
  db.insert(rentalPlayers, {
    session_id,
    order_id,
    label,
    member_customer_id: memberId && db.get(customers, memberId).id,
    status: 'playing',
    tickets: [],
  });

/** A ticket as it is sold: a later price doesn't touch it, nor that the business sells it no more. */
export function ticketOf(
  { db, hasHappened }: BusinessCall,
  packageId: string,
  sold_at: number,
  told: NewRentalSession['ticket_told'],
) {
  const sold = db.find(rentalPackages, packageId);
  if (sold?.kind !== 'ticket' || (sold.archived_at && !hasHappened)) {
    return refuse(422, 'rental_config_invalid', { reason: 'unknown_reference', field: 'package_id' });
  }
  const { price, duration_min } = (hasHappened && told) || sold;
  return { sold_at, package_id: sold.id, price, duration_min };
}

/** What a player was told stands. Where the business asks more by now, or gives less time, the owner learns of it. */
function noteCheaperTicket(db: Db, order_id: string, { package_id, price, duration_min }: Ticket): void {
  const { price: worked_out, duration_min: minutes } = db.get(rentalPackages, package_id);
  if (price >= worked_out && duration_min <= minutes) return;
  recordAudit(db, {
    event_type: 'rental_price_differs',
    order_id,
    is_unproven: true,
    details: { declared: price, worked_out, ...(duration_min > minutes && { minutes: duration_min }) },
  });
}

type Ticket = ReturnType<typeof ticketOf>;

export function sellTicket(
  call: BusinessCall,
  session: RentalSessionRow,
  player: { id: string; order_id: string },
  ticket: Ticket,
  eventId: string,
): void {
  const { db } = call;
  const { tickets } = db.get(rentalPlayers, player.id);
  db.update(rentalPlayers, player.id, { tickets: [...tickets, ticket], left_at: null });
  const { name } = db.get(rentalPackages, ticket.package_id);
  billTicket(call, session, { player, ticket, name, eventId });
  noteCheaperTicket(db, player.order_id, ticket);
}

/** Who has paid and buys another ticket gets a new bill, unless they have ordered on one since. */
export function withOpenBill(
  call: BusinessCall,
  session: RentalSessionRow,
  player: RentalPlayerRow,
  { eventId, at, playedOn }: { eventId: string; at: number; playedOn?: boolean | undefined },
): RentalPlayerRow {
  const { db } = call;
  const known = db.get(orders, player.order_id);
  if (isOpen(known)) {
    const owesTime = player.tickets.length === 0 || timeOfPlayer(db, session.id, player).length > 0;
    return owesTime ? player : withNewBill(call, session, player, { order: known, at, playedOn });
  }
  const { label, member_customer_id } = player;
  const bill = { new: { client_event_id: `${eventId}:bill` } };
  const order = billFor(call, session.outlet_id, bill, at, {
    table_id: session.table_id,
    customer_id: member_customer_id,
    customer_name: label,
  });
  return withNewBill(call, session, player, { order, at, playedOn });
}

/** Paid tickets that are over count no longer for what is bought next, unless their player has played on. Others go on. */
function withNewBill(
  { db }: Pick<BusinessCall, 'db'>,
  session: RentalSessionRow,
  player: RentalPlayerRow,
  { order, at, playedOn }: { order: OrderRow; at: number; playedOn?: boolean | undefined },
): RentalPlayerRow {
  const { record } = pricedOf(db, session);
  // Whoever has left paid for that time as well: a till that hadn't heard so may have asked.
  const owesTime = playedOn && !player.left_at;
  const tickets = [...priced(() => ticketsLeft(player.tickets, record, at, owesTime))];
  const { ticket_end_at: covered_until } = playerView(player, record);
  return db.update(rentalPlayers, player.id, { order_id: order.id, tickets, covered_until, left_at: null });
}

/**
 * Who orders at an open table plays there, and is asked for the money with the others. Of a player who has paid
 * it is the new bill; `who` is their id or name.
 */
export function joinTable(call: Telling, order: OrderRow, who?: string): void {
  const { db, publish } = call;
  const at = secondOf(order.opened_at);
  const [table] = whoPlays(call, { table_id: order.table_id ?? '', mode: 'open_table' });
  // A till without a connection tells later what earlier guests had ordered.
  if (!table || at < table.started_at) return;
  const players = db.list(rentalPlayers, { session_id: table.id });
  const isMeant = ({ id, label, status }: RentalPlayerRow) =>
    status === 'playing' && who !== undefined && [id, label].includes(who);
  const meant = players.filter(isMeant);
  const payer = meant.find(({ order_id }) => !isOpen(db.get(orders, order_id)));
  // Whether they have played on is asked when they buy the next ticket.
  if (payer) withNewBill(call, table, payer, { order, at, playedOn: true });
  else addPlayer(call, table.id, order, meant[0]?.label ?? newPlayerLabel(players));
  publish(order.outlet_id, { kind: 'rental_board_changed' });
}

/**
 * Whoever had left with that payment is still there. Who has ordered on a new bill since plays on with the tickets that
 * are owed again, and owes what they ordered beside that.
 */
export function owedAgain(call: Telling, order: OrderRow): void {
  const { db } = call;
  const payers = db.list(rentalPlayers, { order_id: order.id });
  for (const { id } of payers) db.update(rentalPlayers, id, { left_at: null });
  // What somebody had paid apart goes back onto the bill that its players still have.
  if (order.split_from) return;
  const owners = db
    .list(orderItems, { order_id: order.id })
    .flatMap((line) => (isStanding(line) ? (line.rental_detail?.['playerId'] ?? []) : []));
  const players = [...new Set(owners)].map((id) => db.get(rentalPlayers, String(id)));
  const back = players.filter((player) => player.order_id !== order.id && hasOnlyOrdered(db, player));
  for (const { id, order_id } of back) {
    db.update(rentalPlayers, id, { order_id: order.id });
    joinTable(call, db.get(orders, order_id), id);
  }
  if (payers.length + back.length === 0)
    joinTable(call, order, players[0]?.id ?? (order.customer_name || undefined));
}

const hasOnlyOrdered = (db: Db, player: RentalPlayerRow): boolean =>
  player.status === 'playing' &&
  LIVE.includes(db.get(rentalSessions, player.session_id).status) &&
  isOpen(db.get(orders, player.order_id)) &&
  timeOfPlayer(db, player.session_id, player).length === 0;
