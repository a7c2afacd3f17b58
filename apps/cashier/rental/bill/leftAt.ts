import { autoStopAt } from '@meradin/domain/rental/session/autoChanges';
import { findActiveTab } from '../../api/bills/tabsCache';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';

export interface LeftAt {
  at: number;
  /** What speaks for it: the last round from the kitchen, something that was pressed for them, or their alarm. */
  by: 'round' | 'touch' | 'alarm' | 'start';
}

/** When guests whom nobody stopped were surely still there. */
export function leftAtGuess(session: RentalSession, nowSec: number): LeftAt {
  const { startedAt, events, snapshot } = session.record;
  const rounds = (session.order_id && findActiveTab(session.order_id)?.lines) || [];
  const sent = rounds
    .filter(({ line_kind, kitchen_state }) => line_kind === 'item' && kitchen_state !== 'cancelled')
    .flatMap(({ batch_sent_at }) => (batch_sent_at ? Math.floor(Date.parse(batch_sent_at) / 1000) : []));
  const touched = events.filter(({ deviceId }) => deviceId).map(({ at }) => at);
  const { dueAt } = sessionAlarm(session, sessionNow(session, nowSec));
  const signs: LeftAt[] = [
    { at: startedAt, by: 'start' },
    { at: Math.max(0, ...touched), by: 'touch' },
    { at: dueAt ?? 0, by: 'alarm' },
    { at: Math.max(0, ...sent), by: 'round' },
  ];
  const latest = signs.reduce((last, sign) => (sign.at >= last.at ? sign : last));
  const hours = peekCachedRentalConfig()?.outlets.find(({ id }) => id === session.outlet_id)?.hours ?? [];
  const closing = autoStopAt(hours, startedAt, snapshot.utcOffsetMin) ?? nowSec;
  return { ...latest, at: Math.max(startedAt, Math.min(latest.at, closing, nowSec)) };
}
