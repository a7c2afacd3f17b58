import { rentalTicketPrice } from '@meradin/domain/rental/bill/ticketPrice';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalGraceEndSec } from '@meradin/domain/rental/price/rounding';
import type { RentalSnapshot, RentalTerms } from '@meradin/domain/rental/types';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../../api/outbox/queue/entry';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';

export const MAX_START_PLAYERS = 20;
/** A name that was never typed. The number tells players apart. */
export const playerLabel = (number: number) => `Pemain ${number}`;
const LABEL_LENGTH = 64;

type TicketRules = RentalTerms['ticket'] | undefined;
type TaxTerms = Pick<RentalSnapshot, 'pajakHiburanBp' | 'pricesIncludeTax'>;

export const isOpenTable = ({ record }: RentalSession): boolean => record.mode === 'open_table';

/** A ticket bought while the last one runs goes on from its end. */
export const localTicketEnd = (previousEnd: number | null, soldAt: number, durationMin: number): number =>
  Math.max(previousEnd ?? soldAt, soldAt) + durationMin * 60;

export const localRingAt = (ticketEnd: number, rules: TicketRules): number =>
  rules?.otTicketOvertime
    ? ticketEnd + rentalGraceEndSec(rules.roundingMinutes, rules.graceMinutes)
    : ticketEnd;

/** With taxes, each ticket priced alone. Null while nobody knows which were bought. */
export function playerTicketsGross(
  tickets: OpenTablePlayer['tickets'] | null,
  terms: TaxTerms,
): number | null {
  if (!tickets) return null;
  return tickets.reduce((sum, { price, duration_min }) => {
    const { taxes, timeSubtotal } = rentalTicketPrice({
      tickets: [{ soldAt: 0, price, durationMin: Math.max(1, duration_min) }],
      until: 0,
      live: false,
      otTicketOvertime: false,
      roundingMinutes: 1,
      graceMinutes: 0,
      pajakHiburanBp: terms.pajakHiburanBp,
      pricesIncludeTax: terms.pricesIncludeTax,
    });
    const [tax] = taxes;
    return sum + (tax ? tax.base + tax.amount : timeSubtotal);
  }, 0);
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

/** The session with the tickets that this till has sold and not sent yet. */
export function applyQueuedTickets(session: RentalSession, queue: readonly OutboxEntry[]): RentalSession {
  const players = session.players.map((player) => ({ pending: false, ...player }));
  const known = new Set(session.record.events.map(({ clientEventId }) => clientEventId));
  for (const entry of queue) {
    if (entry.kind !== 'rentalTicket' || entry.sessionId !== session.id) continue;
    // The server has it, and this till hasn't heard so yet.
    if (known.has(entry.clientEventId)) continue;
    const { player: who, clientEventId, label = '', localOrderId, soldAtDevice, durationMin = 0 } = entry;
    const id = 'id' in who && typeof who.id === 'string' ? who.id : `local:${clientEventId}`;
    let player = players.find((each) => each.id === id);
    if (!player) {
      player = { ...newcomer(id, label, localOrderId), pending: true };
      players.push(player);
    }
    player.ticket_end_at = localTicketEnd(player.ticket_end_at, soldAtDevice, durationMin);
    player.ring_at = localRingAt(player.ticket_end_at, session.record.terms.ticket);
    player.ticket_count += 1;
    player.pending = true;
  }
  return { ...session, players };
}

type Start = EntryOf<'rentalStart'>;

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
  return entry.players?.length ? withTicket(player, entry, soldAt, terms) : player;
}

export function startPlayersOf(entry: Start, soldAt: number, terms?: RentalTerms): OpenTablePlayer[] {
  if (!entry.players || !entry.ticket) return [];
  return entry.players.map(({ label, localOrderId }, index) =>
    withTicket(
      newcomer(`local:${entry.clientEventId}:${index}`, String(label ?? ''), localOrderId),
      entry,
      soldAt,
      terms,
    ),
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

export function nextPlayerLabel(players: readonly { label: string }[]): string {
  const numbers = players.map(({ label }) => Number(/^Pemain (\d+)$/.exec(label.trim())?.[1] ?? 0));
  return playerLabel(Math.max(0, ...numbers) + 1);
}

export function openTableSummary({ players }: RentalSession, nowSec: number) {
  const playing = players.filter(({ status }) => status === 'playing');
  const rings = playing.flatMap(({ ring_at }) => ring_at ?? []);
  return {
    playing: playing.length,
    ringAt: rings.length > 0 ? Math.min(...rings) : null,
    overdue: rings.filter((at) => at <= nowSec).length,
  };
}

/** The one ticket that a unit sells, when there is no choice and it is on sale now. */
export function onlyTicketOf(config: RentalConfig, tableId: string) {
  const kelasId = config.units.find(({ table_id }) => table_id === tableId)?.kelas_id;
  const tickets = config.packages.filter(({ kind, kelas_id }) => kind === 'ticket' && kelas_id === kelasId);
  return tickets.length === 1 ? tickets[0]! : null;
}
