/*
 * Tells how a payment ended: a mark, a heading, one line with the order and the means of payment,
 * and a remark where there is one. The facts come from the sale, while `useQueuedPayment` tells
 * what became of a payment that was sent later. If that was refused, the mark, the heading and the
 * remark all change together.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { calledAs } from './calledAs';
import { outcomeOf, type PaidSale } from './paidSale';
import { changeOf } from './tenders';
import type { PaymentMethods } from './usePaymentMethods';
import { useQueuedPayment } from './useQueuedPayment';

export interface OutcomeProps {
  due: number;
  sale: PaidSale;
  labelOf: PaymentMethods['labelOf'];
  /** For a narrow card, on which the sum stands anyway. */
  isShort?: boolean;
}

/** That it is paid, which order it was, and how. */
export function Outcome({ due, sale, labelOf, isShort }: OutcomeProps) {
  const t = useT();
  const theme = useThemeOnly();
  const queued = useQueuedPayment(sale.sentAs);
  // Both states count as refused, but each has its own explanation under `paysheet.success`.
  const isRefused = queued === 'paidTwice' || queued === 'refused';
  // False for a sale without an order; the `filter(Boolean)` below drops it, so no stray separator
  // is left.
  const order = !sale.isNoSale && t('paysheet.success.orderTpl', { number: sale.orderNumber });
  const called = calledAs(sale.receipt, sale.orderNumber, t);
  // Tells what the guest handed over, not what was booked: cash of 50.000 for a bill of 42.000 is
  // listed as 50.000. A tender without `tendered_amount` shows its amount, and those of zero are
  // left out.
  const given = sale.tenders
    .filter((tender) => (tender.tendered_amount ?? tender.amount) > 0)
    .map((tender) => {
      const label = labelOf(tender.method, tender.custom_method_name);
      return `${label} ${fmtIDR(tender.tendered_amount ?? tender.amount)}`;
    })
    .join(' + ');
  // Naming the sum due explains the change, which works for a single tender. With several, the
  // list joined by "+" stands alone.
  const how =
    !isShort && sale.tenders.length === 1 && changeOf(sale.tenders) > 0
      ? t('paysheet.success.handedOverTpl', { given, due: fmtIDR(due) })
      : given;
  // A slip number takes precedence over the waiting text, and a refusal hides both.
  return (
    <View style={styles.outcome}>
      <View
        style={[styles.tick, { backgroundColor: isRefused ? theme.tonesRose.fg : theme.tonesGreen.border }]}
      >
        {isRefused ? (
          <I.AlertTri size={24} color={theme.onTone} />
        ) : (
          <I.Check size={26} strokeWidth={2.6} color="#FFFFFF" />
        )}
      </View>
      <View style={styles.words}>
        <Text role="heading" style={styles.title}>
          {t(isRefused ? 'paysheet.success.notTaken' : outcomeOf(sale))}
        </Text>
        <MutedText style={styles.about}>{[order, called, how].filter(Boolean).join(' · ')}</MutedText>
        {sale.note && <Text style={styles.about}>{sale.note}</Text>}
        {isRefused && (
          <Text style={[styles.about, { color: theme.tonesRose.fg }]}>{t(`paysheet.success.${queued}`)}</Text>
        )}
        {!isRefused && (sale.slipNumber || sale.isWaiting) && (
          <MutedText style={styles.about}>
            {sale.slipNumber
              ? t('paysheet.success.slipTpl', { number: sale.slipNumber })
              : t(`paysheet.success.${queued}`)}
          </MutedText>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  outcome: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tick: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1 },
  title: { fontSize: 20, lineHeight: 24, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
