/*
 * Draws one day as a pressable line: the date with small notes under it, the times of coming and
 * going, the hours worked and a chevron. A day without work keeps its line, with a dash for the
 * hours and muted colours. It holds no state; the caller supplies the clock and what a press does.
 */
import type { WorkSession } from '@meradin/wire/hr/hours';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { hoursShort } from './HoursTable';

/** From when to when somebody worked on a day; null for a day off. */
export function DayRow(props: {
  date: string;
  /**
   * Null drops the times and the notes on corrections and lateness; `place` is shown regardless.
   */
  work: WorkSession | null;
  /** Of another outlet. */
  place?: string | undefined;
  /**
   * Not asked for the end of a session that has none, which reads as "08:00–".
   */
  clock: (at: string | null) => string;
  onPress: () => void;
}) {
  // An open flag outranks the minutes: a session of 512 minutes reads "8:32", but "?" while
  // `open_flags` holds anything.
  const { work, clock } = props;
  const t = useT();
  const theme = useThemeOnly();
  const small = [styles.small, { color: theme.textSub }];
  return (
    <Press onPress={props.onPress} style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.texts}>
        <Text style={[styles.day, !work && { color: theme.textMuted }]}>{props.date}</Text>
        {props.place && <Text style={small}>{props.place}</Text>}
        {work?.corrected_by && (
          <Text style={small}>
            {t('hr.people.correctedTpl', { name: work.corrected_by, reason: work.reason ?? '' })}
          </Text>
        )}
        {work?.flags.includes('queued_offline') && <Text style={small}>{t('hr.people.late')}</Text>}
      </View>
      {work && <Text style={styles.times}>{`${clock(work.in)}–${work.out ? clock(work.out) : ''}`}</Text>}
      <Text style={[styles.worked, !work && { color: theme.textMuted }]}>
        {!work ? '–' : work.open_flags.length > 0 ? '?' : hoursShort(work.worked_minutes)}
      </Text>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 4,
    borderBottomWidth: 1,
  },
  texts: { flex: 1, minWidth: 0 },
  day: { fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  small: { fontSize: 12.5, lineHeight: 17 },
  times: { fontSize: 14, fontVariant: ['tabular-nums'] },
  worked: { width: 44, textAlign: 'right', fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
