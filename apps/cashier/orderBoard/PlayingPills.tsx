/*
 * Gives a pill for each session of play on a bill, with the time played or, once its alarm rings
 * or is snoozed, the minutes past its end.
 */
import { useT } from '../i18n/I18nProvider';
import { timeSpan } from '../kit/format/timeSpan';
import { I } from '../kit/icons/I';
import { Pill } from '../kit/settings/Pill';
import type { PlayingOnBill } from '../rental/bill/playing';
import { sessionAlarm } from '../rental/board/sessionAlarm';
import { rentalNow } from '../rental/session/rentalStore';

/** How long the guests of a bill have played by now, or by how much their time is up. */
export function PlayingPills({ sessions, lines }: PlayingOnBill) {
  const t = useT();
  return sessions.map((session) => {
    // Counted in seconds, like `dueAt`: 150 past the end give 2, as a minute that has just begun
    // doesn't count.
    const now = rentalNow(session.outlet_id);
    const { dueAt, ringing, snoozed } = sessionAlarm(session, now);
    const isOver = dueAt !== null && now > dueAt && (ringing || snoozed);
    // Without a matching line or its detail, the pill shows a time of 0.
    const played = lines.find(({ rentalSessionId }) => rentalSessionId === session.id)?.rentalDetail;
    return (
      <Pill key={session.id} icon={I.Clock} tone={isOver ? 'danger' : 'gold'}>
        {isOver
          ? t('rental.alarm.overTpl', { n: Math.floor((now - dueAt) / 60) })
          : timeSpan(Number(played?.['playedMinutes']) || 0, t)}
      </Pill>
    );
  });
}
