/*
 * The bar above a report that shows its days and changes them. Tabs choose the common periods,
 * arrows step to the one before or after, and the button with the dates opens DatesSheet for the
 * rest. All of them end in the onChoose of the caller, and the new period comes back as a prop;
 * only whether the sheet is open is kept here. Much of the remaining code decides what fits: a
 * phone stacks the parts, and a crowded top bar does without the arrows.
 */
import { periodOf, type ReportPeriod, stepPeriod } from '@meradin/domain/schedule/reportPeriod';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useHasLongBar } from '../../shell/tablet/InTopBar';
import { useHasOutletChoice } from '../sales/OutletChoice';
import type { ChosenPeriod } from './chosenPeriod';
import { DatesSheet } from './DatesSheet';
import { formatReportWindow } from './formatReportWindow';

const AT_ONCE = ['today', '7', '30'] as const;

/** Narrower top bars have no room for the arrows beside the choice of an outlet. */
const ARROWS_FROM = 1400;

/** Which days a report is about. The arrows lead on from there, day by day or week by week. */
export function PeriodBar(props: {
  period: ReportPeriod;
  today: string;
  onChoose: (period: ChosenPeriod) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // A phone never counts as having the bar at the top, so isTight can't be true there either.
  const isInBar = useHasLongBar() && !isPhone;
  const { width } = useWindowDimensions();
  // All three have to hold: an outlet choice takes up room, the bar sits in the top bar, and the
  // window is narrower than ARROWS_FROM. At exactly 1400 the arrows are back.
  const isTight = useHasOutletChoice() && isInBar && width < ARROWS_FROM;
  const locale = useLocale();
  const [isChoosing, setChoosing] = useState(false);
  const { period, today, onChoose } = props;
  const { from, to } = period;
  // Matched by the days and not by the preset, so a range picked by hand that happens to be the
  // same as a tab marks that tab. Without a match no tab is marked.
  const shown = AT_ONCE.find((preset) => {
    const days = periodOf(preset, today);
    return days?.from === from && days.to === to;
  });
  // This year goes without saying.
  const year = new RegExp(`,? ${today.slice(0, 4)}$`);
  // The pattern only takes the year at the very end, with a comma if there is one. In 2024, "1–7
  // Mei 2024" becomes "1–7 Mei", and "30 Des 2023 – 2 Jan 2024" keeps its 2023. A single day is
  // left as dayLabel writes it.
  const dates = from === to ? dayLabel(from, locale) : formatReportWindow(from, to, locale).replace(year, '');
  const step = (by: -1 | 1) => {
    // Where there is no period to step to, the result is empty instead of a function, and that is
    // what turns the arrow off.
    const next = stepPeriod(period, by, today);
    return next && (() => onChoose(next));
  };
  // With a tab marked, the dates are left out except on a phone, and the calendar icon stands
  // alone. In a tight bar without a marked tab the dates stand without the icon. The label of the
  // button names the dates in each case.
  return (
    <View style={[styles.bar, isPhone ? styles.wide : !isInBar && styles.wraps]}>
      <SegmentedTabs
        fullWidth={isPhone}
        segments={AT_ONCE.map((id) => ({ id, label: t(`reports.period.${id}`) }))}
        value={shown ?? null}
        onChange={onChoose}
      />
      <View style={[styles.dates, isPhone && styles.spread]}>
        {!isTight && <Arrow label={t('reports.period.earlier')} icon={I.ChevronL} onPress={step(-1)} />}
        <Press
          label={`${t('reports.period.more')}, ${dates}`}
          onPress={() => setChoosing(true)}
          style={[styles.label, !isPhone && [styles.chip, { backgroundColor: theme.chip }]]}
        >
          {(!isTight || shown) && <I.Calendar size={18} />}
          {(isPhone || !shown) && (
            <Text numberOfLines={1} style={styles.text}>
              {dates}
            </Text>
          )}
        </Press>
        {!isTight && <Arrow label={t('reports.period.later')} icon={I.Chevron} onPress={step(1)} />}
      </View>
      <DatesSheet
        open={isChoosing}
        period={period}
        today={today}
        onClose={() => setChoosing(false)}
        onChoose={(chosen) => {
          // DatesSheet doesn't close itself after a choice, so it is done here.
          onChoose(chosen);
          setChoosing(false);
        }}
      />
    </View>
  );
}

/**
 * An arrow that leads nowhere is faded and disabled but stays in its place, so the dates beside it
 * don't jump while stepping.
 */
function Arrow(props: { label: string; icon: IconComponent; onPress: (() => void) | null }) {
  const { icon: Icon, onPress } = props;
  return (
    <IconButton
      icon={Icon}
      label={props.label}
      disabled={!onPress}
      onPress={onPress ?? undefined}
      style={!onPress && styles.off}
    />
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: 4, flexShrink: 1 },
  wide: { flexDirection: 'column', alignItems: 'stretch', width: '100%' },
  // The dates go below rather than lose their end.
  wraps: { flexWrap: 'wrap', flexShrink: 0, maxWidth: '100%' },
  dates: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  spread: { justifyContent: 'space-between' },
  off: { opacity: 0.3 },
  label: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, flexShrink: 1 },
  chip: { minWidth: 44, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 14 },
  text: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
});
