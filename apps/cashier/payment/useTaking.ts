import type { Tender } from '@meradin/wire/bills/bills';
import { useState } from 'react';
import { ApiError, DisplayError } from '../api/http/apiError';
import { apiErrorCode } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { isRefusal } from '../api/write/refusal';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useToast } from '../kit/toast/useToast';
import type { BookedSale } from '../submit/sendPayment';
import { afterPayment, printsByItself } from './afterPayment';
import { type PaidResult, type PaidSale, paidSaleOf } from './paidSale';
import { isBalance } from './payingNow';
import { cancelLiveQris } from './qris/cancelLiveQris';
import { clearQrisCharge } from './qris/savedCharge';
import type { useHandedOver } from './useHandedOver';
import { keptStore, useKept } from './useKept';
import type { PaymentMethods } from './usePaymentMethods';
import { whenSent } from './whenSent';

/** What belongs to a payment beside its tenders. */
export interface PaymentExtras {
  /** Pays the tender of the method "voucher". */
  voucherCode?: string;
}

/** Whoever opened the sheet books the payment. */
export interface Booking {
  /** An open bill that the server knows. */
  billId?: string | undefined;
  uncertain?: readonly Tender[] | undefined;
  /** Stands where an error would, until something is pressed. */
  notice?: string | undefined;
  onAgree?: (() => Promise<boolean>) | undefined;
  onLeave?: (() => Promise<void>) | undefined;
  onPaid?: ((sale: PaidSale, labelOf: PaymentMethods['labelOf']) => void) | undefined;
  /** What was paid without a connection has reached the server. */
  onBooked?: ((sale: PaidSale) => void) | undefined;
  onPay: (tenders: readonly Tender[], extras: PaymentExtras) => Promise<PaidResult>;
}

/** A quick answer must not make the form flicker, nor wait until it has been drawn. */
const NOTICED_MS = 200;

/** The way of the money from the press to what became of it. */
export function useTaking(payment: object, booking: Booking, hand: ReturnType<typeof useHandedOver>) {
  const { billId, uncertain: before, onAgree, onBooked, onLeave, onPaid, onPay } = booking;
  const t = useT();
  const toast = useToast();
  const [isBusy, setBusy] = useKept(payment, 'isBusy', false);
  /** Nobody knows whether it was taken: until somebody does, only the same payment may be tried again. */
  const [uncertain, setUncertain] = useKept(payment, 'uncertain', before);
  /** From the press on, before anything shows it. */
  const taking = keptStore(payment, 'isTaking', false);
  const whyAgain = before?.some(isBalance) ? 'paysheet.balanceUncertain' : 'paysheet.failed';
  const [error, setError] = useState(booking.notice ?? (before?.length ? t(whyAgain) : undefined));
  /** Another till shows it, and the guest could pay it beside what is taken here. */
  const [openCode, setOpenCode] = useKept<string | undefined>(payment, 'openCode', undefined);
  const [sale, setSale] = useKept<PaidSale | undefined>(payment, 'sale', undefined);

  const take = async (
    asked: readonly Tender[],
    about: { extras: PaymentExtras; labelOf: PaymentMethods['labelOf']; failedKey: string },
  ) => {
    if (onAgree && !(await onAgree())) return;
    const tenders = uncertain ?? asked;
    const showBooked = (paid: PaidSale) => {
      setSale(paid);
      onBooked?.(paid);
    };
    taking.set(true);
    const notice = setTimeout(() => setBusy(true), NOTICED_MS);
    setError(undefined);
    let shown = openCode;
    try {
      if (shown) await endOpenCode(shown, t);
      shown = undefined;
      hand.send();
      const result = await onPay(tenders, about.extras);
      const paid = paidSaleOf(result, tenders);
      setSale(paid);
      onPaid?.(paid, about.labelOf);
      if (billId) clearQrisCharge(billId);
      if (result.kind === 'queued') {
        const { late, sentAs } = result;
        void late.then((booked) => {
          showBooked(adopt(paid, booked));
          if (!booked && sentAs) whenSent(sentAs, (sent) => showBooked(sent ? adopt(paid, sent) : paid));
        });
      }
      afterPayment(paid).catch(() => toast.show(t('tx.toast.printFailed'), { tone: 'danger' }));
    } catch (failure) {
      const isCertain = isRefusal(failure) || failure instanceof DisplayError;
      setUncertain(isCertain ? undefined : tenders);
      // Of a payment that began before a restart, the code isn't known here.
      setOpenCode(openCodeIn(failure) ?? shown);
      if (isCertain) hand.takeBack(apiErrorCode(failure));
      setError(
        !isCertain && tenders.some(isBalance)
          ? t('paysheet.balanceUncertain')
          : translateApiError(failure, t, about.failedKey),
      );
    } finally {
      clearTimeout(notice);
      taking.set(false);
      setBusy(false);
    }
  };

  /** Nothing else can be pressed meanwhile. */
  const whileBusy = async (work: () => Promise<void> | undefined, failedKey: string) => {
    setBusy(true);
    setError(undefined);
    try {
      await work();
    } catch (failure) {
      setError(translateApiError(failure, t, failedKey));
    } finally {
      setBusy(false);
    }
  };

  return {
    take,
    whileBusy,
    taking,
    isBusy,
    uncertain,
    sale,
    error,
    warn: setError,
    /** The next press ends a code that the guest could still pay, and then takes the payment. */
    endsCode: openCode !== undefined,
    startOver: () => {
      setError(undefined);
      setOpenCode(undefined);
    },
    /** Only the server can say whether it was taken, and it doesn't answer. */
    leave: onLeave && uncertain?.some(isBalance) ? () => whileBusy(onLeave, 'paysheet.failed') : undefined,
  };
}

const openCodeIn = (failure: unknown): string | undefined =>
  apiErrorCode(failure) === 'qris_charge_pending' && failure instanceof ApiError
    ? String(failure.body?.payment_id ?? '') || undefined
    : undefined;

/** Where the guest has paid it meanwhile, the server refuses the payment and says so. */
async function endOpenCode(paymentId: string, t: Translate): Promise<void> {
  const outcome = await cancelLiveQris(paymentId);
  if (outcome.kind === 'kept') throw new DisplayError(translateApiError(outcome.error, t, 'qris.notEnded'));
}

/** The server's number takes the place of the device's, which a slip in the guest's hand may bear. */
function adopt(paid: PaidSale, booked: BookedSale | null): PaidSale {
  if (!booked) return { ...paid, isWaiting: true };
  const { member, ...sale } = booked;
  const receipt = paid.receipt && { ...paid.receipt, member };
  const isRenamed = printsByItself() && paid.orderNumber !== sale.orderNumber;
  return { ...paid, ...sale, receipt, slipNumber: isRenamed ? paid.orderNumber : undefined };
}
