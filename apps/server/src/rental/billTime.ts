import { addAmounts } from '@meradin/domain/money/amounts';
import {
  foldRentalDiscounts,
  heldDiscountLinePlans,
  RENTAL_DISCOUNT_LINE_NAME,
} from '@meradin/domain/promo/rental/heldDiscounts';
import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import {
  OVERTIME_NAME,
  type PlayerTime,
  ticketOvertime,
  ticketTime,
} from '@meradin/domain/rental/bill/ticketsAt';
import { detailOfLine, rentalTimeDetail } from '@meradin/domain/rental/bill/timeDetail';
import { rentalTimeLabel } from '@meradin/domain/rental/bill/timeLineLabel';
import { type RentalTimeLine, rentalTimeLines } from '@meradin/domain/rental/bill/timeLines';
import {
  paidTimeOf,
  unpaidMinutes,
  unpaidOvertime,
  unpaidTime,
} from '@meradin/domain/rental/bill/unpaidTime';
import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { presentTerms } from '@meradin/domain/rental/session/presentTerms';
import { recordUntil, rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import { RentalPriceError, type RentalPriceResult, type RentalSnapshot } from '@meradin/domain/rental/types';
import type { RentalPlayer } from '@meradin/wire/rental/rentalSessions';
import { changeOrder, LINES_CHANGED } from '../bills/announce.ts';
import { isStanding } from '../bills/lines.ts';
import { openOrder } from '../bills/openOrder.ts';
import { type OrderItemRow, orderItems } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { floorTables } from '../tables/tables.ts';
import { rentalKelas } from './configRows.ts';
import { paidApart, timeToPayOf } from './party.ts';
import { giveBackTime, spendLots } from './prepaid/lots.ts';
import { type RentalPlayerRow, type RentalSessionRow, rentalSessions } from './rows.ts';
import { mirrored, pricedOf, recordOf } from './session.ts';

/** What a session owes for its time, stopped at an instant. */
export function priceAt(db: Db, session: RentalSessionRow, at: number): RentalPriceResult {
  const { record } = mirrored(db, pricedOf(db, session), at);
  return priced(() => rentalPrice(rentalSessionInput(recordUntil(record, at), at, false)));
}

/** Terms that a till without a connection had sent may be such that no rule can read them. */
export function priced<Result>(work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    if (!(error instanceof RentalPriceError)) throw error;
    return refuse(422, 'rental_config_invalid', { reason: 'terms' });
  }
}

interface Billed {
  eventId: string;
  at: number;
  /** By what its till had heard until then, the guests were told a price. */
  heardUntil?: number;
}

/**
 * Puts the time on the session's bill, a line for each rate of tax, and answers their ids. Guests who have left may have
 * paid some of it already.
 */
export function billTime(
  call: Telling,
  session: RentalSessionRow,
  price: RentalPriceResult,
  { eventId, at, heardUntil }: Billed,
): string[] {
  const { terms, snapshot, events } = pricedOf(call.db, session).record;
  spendLots(call.db, session, price.kuotaUsed, at);
  const played = rentalTimeLines(price, {
    isPackage: session.mode === 'package',
    bp0: snapshot.pajakHiburanBp,
    inclusive: snapshot.pricesIncludeTax,
  });
  const paid = paidTimeOf(session.id, paidApart(call.db, session.order_id));
  const discounts = heldDiscountLinePlans(played, foldRentalDiscounts(events, heardUntil), price.segments);
  const { time: groups, off: reduced } = unpaidTime(played, discounts, paid);
  const rental_detail = unpaidMinutes(rentalTimeDetail(price, session.started_at, at), paid);
  const time = addTimeLines(call, session, groups, {
    orderId: session.order_id,
    eventId,
    name: unitLabel(call.db, session, {
      packageName: session.mode === 'package' ? terms.packageName : '',
      prepaidMinutes: rental_detail.prepaidMinutes,
    }),
    rental_detail,
  });
  const off = reduced.map(({ bp, baseDelta, serviceDelta, taxDelta, inclusive, discount }) =>
    addTimeLines(
      call,
      session,
      [{ kind: 'open', bp, subtotal: baseDelta, service: serviceDelta, tax: taxDelta, inclusive }],
      {
        orderId: session.order_id,
        eventId,
        name: (discount.promoId && discount.reason) || RENTAL_DISCOUNT_LINE_NAME,
        line_kind: 'time_adjust',
        rental_discount_preset_id: discount.presetId,
        rental_discount_promo_id: discount.promoId,
        rental_discount_approved_by_user_id: discount.approvedBy,
      },
    ),
  );
  return [...time, ...off.flat()];
}

/**
 * Takes the time of a session off its bill, which must be open; answers which lines that were. What a guest has paid
 * apart stands.
 */
export function takeTimeOff(call: Telling, session: RentalSessionRow): string[] {
  const lines = timeToPayOf(call.db, session).map(({ id }) => id);
  takeLinesOff(call, session, lines);
  return lines;
}

/** Takes back what stands on an open bill for the play of some guests. */
export function takeLinesOff(
  call: Telling,
  { id: sessionId, order_id }: Pick<RentalSessionRow, 'id' | 'order_id'>,
  lines: readonly string[],
): void {
  const { db, now } = call;
  const order = openOrder(db, order_id);
  giveBackTime(db, sessionId);
  for (const id of lines) {
    db.update(orderItems, id, { kitchen_state: 'cancelled', cancelled_at: now, rental_stop_reverted: true });
  }
  changeOrder(call, order, LINES_CHANGED);
}

/** Whether its time stands on bills. Players of an open table have tickets. */
export const isBilled = ({ status, unbilled, mode }: RentalSessionRow): boolean =>
  status === 'stopped' && !unbilled && mode !== 'open_table';

/**
 * Puts time that is billed already onto the bill as the session's record now has it. Answers whether that comes to
 * something else.
 */
export function billAnew(call: Telling, session: RentalSessionRow, eventId: string): boolean {
  const { db } = call;
  const { stopped_at: at } = session;
  if (!isBilled(session) || at === null) return false;
  const before = owedFor(db, takeTimeOff(call, session));
  const time_line_ids = billTime(call, session, priceAt(db, session, at), { eventId, at });
  db.update(rentalSessions, session.id, { time_line_ids });
  return owedFor(db, time_line_ids) !== before;
}

/** What some lines of played time come to, with their tax and service. */
export const owedFor = (db: Db, lineIds: readonly string[]): number =>
  addAmounts(
    db
      .list(orderItems, { id: [...lineIds] })
      .flatMap((line) => [line.line_total, line.tax_amount_fixed ?? 0, line.time_service_minor ?? 0]),
  );

type PlayerOnBill = Pick<RentalPlayerRow, 'id' | 'order_id'>;

/**
 * What stands on a bill for one player's time, also for tickets that they have brought from another table. Players who pay
 * together share it.
 */
export const timeOfPlayer = (db: Db, session_id: string, { id, order_id }: PlayerOnBill) =>
  db.list(orderItems, { order_id }).filter((line) => {
    const playerId = line.rental_detail?.['playerId'] ?? (line.rental_session_id === session_id && id);
    return isStanding(line) && playerId === id;
  });

/** Puts a player's ticket on the player's own bill. */
export function billTicket(
  call: Telling,
  session: RentalSessionRow,
  { player, ticket, name, eventId }: { player: PlayerOnBill; ticket: Ticket; name: string; eventId: string },
): void {
  const { snapshot } = pricedOf(call.db, session).record;
  const line = lineOf(
    priced(() => ticketTime(ticket, snapshot)),
    snapshot,
  );
  addTimeLines(call, session, [line], {
    orderId: player.order_id,
    eventId,
    name,
    rental_detail: { billedMinutes: ticket.duration_min, startedAt: ticket.sold_at, playerId: player.id },
  });
}

const lineOf = ({ net, tax }: PlayerTime, { pajakHiburanBp, pricesIncludeTax }: RentalSnapshot) => ({
  kind: 'open' as const,
  bp: pajakHiburanBp,
  subtotal: net,
  tax,
  inclusive: pricesIncludeTax,
});

const isOvertime = ({ rental_detail }: OrderItemRow) => rental_detail?.['overtimeMinutes'] !== undefined;

/** What stands on a player's bill for playing past their tickets. */
export const overtimeOf = (db: Db, session_id: string, player: PlayerOnBill) =>
  timeOfPlayer(db, session_id, player).filter(isOvertime);

/** What a player owes on their bill by a second for playing past their tickets, whose time may be paid already. */
export function overtimeAt(
  db: Db,
  session: RentalSessionRow,
  player: RentalPlayerRow,
  at: number,
): PlayerTime {
  const { record } = mirrored(db, pricedOf(db, session), at);
  const played = priced(() => ticketOvertime(player.tickets, record, at));
  return unpaidOvertime(played, player.tickets, {
    onBill: timeOfPlayer(db, session.id, player),
    paidApart: paidApart(db, player.order_id).filter(
      (line) => isOvertime(line) && line.rental_detail?.['playerId'] === player.id,
    ),
  });
}

/**
 * Puts onto a player's bill what they have played past their tickets, in place of what stood there. Nothing where the
 * tickets still hold.
 */
export function billOvertime(
  call: Telling,
  session: RentalSessionRow,
  player: RentalPlayerRow,
  { eventId, at }: Billed,
  played: PlayerTime = overtimeAt(call.db, session, player, at),
): void {
  const { db } = call;
  const { id: playerId, order_id: orderId } = player;
  const known = overtimeOf(db, session.id, player);
  if (known.length > 0) {
    takeLinesOff(
      call,
      { ...session, order_id: orderId },
      known.map(({ id }) => id),
    );
  }
  const { minutes } = played;
  if (minutes === 0) return;
  addTimeLines(call, session, [lineOf(played, pricedOf(db, session).record.snapshot)], {
    orderId,
    eventId,
    name: OVERTIME_NAME,
    rental_detail: {
      billedMinutes: minutes,
      overtimeMinutes: minutes,
      playerId,
      since: player.tickets[0]?.sold_at,
    },
  });
}

type Ticket = RentalPlayer['tickets'][number];

function unitLabel(db: Db, session: RentalSessionRow, paid: Parameters<typeof rentalTimeLabel>[1]): string {
  const { kelasId } = presentTerms(recordOf(db, session));
  const kelas = db.find(rentalKelas, kelasId);
  const { code } = db.get(floorTables, session.table_id);
  return rentalTimeLabel({ code, kelas: kelas?.name ?? '' }, paid);
}

export function addTimeLines(
  call: Telling,
  session: RentalSessionRow,
  groups: readonly RentalTimeLine[],
  more: { orderId: string; eventId: string; name: string } & Partial<RowOf<typeof orderItems>>,
): string[] {
  const { db, now } = call;
  const { orderId, eventId, name, rental_detail, ...fields } = more;
  const order = openOrder(db, orderId);
  const lines = groups.map(({ kind, bp, subtotal, service, tax }) =>
    db.insert(orderItems, {
      order_id: order.id,
      name,
      item_id: '',
      quantity: 1,
      unit_price_minor: subtotal,
      line_subtotal: subtotal,
      line_total: subtotal,
      line_tax_total: tax,
      kitchen_state: 'served',
      batch_id: eventId,
      batch_sent_at: now,
      line_kind: 'time',
      rental_session_id: session.id,
      tax_code_fixed: 'PAJAK_HIBURAN',
      tax_rate_fixed: fixedRateOf(bp),
      tax_amount_fixed: tax,
      time_service_minor: service,
      ...(rental_detail && { rental_detail: detailOfLine(rental_detail, kind) }),
      ...fields,
    }),
  );
  changeOrder(call, order, LINES_CHANGED);
  return lines.map(({ id }) => id);
}
