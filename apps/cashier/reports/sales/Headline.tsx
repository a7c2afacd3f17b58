import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import type { SalesReport } from '@meradin/wire/reports/salesReports';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { Comparison } from '../cards/Comparison';
import { ReportCard } from '../cards/ReportCard';
import { compareFigure, figureOf, type SalesFigure } from './comparison';
import { SalesToMoney } from './SalesToMoney';
import { nothingCosted, partlyCosted, totalReceived } from './salesFigures';

/** The money that came in, how the sales come to it, and when it came. */
export function Headline({ report, children }: { report: SalesReport; children?: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const [room, setRoom] = useState(0);
  const { summary } = report;
  return (
    <ReportCard testID="sales-headline" style={styles.card}>
      <View onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
        <Text style={[styles.label, { color: theme.textSub }]}>{t('ops.reports.kpi.received')}</Text>
        <FittedAmount
          amount={totalReceived(summary)}
          size={42}
          lineHeight={54}
          room={room || 300}
          symbolColor={theme.textMuted}
        />
        <Comparison line={compareFigure(report, 'received', lang, t)} />
      </View>
      <SalesToMoney summary={summary} />
      {summary.tip_total_minor > 0 && (
        <Text style={[styles.note, { color: theme.textMuted }]}>
          {t('ops.reports.kpi.tipsTpl', { amount: fmtIDR(summary.tip_total_minor) })}
        </Text>
      )}
      {children}
    </ReportCard>
  );
}

/** Everything else that stands for the whole period. */
export function Figures({ report }: { report: SalesReport }) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const { summary, costs } = report;
  const isUncosted = nothingCosted(costs);
  const costNote = isUncosted
    ? t('ops.reports.margin.notYet')
    : partlyCosted(costs)
      ? t('ops.reports.margin.partial', { costed: fmtIDR(costs.costed_revenue_minor) })
      : t('ops.reports.margin.estimate');
  const figures: [figure: SalesFigure, label: string, count?: number][] = [
    ['transactions', t('ops.reports.kpi.transactions'), summary.transactions_count],
    ['average', t('ops.reports.kpi.averageTicket')],
    ['items', t('ops.reports.kpi.itemsSold'), summary.items_sold],
    ['net', t('ops.reports.kpi.net')],
    ['discount', t('ops.reports.kpi.discountShort')],
    ['refund', t('ops.reports.kpi.refund')],
    ['void', t('ops.reports.kpi.void'), summary.void_count],
  ];
  return (
    <ReportCard style={[styles.card, styles.figures]}>
      {figures.map(([figure, label, count], index) => (
        <View
          key={figure}
          testID={`sales-${figure}`}
          style={[styles.figure, index > 0 && [styles.next, { borderTopColor: theme.rowRule }]]}
        >
          <View style={styles.name}>
            <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
            <Comparison line={compareFigure(report, figure, lang, t)} />
          </View>
          {count === undefined ? (
            <Rupiah amount={figureOf(summary, figure)} style={styles.value} />
          ) : (
            <Text style={styles.value}>{formatQtyID(count)}</Text>
          )}
        </View>
      ))}
      <View style={[styles.figure, styles.next, { borderTopColor: theme.rowRule }]} testID="sales-profit">
        <View style={styles.name}>
          <Text style={[styles.label, { color: theme.textSub }]}>{t('ops.reports.margin.grossProfit')}</Text>
          <Text style={[styles.note, { color: theme.textMuted }]}>{costNote}</Text>
        </View>
        {isUncosted ? (
          <Text style={[styles.value, { color: theme.textMuted }]}>—</Text>
        ) : (
          <Rupiah amount={costs.gross_profit_minor} style={styles.value} />
        )}
      </View>
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  // Beside a higher card, the chart stands at the foot.
  card: { flexGrow: 1, justifyContent: 'space-between' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 16 },
  figures: { paddingVertical: 6, gap: 0 },
  figure: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingVertical: 6,
  },
  next: { borderTopWidth: 1 },
  name: { flex: 1, minWidth: 0 },
  value: { fontSize: 18, lineHeight: 24, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
