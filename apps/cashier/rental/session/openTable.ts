import { fixedRateOf } from '@meradin/domain/rental/bill/fixedRate';
import {
  OVERTIME_NAME,
  type PlayerTime,
  ticketOvertime,
  ticketsEnd,
  ticketsLeft,
  ticketTime,
} from '@meradin/domain/rental/bill/ticketsAt';
import type { RentalConfig, RentalPackage } from '@meradin/domain/rental/config';
import { rentalPackageOnSale } from '@meradin/domain/rental/price/dayWindow';
import { rentalGraceEndSec } from '@meradin/domain/rental/price/rounding';
import { mirrorAuto } from '@meradin/domain/rental/session/autoChanges';
import { playerLabel } from '@meradin/domain/rental/session/playerLabel';
import type { RentalSnapshot, RentalTerms } from '@meradin/domain/rental/types';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import type { QueuedTimeLine } from '../../api/rental/writes';

export const MAX_START_PLAYERS = 20;
/** A name that was never typed. The number tells players apart. */
const LABEL_LENGTH = 64;

type TicketRules = RentalTerms['ticket'] | undefined;

export const isOpenTable = ({ record }: RentalSession): boolean => record.mode === 'open_table';

const localRingAt = (ticketEnd: number, rules: TicketRules): number =>
  rules?.otTicketOvertime
    ? ticketEnd + rentalGraceEndSec(rules.roundingMinutes, rules.graceMinutes)
    : ticketEnd;

/** A ticket as it stands on its player's bill. */
export function ticketLine(
  { name, price, duration_min }: Pick<RentalPackage, 'name' | 'price' | 'duration_min'>,
  snapshot: RentalSnapshot,
): QueuedTimeLine {
  const { minutes, ...amounts } = ticketTime({ price, duration_min }, snapshot);
  return playerLine(name, amounts, snapshot, { billedMinutes: minutes });
}

/** What was played past the tickets, as it stands on the player's bill. */
export const overtimeLine = (
  { id: playerId, tickets = [] }: OpenTablePlayer,
  { minutes, ...amounts }: PlayerTime,
  snapshot: RentalSnapshot,
): QueuedTimeLine =>
  playerLine(OVERTIME_NAME, amounts, snapshot, {
    billedMinutes: minutes,
    overtimeMinutes: minutes,
    playerId,
    since: tickets[0]?.sold_at,
  });

/** What stands on a bill for a player's time. Tickets that this till hasn't sent yet name nobody: they count as theirs. */
export const timeOfPlayer = (
  { lines }: Pick<ActiveTab, 'lines'>,
  session: Pick<RentalSession, 'id'>,
  player: Pick<OpenTablePlayer, 'id'>,
) =>
  lines.filter(({ kitchen_state, rental_session_id, rental_detail }) => {
    const of = rental_detail?.['playerId'];
    const isTheirs = of === undefined ? rental_session_id === session.id : isSame(String(of), player.id);
    return isTheirs && kitchen_state !== 'cancelled';
  });

/** Whether both ids mean the same player or bill: until the server has named them, they have one of this till. */
export const isSame = (one: string, other: string) => resolveOrderId(one) === resolveOrderId(other);

const playerLine = (
  name: string,
  { net, tax }: Pick<PlayerTime, 'net' | 'tax'>,
  { pajakHiburanBp }: RentalSnapshot,
  rental_detail: Record<string, unknown>,
): QueuedTimeLine => ({
  name,
  unit_price: net,
  tax_rate_fixed: fixedRateOf(pajakHiburanBp),
  tax_amount_fixed: tax,
  rental_detail,
});

const NOTHING: PlayerTime = { minutes: 0, net: 0, tax: 0 };

/** What a player has played past their tickets by a second. */
export function overtimeOf(
  session: RentalSession,
  { tickets = [] }: OpenTablePlayer,
  now: number,
): PlayerTime {
  if (!session.record.terms.ticket?.otTicketOvertime) return NOTHING;
  try {
    return ticketOvertime(tickets, mirrorAuto(session, now, null).record, now);
  } catch {
    // Only the server can say it.
    return NOTHING;
  }
}

/** Who pays takes along all who share their bill. */
export function withCompanions(
  { players }: RentalSession,
  paying: readonly OpenTablePlayer[],
): readonly OpenTablePlayer[] {
  const bills = new Set(paying.map(({ order_id }) => resolveOrderId(order_id)));
  return players.filter(
    ({ status, order_id }) => status === 'playing' && bills.has(resolveOrderId(order_id)),
  );
}

const newcomer = (id: string, label: string, order_id: string): OpenTablePlayer => ({
  id,
  label,
  order_id,
  status: 'playing',
  ticket_count: 0,
  ticket_end_at: null,
  ring_at: null,
  left_at: null,
  pending: true,
});

/** When a player's tickets run out, with pauses that the server hasn't heard of. A pause that lasts moves it on. */
export function ticketEndOf(
  { record }: RentalSession,
  { tickets = [], ticket_end_at }: OpenTablePlayer,
  now?: number,
): number | null {
  if (tickets.length === 0) return ticket_end_at;
  try {
    return ticketsEnd(tickets, record, now);
  } catch {
    // Only the server can say it.
    return ticket_end_at;
  }
}

function withEnd(player: OpenTablePlayer, session: RentalSession): OpenTablePlayer {
  const end = ticketEndOf(session, player);
  if (end === null || end === player.ticket_end_at) return player;
  return { ...player, ticket_end_at: end, ring_at: localRingAt(end, session.record.terms.ticket) };
}

export const withTicketEnds = (session: RentalSession): RentalSession =>
  isOpenTable(session)
    ? { ...session, players: session.players.map((player) => withEnd(player, session)) }
    : session;

/** The session with what this till has sold to its players, put together and been paid, and not sent yet. */
export function applyQueuedTickets(session: RentalSession, queue: readonly OutboxEntry[]): RentalSession {
  const players = session.players.map((player) => ({ pending: false, ...player }));
  const known = new Set(session.record.events.map(({ clientEventId }) => clientEventId));
  for (const entry of queue) {
    if (entry.kind === 'orderAbsorb') {
      for (const player of players) player.order_id = absorbed(player.order_id, entry);
    }
    if (entry.kind === 'closeAndPay' && !entry.body.split) {
      const at = Math.floor(Date.parse(entry.clientCreatedAt ?? entry.enqueuedAt) / 1000);
      const bill = resolveOrderId(entry.localOrderId);
      for (const player of players) {
        const isOver = player.ticket_end_at !== null && player.ticket_end_at <= at;
        if (isOver && resolveOrderId(player.order_id) === bill) player.left_at = at;
      }
    }
    if (entry.kind === 'openTab' && entry.body.table_id === session.table_id) {
      const who = entry.body.player;
      const player = players.find(({ id, label }) => who !== undefined && (isSame(id, who) || label === who));
      const at = Math.floor(Date.parse(entry.clientCreatedAt ?? entry.enqueuedAt) / 1000);
      if (player) {
        const tickets = [...ticketsLeft(player.tickets ?? [], session.record, at, !player.left_at)];
        Object.assign(player, { order_id: entry.localOrderId, tickets, left_at: null });
      }
    }
    if (entry.kind !== 'rentalTicket' || entry.sessionId !== session.id) continue;
    // The server has it, and this till hasn't heard so yet.
    if (known.has(entry.clientEventId)) continue;
    const { player: who, clientEventId, label = '', localOrderId, soldAtDevice: soldAt } = entry;
    const { durationMin = 0, price = 0, playedOn } = entry;
    const id = 'id' in who && typeof who.id === 'string' ? who.id : `local:${clientEventId}`;
    let player = players.find((each) => isSame(each.id, id));
    if (!player) {
      player = { ...newcomer(id, label, localOrderId), pending: true };
      players.push(player);
    }
    const { tickets = [] } = player;
    // Whoever had paid for their time may have ordered since, on the same bill.
    const isPaid = playedOn !== undefined || !isSame(player.order_id, localOrderId);
    const owesTime = playedOn && !player.left_at;
    const before = isPaid ? ticketsLeft(tickets, session.record, soldAt, owesTime) : tickets;
    player.order_id = localOrderId;
    player.tickets = [...before, { sold_at: soldAt, price, duration_min: durationMin }];
    Object.assign(player, withEnd(player, session));
    player.ticket_count += 1;
    player.left_at = null;
    player.pending = true;
  }
  return { ...session, players };
}

/** The bill that has taken over what stood on another. */
export const absorbed = (
  orderId: string,
  { sourceOrderId, targetOrderId }: EntryOf<'orderAbsorb'>,
): string => (resolveOrderId(orderId) === resolveOrderId(sourceOrderId) ? targetOrderId : orderId);

type Start = EntryOf<'rentalStart' | 'bookingArrive'>;

const withTicket = (player: OpenTablePlayer, { ticket }: Start, soldAt: number, terms?: RentalTerms) => {
  if (!ticket) return player;
  const ticket_end_at = soldAt + ticket.durationMin * 60;
  return {
    ...player,
    ticket_count: 1,
    ticket_end_at,
    ring_at: localRingAt(ticket_end_at, terms?.ticket),
    tickets: [{ sold_at: soldAt, price: ticket.price, duration_min: ticket.durationMin }],
  };
};

/** Whoever's bill the table began with. */
export function bonPlayerOf(entry: Start, soldAt: number, terms?: RentalTerms): OpenTablePlayer {
  const player = newcomer(`local:${entry.clientEventId}`, playerLabel(1), entry.localOrderId);
  return withTicket(player, entry, soldAt, terms);
}

export function startPlayersOf(entry: Start, soldAt: number, terms?: RentalTerms): OpenTablePlayer[] {
  if (!entry.players || !entry.ticket) return [];
  return entry.players.map(({ label, localOrderId }, index) =>
    withTicket(newcomer(`local:${entry.clientEventId}:${index}`, label, localOrderId), entry, soldAt, terms),
  );
}

export interface StartPlayer {
  label: string;
  memberCustomerId: string | null;
}

export function startPlayerList({
  bonIsPlayer1,
  count,
  member,
}: {
  bonIsPlayer1: boolean;
  count: number;
  member?: { id: string; name: string } | null;
}): StartPlayer[] {
  const players: StartPlayer[] = [];
  for (let n = bonIsPlayer1 ? 2 : 1; n <= count && players.length < MAX_START_PLAYERS; n++) {
    const name = n === 1 ? (member?.name.trim().slice(0, LABEL_LENGTH) ?? '') : '';
    players.push({ label: name || playerLabel(n), memberCustomerId: (n === 1 && member?.id) || null });
  }
  return players;
}

/** Not those who have paid since their time was up. */
export const isPlayingStill = ({ status, left_at }: OpenTablePlayer): boolean =>
  status === 'playing' && !left_at;

export function openTableSummary({ players }: RentalSession, nowSec: number) {
  const playing = players.filter(isPlayingStill);
  const rings = playing.flatMap(({ ring_at }) => ring_at ?? []);
  return {
    playing: playing.length,
    ringAt: rings.length > 0 ? Math.min(...rings) : null,
    overdue: rings.filter((at) => at <= nowSec).length,
  };
}

/** The tickets of a unit, and which of them are sold at this hour. */
export function ticketsOf(
  config: RentalConfig,
  { table_id, record }: Pick<RentalSession, 'table_id' | 'record'>,
  nowSec: number,
): (RentalPackage & { onSale: boolean })[] {
  const kelasId = config.units.find((unit) => unit.table_id === table_id)?.kelas_id;
  return config.packages
    .filter(({ kind, kelas_id }) => kind === 'ticket' && kelas_id === kelasId)
    .map((ticket) => ({ ...ticket, onSale: isSoldAt(ticket, record.snapshot, nowSec) }));
}

const isSoldAt = (
  { sales_days: salesDays, sales_start_min: salesStartMin, sales_end_min: salesEndMin }: RentalPackage,
  snapshot: RentalSnapshot,
  nowSec: number,
) => rentalPackageOnSale({ salesDays, salesStartMin, salesEndMin }, snapshot, nowSec);

/** What a player buys without choosing: the ticket that they had, or the only one there is. Null where it isn't sold now. */
export function nextTicketOf(
  config: RentalConfig,
  session: RentalSession,
  { tickets = [] }: OpenTablePlayer,
  nowSec: number,
): string | null {
  const last = tickets.at(-1)?.package_id;
  // Who has moved to another class may have the ticket of the first one again.
  const had = config.packages.find(({ id }) => id === last);
  if (had) return isSoldAt(had, session.record.snapshot, nowSec) ? had.id : null;
  const [only, ...others] = ticketsOf(config, session, nowSec);
  return only?.onSale && others.length === 0 ? only.id : null;
}
