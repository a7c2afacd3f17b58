/*
 * Shows the total of the listed entries and how it splits into drawer and elsewhere, or a line in
 * its place while the list is incomplete. The caller picks one of the two by whether its data is
 * partial. Both take the same room.
 */
import { StyleSheet, View } from 'react-native';
import type { PengeluaranEntry } from '../../api/shift/spending';
import { useT } from '../../i18n/I18nProvider';
import { BusyLine } from '../../kit/load/SlowLine';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type FixChip, totals } from './spendingRows';

/** What the listed money comes to. */
export function SpendingSums({ entries, chip }: { entries: readonly PengeluaranEntry[]; chip: FixChip }) {
  const t = useT();
  // With 100,000 from the drawer and 700,000 from the bank, the total is 800,000 and the outside
  // part is what remains after the drawer, 700,000.
  const sums = totals(entries, chip);
  return (
    <View style={styles.sums}>
      {(['total', 'drawer', 'outside'] as const).map((sum) => (
        <View key={sum}>
          <MutedText style={styles.name}>{t(`pgFix.sum.${sum}`)}</MutedText>
          <Rupiah amount={sums[sum]} style={styles.sum} />
        </View>
      ))}
    </View>
  );
}

/** In the place of the sums, which would be too low until every entry is here. */
export function Counting({ isComing }: { isComing: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={[styles.sums, styles.counting]}>
      {isComing ? (
        <BusyLine testID="spending-counting" text={t('pgFix.counting')} />
      ) : (
        <Text style={[styles.name, { color: theme.tonesGold.fg }]}>{t('pgFix.notCounted')}</Text>
      )}
    </View>
  );
}

/**
 * The counting line's 40 equals one line of sums, 2 + 16 + 22, so the list doesn't jump when they
 * change places.
 */
const styles = StyleSheet.create({
  sums: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 16,
    rowGap: 4,
    paddingHorizontal: 12,
    paddingTop: 2,
  },
  counting: { height: 40, alignItems: 'center' },
  name: { fontSize: 12.5, lineHeight: 16, fontWeight: '600' },
  sum: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
