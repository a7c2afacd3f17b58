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
  const amounts = useStore(takenUpPayments);
  const tell = useEffectEvent(() => {
    for (const amount of amounts)
      toast.show(t('toast.paymentTakenUpTpl', { amount: fmtIDR(amount) }), { tone: 'success', ms: 8000 });
    if (amounts.length > 0) takenUpPayments.set([]);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the amounts are what there is to tell.
  useEffect(tell, [amounts]);
}
