import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { sessionAlarm, sessionNow } from '../board/sessionAlarm';
import { fmtHourLabelT } from '../fmtHourLabelT';
import { priceInPlay } from '../session/reading';
import { unitCodeOf } from '../session/unitCode';
import { useRentalClock } from '../session/useRentalBoard';
import type { UnitPage } from '../unit/unitPage';

interface RentalClockHeaderProps {
  session: RentalSession;
  price: number;
  /** Little room, so that the button has only its sign. */
  compact: boolean;
  onOpen: (tableId: string, page?: UnitPage) => void;
}

/** How long guests have played, or still may, what that comes to by now, and half an hour more. */
export function RentalClockHeader({ session, price, compact, onOpen }: RentalClockHeaderProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { table_id: tableId, outlet_id } = session;
  const code = unitCodeOf(tableId);
  const [kind, minutes] = useRentalClock(outlet_id, (nowSec) => lineClock(session, nowSec)).split(' ');
  const time = fmtHourLabelT(Number(minutes), t);
  const { bg, fg } = kind === 'over' ? theme.tonesRose : theme.tonesGold;
  const text =
    kind === 'paused'
      ? t('rental.state.dijeda')
      : kind === 'played'
        ? time
        : t(`rental.line.${kind}Tpl`, { time });
  return (
    <View style={[styles.row, { backgroundColor: bg }]}>
      <Press
        testID={`order-unit-${code}`}
        label={`${code}, ${text}, ${fmtNum(price)}`}
        onPress={() => onOpen(tableId)}
        style={styles.unit}
      >
        <I.Clock size={18} color={fg} />
        <Text numberOfLines={1} style={[styles.name, { color: fg }]}>{`${code} · ${text}`}</Text>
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

/** A text, since it is drawn anew only when it changes. */
function lineClock(session: RentalSession, nowSec: number): string {
  if (session.status === 'paused') return 'paused 0';
  const now = sessionNow(session, nowSec);
  const { dueAt, ringAt } = sessionAlarm(session, now);
  if (dueAt !== null && dueAt <= now) return `over ${Math.floor((now - dueAt) / 60)}`;
  if (ringAt !== null && ringAt > now) return `left ${Math.ceil((ringAt - now) / 60)}`;
  try {
    return `played ${Math.floor(priceInPlay(session, now).activeSeconds / 60)}`;
  } catch {
    return `played ${Math.floor((now - session.record.startedAt) / 60)}`;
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
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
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
