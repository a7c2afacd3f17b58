/*
 * Draws the heading above a group of spending rows, with the group's sum at its right. What it
 * says depends on the group and on whether the list is complete. Count and sum were worked out by
 * spendingRows, so nothing is added up here.
 */
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { HEAD_HEIGHT, type SpendingRow } from './spendingRows';

/** A day, or what somebody still has to explain, with its sum. */
export function SpendingGroupHead(props: {
  head: Extract<SpendingRow, { kind: 'head' }>;
  /** More of it may follow. */
  isPartial: boolean;
}) {
  // While entries may still follow, the sum is hidden and the unclear group is named without its
  // number, as both could still grow.
  const { head, isPartial } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  return (
    <View style={styles.group}>
      <Text role="heading" style={[styles.name, head.group === 'unclear' && { color: theme.tonesGold.fg }]}>
        {head.group === 'day'
          ? dayLabel(head.day, locale)
          : isPartial && head.group === 'unclear'
            ? t('pgFix.unclear')
            : t(`pgFix.group.${head.group}`, { n: head.count })}
      </Text>
      {!isPartial && <MutedText style={styles.sum}>{fmtIDR(head.sum)}</MutedText>}
    </View>
  );
}

/**
 * HEAD_HEIGHT is also what spendingRows adds to the offset for a heading, so the drawn height has
 * to stay equal to it.
 */
const styles = StyleSheet.create({
  group: {
    height: HEAD_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 12,
  },
  name: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  sum: { fontSize: 14, lineHeight: 19, fontWeight: '500', fontVariant: ['tabular-nums'] },
});
