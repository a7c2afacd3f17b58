/*
 * Moves one payment through the states of the `begun` store: back to what was pressed, then sent,
 * and from there to paid, to open again after a certain refusal, or to unsure when nobody can tell
 * whether money was taken. `take` needs its order: consent first, then the end of a code that is
 * still open, and only then `onPay`. The helpers below it work out what a refusal leaves in the
 * form and merge what the server booked into the sale on show. `ask` holds the same store in its
 * sent state during a question, while the error text is kept apart from it.
 */
import type { Tender } from '@meradin/wire/bills/bills';
import { useState } from 'react';
import { noteVoucherUsed } from '../api/customers/vouchers';
import { ApiError, DisplayError } from '../api/http/apiError';
import { apiErrorCode } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { isRefusal } from '../api/write/refusal';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useToast } from '../kit/toast/useToast';
import type { Store } from '../platform/createStore';
import type { BookedSale } from '../submit/sendPayment';
import { afterPayment, printsByItself } from './afterPayment';
import { keepHandedOver } from './begunPayments';
import { type PaidResult, type PaidSale, paidSaleOf } from './paidSale';
import { byCode, isBalance, isVoucher } from './payingNow';
import { isInPoints } from './pointsOffer';
import { type BegunPayment, ofCode, type SentPayment, type ShownPayment } from './press';
import { cancelLiveQris } from './qris/cancelLiveQris';
import { clearQrisCharge, type UnheardCode } from './qris/savedCharge';
import type { PaymentMethods } from './usePaymentMethods';
import type { WantedPayment } from './wantedPayment';
import { whenSent } from './whenSent';

/** A quick answer must not make the form flicker, nor wait until it has been drawn. */
const NOTICED_MS = 200;

/** The way of the money from the press to what became of it, and what is said about that. */
export function useTaking(payment: object, begun: Store<BegunPayment>, sum: WantedPayment) {
  const { arrived, billId, uncertain: before, onAgree, onBooked, onPaid, onPay } = sum;
  const t = useT();
  const toast = useToast();
  const whyAgain = before?.some(isBalance) ? 'paysheet.balanceUncertain' : 'paysheet.failed';
  // The caller's notice goes before the words about an earlier uncertain try, and an empty list of
  // tenders counts as no such try.
  const [error, setError] = useState(sum.notice ?? (before?.length ? t(whyAgain) : undefined));

  const take = async (sent: SentPayment, labelOf: PaymentMethods['labelOf']) => {
    const { from } = sent;
    let { tenders } = sent;
    begun.set(from);
    // Whoever says no leaves the form as it was pressed, with nothing sent and no timer begun.
    if (onAgree && !(await onAgree())) return;
    begun.set(sent);
    const notice = setTimeout(() => begun.set({ ...sent, isLate: true }), NOTICED_MS);
    setError(undefined);
    // Is emptied once the code has been ended, so that the `catch` puts it back into the form only
    // when ending it failed.
    let openCode = from.at === 'open' ? from.openCode : undefined;
    let result: PaidResult;
    try {
      // Must come before `onPay`: if the code can't be ended, this throws, and no tender is handed
      // over.
      if (openCode && (await endOpenCode(openCode, t)).isUnheard) {
        const unheard = openCode;
        tenders = tenders.map((tender) => ofCode({ unheard }, tender));
      }
      openCode = undefined;
      // Called without a form before the money goes out, and again with the reopened form after a
      // certain refusal. An unsure end doesn't call it again.
      keepHandedOver(payment);
      const voucher = tenders.some(isVoucher) ? from.voucher : undefined;
      result = await onPay(tenders, voucher ? { voucherCode: voucher.code } : {});
      if (voucher) void noteVoucherUsed(voucher.code);
    } catch (failure) {
      // A `DisplayError` counts as certain too, as `endOpenCode` throws it before anything is
      // sent. Other failures, such as a lost answer, don't tell whether the money was taken.
      const isCertain = isRefusal(failure) || failure instanceof DisplayError;
      // Of a payment that began before a restart, the code isn't known here.
      const why = apiErrorCode(failure);
      // Another guest has paid it, and this one gets a code of their own.
      const isSpent = isCertain && why === 'qris_not_settled' && !arrived;
      if (isCertain) {
        if (isSpent && billId) clearQrisCharge(billId);
        // A pending code that the server names goes before the one that was known here.
        const open = refused(isSpent ? withoutCode(from) : from, why, openCodeIn(failure) ?? openCode);
        begun.set(open);
        keepHandedOver(payment, open);
      } else begun.set({ ...from, at: 'unsure', tenders });
      const failedKey = from.arrived > 0 ? 'error.qrisSettledCloseFailed' : 'paysheet.failed';
      // With a second tender beside the code, the general message is used instead.
      if (isSpent && tenders.length === 1) setError(t('qris.paidByOther'));
      else if (!isCertain && tenders.some(isBalance)) setError(t('paysheet.balanceUncertain'));
      else setError(translateApiError(failure, t, failedKey));
      return;
    } finally {
      // Without this, the timer could put the sent state back over an outcome that came within 200
      // ms.
      clearTimeout(notice);
    }

    const taken = paidSaleOf(result, tenders);
    const { forPaper } = result.kind === 'queued' ? result : {};
    // The paper waits for the server's number through this promise; if none came in time, it gets
    // the sale as it was taken.
    const paid: PaidSale = {
      ...taken,
      forPaper: forPaper?.then((booked) => (booked ? adopt(taken, booked, true) : taken)),
    };
    const show = (sale: PaidSale) => begun.set({ ...from, at: 'paid', sale });
    const showBooked = (sale: PaidSale) => {
      show(sale);
      onBooked?.(sale);
    };
    // The sale is on show before anything is printed: a failing printer brings up a toast, but
    // doesn't undo the payment.
    show(paid);
    onPaid?.(paid, labelOf);
    if (billId) clearQrisCharge(billId);
    if (result.kind === 'queued') {
      const { late, sentAs } = result;
      void late.then(async (booked) => {
        // Starts from `taken` each time, so a later answer replaces what an earlier one added,
        // such as `isWaiting`.
        showBooked(adopt(taken, booked, Boolean(await forPaper)));
        if (!booked && sentAs) whenSent(sentAs, (sale) => showBooked(sale ? adopt(taken, sale) : taken));
      });
    }
    afterPayment(paid).catch(() => toast.show(t('tx.toast.printFailed'), { tone: 'danger' }));
  };

  /** Nothing else can be pressed meanwhile. Undefined after a failure, which is said. */
  const ask = async <Answer>(from: ShownPayment, question: () => Promise<Answer>, failedKey: string) => {
    begun.set({ at: 'sent', from, tenders: [], isLate: true });
    setError(undefined);
    try {
      // The `await` matters: without it, a rejection would pass by the `catch`, and the form would
      // open before the answer is there.
      return await question();
    } catch (failure) {
      setError(translateApiError(failure, t, failedKey));
    } finally {
      begun.set(from);
    }
  };

  return { take, ask, error, say: setError };
}

/** What a member has spent at another till meanwhile. */
const GONE: Record<string, ((part: Tender) => boolean) | undefined> = {
  stored_value_insufficient: isBalance,
  loyalty_points_insufficient: isInPoints,
};

/** Nothing was taken: the guest's money is as it was, but for what can't pay any more. */
function refused(
  from: ShownPayment,
  why: string | undefined | null,
  openCode: UnheardCode | undefined,
): ShownPayment {
  const isGone = GONE[why ?? ''];
  // Vouchers go whatever the reason, other parts only for the code that concerns them. Of 20.000
  // in cash and 30.000 from a balance, `stored_value_insufficient` leaves the cash.
  const parts = from.parts.filter((part) => !isVoucher(part) && !isGone?.(part));
  return { ...from, at: 'open', parts, openCode };
}

const withoutCode = (from: ShownPayment): ShownPayment => {
  const parts = from.parts.filter(({ method }) => method !== byCode.method);
  // Money counted as arrived came by the code that is dropped here, so it goes back to zero along
  // with it.
  return { ...from, parts, isSplit: parts.length > 0, arrived: 0, came: undefined };
};

function openCodeIn(failure: unknown): UnheardCode | undefined {
  if (apiErrorCode(failure) !== 'qris_charge_pending' || !(failure instanceof ApiError)) return undefined;
  const { payment_id, amount } = failure.body ?? {};
  // An answer without a payment id names no code. With id 17 and amount "57000" it gives the id
  // "17" and the amount 57000.
  return payment_id ? { id: String(payment_id), amount: Number(amount) } : undefined;
}

/** Where the guest has paid it meanwhile, the server refuses the payment and says so. */
async function endOpenCode({ id }: UnheardCode, t: Translate): Promise<{ isUnheard?: boolean }> {
  const outcome = await cancelLiveQris(id);
  if (outcome.kind === 'kept') throw new DisplayError(translateApiError(outcome.error, t, 'qris.notEnded'));
  // Any outcome but `kept` lets the payment go on.
  return outcome.kind === 'cancelled' ? outcome : {};
}

/** The server's number takes the place of the device's, which a slip in the guest's hand may bear. */
function adopt(paid: PaidSale, booked: BookedSale | null, isInTime = false): PaidSale {
  if (!booked) return { ...paid, isWaiting: true };
  const { member, called = paid.receipt?.kitchenNumber, ...sale } = booked;
  const receipt = paid.receipt && { ...paid.receipt, member, kitchenNumber: called };
  // If a slip bears 12 and the server then says 0147, the sale shows 0147 and keeps 12 as
  // `slipNumber`. A number that came in time for the paper leaves nothing to explain.
  const isRenamed = !isInTime && printsByItself() && paid.orderNumber !== sale.orderNumber;
  return { ...paid, ...sale, receipt, slipNumber: isRenamed ? paid.orderNumber : undefined };
}
