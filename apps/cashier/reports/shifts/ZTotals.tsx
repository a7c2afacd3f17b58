/*
 * Draws the card above the shift list: the money received, how the counted drawers agreed, and the
 * amounts behind the total. `totalsOf` does all the adding, and the component only decides which
 * figures are worth a place. It works on the rows it is handed, so it follows the cashier filter
 * of its caller, whose control comes in as `action`.
 */
import type { ZHistoryRow } from '@meradin/wire/shift/shiftHistory';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { taxCodeLabel } from '../../i18n/taxLabels';
import { fmtIDR } from '../../kit/format/money';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ReportCard } from '../cards/ReportCard';
import { totalsOf } from './historyRows';

/** What all shown shifts come to, and whether their drawers agreed. */
export function ZTotals({ rows, action }: { rows: readonly ZHistoryRow[]; action?: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  // The drawer figures and the headline are taken out because they have their own layout; what
  // stays in `sums` feeds the plain list of amounts.
  const { received, short, over, uncounted, ...sums } = totalsOf(rows);
  // The order here is the order on screen. A tax row without a code gets the general tax label.
  // Labels also serve as React keys below, so two entries must not share one.
  const amounts: [label: string, amount: number][] = [
    [t('closeShift.sales'), sums.sales],
    [t('ops.reports.kpi.net'), sums.net],
    ...sums.taxes.map(({ code, amount }): [string, number] => [
      code ? taxCodeLabel(code, t) : t('reports.z.taxes'),
      amount,
    ]),
    [t('phone.bisnis.zreport.month.tips'), sums.tips],
    [t('phone.bisnis.zreport.month.delivery'), sums.deliveryFees],
  ];
  // Short and over are shown side by side and never netted: 6.000 short and 5.000 over appear as
  // both, not as 1.000 short. The drawers count as exact only when both are 0 and at least one was
  // counted. If all 3 of 3 shifts are uncounted, or there are no rows, the variance figure is left
  // out, since agreement would be a false claim. Amounts of 0 are dropped, while negative ones
  // still show.
  return (
    <ReportCard testID="z-totals">
      <View>
        <View style={styles.head}>
          <SubText style={styles.label}>{t('phone.bisnis.zreport.month.received')}</SubText>
          {action}
        </View>
        <Rupiah amount={received} style={styles.received} />
        <MutedText style={styles.label}>{t('reports.z.heroSentence', { n: rows.length })}</MutedText>
      </View>
      <View style={styles.grid}>
        {uncounted < rows.length && (
          <Figure label={t('phone.bisnis.zreport.month.variance')} testID="z-totals-variance">
            {short === 0 && over === 0 && (
              <Text style={[styles.value, { color: theme.tonesGreen.fg }]}>
                {t('phone.bisnis.zreport.variance.exact')}
              </Text>
            )}
            {short > 0 && (
              <Text style={[styles.value, { color: theme.tonesRose.fg }]}>
                {t('phone.bisnis.zreport.month.shortTpl', { amount: fmtIDR(short) })}
              </Text>
            )}
            {over > 0 && (
              <Text style={[styles.value, { color: theme.tonesGold.fg }]}>
                {t('phone.bisnis.zreport.month.overTpl', { amount: fmtIDR(over) })}
              </Text>
            )}
          </Figure>
        )}
        {uncounted > 0 && (
          <Figure label={t('phone.bisnis.zreport.month.uncounted')} testID="z-totals-uncounted">
            <Text style={styles.value}>{t('reports.z.shiftsTpl', { n: uncounted })}</Text>
          </Figure>
        )}
        {amounts.map(
          ([label, amount]) =>
            amount !== 0 && (
              <Figure key={label} label={label}>
                <Rupiah amount={amount} style={styles.value} />
              </Figure>
            ),
        )}
      </View>
    </ReportCard>
  );
}

/**
 * A label above whatever value it is given. The minimum width keeps short figures from crowding
 * together when the grid wraps.
 */
function Figure(props: { label: string; testID?: string; children: ReactNode }) {
  return (
    <View testID={props.testID} style={styles.figure}>
      <MutedText style={styles.label}>{props.label}</MutedText>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  label: { fontSize: 13, lineHeight: 18 },
  received: { fontSize: 30, lineHeight: 38, fontWeight: '700', fontVariant: ['tabular-nums'] },
  grid: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 10 },
  figure: { minWidth: 130 },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
