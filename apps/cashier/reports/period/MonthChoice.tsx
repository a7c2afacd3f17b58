/*
 * Lets somebody choose a whole month for a report. Two tabs hold last month and this one, and a
 * sheet behind the calendar button lists the earlier ones year by year. The tabs hand on their
 * preset and the sheet a name made by monthNameOf, and both go through the same choose. Nothing
 * chosen is kept here: what is marked follows from the period that the caller passes back in.
 */
import { monthNameOf, periodOf, type ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { monthName } from '../../kit/format/monthName';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ChosenPeriod } from './chosenPeriod';

/**
 * The order is that of the tabs, the older month on the left. The ids of the tabs are cast to
 * these names, so a preset from elsewhere wouldn't fit.
 */
const MONTHS = ['lastMonth', 'month'] as const;

/** Last month, which is being filed, and this one. */
export function MonthChoice({
  period,
  today,
  onChoose,
}: {
  period: ReportPeriod;
  today: string;
  onChoose: (period: ChosenPeriod) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const locale = useLocale();
  const [isOpen, setOpen] = useState(false);
  // The assertion holds as long as periodOf knows every name in MONTHS and gives it back as the
  // preset.
  const months = MONTHS.map((preset) => periodOf(preset, today)!);
  // Compared by year and month only, so a period that begins on 2024-05-10 still marks May,
  // wherever it ends. An older month finds no tab: none is marked, and the button shows the name
  // of that month instead.
  const shown = months.find(({ from }) => from.slice(0, 7) === period.from.slice(0, 7));
  const other = monthName(period.from, locale, true);
  // Shared by the tabs and the sheet. For the tabs the sheet is closed already, and closing it
  // again changes nothing.
  const choose = (chosen: ChosenPeriod) => {
    onChoose(chosen);
    setOpen(false);
  };
  return (
    <View style={[styles.choice, isPhone && styles.grows]}>
      <View style={isPhone && styles.grows}>
        <SegmentedTabs
          fullWidth={isPhone}
          segments={months.map(({ preset, from }) => ({
            id: preset as (typeof MONTHS)[number],
            label: monthName(from, locale),
          }))}
          value={(shown?.preset as (typeof MONTHS)[number]) ?? null}
          onChange={choose}
        />
      </View>
      <Press
        label={shown ? t('reports.period.more') : other}
        onPress={() => setOpen(true)}
        style={[styles.more, { backgroundColor: theme.chip }]}
      >
        <I.Calendar size={20} />
        {!shown && (
          <Text numberOfLines={1} style={styles.other}>
            {other}
          </Text>
        )}
      </Press>
      <ModalSheet open={isOpen} onClose={() => setOpen(false)} title={t('reports.period.months')} width={420}>
        {yearsUntil(today).map(({ year, months: ofYear }) => (
          <View key={year} style={styles.year}>
            <Text style={styles.heading}>{year}</Text>
            <View style={styles.months}>
              {ofYear.map((month) => (
                <SelectChip
                  key={month}
                  label={monthName(month, locale)}
                  selected={month.slice(0, 7) === period.from.slice(0, 7)}
                  onPress={() => choose(monthNameOf(month))}
                  style={styles.month}
                />
              ))}
            </View>
          </View>
        ))}
      </ModalSheet>
    </View>
  );
}

/** As far back as taxes are looked into. */
const YEARS = 5;

/**
 * Newest year first, and January first within a year. On 2024-05-17 the list runs from 2024 down
 * to 2020, with five months in 2024 and twelve in each of the others. January of this year has
 * always begun, so no year stands there without months.
 */
function yearsUntil(today: string) {
  const thisYear = Number(today.slice(0, 4));
  return Array.from({ length: YEARS }, (_, ago) => {
    const year = String(thisYear - ago);
    // Each month is written as its first day. The padding matters for the comparison below: as
    // text, 2024-5-01 would come after 2024-05-17, and May would be missing.
    const months = Array.from({ length: 12 }, (__, at) => `${year}-${String(at + 1).padStart(2, '0')}-01`);
    // A month is offered from its first day on, so the current one is in the list before it is
    // over.
    return { year, months: months.filter((month) => month <= today) };
  });
}

const styles = StyleSheet.create({
  choice: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  grows: { flexGrow: 1 },
  more: {
    minWidth: 44,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  other: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  year: { gap: 8, marginBottom: 16 },
  heading: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  months: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  month: { flexBasis: '30%', minWidth: 112, flexGrow: 1 },
});
