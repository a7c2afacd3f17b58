import { periodOfDays } from '@meradin/domain/schedule/periodDays';
import { StyleSheet, View } from 'react-native';
import { createAvailabilityPeriod } from '../../../api/catalog/itemAvailability';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { dayLabel } from '../../../kit/dates/dayLabel';
import { MonthGrid } from '../../../kit/dates/MonthGrid';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { useAttempt } from '../../../session/signin/useAttempt';
import { useOpenItem } from '../useDraft';
import { usePeriodForm } from './usePeriodForm';
import { useTimesWrite } from './useSellingTimes';

const LAST_DAY = '9999-12-31';
const LONGEST = 60;

/** A name, and the first and last day. */
export function PeriodSheet() {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { item } = useOpenItem();
  const { form, change, close, utcOffsetMin } = usePeriodForm();
  const { busy, attempt } = useAttempt();
  const write = useTimesWrite();
  if (!form || !item) return null;

  const { label, first, last } = form;
  const pick = (day: string) => {
    if (last !== null) change({ first: day, last: null });
    else change(day < first ? { first: day, last: first } : { last: day });
  };
  const end = last ?? first;
  const save = () =>
    attempt(async () => {
      const period = { label: label.trim(), ...periodOfDays(first, end, utcOffsetMin) };
      const isDone = await write(
        () => createAvailabilityPeriod(item.id, period, form.eventId),
        'avail.periods.saved',
      );
      if (isDone) close();
    });
  return (
    <ModalSheet
      open
      avoidKeyboard
      onClose={busy ? undefined : close}
      title={t('avail.periods.addCta')}
      subtitle={t('avail.periods.subtitle')}
      subtitleLines={2}
      width={440}
      footer={
        <PrimaryCta
          label={t('avail.periods.saveTpl', {
            range: [...new Set([first, end])].map((day) => dayLabel(day, locale)).join(' – '),
          })}
          busy={busy}
          onPress={() => void save()}
          style={styles.save}
        />
      }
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
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ save: { flex: 1 }, days: { marginTop: 4 } });
