/*
 * Explains the terms of the sales report in a card that starts closed. The head toggles it, and
 * while it is closed the explanations are not rendered at all. Terms and meanings are pairs of
 * translation keys, shown in the order of the list.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ReportCard } from '../cards/ReportCard';

/**
 * Term first, meaning second. The term also serves as the React key, so it may stand here only
 * once. A new pair needs both texts in the translations and no change below.
 */
const TERMS = [
  ['ops.reports.kpi.received', 'ops.reports.kpi.hint.received'],
  ['ops.reports.kpi.beforeRefund', 'ops.reports.kpi.hint.beforeRefund'],
  ['ops.reports.kpi.net', 'ops.reports.kpi.hint.net'],
  ['ops.reports.margin.grossProfit', 'ops.reports.kpi.hint.grossProfit'],
  ['ops.reports.kpi.averageTicket', 'ops.reports.kpi.hint.averageTicket'],
  ['ops.reports.kpi.discountShort', 'ops.reports.kpi.hint.discount'],
  ['ops.reports.kpi.refund', 'ops.reports.kpi.hint.refund'],
  ['ops.reports.kpi.void', 'ops.reports.kpi.hint.void'],
] as const;

/** For whoever wonders why two figures differ. */
export function Definitions() {
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  // Points up while open and down while closed, so it shows what a press will do.
  const Arrow = isOpen ? I.ChevronU : I.ChevronD;
  return (
    <ReportCard testID="sales-definitions">
      <Press expanded={isOpen} onPress={() => setOpen(!isOpen)} reach={12} style={styles.head}>
        <Text style={styles.title}>{t('ops.reports.def.title')}</Text>
        <Arrow size={20} color={theme.textSub} />
      </Press>
      {isOpen &&
        TERMS.map(([term, meaning]) => (
          <View key={term}>
            <Text style={styles.term}>{t(term)}</Text>
            <SubText style={styles.meaning}>{t(meaning)}</SubText>
          </View>
        ))}
    </ReportCard>
  );
}

/**
 * The title may shrink, so a long translation wraps instead of pushing the arrow out of the row.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  term: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  meaning: { fontSize: 14, lineHeight: 20 },
});
