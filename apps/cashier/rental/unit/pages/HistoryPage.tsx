import type { RentalRecordEvent } from '@meradin/domain/rental/session/sessionRecord';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { fmtWall } from '../../../kit/format/clock';
import { MutedText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { PageFrame } from '../PageFrame';
import type { UnitPageProps } from './unitContext';

/** All that has happened to the session, the latest first. */
export function HistoryPage({ code, tableId, codeOf, session }: UnitPageProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { record } = session;
  const clock = (at: number) => fmtWall(at * 1000, record.snapshot.utcOffsetMin, locale);
  const events: RentalRecordEvent[] = [{ type: 'started', at: record.startedAt }, ...record.events];
  const about = ({ type, payload = {} }: RentalRecordEvent): string => {
    const { reason, minutes, target_table_id: to, alarm_at: alarm } = payload;
    if (type === 'extended' && typeof minutes === 'number') return t('rental.unit.plusTpl', { n: minutes });
    if (typeof to === 'string') return codeOf(to);
    if (type === 'alarm_set' && typeof alarm === 'number') return clock(alarm);
    return typeof reason === 'string' ? reason : '';
  };
  return (
    <PageFrame code={code} tableId={tableId} from="more" title={t('rental.do.history')}>
      {[...events].reverse().map((event) => (
        <View key={event.clientEventId ?? event.type} style={[styles.row, { borderColor: theme.rowRule }]}>
          <Text style={styles.time}>{clock(event.at)}</Text>
          <Text style={styles.what}>{t(`rental.do.event.${event.type}`)}</Text>
          <MutedText numberOfLines={2} style={styles.about}>
            {about(event)}
          </MutedText>
        </View>
      ))}
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 44,
    marginBottom: -12,
    borderBottomWidth: 1,
  },
  time: { width: 48, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  what: { flexShrink: 0, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  about: { flex: 1, textAlign: 'right', fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
