/*
 * Lists the periods in which the open item is sold, each with its dates, its state and a button to
 * delete it, and offers to add one. The periods come from useSellingTimes, which also takes the
 * queue of unsent writes into account. Adding only calls open of usePeriodForm: PeriodSheet below
 * reads the same form and appears by itself. Deleting goes through useTimesWrite, which tells the
 * outcome.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { daysOfPeriod } from '@meradin/domain/schedule/periodDays';
import { StyleSheet, View } from 'react-native';
import { deleteAvailabilityPeriod } from '../../../api/catalog/itemAvailability';
import { clockNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { IconButton } from '../../../kit/controls/IconButton';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useEverywhere } from '../../../shell/useEverywhere';
import { PeriodSheet } from './PeriodSheet';
import { periodRange } from './periodRange';
import { usePeriodForm } from './usePeriodForm';
import { useSellingTimes, useTimesWrite } from './useSellingTimes';

/** Dates outside of which the item isn't sold, such as the weeks before a feast. */
export function PeriodsCard() {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { utcOffsetMin, cutoffSeconds } = outletClock(useTillOutlet());
  const { periods } = useSellingTimes();
  const everywhere = useEverywhere();
  const { busy, attempt } = useAttempt();
  const write = useTimesWrite();
  const { open } = usePeriodForm();
  // Taken once for each render, so all rows are measured against the same moment. A period that
  // starts or ends while the card is open changes its state at the next render.
  const now = clockNow();

  // One attempt serves all rows, so while a deletion is busy the delete buttons of the other
  // periods are off as well.
  const remove = (id: string) =>
    attempt(() => write(() => deleteAvailabilityPeriod(id), 'avail.periods.deleted.toast'));
  return (
    <View>
      <Text style={styles.title}>{t('avail.periods.title')}</Text>
      <SubText style={styles.hint}>
        {everywhere(t(periods.length > 0 ? 'avail.periods.subtitle' : 'avail.periods.empty'))}
      </SubText>
      {periods.map(({ id, label, starts_at, ends_at }) => {
        // Turns the stored instants back into days and minutes by the outlet's offset and cutoff,
        // the reverse of what PeriodSheet does when saving.
        const days = daysOfPeriod({ starts_at, ends_at }, utcOffsetMin, cutoffSeconds / 60);
        // Without days there is no range either; a named period then shows a dash in its place.
        const range = days && periodRange(days, locale);
        // The start belongs to the period and the end doesn't: at exactly starts_at it is active,
        // at exactly ends_at it is past. The end is tested first.
        const state =
          Date.parse(ends_at) <= now ? 'past' : Date.parse(starts_at) > now ? 'upcoming' : 'activeNow';
        const tone = state === 'activeNow' ? theme.tonesGreen.fg : theme.textMuted;
        // A period without an id is shown as waiting, whatever its dates say. It has no delete
        // button, because deletion goes by id, and its start serves as the key. A period without a
        // name shows its range as the heading, and the second line then holds only the state.
        return (
          <View key={id ?? starts_at} style={[styles.row, { borderColor: theme.rowRule }]}>
            <View style={styles.texts}>
              <Text style={styles.label}>{label || range}</Text>
              <SubText style={styles.range}>
                {label ? `${range ?? '—'} · ` : ''}
                <Text style={{ color: tone }}>
                  {t(id ? `avail.periods.${state}` : 'avail.periods.waiting')}
                </Text>
              </SubText>
            </View>
            {id && (
              <IconButton
                icon={I.X}
                size={18}
                label={t('avail.periods.deleteTpl', { name: label || range || '' })}
                disabled={busy}
                onPress={() => void remove(id)}
                style={styles.remove}
              />
            )}
          </View>
        );
      })}
      <GhostButton icon={I.Calendar} onPress={open} style={styles.add}>
        {t('avail.periods.addCta')}
      </GhostButton>
      <PeriodSheet />
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18, marginTop: 2 },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', borderBottomWidth: 1 },
  texts: { flex: 1, gap: 1, paddingVertical: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  range: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  remove: { marginRight: -12 },
  add: { marginTop: 12, alignSelf: 'flex-start' },
});
