/*
 * Shows the value of lost stock as one line on a card. `useStockMovement` loads the figures for
 * the period, and `valueLost` turns them into a single amount. With the right to adjust the
 * inventory, the line becomes a button that leads to the losses of the same period.
 */
import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { ReportCard } from '../cards/ReportCard';
import { openStockLosses, valueLost } from './stockLosses';
import { useStockMovement } from './useStockMovement';

/** What was lost of the stock in the days of a report. Nothing for a business that keeps none. */
export function ShrinkCard({ period }: { period: ReportPeriod }) {
  const t = useT();
  const theme = useThemeOnly();
  // Governs both the chevron and the press, so that a line which leads nowhere doesn't look as if
  // it did.
  const mayOpen = useCan('inventory.adjust');
  const { data, state } = useStockMovement(period);
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!data || state.kind !== 'data') return null;
  // Positive means a loss: waste of -30,000 and an adjustment of 5,000 give 25,000, tinted rose
  // below. Were the adjustment 40,000, the result would be -10,000 and keep the usual colour.
  const lost = valueLost(data);
  const line = (
    <View style={styles.line}>
      <View style={styles.texts}>
        <Text style={styles.title}>{t('reports.item.shrink')}</Text>
        <MutedText style={styles.more}>{t('reports.shrink.what')}</MutedText>
      </View>
      <Rupiah amount={lost} style={[styles.amount, lost > 0 && { color: theme.tonesRose.fg }]} />
      {mayOpen && <I.Chevron size={18} color={theme.textMuted} />}
    </View>
  );
  return (
    <ReportCard testID="sales-shrink">
      {mayOpen ? (
        <Press testID="sales-shrink-open" onPress={() => openStockLosses(period)}>
          {line}
        </Press>
      ) : (
        line
      )}
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  more: { fontSize: 13, lineHeight: 17 },
  amount: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
