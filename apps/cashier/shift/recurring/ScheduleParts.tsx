import { addDays } from '@meradin/domain/schedule/businessDay';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { PadField } from '../../kit/settings/PadField';
import { Choices } from '../movements/Choices';
import { weekdayName } from './rhythm';
import type { ScheduleForm } from './useSchedule';

const WEEK = [0, 1, 2, 3, 4, 5, 6];
const YEARS_AHEAD_DAYS = 730;

/** How often something falls due, and from when until when. */
export function ScheduleParts(props: {
  form: ScheduleForm;
  today: string;
  /** About its first day. */
  hint: string | undefined;
}) {
  const { fields, change } = props.form;
  const { freq } = fields;
  const t = useT();
  const locale = useLocale();
  return (
    <>
      <FormPart label={t('recurring.when')}>
        <SegmentedTabs
          fullWidth
          segments={(['monthly', 'weekly', 'every_n_days'] as const).map((id) => ({
            id,
            label: t(`recurring.freq.${id}`),
          }))}
          value={freq}
          onChange={(freq) => change({ freq })}
        />
        {freq === 'monthly' && (
          <PadField
            mode="count"
            max={31}
            title={t('recurring.dayOfMonth')}
            value={fields.dayOfMonth}
            onChange={(dayOfMonth) => change({ dayOfMonth })}
          />
        )}
        {freq === 'every_n_days' && (
          <PadField
            mode="count"
            max={90}
            title={t('recurring.everyDays')}
            value={fields.everyDays}
            onChange={(everyDays) => change({ everyDays })}
          />
        )}
        {freq === 'weekly' && (
          <Choices
            of={WEEK.map((id) => ({ id, label: weekdayName(id, locale) }))}
            chosen={fields.weekday}
            onPick={(weekday) => change({ weekday })}
          />
        )}
      </FormPart>
      <FormPart label={t('recurring.days')} hint={props.hint}>
        <FirstAndLastDay {...props} />
      </FormPart>
    </>
  );
}

function FirstAndLastDay({ form, today }: { form: ScheduleForm; today: string }) {
  const { fields, change } = form;
  const t = useT();
  const locale = useLocale();
  const [picked, pick] = useState<'since' | 'until' | null>(null);
  return (
    <>
      <View style={styles.chips}>
        {(['since', 'until'] as const).map((side) => (
          <SelectChip
            key={side}
            testID={`recurring-${side}`}
            label={
              fields[side]
                ? t(`recurring.${side}Tpl`, { day: dayLabel(fields[side], locale) })
                : t('recurring.noEnd')
            }
            selected={picked === side}
            onPress={() => pick(picked === side ? null : side)}
          />
        ))}
      </View>
      {picked && (
        <MonthGrid
          from={fields[picked]}
          to={fields[picked]}
          earliest={today}
          today={addDays(today, YEARS_AHEAD_DAYS)}
          onPick={(day) => {
            change({ [picked]: day });
            pick(null);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
