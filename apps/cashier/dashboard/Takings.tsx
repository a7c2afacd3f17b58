/*
 * Shows the sum received in a period, its change against the period before, and a chart of when it
 * came in. `Takings` lays out the card and sets the nodes for freshness and forecast where they
 * belong, while `Change` works out the percentage from the same `figures`. Both totals go through
 * `totalReceived`, so the big amount and the comparison rest on one definition. A period of a
 * single day is drawn by hour, a longer one by day.
 */
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { formatPercent1 } from '../kit/format/percent';
import { Press } from '../kit/Press';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useRoom } from '../kit/useRoom';
import { FittedAmount } from '../payment/FittedAmount';
import { ReportCard } from '../reports/cards/ReportCard';
import { DayChart, HourChart } from '../reports/sales/SalesChart';
import { totalReceived } from '../reports/sales/salesFigures';
import { atStart } from './beforeWord';
import { useCardEdge } from './cards/useCardEdge';

interface TakingsProps {
  figures: DashboardFigures;
  period: ReportPeriod;
  /** What the days before are called. */
  before: string;
  isNarrow: boolean;
  /** How fresh it all is. */
  asOf: ReactNode;
  /** What it may still come to. */
  forecast: ReactNode;
  /**
   * When undefined, the amount and what stands below it can't be pressed, but they are still
   * shown.
   */
  onOpen: (() => void) | undefined;
}

/** The money that came in, whether that is good, and when it came. */
export function Takings({ figures, period, before, isNarrow, asOf, forecast, onOpen }: TakingsProps) {
  const t = useT();
  const theme = useThemeOnly();
  // `place` has to be spread on the view around the amount, and `room` goes to `FittedAmount`
  // inside it; the two belong together.
  const { room, place } = useRoom(260);
  const { from, to } = period;
  const barHeight = isNarrow ? 120 : 200;
  // A missing previous period, null or undefined, ends up as two empty lists, so the check below
  // needs no case of its own.
  const { by_hour = [], by_day = [] } = figures.previous_period ?? {};
  // The legend must match the chart: hours count for a single day, days for a longer period.
  // Earlier figures that exist only by day therefore give no legend on a one-day chart.
  const hasEarlier = (from === to ? by_hour : by_day).length > 0;
  return (
    <ReportCard testID="dasbor-takings" style={[styles.card, useCardEdge()]}>
      <View style={styles.head}>
        <SubText role="heading" style={styles.label}>
          {t('ops.reports.kpi.received')}
        </SubText>
        {asOf}
      </View>
      <Press disabled={!onOpen} onPress={onOpen} testID="dasbor-received">
        <View {...place}>
          <FittedAmount
            amount={totalReceived(figures.summary)}
            size={isNarrow ? 48 : 64}
            lineHeight={isNarrow ? 60 : 76}
            room={room}
            symbolColor={theme.textMuted}
            symbolScale={0.56}
          />
        </View>
        <View style={styles.beside}>
          <Change figures={figures} before={before} />
          {hasEarlier && (
            <View style={styles.legend}>
              <View style={[styles.mark, { backgroundColor: theme.textMuted }]} />
              <SubText style={styles.legendText}>{atStart(before)}</SubText>
            </View>
          )}
        </View>
        {forecast}
      </Press>
      {from === to ? (
        <HourChart bareHeight={barHeight} report={figures} />
      ) : (
        <DayChart bareHeight={barHeight} report={figures} from={from} to={to} />
      )}
    </ReportCard>
  );
}

/** Below it, nothing has changed. */
const SAME_PERCENT = 0.05;

function Change({ figures, before }: { figures: DashboardFigures; before: string }) {
  const t = useT();
  const lang = useCurrentLang();
  const theme = useThemeOnly();
  const { summary, previous_period: earlier } = figures;
  const was = earlier ? totalReceived(earlier.summary) : 0;
  // Nothing can be compared with zero, and a negative base would turn the sign of the percentage
  // round. The empty view keeps the flexible space, so the legend beside it stays at the right
  // edge.
  if (!earlier || was <= 0) return <View style={styles.change} />;
  // 1,150,000 after 1,000,000 gives 15; 900,000 gives -10. The sign picks arrow and colour, and
  // the number is printed without it.
  const percent = ((totalReceived(summary) - was) / was) * 100;
  const isSame = Math.abs(percent) < SAME_PERCENT;
  // Too small a change comes first and drops the percentage altogether: 0.04 reads as the same.
  // Otherwise `until` on the earlier period selects the "so far" wording.
  const key = isSame ? 'dasbor.sameTpl' : earlier.until ? 'dasbor.fromSoFarTpl' : 'dasbor.fromTpl';
  return (
    <SubText style={styles.change}>
      {!isSame && (
        <Text style={[styles.percent, { color: percent > 0 ? theme.tonesGreen.fg : theme.tonesRose.fg }]}>
          {`${percent > 0 ? '↑' : '↓'} ${formatPercent1(Math.abs(percent), lang)} `}
        </Text>
      )}
      {t(key, { before })}
    </SubText>
  );
}

const styles = StyleSheet.create({
  card: { gap: 0 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 28 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  beside: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  change: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  percent: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mark: { width: 16, height: 2, borderRadius: 1 },
  legendText: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});
