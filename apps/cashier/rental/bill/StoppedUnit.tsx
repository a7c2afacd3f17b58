import { StyleSheet, View } from 'react-native';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { revertStop } from '../session/rentalUndo';
import { unitCodeOf } from '../session/unitCode';

/** Stopped in order to be paid. Guests who want one more game after all go on from there. */
export function StoppedUnit({ session }: { session: RentalSession }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { busy, attempt } = useAttempt({ failedKey: 'rental.actionFailed', inToast: true });
  const { table_id, outlet_id, stopped_at, record } = session;
  const code = unitCodeOf(table_id);
  const time = fmtWall((stopped_at ?? 0) * 1000, record.snapshot.utcOffsetMin, locale);
  const playOn = () =>
    attempt(async () => {
      await revertStop(session.id);
      await refreshActiveTabs(outlet_id);
    });
  return (
    <View style={[styles.row, { backgroundColor: theme.chip }]}>
      <I.Clock size={18} color={theme.textSub} />
      <Text numberOfLines={1} style={[styles.name, { color: theme.textSub }]}>
        {`${code} · ${t('rental.line.stoppedTpl', { time })}`}
      </Text>
      <Press
        testID={`order-play-on-${code}`}
        label={`${t('rental.line.playOn')}, ${code}`}
        disabled={busy}
        onPress={() => void playOn()}
        style={[styles.button, { backgroundColor: theme.surface }]}
      >
        <Text style={styles.buttonText}>{t('rental.line.playOn')}</Text>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 52,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingLeft: 14,
    paddingRight: 4,
    borderRadius: 14,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  button: { height: 44, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 11 },
  buttonText: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
