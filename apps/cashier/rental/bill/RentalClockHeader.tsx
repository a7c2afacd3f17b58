/*
 * Draws the running clock of one unit with its price, and beside it a button that opens the page
 * for more time. On each tick lineClock packs the state into a short text of four parts, and the
 * component splits it again to build its two lines of text. The alarm decides which state is
 * shown, while priceOf gives the minutes played and the time of the next rise. Price and discount
 * come from the parent and aren't worked out here.
 */
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { priceInPlay, risesAt } from '../session/reading';
import { unitCodeOf } from '../session/unitCode';
import { useRentalClock } from '../session/useRentalBoard';
import { playsUntil } from '../unit/closing';
import type { UnitPage } from '../unit/unitPage';

interface RentalClockHeaderProps {
  session: RentalSession;
  price: number;
  /** What was taken off it. */
  discount: number;
  /** Little room, so that the button has only its sign. */
  compact: boolean;
  onOpen: (tableId: string, page?: UnitPage) => void;
}

/** How long guests have played, or still may, what that comes to by now, and half an hour more. */
export function RentalClockHeader({ session, price, discount, compact, onOpen }: RentalClockHeaderProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { table_id: tableId, outlet_id } = session;
  const code = unitCodeOf(tableId);
  // The order of the parts has to match what lineClock returns, and none of them may contain a
  // space.
  const [kind, minutes, played, risen] = useRentalClock(outlet_id, (now) => lineClock(session, now)).split(
    ' ',
  );
  const duration = (of: string | undefined) => timeSpan(Number(of), t);
  const { bg, fg } = kind === 'over' ? theme.tonesRose : theme.tonesGold;
  // A pause shows no time, and plain play only its minutes. The other kinds, over and left, become
  // part of the translation key, so a new kind needs a text of its own.
  const text =
    kind === 'paused'
      ? t('rental.state.dijeda')
      : kind === 'played'
        ? duration(minutes)
        : t(`rental.line.${kind}Tpl`, { time: duration(minutes) });
  // From seconds to milliseconds. 0 means that no rise is known, and keeps it out of the line
  // below.
  const rises = Number(risen) * 1000;
  // Parts that don't apply are false and get filtered out. For plain play the minutes stand in the
  // main text already, so they aren't repeated here, and a discount takes the place of the next
  // rise.
  const sub = [
    kind !== 'played' && duration(played),
    discount > 0 && t('rental.line.offTpl', { amount: fmtNum(discount) }),
    // There is room for two of them.
    rises > 0 &&
      discount === 0 &&
      t('rental.line.risesTpl', { time: fmtWall(rises, session.record.snapshot.utcOffsetMin, locale) }),
  ]
    .filter(Boolean)
    .join(' · ');
  return (
    <View style={[styles.row, { backgroundColor: bg }]}>
      <Press
        testID={`order-unit-${code}`}
        label={`${code}, ${text}, ${sub}, ${fmtNum(price)}`}
        onPress={() => onOpen(tableId)}
        style={styles.unit}
      >
        <I.Clock size={18} color={fg} />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.name, { color: fg }]}>{`${code} · ${text}`}</Text>
          {sub !== '' && (
            <Text numberOfLines={1} style={[styles.sub, { color: fg }]}>
              {sub}
            </Text>
          )}
        </View>
        <Text style={[styles.price, { color: fg }]}>{fmtNum(price)}</Text>
      </Press>
      <Press
        testID={`order-time-${code}`}
        label={`${t('rental.unit.addTime')}, ${code}`}
        onPress={() => onOpen(tableId, 'time')}
        style={[styles.more, { backgroundColor: theme.surface }]}
      >
        <I.Plus size={18} color={theme.text} />
        {!compact && <Text style={styles.moreText}>{t('rental.line.time')}</Text>}
      </Press>
    </View>
  );
}

/** What the clock says, the minutes of play, and when it costs more. A text, since it is drawn anew only with that. */
function lineClock(session: RentalSession, nowSec: number): string {
  const now = sessionNow(session, nowSec);
  const { played, rises } = priceOf(session, now);
  const { dueAt, ringAt } = sessionAlarm(session, now);
  // The first match wins: a paused unit never shows as over, and a due time that has come goes
  // before an alarm still ahead. Time over is rounded down and time left is rounded up, so 90
  // seconds give "over 1" after the due time, but "left 2" before the end. The pause carries a 0
  // to keep the number of parts at four.
  const clock =
    session.status === 'paused'
      ? 'paused 0'
      : dueAt !== null && dueAt <= now
        ? `over ${Math.floor((now - dueAt) / 60)}`
        : ringAt !== null && ringAt > now
          ? `left ${Math.ceil((playsUntil(session, ringAt) - now) / 60)}`
          : `played ${played}`;
  // A unit with 12 minutes left after 48 of play, and no rise known, gives "left 12 48 0".
  return `${clock} ${played} ${rises}`;
}

/**
 * Whole minutes of play, and the second at which the price rises next, or 0. If pricing throws,
 * the minutes run straight from the start to now with nothing taken off, so a start 3600 seconds
 * ago gives 60.
 */
function priceOf(session: RentalSession, now: number): { played: number; rises: number } {
  try {
    const { activeSeconds } = priceInPlay(session, now);
    // Both calls have to succeed: if risesAt throws, the minutes from pricing are dropped as well.
    return { played: Math.floor(activeSeconds / 60), rises: risesAt(session, now) ?? 0 };
  } catch {
    // Only the server can say the price.
    return { played: Math.floor((now - session.record.startedAt) / 60), rises: 0 };
  }
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingRight: 4,
    borderRadius: 14,
  },
  unit: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 52,
    paddingLeft: 14,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 12, lineHeight: 16, fontWeight: '500' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  more: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 11,
  },
  moreText: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
