import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { DashboardFigures } from '@meradin/wire/reports/dashboard';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from '../payment/FittedAmount';
import { ReportCard } from '../reports/cards/ReportCard';
import { compareFigure } from '../reports/sales/comparison';
import { DayChart, HourChart } from '../reports/sales/SalesChart';
import { SalesToMoney } from '../reports/sales/SalesToMoney';
import { totalReceived } from '../reports/sales/salesFigures';

interface TakingsProps {
  figures: DashboardFigures;
  period: ReportPeriod;
  isNarrow: boolean;
  onOpen: (() => void) | undefined;
}

/** The money that came in, whether that is good, and when it came. */
export function Takings({ figures, period, isNarrow, onOpen }: TakingsProps) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const [room, setRoom] = useState(0);
  const { from, to } = period;
  const beside = compareFigure(figures, 'received', lang, t);
  const tone = beside && { up: theme.tonesGreen, down: theme.tonesRose, flat: theme.tonesSteel }[beside.tone];
  return (
    <ReportCard testID="dasbor-takings" style={styles.card}>
      <Press disabled={!onOpen} onPress={onOpen} style={styles.head}>
        <View
          style={styles.figure}
          onLayout={({ nativeEvent }) => setRoom(Math.floor(nativeEvent.layout.width))}
        >
          <Text style={[styles.label, { color: theme.textSub }]}>{t('ops.reports.kpi.received')}</Text>
          <FittedAmount
            amount={totalReceived(figures.summary)}
            size={isNarrow ? 46 : 60}
            lineHeight={isNarrow ? 58 : 74}
            room={room || 260}
            symbolColor={theme.textMuted}
            symbolScale={0.45}
          />
          {beside && tone && (
            <View style={[styles.beside, { backgroundColor: tone.bg }]}>
              <Text style={[styles.besideText, { color: tone.fg }]}>{beside.text}</Text>
            </View>
          )}
        </View>
        {onOpen && <I.Chevron size={20} color={theme.textMuted} />}
      </Press>
      <SalesToMoney summary={figures.summary} />
      {from === to ? <HourChart report={figures} /> : <DayChart report={figures} from={from} to={to} />}
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 20 },
  head: { flexDirection: 'row', alignItems: 'flex-start' },
  figure: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  beside: { alignSelf: 'flex-start', paddingVertical: 5, paddingHorizontal: 10, borderRadius: 10 },
  besideText: { fontSize: 14, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
