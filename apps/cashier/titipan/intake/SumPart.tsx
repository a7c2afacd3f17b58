/*
 * Lets the cashier choose when the customer pays, and shows what the order comes to. The tabs
 * write `pay` to the drop-off through changeDropOff, and a tap on the chosen deposit also calls
 * onDeposit for another amount. The sums are read from the intake: the discount and the charges on
 * top get a line only when there is something to tell, and the total closes the list.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { changeDropOff } from './dropOff';
import type { Intake } from './useIntake';

/** When they pay, and how much it comes to. */
export function SumPart(props: { intake: Intake; onDeposit: () => void; discount?: ReactNode }) {
  const t = useT();
  // On a low window the total shrinks from 32 to 26, to leave room for the rest.
  const isLow = useWindowDimensions().height < 700;
  const { cart, dropOff, totals, total, policy, deposit } = props.intake;
  // `pay` must be 'deposit' already, so the first tap only chooses it; the pencil shows under the
  // same condition.
  const isChangeable = dropOff.pay === 'deposit' && policy.cashierMayChange;
  // What was typed may be more than is left on the order.
  const off = Math.min(cart.discount?.amount ?? 0, totals.discountBase);
  // In one line: the pane has little room, and the paper names each.
  const onTop = total - totals.menuSubtotal + off;
  // The words name what is in `onTop`, which is the total beyond the discounted goods: 99,000 on
  // goods of 100,000 with 10,000 off leaves 9,000. Rounding has no field of its own here and shows
  // as a total that differs from totals.total. Parts that don't apply are `false` and get filtered
  // out.
  const onTopLabel = [
    totals.serviceCharge !== 0 && t('totals.service'),
    totals.taxAddedTotal !== 0 && t('titipanHandover.taxes'),
    total !== totals.total && t('totals.rounding'),
  ].filter(Boolean);
  return (
    <>
      <SegmentedTabs
        // A sum that is cut would read like another one.
        fullWidth="byLabel"
        segments={[
          { id: 'pickup', label: t('titipanForm.pay.pickup') },
          {
            id: 'deposit',
            label: t('titipanForm.pay.deposit', { amount: fmtNum(deposit) }),
            // A second tap changes how much.
            ...(isChangeable && { icon: I.Pencil }),
          },
          { id: 'now', label: t('titipanForm.pay.now') },
        ]}
        value={dropOff.pay}
        onChange={(pay) => {
          // Needs SegmentedTabs to report a tap on the tab that is already chosen.
          if (pay === 'deposit' && isChangeable) props.onDeposit();
          changeDropOff({ pay });
        }}
      />
      {off > 0 && (
        <View style={styles.sum}>
          <SubText style={styles.label}>{t('totals.discount')}</SubText>
          <Rupiah amount={-off} style={styles.label} />
        </View>
      )}
      {onTop !== 0 && onTopLabel.length > 0 && (
        <View style={styles.sum}>
          <SubText style={styles.label}>
            {onTopLabel.map((word, at) => (at > 0 ? `, ${String(word).toLowerCase()}` : word))}
          </SubText>
          <Rupiah amount={onTop} style={styles.label} />
        </View>
      )}
      <View style={styles.sum}>
        <View>
          <Text style={styles.totalLabel}>{t('titipanHandover.total')}</Text>
          {props.discount}
        </View>
        <Text style={[styles.total, isLow && styles.smaller]}>
          <SubText style={styles.symbol}>{'Rp '}</SubText>
          {fmtNum(total)}
        </Text>
      </View>
    </>
  );
}

/**
 * Tabular figures give each digit the same width, so the total doesn't wobble while it changes.
 */
const styles = StyleSheet.create({
  sum: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  totalLabel: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  total: { fontSize: 32, lineHeight: 40, fontWeight: '700', fontVariant: ['tabular-nums'] },
  smaller: { fontSize: 26, lineHeight: 32 },
  symbol: { fontSize: 20, fontWeight: '500' },
});
