import type { Tender } from '@meradin/wire/bills';
import { useState } from 'react';
import { translateApiError } from '../api/http/translateApiError';
import { useT } from '../i18n/I18nProvider';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useToast } from '../kit/toast/useToast';
import { afterPayment, printsByItself } from './afterPayment';
import { bigChangeToConfirm } from './bigChange';
import { manualTenderTick } from './manualTick';
import { type PaidResult, type PaidSale, paidSaleOf } from './paidSale';
import { choiceOfGroup, groupOfChoice, type PaymentChoice, paymentFields } from './paymentChoice';
import { usePaymentMethods } from './usePaymentMethods';

export type Payment = ReturnType<typeof usePayment>;

/** One payment, from the choice of the method to the change. */
export function usePayment(due: number, onPay: (tenders: readonly Tender[]) => Promise<PaidResult>) {
  const t = useT();
  const toast = useToast();
  const { groups, labelOf } = usePaymentMethods();
  const [picked, setPicked] = useState<PaymentChoice>();
  const [received, setReceived] = useState('');
  const [ticked, setTicked] = useState(false);
  const [armed, setArmed] = useState(0);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const [sale, setSale] = useState<PaidSale>();

  // The outlet's methods may change while the sheet is open.
  const group = (picked && groupOfChoice(groups, picked)) ?? groups[0]!;
  const choice = picked && groupOfChoice(groups, picked) ? picked : choiceOfGroup(group, group.methods[0]!);
  const isCash = choice.method === 'cash';
  const tick = manualTenderTick(choice.method);
  const tendered = Number(received);
  const bigChange = isCash ? bigChangeToConfirm(tendered, due) : 0;

  const pick = (next: PaymentChoice) => {
    setPicked(next);
    setTicked(false);
    setError(undefined);
  };

  const pay = useOneAtATime(async () => {
    if (sale) return;
    if (bigChange !== armed && bigChange > 0) {
      setArmed(bigChange);
      return;
    }
    const tender: Tender = {
      method: choice.method,
      amount: due,
      ...(isCash && { tendered_amount: tendered, change_amount: tendered - due }),
      ...paymentFields(choice),
    };
    setBusy(true);
    setError(undefined);
    try {
      const result = await onPay([tender]);
      const paid = paidSaleOf(result, [tender]);
      setSale(paid);
      if (result.kind === 'queued') void result.late.then((booked) => setSale(adopt(paid, booked)));
      afterPayment(paid).catch(() => toast.show(t('tx.toast.printFailed'), { tone: 'danger' }));
    } catch (failure) {
      setError(translateApiError(failure, t, 'paysheet.failed'));
    } finally {
      setBusy(false);
    }
  });

  const canPay = isCash ? tendered >= due : ticked;

  return {
    groups,
    labelOf,
    group,
    choice,
    pick,
    isCash,
    received,
    setReceived,
    tendered,
    tick,
    ticked,
    setTicked,
    /** The change that waits for a second press. */
    doubtfulChange: armed === bigChange ? armed : 0,
    canPay,
    isBusy,
    error,
    pay,
    /** For the Enter key, which no disabled button holds back. */
    payIfReady: () => canPay && pay(),
    sale,
  };
}

/** The server's number takes the place of the device's, which a slip in the guest's hand may bear. */
function adopt(paid: PaidSale, booked: { orderId: string; orderNumber: string } | null): PaidSale {
  if (!booked) return { ...paid, isWaiting: true };
  return { ...paid, ...booked, slipNumber: printsByItself() ? paid.orderNumber : undefined };
}
