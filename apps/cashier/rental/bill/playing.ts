/*
 * Works out, for a bill, the lines for time played that it doesn't hold yet. Sessions come from
 * the rental store, matched by order id; their time so far, a possible minimum and overtime of
 * open tables become cart lines. The result is kept per order id and handed out again while
 * nothing has changed, which the React hook at the end depends on. Loading the module also hooks
 * these lines into playedTime, through which the cart can read and follow them.
 */
import { writtenNames } from '@meradin/domain/bill/writtenNames';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { percentOfFixedRate } from '@meradin/domain/rental/bill/fixedRate';
import { useCallback, useSyncExternalStore } from 'react';
import { onCacheWipe } from '../../api/cache/cacheWipe';
import { getPairing } from '../../api/device/pairing';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { RentalSession } from '../../api/rental/rentalBoard';
import type { QueuedTimeLine } from '../../api/rental/writes';
import { playedTime } from '../../cart/playedTime';
import { currentLocale } from '../../i18n/translate';
import type { CartLine } from '../../order/cartLine';
import { tickClearInterval, tickSetInterval } from '../../platform/tickSource';
import { sessionNow } from '../board/sessionAlarm';
import { isOpenTable, overtimeLine } from '../session/openTable';
import { isLive } from '../session/reading';
import { getRentalView, rentalNow, subscribeRental } from '../session/rentalStore';
import { timeOnBill } from '../session/timeLines';
import { unitCodeOf } from '../session/unitCode';
import { minimumOnBill } from './minimum';
import { lateOnBill } from './overtime';

/** Time that a bill still has to take. Players of an open table pay by ticket, and for what they play past it. */
export interface PlayingOnBill {
  /**
   * Sessions still live. Open tables are missing here, though their overtime is among the lines.
   */
  sessions: readonly RentalSession[];
  /** Closing time has ended them, and somebody has to put their time on the bill. */
  unbilled: readonly RentalSession[];
  /** What all of them would add to the bill now. */
  lines: readonly CartLine[];
}

/**
 * One shared object for bills with nothing to add, so that repeated calls return the same
 * reference.
 */
const NOBODY: PlayingOnBill = { sessions: [], unbilled: [], lines: [] };

/**
 * Both ids are resolved before they are compared, so a bill matches whether it is named by the
 * till's own id or the server's. Open tables are left out, since their players have separate bills
 * and come in through lateOnBill.
 */
const ofBill = (orderId: string | null): RentalSession[] => {
  const outletId = getPairing()?.outletId;
  if (!orderId || !outletId) return [];
  const id = resolveOrderId(orderId);
  return getRentalView(outletId).sessions.filter(
    (session) =>
      session.order_id !== null && resolveOrderId(session.order_id) === id && !isOpenTable(session),
  );
};

export const sessionsOnBill = (orderId: string | null): RentalSession[] => ofBill(orderId).filter(isLive);

export const unbilledOnBill = (orderId: string | null): RentalSession[] =>
  ofBill(orderId).filter(({ status, unbilled }) => status === 'stopped' && unbilled);

/**
 * Also true when the store has no entry for the table.
 */
const isLastOnUnit = ({ id, table_id, outlet_id }: RentalSession): boolean =>
  !getRentalView(outlet_id)
    .byTable.get(table_id)
    ?.some((other) => other.id !== id && isLive(other));

/** Who has stopped and not paid yet, and may still go on: nobody else plays there. */
export const stoppedOnBill = (orderId: string | null): RentalSession[] =>
  ofBill(orderId).filter(
    (session) => session.status === 'stopped' && !session.unbilled && isLastOnUnit(session),
  );

/** All units whose time this bill pays for, also those that others play on by now. */
export const unitsOnBill = (orderId: string | null): Set<string> =>
  new Set(
    ofBill(orderId)
      .filter((session) => isLive(session) || (session.status === 'stopped' && !session.unbilled))
      .map(({ table_id }) => table_id),
  );

export interface RentalTimeRow {
  sessionId: string;
  tableId: string;
  unitLabel: string;
  /** What the time comes to by now, taxes included. */
  amount: number;
}

/** Whose time can have something off, also once it stands on the bill. What a package costs was agreed. */
export function kasirRentalTimeRows(orderId: string | null): RentalTimeRow[] {
  // Membership below is tested by object identity, so this list and ofBill must come from the same
  // view. A stopped session that still has to be billed is in neither group and gets no row.
  const stopped = stoppedOnBill(orderId);
  return ofBill(orderId)
    .filter((session) => session.record.mode !== 'package' && (isLive(session) || stopped.includes(session)))
    .map((session) => ({
      sessionId: session.id,
      tableId: session.table_id,
      unitLabel: unitCodeOf(session.table_id),
      amount: timeSoFar(session).reduce(
        (sum, { unit_price, tax_amount_fixed, time_service_minor = 0 }) =>
          sum + unit_price + tax_amount_fixed + time_service_minor,
        0,
      ),
    }));
}

/**
 * Keyed by the id as the caller gave it, not the resolved one.
 */
const known = new Map<string, { said: string; playing: PlayingOnBill }>();
onCacheWipe(() => known.clear());

/** The same object until the price or a session has changed, so that nothing is drawn anew each second. */
export function playingOnBill(orderId: string | null): PlayingOnBill {
  const sessions = sessionsOnBill(orderId);
  const unbilled = unbilledOnBill(orderId);
  const late = orderId ? lateOnBill(orderId) : [];
  // The entry is dropped once nothing is being played, so a later session on this bill starts
  // without an old result.
  if (!orderId || sessions.length + unbilled.length + late.length === 0) {
    if (orderId) known.delete(orderId);
    return NOBODY;
  }
  const lines = [
    ...[...sessions, ...unbilled].flatMap((session) =>
      timeSoFar(session).map((line, at) => cartLine(session.id, line, String(at))),
    ),
    ...minimumSoFar([...sessions, ...unbilled]).map((line) => cartLine(line.sessionId, line, 'minimum')),
    ...late.map(({ session, player, owed, billed }) => {
      const { minutes, net, tax } = owed;
      // What is owed less what the bill has. If 10,000 net is owed and 5,000 is billed, the line
      // adds 5,000. It goes below zero when the bill holds more than is owed.
      const added = {
        minutes: minutes - billed.minutes,
        net: net - billed.net,
        tax: tax - billed.tax,
      };
      return cartLine(session.id, overtimeLine(player, added, session.record.snapshot), player.id);
    }),
  ];
  // Of rentalDetail just playedMinutes is compared; other changes in it don't count as a new
  // price.
  const said = JSON.stringify(
    lines.map(({ rentalDetail, ...line }) => [line, rentalDetail?.['playedMinutes']]),
  );
  const last = known.get(orderId);
  const isSame =
    last?.said === said &&
    isSameList(sessions, last.playing.sessions) &&
    isSameList(unbilled, last.playing.unbilled);
  if (last && isSame) return last.playing;
  const playing = { sessions, unbilled, lines };
  known.set(orderId, { said, playing });
  return playing;
}

/**
 * Compares by identity and order, so a session that the store has replaced counts as changed even
 * with equal contents.
 */
const isSameList = (now: readonly RentalSession[], before: readonly RentalSession[]) =>
  now.length === before.length && now.every((session, at) => session === before[at]);

/**
 * A stopped session is priced at the moment it stopped, so its amount no longer grows; others are
 * priced at the current time.
 */
function timeSoFar(session: RentalSession): QueuedTimeLine[] {
  try {
    return timeOnBill(session, session.stopped_at ?? sessionNow(session, rentalNow(session.outlet_id)));
  } catch {
    // Only the server can say it.
    return [];
  }
}

function minimumSoFar(sessions: readonly RentalSession[]) {
  try {
    return minimumOnBill(
      sessions,
      (session) => session.stopped_at ?? sessionNow(session, rentalNow(session.outlet_id)),
    );
  } catch {
    // Only the minimum is left out then; time lines worked out by timeSoFar still stand.
    return [];
  }
}

function cartLine(id: string, line: QueuedTimeLine, at: string): CartLine {
  // The spread comes last, so a kind given by the line itself replaces 'time'.
  const names = writtenNames({ line_kind: 'time', ...line });
  return {
    id: `playing-${id}-${at}`,
    name: pickLocalized(names, currentLocale(), line.name),
    nameLocalized: names,
    qty: 1,
    price: line.unit_price,
    lineKind: line.line_kind ?? 'time',
    rentalSessionId: id,
    rentalDetail: line.rental_detail,
    taxCodeFixed: 'PAJAK_HIBURAN',
    taxRateFixed: percentOfFixedRate(line.tax_rate_fixed),
    taxAmountFixed: line.tax_amount_fixed,
    timeServiceMinor: line.time_service_minor,
  };
}

/**
 * The store reports changed sessions but not passing time, which raises the price too, so a tick
 * each second calls the listener as well. Both have to be ended together.
 */
function followPlaying(orderId: string | null, listener: () => void): () => void {
  if (!orderId) return () => {};
  const end = subscribeRental(listener);
  const ticking = tickSetInterval(listener, 1_000);
  return () => {
    end();
    tickClearInterval(ticking);
  };
}

playedTime.linesOf = (orderId) => playingOnBill(orderId).lines;
playedTime.follow = followPlaying;

export function usePlayingOnBill(orderId: string | null): PlayingOnBill {
  // Keeps the same function until the bill changes; a new one on each render would make React
  // subscribe again every time.
  const follow = useCallback((listener: () => void) => followPlaying(orderId, listener), [orderId]);
  // React compares snapshots by reference, so a fresh object from each playingOnBill call would
  // make it render without end.
  return useSyncExternalStore(follow, () => playingOnBill(orderId));
}
