/*
 * Draws a row for a stopped session with the time it stopped and a button to play on. The press
 * passes the session to playOn from usePlayOn, which also supplies the busy flag that disables the
 * button. What the hook has to ask comes back as an element, and the row has to render it.
 */
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { unitCodeOf } from '../session/unitCode';
import { usePlayOn } from './usePlayOn';

/** Stopped in order to be paid. Guests who want one more game after all go on from there. */
export function StoppedUnit({ session }: { session: RentalSession }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // If question were left out of the row, whatever the hook wants to ask would never appear.
  const { busy, playOn, question } = usePlayOn();
  const { table_id, stopped_at, record } = session;
  const code = unitCodeOf(table_id);
  // The stop is kept in seconds, while the formatter takes milliseconds. The offset comes from the
  // session's own snapshot, so the time doesn't depend on the zone of the device.
  const time = fmtWall((stopped_at ?? 0) * 1000, record.snapshot.utcOffsetMin, locale);
  return (
    <View style={[styles.row, { backgroundColor: theme.chip }]}>
      <I.Clock size={18} color={theme.textSub} />
      <SubText numberOfLines={1} style={styles.name}>
        {`${code} · ${t('rental.line.stoppedTpl', { time })}`}
      </SubText>
      <Press
        testID={`order-play-on-${code}`}
        label={`${t('rental.line.playOn')}, ${code}`}
        disabled={busy}
        onPress={() => playOn(session)}
        style={[styles.button, { backgroundColor: theme.surface }]}
      >
        <Text style={styles.buttonText}>{t('rental.line.playOn')}</Text>
      </Press>
      {question}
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
