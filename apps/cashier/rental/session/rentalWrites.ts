import { packageDishes } from '@meradin/domain/rental/bill/packageDishes';
import { roundOfDishes } from '@meradin/domain/rental/bill/roundOfDishes';
import type { RentalPackage } from '@meradin/domain/rental/config';
import { withBookedPackage } from '@meradin/domain/rental/session/bookedPackage';
import type { RentalWireType } from '@meradin/domain/rental/session/eventTypes';
import { buildRentalMoveSnapshot, buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import { buildRentalTerms, type RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import type { RentalKuotaLot, RentalMode, RentalSnapshot, RentalTerms } from '@meradin/domain/rental/types';
import { findActiveTab, getCachedActiveTabs } from '../../api/bills/tabsCache';
import { aheadOfArrival } from '../../api/booking/paidAhead';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { drain } from '../../api/outbox/drain';
import type { EntryOf, NewOutboxEntry } from '../../api/outbox/queue/entry';
import { enqueue } from '../../api/outbox/queue/queue';
import { slots } from '../../api/outbox/slots';
import { queuedTender } from '../../api/payment/queuedTender';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import type { QueuedTimeLine } from '../../api/rental/writes';
import { newClientEventId, newLocalOrderId } from '../../api/write/clientEventId';
import { newWrite } from '../../api/write/newWrite';
import { currentLocale } from '../../i18n/translate';
import type { PaymentChoice } from '../../payment/paymentChoice';
import { tenderOf } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { spendKnownHours } from '../prepaid/knownHours';
import { nameOfVariant } from '../settings/packages/menuChoices';
import type { StartPlayer } from './openTable';
import { isOpenTable, isSame, ticketLine, timeOfPlayer } from './openTable';
import { findRentalSession, markArrival, notifyRental, queuedRentalEntries, rentalNow } from './rentalStore';
import { priceAtStop, type StoppedHere, timeOnBill } from './timeLines';

/** Each failure's message is a code that `translateApiError` knows. */
const fail = (code: string): never => {
  throw new Error(code);
};

/** Kept on the device first, then sent at once: no start or stop ever waits for the network. */
export async function write(entry: NewOutboxEntry): Promise<void> {
  await enqueue(entry);
  notifyRental();
  void drain().catch(() => {});
}

/** What the guests pay before they play. */
export interface DownPayment extends PaymentChoice {
  amount: number;
}

export interface RentalStartRequest {
  outletId: string;
  tableId: string;
  mode: RentalMode;
  /** Of a package, or of the ticket that each player of an open table buys. */
  packageId: string | null;
  memberCustomerId?: string | null;
  guestName?: string | null;
  /** Hours that the member has bought ahead, in the order in which they are used up. Without a word, those of who had booked. */
  kuota?: RentalKuotaLot[] | undefined;
  /** An open bill that takes the time; without one a new bill is opened. */
  existingOrderId?: string | null;
  /** What the dishes of a package cost alone, by their sizes. */
  variantPrices?: Record<string, RentalVariantPrice>;
  players?: StartPlayer[];
  dp?: DownPayment | null;
  alarmMinutes?: number | null;
  /** When others want the unit: whoever would play longer hears in time that they come. */
  bookedAt?: number | null;
  /** The guests had booked the unit. */
  arrival?: { reservationId: string; startAt: 'booked' | 'now' };
  /** The package that they had booked, as it was then. */
  booked?: RentalPackage | null | undefined;
  nowSec: number;
  /** Of the open form: a second press is the same start. */
  ids?: { sessionId: string; clientEventId: string };
}

export interface StartedHere {
  sessionId: string;
  localOrderId: string;
  /** Of the alarm that was set with it. */
  alarmEventId: string | null;
  dpEventId: string | null;
  /** The events by which the server knows the bills that were made for it. */
  madeBills: readonly string[];
  terms: RentalTerms;
}

export async function startRental(request: RentalStartRequest): Promise<StartedHere> {
  const { outletId, tableId, mode, nowSec, arrival, booked, existingOrderId, players = [], dp } = request;
  const known = peekCachedRentalConfig() ?? fail('rental_config_invalid');
  const config = withBookedPackage(known, tableId, booked);
  const snapshot = buildRentalSnapshot(config, tableId, nowSec);
  const sold = mode === 'package' ? request.packageId : null;
  const terms = buildRentalTerms(config, tableId, sold, nowSec, request.variantPrices ?? {}, snapshot);
  const ticket =
    mode === 'open_table' ? config.packages.find(({ id }) => id === request.packageId) : undefined;
  const sessionId = request.ids?.sessionId ?? newClientEventId();
  const written = newWrite(request.ids?.clientEventId);
  const localOrderId = existingOrderId ?? newLocalOrderId();
  const billing = existingOrderId
    ? { localOrderId, billMode: 'existing' as const }
    : { localOrderId, billMode: 'new' as const, billClientEventId: newClientEventId() };
  const dpEventId = dp ? newClientEventId() : undefined;
  const kuotaLotIds = (request.kuota ?? []).map(({ lotId }) => lotId);
  const staffId = getStaffSession()?.staffId;
  const body = {
    mode,
    package_id: sold,
    ...(ticket && { ticket_package_id: ticket.id }),
    member_customer_id: request.memberCustomerId ?? null,
    guest_name: request.guestName ?? null,
    ...(staffId && { cashier_user_id: staffId }),
    ...((request.kuota || !arrival) && { kuota_lot_ids: kuotaLotIds }),
    // What begins by itself may begin at several tills at once: the server gives its ticket to one.
    ...((arrival?.startAt === 'booked' || slots.needsPrinter().needsPrinter) && {
      kitchen_needs_printer: true,
    }),
    started_at_device: nowSec,
    // A start may be told later than it was.
    device_sent_at: rentalNow(outletId),
    device_id: getPairedDeviceId(),
    terms: { ...terms, kuotaLotIds },
    snapshot: { ...snapshot },
    ...(players.length > 0 && {
      players: players.map(({ label, memberCustomerId }) => ({
        label,
        member_customer_id: memberCustomerId,
      })),
    }),
  };
  const dishes = packageDishes(terms, snapshot, nowSec).map((dish, at) => ({
    ...dish,
    kitchen_name: nameOfVariant(dish.item_variant_id, currentLocale()),
    local_id: `${roundOfDishes(written.clientEventId)}:${at}`,
  }));
  const common = {
    ...written,
    sessionId,
    outletId,
    tableId,
    ...billing,
    ...(kuotaLotIds.length > 0 && { kuota: request.kuota }),
    ...(dishes.length > 0 && { dishes }),
    ...(players.length > 0 && {
      players: players.map(({ label }) => ({ label, localOrderId: newLocalOrderId() })),
    }),
    ...(ticket && {
      ticket: {
        price: ticket.price,
        durationMin: ticket.duration_min,
        line: ticketLine(ticket, snapshot),
      },
    }),
  };
  if (arrival) {
    const ahead = aheadOfArrival(outletId, arrival.reservationId);
    markArrival(outletId, arrival.reservationId, true);
    const paid = ahead.length > 0 && { ahead };
    await write({ kind: 'bookingArrive', ...common, ...arrival, ...paid, body });
  } else {
    const entry: EntryOf<'rentalStart'> = {
      kind: 'rentalStart',
      ...common,
      body,
      dpClientEventId: dpEventId,
    };
    await write(entry);
  }
  if (dp && dpEventId) await takeDownPayment(localOrderId, dp, dpEventId);
  const { alarmMinutes, bookedAt } = request;
  const chosen = alarmMinutes ? nowSec + alarmMinutes * 60 : null;
  const isBooked = bookedAt && bookedAt > nowSec && (chosen === null || bookedAt < chosen);
  const alarm = isBooked
    ? { alarm_at: bookedAt, reason: 'booking', prior_alarm_at: chosen }
    : chosen !== null && { alarm_at: chosen };
  const alarmEventId = alarm
    ? await sendRentalEvent(sessionId, { type: 'alarm_set', ...alarm, device_time: nowSec })
    : null;
  const madeBills = [
    ...(billing.billClientEventId ? [billing.billClientEventId] : []),
    ...players.map((_player, at) => `${written.clientEventId}:${at}`),
  ];
  return { sessionId, localOrderId, alarmEventId, dpEventId: dpEventId ?? null, madeBills, terms };
}

const takeDownPayment = (orderId: string, dp: DownPayment, clientEventId: string) =>
  write({
    kind: 'partialPayment',
    ...newWrite(clientEventId),
    orderId,
    ...queuedTender(tenderOf(dp, dp.amount, dp.amount)),
    actorUserId: getStaffSession()?.staffId ?? '',
    deviceId: getPairedDeviceId() ?? undefined,
    bill: { bill_total_minor: 0, bill_breakdown: {} },
  });

export interface RentalEventBody {
  type: RentalWireType | 'undo';
  device_time: number;
  [field: string]: unknown;
}

/** Writes what happened to a session; answers the id by which it can be taken back. */
export async function sendRentalEvent(
  sessionId: string,
  event: RentalEventBody,
  shown: Pick<EntryOf<'rentalEvent'>, 'madeBills'> = {},
): Promise<string> {
  const found = findRentalSession(sessionId);
  const written = newWrite();
  const staffId = getStaffSession()?.staffId;
  const move =
    event.type === 'move' && event['snapshot'] === undefined
      ? { snapshot: moveTerms(event, found?.session) }
      : {};
  await write({
    kind: 'rentalEvent',
    ...written,
    sessionId,
    localOrderId: found?.session.order_id ?? null,
    ...shown,
    body: {
      ...event,
      ...move,
      ...(staffId && { cashier_user_id: staffId }),
      client_event_id: written.clientEventId,
      device_id: getPairedDeviceId(),
      // It may be told later than it happened.
      device_sent_at: rentalNow(found?.outletId ?? ''),
    },
  });
  return written.clientEventId;
}

/** What the new unit costs; null where the prices in hand don't say. */
function moveTerms(event: RentalEventBody, session: RentalSession | undefined): RentalSnapshot | null {
  const config = peekCachedRentalConfig();
  if (!config) return null;
  const unit = String(event['target_table_id']);
  try {
    return session
      ? buildRentalMoveSnapshot(config, unit, session.record.startedAt, session.record.snapshot)
      : buildRentalSnapshot(config, unit, event.device_time);
  } catch {
    return null;
  }
}

const stopping = new Set<string>();

/** Ends a session. Its price stands from this second on, also without a connection. */
export async function stopRental(
  sessionId: string,
  stoppedAt: number,
  {
    toldAt = stoppedAt,
    billedStartId = null,
    alsoOwed = [],
  }: {
    /** When somebody says so, which may be hours later. */
    toldAt?: number;
    billedStartId?: string | null;
    /** Beside the time, such as a minimum. */
    alsoOwed?: QueuedTimeLine[];
  } = {},
): Promise<StoppedHere> {
  if (stopping.has(sessionId)) fail('rental_stop_in_flight');
  stopping.add(sessionId);
  try {
    const { session } = findRentalSession(sessionId) ?? fail('rental_session_not_found');
    if (queuedStopAt(sessionId) !== null || session.status === 'stopped')
      fail('rental_session_state_changed');
    if (isOpenTable(session)) fail('open_table_close_required');
    const stopped = priceAtStop(session, stoppedAt);
    const written = newWrite();
    await write({
      kind: 'rentalStop',
      ...written,
      sessionId,
      localOrderId: session.order_id,
      body: {
        client_event_id: written.clientEventId,
        stopped_at_device: stoppedAt,
        device_sent_at: toldAt,
        device_result: { ...stopped.deviceResult },
        billed_start_id: billedStartId,
        device_id: getPairedDeviceId(),
      },
      timeLines: [...timeOnBill(session, stoppedAt, stopped), ...alsoOwed],
    });
    spendKnownHours(stopped.deviceResult.kuotaUsed);
    return stopped;
  } finally {
    stopping.delete(sessionId);
  }
}

export function queuedStopAt(sessionId: string): number | null {
  for (const entry of queuedRentalEntries()) {
    if (entry.kind === 'rentalStop' && entry.sessionId === sessionId) return entry.body.stopped_at_device;
    if (entry.kind !== 'closeAndPay') continue;
    const stop = entry.body.rental_stops?.find(({ session_id }) => session_id === sessionId);
    if (stop) return stop.stopped_at_device;
  }
  return null;
}

export async function closeOpenTable(sessionId: string, stoppedAt: number): Promise<void> {
  const { session } = findRentalSession(sessionId) ?? fail('rental_session_not_found');
  const written = newWrite();
  await write({
    kind: 'rentalOpenTableClose',
    ...written,
    sessionId,
    localOrderId: session.order_id,
    body: {
      client_event_id: written.clientEventId,
      stopped_at_device: stoppedAt,
      device_sent_at: stoppedAt,
      device_result: null,
      billed_start_id: null,
      device_id: getPairedDeviceId(),
    },
  });
}

export type TicketBuyer =
  { id: string } | { new: { label: string; memberCustomerId?: string | null; orderId?: string } };

export async function sellRentalTicket(sale: {
  sessionId: string;
  player: TicketBuyer;
  packageId: string;
  /** Since the ticket ran out that they had paid ahead. */
  playedOn?: boolean;
  /** Of the open form: a second press is the same ticket. */
  clientEventId?: string;
}): Promise<{ clientEventId: string; localOrderId: string; playerId: string }> {
  const { outletId, session } = findRentalSession(sale.sessionId) ?? fail('rental_session_not_found');
  const ticket =
    peekCachedRentalConfig()?.packages.find(({ id, kind }) => id === sale.packageId && kind === 'ticket') ??
    fail('rental_config_invalid');
  const written = newWrite(sale.clientEventId);
  const buyer = buyerOf(session, sale.player, written.clientEventId);
  const { localOrderId } = buyer.entry;
  await write({
    kind: 'rentalTicket',
    ...written,
    sessionId: session.id,
    ...buyer.entry,
    packageId: ticket.id,
    soldAtDevice: rentalNow(outletId),
    deviceId: getPairedDeviceId() ?? '',
    durationMin: ticket.duration_min,
    price: ticket.price,
    line: ticketLine(ticket, session.record.snapshot),
    ...(buyer.isNewBill && { billAt: { outletId, tableId: session.table_id } }),
    ...(buyer.hasPaid && { playedOn: sale.playedOn ?? false }),
  });
  return { clientEventId: written.clientEventId, localOrderId, playerId: buyer.id };
}

function buyerOf(session: RentalSession, player: TicketBuyer, eventId: string) {
  if ('id' in player) {
    const known =
      session.players.find(({ id }) => isSame(id, player.id)) ?? fail('open_table_player_not_found');
    // Who has paid gets a new bill.
    const isNewBill = isPaid(session.outlet_id, known.order_id);
    const localOrderId = isNewBill ? newLocalOrderId() : known.order_id;
    return {
      id: known.id,
      isNewBill,
      hasPaid: hasPaidTime(session, known),
      entry: { player: { id: known.id }, localOrderId, label: known.label },
    };
  }
  const { label, memberCustomerId = null, orderId } = player.new;
  const bon = orderId
    ? { bonMode: 'existing' as const }
    : { bonMode: 'new' as const, bonClientEventId: newClientEventId() };
  return {
    id: `local:${eventId}`,
    isNewBill: !orderId,
    hasPaid: false,
    entry: {
      player: { new: { label, memberCustomerId, ...bon } },
      localOrderId: orderId ?? newLocalOrderId(),
      label,
    },
  };
}

/** Who has paid has no open bill. */
export const isPaid = (outletId: string, orderId: string): boolean =>
  getCachedActiveTabs(outletId) !== null && findActiveTab(orderId) === null;

/** Whoever has paid for their time may have an open bill for what they have ordered since. */
export function hasPaidTime(session: RentalSession, player: OpenTablePlayer): boolean {
  const bill = findActiveTab(player.order_id);
  return bill ? timeOfPlayer(bill, session, player).length === 0 : isPaid(session.outlet_id, player.order_id);
}
