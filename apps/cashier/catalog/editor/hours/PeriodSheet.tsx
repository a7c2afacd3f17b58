/*
 * Asks for the name, the days and, if wanted, the hours of a new selling period, and creates it.
 * All input lives in the form of usePeriodForm, and the sheet is drawn only while that form
 * exists. Taps in the calendar change the form, daysOfForm reads it as days and minutes, and
 * periodOfDays turns those into the period to send. The form is closed once the write is accepted
 * or queued.
 */
import { periodOfDays } from '@meradin/domain/schedule/periodDays';
import { StyleSheet, View } from 'react-native';
import { createAvailabilityPeriod } from '../../../api/catalog/itemAvailability';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { dayLabel } from '../../../kit/dates/dayLabel';
import { MonthGrid } from '../../../kit/dates/MonthGrid';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useOpenItem } from '../useDraft';
import { periodRange } from './periodRange';
import { daysOfForm, usePeriodForm } from './usePeriodForm';
import { useTimesWrite } from './useSellingTimes';

const LAST_DAY = '9999-12-31';
/**
 * Counted by slice in UTF-16 units while typing, before the spaces at the ends are trimmed in
 * save.
 */
const LONGEST = 60;

/** A name, and the first and last day. */
export function PeriodSheet() {
  const t = useT();
  const locale = useLocale();
  const { item } = useOpenItem();
  const { form, change, close, clock } = usePeriodForm();
  const { busy, attempt } = useAttempt();
  const write = useTimesWrite();
  // This must stay below the hooks: the sheet remains mounted while closed, and React needs the
  // same hooks on each render.
  if (!form || !item) return null;

  const { label, first, last, times } = form;
  // A tap on a finished range starts a new one; the second tap ends it. If that day is earlier the
  // two swap: the 20th and then the 16th gives 16 to 20. Days are written year first with fixed
  // widths, so comparing them as text follows the calendar.
  const pick = (day: string) => {
    if (last !== null) change({ first: day, last: null });
    else change(day < first ? { first: day, last: first } : { last: day });
  };
  // After the first tap alone the range counts as that single day, and it can be saved like this.
  const end = last ?? first;
  const days = daysOfForm(form);
  // The clock times need to be in order only within a single day. From 09:00 until 08:00 is 540 to
  // 480 minutes and fails there, but is fine when the last day is a later one. Hours that can't be
  // read give null and fail too.
  const isValid = days !== null && (first < end || days.from < days.until);
  const save = () =>
    attempt(async () => {
      if (!days) return;
      // The cutoff is kept in seconds and handed over in minutes, so 14400 would go in as 240.
      const period = {
        label: label.trim(),
        ...periodOfDays(days, clock.utcOffsetMin, clock.cutoffSeconds / 60),
      };
      // The event id was made when the form was opened and stays the same for each try, so a
      // repeated save can be recognised as the same one. After a refusal the sheet stays open with
      // its input.
      const isDone = await write(
        () => createAvailabilityPeriod(item.id, period, form.eventId),
        'avail.periods.saved',
      );
      if (isDone) close();
    });
  return (
    <ButtonSheet
      busy={busy}
      onClose={close}
      title={t('avail.periods.addCta')}
      subtitle={t('avail.periods.subtitle')}
      subtitleLines={2}
      width={440}
      label={
        isValid
          ? t('avail.periods.saveTpl', { range: periodRange(days, locale) })
          : t('avail.periods.endsFirst')
      }
      disabled={!isValid}
      onPress={() => void save()}
    >
      <FormPart label={t('avail.periods.label')}>
        <TextField
          purpose="itemName"
          value={label}
          onChangeText={(text) => change({ label: text.slice(0, LONGEST) })}
          placeholder={t('avail.periods.labelPlaceholder')}
          accessibilityLabel={t('avail.periods.label')}
        />
      </FormPart>
      <View style={styles.days}>
        <MonthGrid from={first} to={end} today={LAST_DAY} onPick={pick} />
      </View>
      <ToggleRow
        label={t('avail.periods.times')}
        value={times !== null}
        onChange={(on) => change({ times: on ? { from: '0700', until: '2300' } : null })}
        last
      />
      {times && (
        <View style={styles.times}>
          {(['from', 'until'] as const).map((side) => {
            // The title of the closing time uses end, as last is null until a second day is
            // tapped.
            const title = t(`avail.periods.${side}Tpl`, {
              day: dayLabel(side === 'from' ? first : end, locale),
            });
            return (
              <View key={side} style={styles.time}>
                <FormPart label={title}>
                  <PadAmountTile
                    mode="time"
                    clockLocale={locale}
                    title={title}
                    value={times[side]}
                    onChange={(text) => change({ times: { ...times, [side]: text } })}
                    disabled={busy}
                  />
                </FormPart>
              </View>
            );
          })}
        </View>
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  days: { marginTop: 4 },
  times: { flexDirection: 'row', gap: 12, marginTop: 4 },
  time: { flex: 1 },
});
