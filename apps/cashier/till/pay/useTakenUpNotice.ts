import { useEffect, useEffectEvent } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { takenUpPayments } from '../../submit/takeUpWrites';

/** After a power cut the cashier must not wonder whether the last guest's payment counts. */
export function useTakenUpNotice(): void {
  const t = useT();
  const toast = useToast();
  const payments = useStore(takenUpPayments);
  const tell = useEffectEvent(() => {
    for (const { amount, isFromBalance } of payments)
      toast.show(
        t(isFromBalance ? 'toast.balanceTakenUpTpl' : 'toast.paymentTakenUpTpl', { amount: fmtIDR(amount) }),
        { tone: isFromBalance ? 'warn' : 'success', ms: 8000, wrap: true, kind: 'mustAct' },
      );
    if (payments.length > 0) takenUpPayments.set([]);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the payments are what there is to tell.
  useEffect(tell, [payments]);
}
