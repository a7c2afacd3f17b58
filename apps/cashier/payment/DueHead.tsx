import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { FittedAmount } from './FittedAmount';
import { amountOf } from './tenders';
import type { TipOffer } from './tip/tipOffer';
import type { Payment } from './usePayment';
import { type SheetSize, SIDEWAYS_METHODS_WIDTH } from './useSheetSize';

export interface DueRow {
  label: string;
  detail?: string;
  amount: number;
}

interface DueHeadProps {
  due: number;
  title: string;
  /** What guests ask about the sum. */
  facts: readonly DueRow[];
  tip: TipOffer | undefined;
  payment: Payment;
  size: SheetSize;
}

/** Whose bill it is and what the guest hands over; and what that is made of, where it isn't just the bill. */
export function DueHead({ due, title, facts, tip, payment, size }: DueHeadProps) {
  const t = useT();
  const theme = useThemeOnly();
  const { isPhone, isSideways } = size;
  const given = tip?.amount ?? 0;
  const byCode = amountOf(payment.parts.filter(({ method }) => method === 'qris_dynamic'));
  const parts: [label: string, amount: number][] = [
    [t('paysheet.bill'), due - given],
    [t('paymentMethod.voucher'), -payment.credit],
    [t('paymentMethod.qris_dynamic'), -byCode],
    [t('totals.tip'), given],
  ];
  const rows = parts.filter(([, amount]) => amount !== 0);
  const signed = (amount: number) => (amount < 0 ? `−${fmtNum(-amount)}` : fmtNum(amount));
  return (
    <View style={isSideways ? styles.sideways : isPhone ? styles.phone : styles.head}>
      <Text numberOfLines={1} style={[styles.title, { color: theme.textMuted }]}>
        {title}
      </Text>
      <FittedAmount
        amount={due - payment.credit - byCode}
        size={isPhone ? 30 : 38}
        lineHeight={isPhone ? 36 : 48}
        room={isSideways ? SIDEWAYS_METHODS_WIDTH - 32 : 240}
        symbolColor={theme.textMuted}
      />
      {facts.length > 0 && !isPhone && (
        <ScrollView style={styles.facts}>
          {facts.map(({ label, detail, amount }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a package and the time past it have one name
            <View key={at} style={styles.fact}>
              <View style={styles.about}>
                <Text style={[styles.factText, { color: theme.textSub }]}>{label}</Text>
                {detail && <Text style={[styles.factText, { color: theme.textMuted }]}>{detail}</Text>}
              </View>
              <Text style={styles.factText}>{signed(amount)}</Text>
            </View>
          ))}
        </ScrollView>
      )}
      {rows.length > 1 &&
        !isPhone &&
        rows.map(([label, amount]) => (
          <View key={label} style={styles.row}>
            <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
            <Text style={styles.amount}>{signed(amount)}</Text>
          </View>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  phone: { flexShrink: 1, flexGrow: 1 },
  sideways: { paddingHorizontal: 4, paddingBottom: 10 },
  head: { paddingTop: 14, paddingHorizontal: 12, paddingBottom: 16 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  // The ways to pay stay in sight, however many units were played.
  facts: { flexGrow: 0, maxHeight: 168, marginTop: 4 },
  fact: { flexDirection: 'row', gap: 8, paddingVertical: 3 },
  about: { flex: 1 },
  factText: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  label: { fontSize: 14, lineHeight: 24, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 24, fontWeight: '600' },
});
