/*
 * Edits a limit on weekdays and hours that the caller owns: nothing is kept here, and each change
 * hands back a whole WeekHours through onChange. The switch goes between no limit, which is days
 * null, and a daytime limit on each day. The day chips and the two times show only while there is
 * a limit.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { TimeRow } from '../../TimeRow';

/**
 * Bit positions. The label keys count from one, so bit 0 takes rental.cfg.day.1.
 */
const WEEKDAYS = [0, 1, 2, 3, 4, 5, 6];
const EVERY_DAY = 127;
/**
 * Switching off clears the hours too, so switching on again begins from DAYTIME and not from what
 * was set before.
 */
const ALWAYS: WeekHours = { days: null, startMin: 0, endMin: 0 };
/**
 * In minutes of the day, 600 is 10:00 and 1020 is 17:00.
 */
const DAYTIME: WeekHours = { days: EVERY_DAY, startMin: 600, endMin: 1020 };

export interface WeekHours {
  /** A bit for each, Monday first; null for always. */
  days: number | null;
  startMin: number;
  endMin: number;
}

/** Limits something to some days and hours, such as when a package can be begun. */
export function DayHours(props: {
  label: string;
  hours: WeekHours;
  onChange: (hours: WeekHours) => void;
  last?: boolean;
}) {
  const t = useT();
  const { label, hours, onChange, last = true } = props;
  const { days, startMin, endMin } = hours;
  return (
    <View>
      <ToggleRow
        label={label}
        value={days !== null}
        last={last && days === null}
        onChange={(limited) => onChange(limited ? DAYTIME : ALWAYS)}
      />
      {days !== null && (
        <>
          <View style={styles.days}>
            {WEEKDAYS.map((day) => {
              // Flips one day: from 3, Monday and Tuesday, pressing Tuesday gives 3 ^ 2 = 1.
              // Pressing Monday then gives 0, which isn't passed on.
              const next = days ^ (1 << day);
              return (
                <SelectChip
                  key={day}
                  label={t(`rental.cfg.day.${day + 1}`)}
                  selected={(days & (1 << day)) !== 0}
                  // One day at least: it would never hold.
                  onPress={() => next !== 0 && onChange({ ...hours, days: next })}
                />
              );
            })}
          </View>
          <TimeRow
            label={t('rental.tarif.from')}
            minute={startMin}
            onChange={(minute) => onChange({ ...hours, startMin: minute })}
          />
          <TimeRow
            last={last}
            label={t('rental.tarif.to')}
            minute={endMin}
            onChange={(minute) => onChange({ ...hours, endMin: minute })}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  days: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, paddingVertical: 8 },
});
