import { isMoney } from '@meradin/domain/refund/planHandBack';
import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { Text } from '../kit/text/Text';

export const returnedOtherwise = (plan: RefundTenderPlan): RefundTenderPlan =>
  plan.filter((leg) => !isMoney(leg));

/** What goes back to a guest and is no money: nobody may hand it over as well. */
export function ReturnedParts({ parts, color }: { parts: RefundTenderPlan; color?: string }) {
  const t = useT();
  return (
    <View style={styles.parts}>
      {parts.map(({ kind, paymentId, amount }) => (
        <Text key={`${kind} ${paymentId}`} style={[styles.part, { color }]}>
          {t(`paidAhead.${kind}Tpl`, { amount: fmtIDR(amount) })}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 4 },
  part: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
});
