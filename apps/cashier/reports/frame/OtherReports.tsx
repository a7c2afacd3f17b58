/*
 * Lists links to further reports, limited to those the current user has the rights for.
 * `OWN_REPORTS` sets both the choice and the order; each id leads to its required right in
 * `TILL_REPORT_CAPS`, to its two texts, and to the request sent on a press. A new id therefore
 * needs an entry in each of these places.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRights } from '../../session/permissions/useCan';
import { requestReport } from '../../shell/reportRequest';
import { ReportCard } from '../cards/ReportCard';
import { TILL_REPORT_CAPS } from '../load/reportIds';

/** Those that have no entry of their own in the till. */
export const OWN_REPORTS = [
  'itemMargin',
  'discounts',
  'cancelledLines',
  'ingredientUsage',
  'cashStatement',
  'operasional',
  'pb1',
  'taxPayable',
  'reconciliation',
  'pl',
  'cashFlow',
  'balanceSheet',
  'trialBalance',
  'ledger',
  'arAging',
  'apAging',
  'auditLog',
] as const;

/** What else there is to know, each by the question that it answers. */
export function OtherReports() {
  const t = useT();
  const theme = useThemeOnly();
  const can = useRights();
  // Filtered before drawing, so the position `at` counts visible rows only. If `itemMargin` is
  // hidden, `discounts` becomes row 0 and goes without a line above it.
  const reports = OWN_REPORTS.filter((id) => can(TILL_REPORT_CAPS[id]));
  // Without this a user with none of the rights would see a card with a title and no rows.
  if (reports.length === 0) return null;
  return (
    <ReportCard title={t('reports.others')}>
      <View>
        {reports.map((id, at) => (
          <Press
            key={id}
            testID={`report-link-${id}`}
            onPress={() => requestReport({ id })}
            style={[styles.row, at > 0 && [styles.next, { borderColor: theme.rowRule }]]}
          >
            <View style={styles.texts}>
              <Text style={styles.name}>{t(`reports.item.${id}`)}</Text>
              <Text style={[styles.question, { color: theme.textSub }]}>{t(`reports.ask.${id}`)}</Text>
            </View>
            <I.Chevron size={18} color={theme.textMuted} />
          </Press>
        ))}
      </View>
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, paddingVertical: 8 },
  next: { borderTopWidth: 1 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  question: { fontSize: 13, lineHeight: 18 },
});
