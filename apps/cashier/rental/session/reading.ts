import { pauseIntervals, ringAt } from '@meradin/domain/rental/price/pauses';
import { rentalPrice } from '@meradin/domain/rental/price/rentalPrice';
import { rentalSessionInput } from '@meradin/domain/rental/session/sessionInput';
import type { RentalPriceResult } from '@meradin/domain/rental/types';
import type { RentalBoard, RentalSession } from '../../api/rental/rentalBoard';

export const LIVE_STATUSES: ReadonlySet<string> = new Set(['running', 'paused', 'conflicted']);
export const isLive = ({ status }: Pick<RentalSession, 'status'>): boolean => LIVE_STATUSES.has(status);

const prices = new WeakMap<object, { untilSec: number; live: boolean; price: RentalPriceResult }>();

/** What a session costs at a second. A board asks again and again for the same one. */
export function priceNow(
  { record }: Pick<RentalSession, 'record'>,
  untilSec: number,
  live: boolean,
): RentalPriceResult {
  const known = prices.get(record);
  if (known?.untilSec === untilSec && known.live === live) return known.price;
  const price = rentalPrice(rentalSessionInput(record, untilSec, live));
  prices.set(record, { untilSec, live, price });
  return price;
}

const running = new WeakMap<
  object,
  { from: number; until: number; goesOn: boolean; price: RentalPriceResult }
>();

/**
 * The same for a session that is being played. Boards ask for all of them each second, but a sum only changes with a
 * minute that begins; only its seconds of play go on.
 */
export function priceInPlay(session: Pick<RentalSession, 'record'>, now: number): RentalPriceResult {
  const { record } = session;
  let known = running.get(record);
  if (!known || now < known.from || now > known.until) {
    const price = priceNow(session, now, true);
    const left = (60 - (price.activeSeconds % 60)) % 60;
    const played = priceNow(session, now + left, true).activeSeconds - price.activeSeconds;
    // Play that begins or ends to count in between is looked at each second.
    const isEven = played === left || played === 0;
    known = { from: now, until: isEven ? now + left : now, goesOn: played > 0, price };
    running.set(record, known);
  }
  const { from, goesOn, price } = known;
  return goesOn && now > from ? { ...price, activeSeconds: price.activeSeconds + now - from } : price;
}

/** Until when guests who go on pay no more than now; null where that can't be said, or their time is paid ahead. */
export function risesAt(session: Pick<RentalSession, 'record'>, now: number): number | null {
  try {
    const { nextBlockAt, timeTotal } = priceInPlay(session, now);
    // Between hours of several prices, as after a move, it also rises within the time that is billed already.
    const isEven = nextBlockAt !== null && priceNow(session, nextBlockAt, true).timeTotal === timeTotal;
    return isEven && priceNow(session, nextBlockAt + 1, true).timeTotal > timeTotal ? nextBlockAt : null;
  } catch {
    // Only the server can say the price.
    return null;
  }
}

/** When an alarm rings whose clock stood still in the pauses since it was set. */
export function alarmRingOf(record: RentalSession['record'], alarmAt: number, untilSec: number): number {
  try {
    const events = (rentalSessionInput(record, untilSec, true).events ?? []).filter(
      ({ at }) => at <= untilSec,
    );
    const set = events.findLast(({ type }) => type === 'alarm_set' || type === 'extended');
    return ringAt(set?.at ?? record.startedAt, alarmAt, pauseIntervals({ until: untilSec }, events).pauses);
  } catch {
    return alarmAt;
  }
}

export interface ForeignAction {
  sessionId: string;
  type: string;
  deviceId: string;
  at: number;
}

/** What other tills have done since the last look. */
export function actionsFromOtherDevices(
  previous: RentalBoard | null,
  next: RentalBoard,
  myDeviceId: string,
): ForeignAction[] {
  if (!previous) return [];
  const seen = new Map(previous.sessions.map(({ id, record }) => [id, new Set(record.events.map(keyOf))]));
  return next.sessions.flatMap(({ id: sessionId, record }) =>
    record.events.flatMap((event) => {
      const { type, deviceId, at } = event;
      const isNews = deviceId && deviceId !== myDeviceId && !seen.get(sessionId)?.has(keyOf(event));
      return isNews ? [{ sessionId, type, deviceId, at }] : [];
    }),
  );
}

const keyOf = ({ type, at, deviceId }: { type: string; at: number; deviceId?: string | null }) =>
  `${type}|${at}|${deviceId ?? ''}`;
