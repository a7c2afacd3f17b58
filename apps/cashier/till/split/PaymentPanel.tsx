/*
 * Shows how the payment of one guest adds up: its lines, its sums and the rounded total.
 * `PaymentPanel` has it in view all the time, while `PhoneBreakdown` folds the same `Lines` and
 * `Sums` away behind a row that bears the total. Both only read a `PricedPayment` that the caller
 * has worked out, and nothing here changes what is picked.
 */
import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { AmountText } from '../../kit/pad/AmountText';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { rincianRows } from '../order/rincianRows';
import { SumRows } from '../order/SumRows';
import type { PricedPayment } from './pricePayment';

/** What the guest who pays now has picked, and how it adds up. */
export function PaymentPanel({ payNo, payment }: { payNo: number; payment: PricedPayment | null }) {
  // `payment` is null as long as there is nothing to show; the guest's number then stands above a
  // short text.
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={[styles.panel, { backgroundColor: theme.frameBg }]}>
      <Text style={styles.title}>{t('split.guestTpl', { n: payNo })}</Text>
      {!payment ? (
        <MutedText style={styles.empty}>{t('split.page.panelEmpty')}</MutedText>
      ) : (
        <>
          <Lines payment={payment} />
          <Sums payment={payment} />
          <View style={styles.total}>
            <Text style={styles.name}>{t('split.page.payNow')}</Text>
            <AmountText size={28}>{fmtIDR(payment.totals.totalRounded)}</AmountText>
          </View>
        </>
      )}
    </View>
  );
}

/** The same on a phone, where it opens on demand. */
export function PhoneBreakdown({ payNo, payment }: { payNo: number; payment: PricedPayment }) {
  // Unlike the panel this takes no null, so the caller has to leave it out until there is a
  // payment.
  const t = useT();
  const theme = useThemeOnly();
  // Lives only as long as the component: when the pick is cleared the page drops it, and the next
  // pick starts closed again.
  const [isOpen, setOpen] = useState(false);
  // The details open above the row, so the arrow points up while they are closed and down to fold
  // them away.
  const Arrow = isOpen ? I.ChevronD : I.ChevronU;
  return (
    <View style={[styles.phone, { backgroundColor: theme.frameBg }]}>
      {isOpen && (
        <View style={styles.opened}>
          <Lines payment={payment} />
          <Sums payment={payment} />
        </View>
      )}
      <Press expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.toggle}>
        <Text style={styles.name}>{t('split.guestTpl', { n: payNo })}</Text>
        <Text style={styles.amount}>{fmtIDR(payment.totals.totalRounded)}</Text>
        <Arrow size={18} color={theme.textSub} />
      </Press>
    </View>
  );
}

const nameWithQty = ({ qty, qtyUnitLabel, name }: PricedPayment['lines'][number]): string => {
  // With a unit label the quantity is put before the name whatever it is, even at 1 or below.
  if (qtyUnitLabel) return `${formatWeighedQty(qty, qtyUnitLabel)} ${name}`;
  // Without a label only more than one is counted: 3 gives `3 × name`, 1 gives the bare name.
  return qty > 1 ? `${qty} × ${name}` : name;
};

/**
 * Each amount is the gross of the line less the discount on that line: 50,000 with 5,000 off shows
 * 45,000. The list scrolls in the room its parent leaves above the sums.
 */
const Lines = ({ payment }: { payment: PricedPayment }) => (
  <ScrollView style={styles.lines}>
    {payment.lines.map((line) => (
      <View key={line.id} style={styles.row}>
        <Text numberOfLines={1} style={styles.name}>
          {nameWithQty(line)}
        </Text>
        <Text style={styles.amount}>{fmtNum(lineGross(line) - lineDiscountGross(line))}</Text>
      </View>
    ))}
  </ScrollView>
);

/**
 * The totals are those of the payment and not of the order, so the rows add up what this guest
 * pays.
 */
function Sums({ payment }: { payment: PricedPayment }) {
  const { chipBorder } = useThemeOnly();
  return (
    <View style={[styles.sums, { borderColor: chipBorder }]}>
      <SumRows rows={rincianRows(payment.totals, null)} />
    </View>
  );
}

/**
 * `opened` asks for a height of 220 but may shrink, and so may `phone` around it. On a low screen
 * the details become shorter, and their list scrolls.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0, padding: 20, borderRadius: 18 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700', marginBottom: 10 },
  empty: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  lines: { flex: 1, marginBottom: 10 },
  row: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  sums: { borderTopWidth: 1, paddingTop: 8 },
  total: { flexDirection: 'row', alignItems: 'baseline', marginTop: 10 },
  phone: { flexShrink: 1, borderRadius: 14, paddingHorizontal: 14 },
  opened: { height: 220, flexShrink: 1, paddingTop: 12 },
  toggle: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 10 },
});
