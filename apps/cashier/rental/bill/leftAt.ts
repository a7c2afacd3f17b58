import { autoStopAt } from '@meradin/domain/rental/session/autoChanges';
import { findActiveTab } from '../../api/bills/tabsCache';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { peekRentalOutlet } from '../../api/rental/rentalConfig';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { getRentalView } from '../session/rentalStore';

export interface LeftAt {
  at: number;
  /** What speaks for it: the last round from the kitchen, something that was pressed for them, their alarm, or closing time. */
  by: 'round' | 'touch' | 'alarm' | 'start' | 'closing';
}

/**
 * When guests whom nobody stopped may have left: no earlier than the last sign of them, and most likely when the outlet
 * closed, which comes first.
 */
export function leftAtGuesses(session: RentalSession, nowSec: number): LeftAt[] {
  const { startedAt, events, snapshot } = session.record;
  const rounds = (session.order_id && findActiveTab(session.order_id)?.lines) || [];
  const sent = rounds
    .filter(({ line_kind, kitchen_state }) => line_kind === 'item' && kitchen_state !== 'cancelled')
    .flatMap(({ batch_sent_at }) => (batch_sent_at ? Math.floor(Date.parse(batch_sent_at) / 1000) : []));
  const { sessions, closedAt } = getRentalView(session.outlet_id);
  const others = sessions.filter(({ id }) => id !== session.id);
  /** In a power cut all clocks are stopped at once: that says nothing about these guests. */
  const isForAll = ({ type, at }: RentalSession['record']['events'][number]) =>
    (type === 'paused' || type === 'resumed') &&
    others.some(({ record }) => record.events.some((event) => event.type === type && event.at === at));
  // They had stopped then, before somebody had them play on.
  const isStop = ({ type }: (typeof events)[number]) => type === 'stop_reverted';
  const touched = events
    .filter((event) => isStop(event) || (event.deviceId && !isForAll(event)))
    .map(({ at }) => at);
  const { dueAt } = sessionAlarm(session, sessionNow(session, nowSec));
  const signs: LeftAt[] = [
    { at: startedAt, by: 'start' },
    { at: Math.max(0, ...touched), by: 'touch' },
    { at: dueAt ?? 0, by: 'alarm' },
    { at: Math.max(0, ...sent), by: 'round' },
  ];
  const latest = signs.reduce((last, sign) => (sign.at >= last.at ? sign : last));
  const hours = peekRentalOutlet(session.outlet_id)?.hours ?? [];
  const closesAt = autoStopAt(hours, startedAt, snapshot.utcOffsetMin) ?? nowSec;
  const sign = { ...latest, at: Math.max(startedAt, Math.min(latest.at, closesAt)) };
  // Whoever closed the shift left their bill open, since they still played.
  const closing = closedAt && closedAt > sign.at ? closedAt : closesAt;
  const guesses: LeftAt[] = closing > sign.at ? [{ at: closing, by: 'closing' }, sign] : [sign];
  return guesses.filter(({ at }) => at < nowSec);
}
