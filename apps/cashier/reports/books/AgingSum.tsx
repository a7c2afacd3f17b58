/*
 * Draws an amount owed in all and, below it, one row for each age with its amount and a bar for
 * its share of the whole. It knows nothing of suppliers or customers: the caller gives the total
 * and a lookup by age, so payables and receivables share it. Children come after the ages, inside
 * the same sum.
 */
import type { Age } from '@meradin/wire/books/aging';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { Text } from '../../kit/text/Text';
import { ReportSum } from '../frame/ReportSum';
import type { ReportTerm } from '../terms/reportTerms';
import { AGES } from './ages';
import { ShareBar } from './ShareBar';

/** What is owed in all, and how long it has been so. */
export function AgingSum(props: {
  label: string;
  term: ReportTerm;
  total: number;
  /**
   * Asked twice for each age in a render, for the figure and for the bar, so it should stay a
   * plain lookup.
   */
  totalOf: (age: Age) => number;
  children?: ReactNode;
}) {
  const t = useT();
  // With 200 in all and 50 in one age, its bar gets part 50 of whole 200. Each age but '0_30' is
  // marked as danger, whatever its amount.
  return (
    <ReportSum label={props.label} term={props.term} value={props.total}>
      <View style={styles.ages}>
        {AGES.map((age) => (
          <View key={age}>
            <View style={styles.row}>
              <Text style={styles.label}>{t(`reports.books.age.${age}`)}</Text>
              <Text style={styles.amount}>{fmtColumn(props.totalOf(age))}</Text>
            </View>
            <ShareBar part={props.totalOf(age)} whole={props.total} danger={age !== '0_30'} />
          </View>
        ))}
      </View>
      {props.children}
    </ReportSum>
  );
}

const styles = StyleSheet.create({
  ages: { gap: 12 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
