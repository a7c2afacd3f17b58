/*
 * Shows the end of a review: a check mark, a heading and one line per label with the sum booked
 * under it. The sums are worked out anew on each render from the rows of the review, so nothing
 * has to be kept in step with it.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { purposeLabel } from '../purposes';
import type { Review } from './useReview';

/** Nothing is left to ask: what it all came to. */
export function Answered({ review }: { review: Review }) {
  const t = useT();
  const theme = useThemeOnly();
  const sums = new Map<string, number[]>();
  // Goes by the single rows and not by the questions, since each row has a status of its own. A
  // row that isn't done, such as a stale one, adds nothing here.
  for (const { status, purpose, amount } of review.items.flatMap(({ rows }) => rows)) {
    if (status !== 'done') continue;
    const label = purposeLabel(purpose, review.categories, t);
    // Rows that read the same share a line: 20,000 and 25,000 under one label are kept as [20000,
    // 25000] and shown as 45,000. A Map keeps the order in which labels first came, so the lines
    // follow the questions.
    sums.set(label, [...(sums.get(label) ?? []), amount]);
  }
  return (
    <View style={styles.all}>
      <View style={[styles.mark, { backgroundColor: theme.tonesGreen.bg }]}>
        <I.Check size={28} color={theme.tonesGreen.fg} />
      </View>
      <Text role="heading" style={styles.title}>
        {t('pg.kat.allDone')}
      </Text>
      <View style={styles.sums}>
        {[...sums].map(([label, amounts], at) => (
          <View key={label} style={[styles.row, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
            <Text numberOfLines={2} style={styles.label}>
              {label}
            </Text>
            <Text style={styles.amount}>{fmtNum(addAmounts(amounts))}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * Figures of equal width keep the digits of the sums under each other.
 */
const styles = StyleSheet.create({
  all: { alignItems: 'center', gap: 12, paddingTop: 24 },
  mark: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  sums: { alignSelf: 'stretch', paddingTop: 8 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
