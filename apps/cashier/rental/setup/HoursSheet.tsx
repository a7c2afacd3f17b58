import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Segmented } from '../../kit/settings/Segmented';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { ApplyButton } from '../ApplyButton';
import { TimeRow } from '../TimeRow';

type Hours = RentalSetupDraft['hours'];
type Day = Hours['days'][number];

/** When the outlet is open: each of these hours needs a price. */
export function HoursSheet(props: { hours: Hours; onApply: (hours: Hours) => void; onClose: () => void }) {
  const t = useT();
  const [hours, setHours] = useState(props.hours);
  const [weekday, setWeekday] = useState(1);
  const { mode, days } = hours;
  const shown = days.find((day) => mode === 'per_day' && day.weekday === weekday) ?? days[0]!;
  const change = (part: Partial<Day>) =>
    setHours({
      mode,
      days: days.map((day) => (mode === 'same' || day === shown ? { ...day, ...part } : day)),
    });
  const choose = (next: Hours['mode']) => {
    const { open_min, close_min } = shown;
    setHours({
      mode: next,
      // One time for all begins with the one in view.
      days: next === 'same' ? days.map((day) => ({ ...day, open_min, close_min, closed: false })) : days,
    });
  };
  const nameOf = (day: number) => t(`rental.cfg.day.${day}`);
  return (
    <ModalSheet
      width={520}
      title={t('rental.outlet.hours.title')}
      subtitle={t('rental.outlet.hours.sheetSub')}
      onClose={props.onClose}
      footer={
        <>
          <GhostButton onPress={props.onClose}>{t('common.cancel')}</GhostButton>
          <ApplyButton
            disabled={mode === 'per_day' && days.every(({ closed }) => closed)}
            onPress={() => props.onApply(hours)}
          />
        </>
      }
    >
      <Segmented
        full
        value={mode}
        onChange={choose}
        options={[
          { id: 'same', label: t('rental.outlet.hours.same') },
          { id: 'per_day', label: t('rental.outlet.hours.perDayTab') },
          { id: '24h', label: t('rental.outlet.hours.allDay') },
        ]}
      />
      {mode === 'per_day' && (
        <View style={styles.days}>
          {days.map((day) => (
            <SelectChip
              key={day.weekday}
              label={nameOf(day.weekday)}
              selected={day === shown}
              onPress={() => setWeekday(day.weekday)}
              style={day.closed && styles.closed}
            />
          ))}
        </View>
      )}
      {mode !== '24h' && (
        <View>
          {mode === 'per_day' && (
            <ToggleRow
              label={t('rental.outlet.hours.closedDay', { day: nameOf(weekday) })}
              value={shown.closed}
              onChange={(closed) => change({ closed })}
              last={shown.closed}
            />
          )}
          {!(mode === 'per_day' && shown.closed) && (
            <>
              <TimeRow
                label={t('rental.outlet.hours.open')}
                minute={shown.open_min}
                onChange={(open_min) => change({ open_min })}
              />
              <TimeRow
                last
                label={t('rental.outlet.hours.close')}
                minute={shown.close_min}
                onChange={(close_min) => change({ close_min })}
              />
            </>
          )}
        </View>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  days: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, paddingTop: 16 },
  closed: { opacity: 0.5 },
});
