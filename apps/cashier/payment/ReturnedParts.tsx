/*
 * Lists the legs of a refund plan that go back by other ways than cash, one line each with amount
 * and method. returnedOtherwise does the filtering; ReturnedParts shows whatever it is given, so
 * callers must filter first.
 */
import { isCash, isMoney } from '@meradin/domain/refund/planHandBack';
import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import type { PaymentMethods } from './usePaymentMethods';

export const returnedOtherwise = (plan: RefundTenderPlan): RefundTenderPlan =>
  plan.filter((leg) => !isCash(leg));

/** What goes back to a guest and doesn't leave the drawer: nobody may hand it over as well. */
export function ReturnedParts(props: {
  parts: RefundTenderPlan;
  labelOf: PaymentMethods['labelOf'];
  color?: string;
}) {
  const t = useT();
  const { parts, labelOf, color } = props;
  return (
    <View style={styles.parts}>
      {parts.map((leg) => {
        // Money legs share one sentence; another leg names its own by its kind, so a new kind
        // needs a text under paidAhead. with the ending Tpl.
        const key = isMoney(leg) ? 'paidAhead.byTpl' : `paidAhead.${leg.kind}Tpl`;
        return (
          <Text key={`${leg.kind} ${leg.paymentId}`} style={[styles.part, { color }]}>
            {t(key, { amount: fmtIDR(leg.amount), method: labelOf(leg.method) })}
          </Text>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 4 },
  part: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
});
