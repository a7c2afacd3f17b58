/*
 * Shows the two facts that matter when a drawer changes hands: the cash in it and the bills still
 * to be paid. Both parts draw from the same handover report and keep no state. The cash part has
 * two forms, chosen by whether the report holds a count. The bills part disappears where nothing
 * is open, and shortens a long list while its sum still covers every bill.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { shortName } from '@meradin/domain/text/shortName';
import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import { StyleSheet, View } from 'react-native';
import { unitsBeside } from '../../bills/rentedTime';
import { useT } from '../../i18n/I18nProvider';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { billName } from '../close/bills/openBills';
import { ExpectedCash } from '../running/ExpectedCash';
import { varianceKey } from '../sections/slipParts';
import { varianceTone } from '../varianceTone';

/** What is in the drawer, and whether that is all. Before the count, what should be. */
export function HandoverCash(props: {
  report: HandoverReport;
  /**
   * Matters only before the count, as only `ExpectedCash` receives it.
   */
  isBlind: boolean;
  /**
   * The width that the large amount has to fit into, worked out by the sheet.
   */
  room: number;
  isPhone: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { report, room, isPhone } = props;
  const { counted_cash: counted, expected_cash: expected, payment_breakdown } = report;
  // Only a missing count leads here. A count of 0 is an empty drawer that somebody has checked,
  // and is compared like any other.
  if (counted === undefined) {
    // `ExpectedCash` takes the cash sales as a field of their own. A shift without cash payments
    // has no such entry in the breakdown, hence the 0.
    const cash_sales = payment_breakdown.cash ?? 0;
    return (
      <View style={!isPhone && styles.grows}>
        <ExpectedCash report={{ ...report, cash_sales }} isBlind={props.isBlind} room={room} />
      </View>
    );
  }
  // Negative where money is missing: 1,043,000 counted against 1,048,000 expected gives −5,000.
  // The label is chosen by this value, so the amount beside it is shown as 5,000 without the sign,
  // and not at all where the difference is 0.
  const variance = counted - expected;
  const { bg, fg } = varianceTone(theme, variance);
  return (
    <View style={[styles.cash, !isPhone && styles.grows, { backgroundColor: bg }]}>
      <Text style={[styles.cashTitle, { color: fg }]}>{t('handoverReport.inDrawer')}</Text>
      <FittedAmount
        amount={counted}
        size={isPhone ? 48 : 76}
        lineHeight={isPhone ? 58 : 90}
        room={room}
        color={fg}
        symbolColor={fg}
        symbolScale={0.42}
      />
      <View style={styles.row}>
        <Text style={[styles.term, { color: fg }]}>{t('closeShift.row.expected')}</Text>
        <Text style={[styles.term, styles.figure, { color: fg }]}>{formatNumber(expected)}</Text>
      </View>
      <View style={[styles.row, styles.verdict, { borderColor: fg }]}>
        <Text style={[styles.difference, { color: fg }]}>{t(varianceKey(variance))}</Text>
        {variance !== 0 && (
          <Text testID="handover-difference" style={[styles.difference, styles.figure, { color: fg }]}>
            {formatNumber(Math.abs(variance))}
          </Text>
        )}
      </View>
    </View>
  );
}

const BILLS_SHOWN = 3;

/** The guests whom the next cashier has to ask for their money. */
export function HandoverBills({ report }: { report: HandoverReport }) {
  const t = useT();
  const theme = useThemeOnly();
  // `open_bills` may be missing, which counts as none. Ages run up to `as_of` and not to the
  // present, so they don't grow while the sheet stays open. A bill with something still being
  // played shows its units instead of an age.
  const { open_bills: bills = [], taken_by, as_of } = report;
  if (bills.length === 0) return null;
  // Adds up all bills, including those that the list below leaves out.
  const sum = addAmounts(bills.map(({ due_minor }) => due_minor));
  // A single bill beyond the limit is shown itself, since a line saying “1 more” would take its
  // place anyway. With 4 bills all 4 are listed. With 5 there are 3, and the line counts the other
  // 2. With 3 or fewer this is zero or negative and nothing is cut.
  const more = bills.length - BILLS_SHOWN;
  const muted = { color: theme.textMuted };
  const line = { borderColor: theme.surfaceBorder };
  return (
    <View>
      <View style={styles.row}>
        <SubText style={styles.billsTitle}>
          {taken_by
            ? t('handoverReport.billsToTpl', { n: bills.length, name: shortName(taken_by) })
            : t('handoverReport.billsTpl', { n: bills.length })}
        </SubText>
        <SubText style={[styles.billsTitle, styles.figure]}>{formatNumber(sum)}</SubText>
      </View>
      {bills.slice(0, more === 1 ? undefined : BILLS_SHOWN).map((bill) => (
        <View key={bill.order_number + bill.opened_at} style={[styles.row, styles.bill, line]}>
          <Text numberOfLines={1} style={styles.billName}>
            {billName(bill, t)}
            <Text style={[styles.age, muted]}>
              {`  ${
                bill.playing
                  ? t('rental.shift.playingTpl', { units: unitsBeside(bill.playing, bill.table_code) })
                  : elapsedShort(elapsedMins(bill.opened_at, Date.parse(as_of)), t)
              }`}
            </Text>
          </Text>
          <Text style={[styles.billName, styles.figure]}>{formatNumber(bill.due_minor)}</Text>
        </View>
      ))}
      {more > 1 && (
        <Text style={[styles.bill, styles.more, line, muted]}>
          {t('closeShift.openTabMoreTpl', { n: more })}
        </Text>
      )}
    </View>
  );
}

/**
 * `figure` has to come after `term` in the style arrays, as its weight of 700 replaces the 500
 * there.
 */
const styles = StyleSheet.create({
  grows: { flexGrow: 1 },
  cash: { justifyContent: 'center', paddingHorizontal: 32, paddingVertical: 20, borderRadius: 22 },
  cashTitle: { fontSize: 20, lineHeight: 26, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  term: { fontSize: 16, lineHeight: 32, fontWeight: '500' },
  verdict: { marginTop: 4, paddingTop: 8, borderTopWidth: StyleSheet.hairlineWidth },
  difference: { fontSize: 18, lineHeight: 26, fontWeight: '700' },
  figure: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  billsTitle: { fontSize: 15, lineHeight: 24, fontWeight: '600' },
  bill: { minHeight: 36, borderTopWidth: 1 },
  billName: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  age: { fontSize: 14, fontWeight: '400' },
  more: { paddingTop: 8, fontSize: 14, lineHeight: 20 },
});
