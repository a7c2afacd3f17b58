import type { Tender } from '@meradin/wire/bills/bills';
import { useEffect, useEffectEvent, useState } from 'react';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { useIsSeen } from '../kit/modal/useIsSeen';
import { useStore } from '../platform/createStore';
import { begunPayment, isKeptWithOrder, keepHandedOver } from './begunPayments';
import { findVoucher } from './findVoucher';
import { byCode, isBalance } from './payingNow';
import { type BegunPayment, type Key, press, type ShownPayment } from './press';
import { useQrisCharge } from './qris/useQrisCharge';
import { amountOf } from './tenders';
import { usePayingNow } from './usePayingNow';
import { useTaking } from './useTaking';
import type { WantedPayment } from './wantedPayment';

export type Payment = ReturnType<typeof usePayment>;

/** One payment, from the choice of the method to the change. */
export function usePayment(sum: WantedPayment) {
  const { billId, onLeave } = sum;
  const [own] = useState({});
  const about = sum.about ?? own;
  const t = useT();
  const begun = begunPayment(about, sum);
  const payment = useStore(begun, shownOf);
  const isBusy = useStore(begun, isLate);
  const taking = useTaking(about, begun, sum);
  const now = usePayingNow(sum, payment, isBusy);
  const { parts, seen, came, typed, isSplit, voucher, voucherCode } = payment;
  const unsure = payment.at === 'unsure' ? payment.tenders : undefined;
  const sale = payment.at === 'paid' ? payment.sale : undefined;

  const canPay = unsure !== undefined || (payment.at === 'open' && now.isReady);
  /** The change that waits for a second press. */
  const doubtfulChange = payment.doubted === now.bigChange ? now.bigChange : 0;
  const isSeen = useIsSeen(`${payment.doubted}`);

  const onKey = async (key: Key) => {
    // A guest could pay the code as well.
    const leavesCode = key.kind === 'split' || (key.kind === 'way' && key.way.method !== byCode.method);
    if (leavesCode && qris.charge && !(await qris.end())) return;
    if (FORGETS_ERROR.includes(key.kind)) taking.say(undefined);
    const before = begun.get();
    if (before.at === 'sent') return;
    const next = press(before, key, now);
    if (next.at === 'sent') return taking.take(next, now.labelOf);
    begun.set(next);
    if (next.parts !== before.parts || next.seen !== before.seen) keepHandedOver(about, next);
  };

  const isOff = payment.at === 'open' && seen !== undefined && !now.ticked && !isSplit && !isBusy;
  const keepSeen = useEffectEvent(() => onKey({ kind: 'sumChanged' }));
  // Each time: the sum may change while the payment is on its way, and that has to end first.
  useEffect(() => {
    if (isOff) void keepSeen();
  });

  const qris = useQrisCharge({
    billId,
    make: sum.makeCode,
    due: now.open,
    paid: now.paidByCode,
    active: now.panel === 'code' && payment.arrived === 0 && !sale,
    onSettled: (amount) => onKey({ kind: 'codePaid', amount }),
  });

  const isByCode = now.choice.method === byCode.method;
  const isFixed = isBusy || qris.isEnding || unsure !== undefined;

  const redeem = async () => {
    const look = () => findVoucher(voucherCode, t);
    const found = await taking.ask(payment, look, 'voucher.failed');
    if (found) await onKey({ kind: 'voucher', voucher: found });
  };
  const pay = useOneAtATime(async () => {
    if (!canPay || begun.get().at === 'sent') return;
    if (now.panel === 'voucher' && !unsure) return redeem();
    if (isByCode) return onKey({ kind: 'codePaid', amount: payment.arrived });
    // The second of two quick presses has read nothing yet.
    if (doubtfulChange === 0 || isSeen()) await onKey({ kind: 'pay' });
  });

  // It is only worth a word while it is there and leaves something to pay.
  const isNews = came && now.open > 0 && parts.includes(came);
  return {
    ...now,
    parts,
    typed,
    isSplit,
    voucher,
    voucherCode,
    qris,
    doubtfulChange,
    canPay,
    begun,
    isBusy,
    /** Nothing about the payment can be changed. */
    isFixed,
    /** A code or a part that was taken is for the sum as it was. */
    isSumFixed: isFixed || parts.length > 0 || (now.panel === 'code' && qris.charge !== undefined),
    error: taking.error ?? sum.warning ?? (isByCode ? qris.error : undefined),
    news: isNews
      ? t(came.method === byCode.method ? 'qris.partPaidTpl' : 'paysheet.seenTpl', {
          amount: fmtIDR(came.amount),
        })
      : undefined,
    /** The next press ends a code that the guest could still pay, and then takes the payment. */
    endsCode: payment.at === 'open' && payment.openCode !== undefined,
    onKey,
    pay,
    mayClose: useCloseWarning(about, payment.at === 'open' && seen ? [...parts, seen] : parts, taking.say),
    /** Only the server can say whether it was taken, and it doesn't answer. */
    leave:
      onLeave && unsure?.some(isBalance) ? () => taking.ask(payment, onLeave, 'paysheet.failed') : undefined,
    sale,
  };
}

/** After these, what was said of the payment doesn't hold any more. */
const FORGETS_ERROR: readonly Key['kind'][] = ['way', 'voucherCode', 'removeVoucher', 'sumChanged', 'pay'];

/** On its way it stays as it was pressed: what isn't drawn anew holds up nobody. */
const shownOf = (begun: BegunPayment): ShownPayment => (begun.at === 'sent' ? begun.from : begun);
const isLate = (begun: BegunPayment): boolean => begun.at === 'sent' && begun.isLate === true;

/** False at the first press where the sheet would forget what the guest has handed over. */
function useCloseWarning(payment: object, parts: readonly Tender[], warn: (text: string) => void) {
  const t = useT();
  const [isWarned, setWarned] = useState(false);
  return (): boolean => {
    if (parts.length === 0 || isKeptWithOrder(payment) || isWarned) return true;
    setWarned(true);
    warn(t('paysheet.partsGoTpl', { amount: fmtIDR(amountOf(parts)) }));
    return false;
  };
}
