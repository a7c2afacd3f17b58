/*
 * A sheet with two ways to choose the period of a report. A named period goes to onChoose as soon
 * as it is pressed, while days tapped in the grid are held locally until the button below sends
 * them. Nothing in here closes the sheet after a choice, so whoever opens it does that in
 * onChoose.
 */
import { pickedPeriod, type ReportPeriod, rangeAllowed } from '@meradin/domain/schedule/reportPeriod';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import type { ChosenPeriod } from './chosenPeriod';

const MORE = ['yesterday', 'month', 'lastMonth', '90'] as const;

interface DatesSheetProps {
  open: boolean;
  period: ReportPeriod;
  today: string;
  /** Days that the answer covers, where they are more than those of a report. */
  most?: number;
  onClose: () => void;
  onChoose: (period: ChosenPeriod) => void;
}

/** Longer periods by their names, and any others by their first and last day. */
export function DatesSheet(props: DatesSheetProps) {
  const t = useT();
  return (
    <ModalSheet open={props.open} onClose={props.onClose} title={t('reports.period.more')} width={420}>
      <Dates {...props} />
    </ModalSheet>
  );
}

/**
 * The days start from the period at mount. A new period prop changes which chip is selected, but
 * not the days already held.
 */
function Dates({ period, today, most, onChoose }: DatesSheetProps) {
  const t = useT();
  // While to is null a range has been begun but not ended. The grid and the button then take from
  // for both ends, so a single tap is enough for one day.
  const [{ from, to }, setDays] = useState<{ from: string; to: string | null }>(period);
  const pick = (day: string) => {
    // The second day ends what the first has begun, whichever of them is earlier.
    if (to !== null) return setDays({ from: day, to: null });
    // ISO days sort as text in the order of the calendar. With the 10th begun, a tap on the 3rd
    // gives the 3rd to the 10th, and a second tap on the 10th gives that one day.
    const [first, last] = day < from ? [day, from] : [from, day];
    // A range that isn't allowed is not cut short: the day just tapped begins a new one.
    setDays(rangeAllowed(first, last, today, most) ? { from: first, to: last } : { from: day, to: null });
  };
  return (
    <View style={styles.body}>
      <View style={styles.chips}>
        {MORE.map((preset) => (
          <SelectChip
            key={preset}
            label={t(`reports.period.${preset}`)}
            selected={period.preset === preset}
            onPress={() => onChoose(preset)}
            style={styles.chip}
          />
        ))}
      </View>
      <MonthGrid from={from} to={to ?? from} today={today} onPick={pick} />
      <PrimaryCta
        label={t('reports.period.show')}
        onPress={() => onChoose(pickedPeriod(from, to ?? from, today))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 16 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: { flexGrow: 1, flexBasis: '40%' },
});
