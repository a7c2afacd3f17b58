import type { RentalOutletHours } from '@meradin/domain/rental/config';
import { RENTAL_RE_RING_SEC } from '@meradin/domain/rental/session/alarmState';
import { mirrorAll } from '@meradin/domain/rental/session/autoChanges';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { isOpenTable, isPlayingStill, isSame } from '../session/openTable';
import { isLive } from '../session/reading';

/** When the time of a unit is up, or that of one player of an open table. */
export interface UnitAlarm {
  /** The session's id, with that of the player behind ":t:". */
  id: string;
  session: RentalSession;
  player: OpenTablePlayer | null;
  dueAt: number;
  /** Later than `dueAt` once the guest was asked: it rings again when nothing was settled. */
  ringAt: number;
}

/** That somebody has asked the guests whether they go on. Each player of an open table is asked about their own ticket. */
export const lastAsked = ({ session, player }: Pick<UnitAlarm, 'session' | 'player'>) =>
  session.record.events.findLast(
    ({ type, at, payload }) =>
      type === 'asked' &&
      (!player || (isSame(String(payload?.['player_id']), player.id) && at >= (player.ring_at ?? Infinity))),
  );

/** All that will ring or rings, the longest over first. The clock of a paused unit stands, and with it its alarm. */
export function unitAlarms(
  sessions: readonly RentalSession[],
  nowSec: number,
  hours: readonly RentalOutletHours[] | null,
): UnitAlarm[] {
  return mirrorAll(sessions, nowSec, hours)
    .filter(isLive)
    .flatMap((session) => (isOpenTable(session) ? ticketAlarms(session) : timeAlarm(session, nowSec)))
    .filter(({ session, ringAt }) => session.status !== 'paused' || ringAt <= nowSec)
    .sort((a, b) => a.dueAt - b.dueAt);
}

function timeAlarm(session: RentalSession, nowSec: number): UnitAlarm[] {
  const { dueAt, ringAt } = sessionAlarm(session, sessionNow(session, nowSec));
  return ringAt === null ? [] : [{ id: session.id, session, player: null, dueAt: dueAt ?? ringAt, ringAt }];
}

function ticketAlarms(session: RentalSession): UnitAlarm[] {
  const pausedAt =
    session.status === 'paused' ? session.record.events.findLast(({ type }) => type === 'paused')?.at : null;
  return session.players.flatMap((player): UnitAlarm[] => {
    const { id, ring_at, ticket_end_at } = player;
    if (!isPlayingStill(player) || ring_at === null || ring_at > (pausedAt ?? Infinity)) return [];
    const dueAt = ticket_end_at ?? ring_at;
    const asked = lastAsked({ session, player });
    const ringAt = asked ? asked.at + RENTAL_RE_RING_SEC : ring_at;
    return [{ id: `${session.id}:t:${id}`, session, player, dueAt, ringAt }];
  });
}
